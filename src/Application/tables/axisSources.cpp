/*
 * Gives axis tables the meaning that a source number or the map's variables choose: description,
 * live channel, unit, divider and raw limits. A number is looked up in the catalogue and written
 * to the axis by setAxisSource, which cuts the limits to the axis' storage, so the storage has to
 * be settled before the description. For the fuel trim axes both are chosen here. FileLimits swaps
 * in other limits for all tables of a map and puts the former ones back when it is destroyed.
 */
#include "Application/tables/axisSources.h"

#include "Application/memoryMap/memoryMap.h"

#include <algorithm>

namespace {

/// One source, or several that differ by a number, which then replaces the %d in description and channel.
struct CatalogueRow {
    // The row answers to the numbers from firstType up to, but not including, firstType + count.
    int firstType;
    int count;
    // Takes effect only through a %d in the texts; rows without one leave it at 0.
    int firstNumber;
    AxisSource source;
};

// The number ranges must not overlap, since the lookup does not stop at a match and a later row
// would win. Gaps, such as 25 to 49, have no meaning. The limits are raw: 0 to 200 with divider 2
// is 0 to 100 %.
constexpr CatalogueRow catalogue[] = {
    {0, 1, 0, {"MAP", "MAP", "kPa", 1, 0, 800}},
    {1, 1, 0, {"TPS", "TPS", "%", 2, 0, 200}},
    {2, 1, 0, {"CLT", "CLT", "°C", 1, -40, 200}},
    {3, 1, 0, {"IAT", "IAT", "°C", 1, -40, 120}},
    {4, 6, 1, {"Analog Input #%d", "analogIn%d", "V", 51, 0, 255}},
    {10, 1, 0, {"Engine RPM", "RPM", "RPM", 1, 0, 20000}},
    {11, 1, 0, {"Vehicle speed", "vssSpeed", "km/h", 1, 0, 400}},
    {12, 1, 0, {"Boost DC", "boostDC", "%", 1, 0, 100}},
    {13, 1, 0, {"Ethanol content", "flexFuelEthanolContent", "%", 2, 0, 200}},
    {14, 8, 1, {"CAN Analog #%d", "CANain%d", "V", 51, 0, 255}},
    {22, 1, 0, {"EGT #1", "Egt1", "°C", 1, 0, 1100}},
    {23, 1, 0, {"EGT #2", "Egt2", "°C", 1, 0, 1100}},
    {24, 1, 0, {"TPS Rate", "TPSRate", "%/s", 1, -2000, 2000}},
    {50, 4, 1, {"Rotary switch #%d", "rotarySwitch%d", "", 1, 0, 9}},
    {60, 4, 1, {"Rotary switch CAN #%d", "rotarySwitchCAN%d", "", 1, 0, 9}},
    {80, 1, 0, {"AC Evap temp.", "acEvap", "°C", 1, -40, 127}},
    {81, 1, 0, {"Engine oil temp.", "oilTemperature", "°C", 1, -40, 215}},
    {82, 1, 0, {"Fuel temp.", "fuelTemperature", "°C", 1, -20, 127}},
    {83, 1, 0, {"Cyl. head temp. #1", "cylHeadTemp1", "°C", 1, 0, 255}},
    {84, 1, 0, {"Cyl. head temp. #2", "cylHeadTemp2", "°C", 1, 0, 255}},
    {85, 1, 0, {"Ambient temp.", "ambientTemperature", "°C", 1, -40, 215}},
    {86, 1, 0, {"Pre IC temp.", "preICTemperature", "°C", 1, -40, 215}},
    {87, 1, 0, {"Post IC temp.", "postICTemperature", "°C", 1, -40, 215}},
    {88, 1, 0, {"Power steering temp.", "powerSteeringTemperature", "°C", 1, -40, 215}},
    {89, 1, 0, {"Differential oil temp.", "diffOilTemp", "°C", 1, -40, 215}},
    {90, 1, 0, {"Brake fluid temp.", "brakeFluidTemperature", "°C", 1, -40, 215}},
    {91, 1, 0, {"Gearbox oil temp.", "gearBoxOilTemp", "°C", 1, -40, 215}},
    {100, 1, 0, {"Oil pressure", "oilPressure", "bar", 16, 0, 255}},
    {101, 1, 0, {"Back pressure", "backPressure", "bar", 32, 0, 255}},
    {102, 1, 0, {"Coolant pressure", "coolantPressure", "kPa", 1, 0, 255}},
    {103, 1, 0, {"Crankcase pressure", "crankCasePressure", "kPa", 1, 0, 255}},
    {104, 1, 0, {"Diff.oil pressure", "diffOilPressure", "bar", 8, 0, 255}},
    {105, 1, 0, {"Fuel pressure", "fuelPressure", "bar", 16, 0, 255}},
    {106, 1, 0, {"AC pressure", "acPressure", "kPa", 1, 0, 4000}},
    {107, 4, 9, {"CAN Analog #%d", "CANain%d", "V", 51, 0, 255}},
    {111, 1, 0, {"Boost", "Boost", "kPa g", 1, 0, 500}},
    {112, 1, 0, {"Injectors DC", "injDC", "%", 2, 0, 200}},
    {113, 1, 0, {"Idle target", "idleTarget", "RPM", 1, 0, 15000}},
    {114, 1, 0, {"Boost target", "boostTarget", "kPa g", 1, 0, 10000}},
    {115, 1, 0, {"Baro", "Baro", "kPa", 1, 50, 120}},
    {116, 1, 0, {"Timer 1", "timer1", "s", 10, 0, 250}},
    {117, 1, 0, {"Timer 2", "timer2", "s", 10, 0, 250}},
    {118, 1, 0, {"Pre throttle boost pressure", "preThrottleBoostPressure", "kPa g", 1, 0, 600}},
    {119, 1, 0, {"Secondary inj. split", "secondaryInjSplit", "%", 2, 0, 200}},
    {120, 1, 0, {"Engine runtime", "engineRuntime", "s", 1, 0, 65535}},
    {121, 1, 0, {"Idle RPM error", "idleRPMError", "RPM", 1, -5000, 5000}},
    {122, 1, 0, {"Turboshaft speed", "turboShaftSpeed", "kRPM", 100, 0, 32000}},
    {123, 1, 0, {"Estimated airflow", "airFlow", "g/s", 10, 0, 32000}},
    {124, 1, 0, {"Knock count", "knockCount", "", 1, 0, 32000}},
    {125, 1, 0, {"Fuel pressure error", "fuellPressureError", "kPa", 1, -2000, 2000}},
};

// What the fuel trim axes measure while fuelTrimCustomAxes is 0. Here the speed ends at 15000, not
// at 20000 as in the catalogue.
constexpr AxisSource fuelTrimPressure = {"MAP", "MAP", "kPa", 1, 0, 800};
constexpr AxisSource fuelTrimThrottle = {"TPS", "TPS", "%", 2, 0, 200};
constexpr AxisSource fuelTrimSpeed = {"RPM", "RPM", "RPM", 1, 0, 15000};

/// The tables whose limits belong to one of several meanings. Nitrous fuel is a correction or a dose.
constexpr const char* customTables[] = {
    "customIXBins8",
    "customIYBins8",
    "customIX2Bins8",
    "customIY2Bins8",
    "customIX3Bins8",
    "customIY3Bins8",
    "customFXBins8",
    "customFYBins8",
    "customFX2Bins8",
    "customFY2Bins8",
    "customFX3Bins8",
    "customFY3Bins8",
    "pwm2XAxis",
    "pwm2YAxis",
    "pwmXAxis",
    "pwmYAxis",
    "tpsRateBins",
    "diffCtrlVSSBin",
    "idleCustomCorrX",
    "idleCustomCorrY",
    "fuelTrimLoad",
    "fuelTrimRPM",
    "mapKnockBin",
    "upshiftTorqRedMAPBins",
    "psLoad",
    "lcLoadBins",
    "dsgBlipXBins",
    "accEnrichCustomCorrXBin",
    "accEnrichCustomCorrYBin",
    "boostDCCCBins",
    "freqCustomXAxis",
    "nitrousS1Xaxis",
    "nitrousS2Xaxis",
    "nitrousS1Fuel",
    "nitrousS2Fuel",
};

} // namespace

// The result depends on the storage at the time of the call, so whoever changes the storage later
// has to describe the axis again.
void setAxisSource(eMemoryMapTblEntry& axis, const AxisSource& source) {
    axis.desc = source.description;
    axis.logdep = source.channel;
    // Units such as °C are not ASCII and must be decoded as UTF-8, whatever the locale is.
    axis.setUnit(wxString::FromUTF8(source.unit));
    axis.divider = float(source.divider);
    // A source that begins at -40 starts at 0 on an axis whose storage has no sign.
    axis.min = std::max(source.min, axis.storageLimits().min);
    axis.max = std::min(source.max, axis.storageLimits().max);
}

void getAxisTypeNames(eMemoryMapTblEntry& axis, int sourceType) {
    for (const CatalogueRow& row : catalogue) {
        if (sourceType < row.firstType || sourceType >= row.firstType + row.count) continue;
        setAxisSource(axis, row.source);
        // Source 6 belongs to the row that starts at 4 and counts from 1, so 6 - 4 + 1 gives
        // analogIn3. In the same way source 107 gives CANain9.
        const wxString number = wxString::Format("%d", sourceType - row.firstType + row.firstNumber);
        axis.desc.Replace("%d", number);
        axis.logdep.Replace("%d", number);
    }
}

// Describes both axes twice: the first pass shows whether the source needs a sign, the second sets
// the limits for the storage chosen from that.
void selectFuelTrimAxes(eMemoryMap& map) {
    eMemoryMapTblEntry* const load = map.getTable("fuelTrimLoad");
    eMemoryMapTblEntry* const speed = map.getTable("fuelTrimRPM");
    if (!load || !speed) return;
    // A source number without a meaning changes nothing here, so the limits from before then
    // decide about the sign below.
    const auto describe = [&] {
        if (map.getRawValueByName("fuelTrimCustomAxes") != 0) {
            getAxisTypeNames(*load, map.getRawValueByName("fuelTrimXAxisType"));
            getAxisTypeNames(*speed, map.getRawValueByName("fuelTrimYAxisType"));
        } else {
            setAxisSource(*load,
                          map.getRawValueByName("fuelingType") >= 1 ? fuelTrimThrottle : fuelTrimPressure);
            setAxisSource(*speed, fuelTrimSpeed);
        }
    };
    // These two have a sign only for sources that need one, and else the larger range.
    for (eMemoryMapTblEntry* axis : {load, speed})
        axis->setStorage(Storage::sword);
    // Signed storage lets a minimum below zero survive the cut, so that the next step can see it.
    // Unsigned storage would raise it to 0, and no source would seem to need a sign.
    describe();
    for (eMemoryMapTblEntry* axis : {load, speed})
        if (axis->min >= 0) axis->setStorage(Storage::word);
    // Signed storage has cut large maxima, such as the 65535 of engine runtime. Where the storage
    // is unsigned now, this brings them back.
    describe();
}

FileLimits::FileLimits(eMemoryMap& map) : m_map(map) {
    // Has to come first, as it may change the storage of the two trim axes, from which their
    // limits are taken below.
    selectFuelTrimAxes(map);
    // exchangeLimits hands back the limits that it replaces, and these are kept in the order of
    // the map's tables.
    for (eMemoryMapTblEntry& table : map.tables())
        m_shown.push_back(table.exchangeLimits(table.definedLimits));
    // Follows the loop over all tables, which would otherwise overwrite these limits. What is
    // handed back here is dropped, as the limits to restore are already in m_shown.
    for (const char* name : customTables)
        if (eMemoryMapTblEntry* const table = map.getTable(name))
            table->exchangeLimits(table->storageLimits());
}

// Pairs tables and saved limits by position alone, so no table may be added, removed or moved
// while the object lives, and the map must outlive it.
FileLimits::~FileLimits() {
    auto shown = m_shown.begin();
    for (eMemoryMapTblEntry& table : m_map.tables())
        table.exchangeLimits(*shown++);
}
