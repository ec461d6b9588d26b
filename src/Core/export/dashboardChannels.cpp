/*
 * Fills the logger's seven tables from a fixed list of channels. Each is looked up in the map: one
 * that is found takes its size, address, range and texts from there and is then adapted to the
 * dashboard, while one that is absent still gets a row, so the rows after it keep their places.
 * Values that the logger measures itself take their display data from a small list, by id. At the
 * end the tables are padded to their full lengths, and a check at compile time ensures that this
 * never cuts rows off.
 */
#include "Core/export/dashboardChannels.h"

#include "Application/liveData/logMap.h"

namespace {

// Rows per table, indexed by the table number. A further table needs an entry here.
constexpr std::size_t capacities[] = {5, 10, 20, 20, 20, 20, 20};

// The rows of a table keep the order of the list below, so inserting one moves those behind it.
struct ChosenChannel {
    int table;
    const char* name;
    const char* group;
    // The default 0 hides the row when the map lacks the channel.
    int idWhenAbsent = 0; ///< for what the logger measures itself
};

// Tables 0, 2, 3 and 4 are full; table 1 has two places left and table 5 has eight. No row names
// table 6, which therefore comes out empty. processSwitchesDummy stands twice in table 2 and takes
// two places.
constexpr ChosenChannel chosenChannels[] = {
    {0, "RPM", "Engine"},
    {0, "MAP", "Pressure"},
    {0, "TPS", "Engine"},
    {0, "vssSpeed", "VSS and gears"},
    {0, "Boost", "Boost"},
    {1, "analogIn1", "Analog inputs"},
    {1, "analogIn2", "Analog inputs"},
    {1, "analogIn3", "Analog inputs"},
    {1, "analogIn4", "Analog inputs"},
    {1, "analogIn5", "Analog inputs"},
    {1, "analogIn6", "Analog inputs"},
    {1, "knockLevel", "Knock"},
    {1, "PPS", "Engine"},
    {2, "processSwitchesDummy", "Debug", 251},
    {2, "cel", "Engine"},
    {2, "IAT", "Temperature"},
    {2, "Batt", "Engine"},
    {2, "IgnAngle", "Ignition"},
    {2, "pulseWidth", "Fueling"},
    {2, "wboLambda", "Fueling"},
    {2, "wboAFR", "Fueling"},
    {2, "lambdaTarget", "Fueling"},
    {2, "injDC", "Fueling"},
    {2, "processSwitchesDummy", "Debug", 251},
    {2, "oilPressure", "Pressure"},
    {2, "roundtrip", "Statistic", 99},
    {2, "fuelPressure", "Pressure"},
    {2, "fuellPressureError", "Pressure"},
    {2, "Egt1", "Temperature"},
    {2, "Egt2", "Temperature"},
    {2, "dwellTime", "Ignition"},
    {2, "gear", "VSS and gears"},
    {2, "Baro", "Pressure"},
    {3, "qorTemp", "Temperature"},
    {3, "CLT", "Temperature"},
    {3, "flexFuelEthanolContent", "Fueling"},
    {3, "fuelTemperature", "Temperature"},
    {3, "fuelLevel", "Other"},
    {3, "scondarypulseWidth", "Fueling"},
    {3, "tablesSet", "Other"},
    {3, "boostTarget", "Boost"},
    {3, "oilTemperature", "Temperature"},
    {3, "knockCount", "Knock"},
    {3, "triggerErrorCnt", "Ignition"},
    {3, "boostDC", "Boost"},
    {3, "boostPIDCorrection", "Boost"},
    {3, "camSyncPrimTooth", "Ignition"},
    {3, "fwVersion", "Other"},
    {3, "idlePIDIgnCorr", "Idle"},
    {3, "curentPIDCorrection", "Idle"},
    {3, "wboLambda2", "Fueling"},
    {3, "lambdaErrorMult", "Fueling"},
    {3, "rssi", "Statistic", 100},
    {4, "knockIgnCorrCyl1", "Knock"},
    {4, "nitrousPressure", "Pressure"},
    {4, "alsStatus", "Debug"},
    {4, "engineProtection", "Debug"},
    {4, "idleState", "Debug"},
    {4, "knockCylinders", "Debug"},
    {4, "lcState", "Debug"},
    {4, "tcStatus", "Debug"},
    {4, "dsgMode", "Debug"},
    {4, "shorTermTrim", "Fueling"},
    {4, "turboShaftSpeed", "Boost"},
    {4, "cam1Angle", "VVTi"},
    {4, "cam2Angle", "VVTi"},
    {4, "idleTarget", "Idle"},
    {4, "ignWastedSpark", "Ignition"},
    {4, "actualTorque", "Engine"},
    {4, "fcProbability", "Fueling"},
    {4, "sparkCutPercent", "Ignition"},
    {4, "revLimiterTarget", "Engine"},
    {4, "nitrousStage2State", "Debug"},
    {5, "preThrottleBoostPressure", "Boost"},
    {5, "wastegateDomePressure", "Boost"},
    {5, "ewgPosition", "Boost"},
    {5, "diffOilTemp", "Temperature"},
    {5, "coolantPressure", "Pressure"},
    {5, "acPressure", "Pressure"},
    {5, "ralState", "Debug"},
    {5, "nitrousActive", "Other"},
    {5, "canBUSState", "Debug"},
    {5, "nitrousStage1State", "Debug"},
    {5, "KLVversion", "Other", 250},
    {5, "VE", "Fueling"},
};

// Found by id, so an id here must equal an idWhenAbsent above to have an effect.
struct DisplayOnlyRow {
    int id;
    const char* displayName;
    const char* unit;
    float min, max;
    int divider;
};

constexpr DisplayOnlyRow displayOnlyRows[] = {
    {100, "BLE signal strength", "dBm", -110, 0, 1},
    {99, "Round trip time", "ms", 1, 200, 128},
    {250, "KLV FW ver.", "", 1, 200, 100},
    {251, "Dummy switch", "", 0, 255, 1},
};

void setRange(eExportChannel& row, float min, float max) {
    row.min = min;
    row.max = max;
}

/// Where the dashboard wants a channel otherwise than the client shows it.
void adaptToDashboard(eExportChannel& row) {
    // Only the bare sign is replaced; a unit such as °C stays as it is.
    if (row.unit == L"°") row.unit = "deg";

    // The name from the list above decides here, not the display name. The address is shifted, so
    // an offset of 10 becomes 12, whereas the dividers below replace those of the map.
    if (row.name == "RPM" || row.name == "MAP" || row.name == "TPS") row.address += 2;
    if (row.name == "RPM") row.gaugeMultiplier = 1000;
    if (row.name == "acPressure") row.gaugeMultiplier = 100;
    if (row.name == "TPS") row.divider = 1;
    if (row.name == "vssSpeed") row.divider = 4;
    if (row.name == "wboLambda") row.divider = 128;
    if (row.name == "lambdaTarget") row.divider = 100;
    if (row.name == "shorTermTrim") setRange(row, -25, 25);

    // From here on the logger number decides. A channel that gets another number in the map loses
    // these settings, and the one that takes over its number gains them.
    if (row.id == 45) row.displayName = "ECU FW ver.";
    if (row.id == 49) row.displayName = "Knock ign. retard";
    if (row.id == 8 || row.id == 9) row.min = 300;
    if (row.id == 22 || row.id == 24) setRange(row, 0, 150);
    if (row.id == 27 || row.id == 32 || row.id == 58) setRange(row, 0.5, 2);
    if (row.id == 82) row.max = 300;
}

eExportChannel liveRow(const ChosenChannel& chosen, const eLogMapEntry& channel) {
    using Size = eExportChannel::Size;
    // Sizes of 1 and 2 bytes equal the numbers of uint8 and int16, so a cast suffices. A signed
    // byte also has size 1 and needs its own value.
    eExportChannel row{.name = chosen.name,
                       .size = channel.storage() == Storage::sbyte
                                   ? Size::int8
                                   : static_cast<Size>(channel.getStorageSize()),
                       .address = channel.byteOffset,
                       .id = channel.channel & 0xFF,
                       .groupName = chosen.group,
                       .displayName = channel.userName.empty() ? channel.name : channel.userName,
                       .unit = channel.getUnitText(),
                       .divider = static_cast<int>(channel.divider),
                       .min = channel.getGaugeMin(),
                       .max = channel.getGaugeMax(),
                       .mainTick = channel.eVistarnTicks};
    adaptToDashboard(row);
    return row;
}

eExportChannel absentRow(const ChosenChannel& chosen) {
    eExportChannel row{.name = chosen.name,
                       .size = eExportChannel::Size::int16,
                       .id = chosen.idWhenAbsent,
                       .groupName = chosen.group};
    const auto known = std::ranges::find(displayOnlyRows, row.id, &DisplayOnlyRow::id);
    // Without a known id the row keeps its name and group but has no texts, range or divider.
    if (known == std::end(displayOnlyRows)) return row;
    row.displayName = known->displayName;
    row.unit = known->unit;
    row.divider = known->divider;
    setRange(row, known->min, known->max);
    return row;
}

// Counts the chosen rows of each table. A 21st row for table 3 would make the result false and
// stop the build.
constexpr bool everyTableHoldsItsChannels() {
    for (int table = 0; table < std::ssize(capacities); ++table)
        if (std::cmp_greater(std::ranges::count(chosenChannels, table, &ChosenChannel::table),
                             capacities[table]))
            return false;
    return true;
}
// Without this, the resize in buildChannelGroups would drop surplus rows silently.
static_assert(everyTableHoldsItsChannels());

} // namespace

std::vector<ExportChannelTable> buildChannelGroups(const eLogMap& map) {
    std::vector<ExportChannelTable> tables(std::size(capacities));
    for (const ChosenChannel& chosen : chosenChannels) {
        const eLogMapEntry* channel = map.findChannel(ifDefined(chosen.name));
        tables[chosen.table].push_back(channel ? liveRow(chosen, *channel) : absentRow(chosen));
    }
    // Table 1 has eight chosen rows and gets two empty ones behind them.
    for (std::size_t table = 0; table < tables.size(); ++table)
        tables[table].resize(capacities[table]);
    return tables;
}
