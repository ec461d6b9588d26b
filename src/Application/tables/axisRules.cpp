/*
 * Tells which axis tables belong to a table and what they measure, both depending on variables in
 * the memory map. Tables of rules hold the dependencies; choose() picks from them by node, side
 * and raw value. axesOf() finds the axis tables, and selectAxesFromVariables() then writes name,
 * unit and limits into them, so it has to run again after a variable changes. axisVariables()
 * reports which variables those are, and axisRenewal.cpp relies on it to notice a change.
 */
#include "Application/tables/axisRules.h"

#include "Application/configTree/treeNodes.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/axisSources.h"

#include <algorithm>
#include <initializer_list>

namespace {

/// Rows speak of a window class or of a single table.
bool isAbout(SymbolName tables, const eParamBlock& node) {
    return tables == node.wndClass || tables == node.variable;
}

/// What tables have on one side, by the raw value of a variable; a larger value counts as the last one
/// listed. Null leaves it to the next row of the same tables and side.
template <typename Choice>
struct ChoiceRow {
    // A window class or a table's variable, as isAbout() compares it.
    const char* tables;
    TableSide side;
    const char* variable;
    // Indexed by the raw value, so the order of the entries is part of the rule. The pointers lead
    // to literals and constants that live as long as the program.
    std::initializer_list<const Choice*> choices;

    bool isFor(const eParamBlock& node, TableSide ofSide) const {
        return side == ofSide && isAbout(tables, node);
    }
};

// Walks the rows in order and returns the first choice that is not null, so of two rows for the
// same tables and side the upper one has precedence. For eTable3DWithLoadAFR, alphaNUseMAPForAFR
// at 0 gives null and fuelingType decides; at 1 it gives mapBinsL8 and fuelingType is not read.
// Null at the end means that no row has an answer.
template <typename Choice, std::size_t count>
const Choice* choose(const ChoiceRow<Choice> (&rows)[count], const eParamBlock& node, TableSide side,
                     const eMemoryMap& map) {
    for (const ChoiceRow<Choice>& row : rows) {
        if (!row.isFor(node, side)) continue;
        const int last = static_cast<int>(row.choices.size()) - 1;
        // With two choices, raw values 1, 2 and 3 all take the second, and a negative value takes
        // the first.
        const int index = std::clamp(map.getRawValueByName(row.variable), 0, last);
        if (const Choice* chosen = row.choices.begin()[index]) return chosen;
    }
    return nullptr;
}

using enum TableSide;

/// Names of axis tables.
constexpr ChoiceRow<char> axisChoices[] = {
    {"eTable3DWithLoad", x, "fuelingType", {"mapBins", "tpsBins"}},
    {"eTable3DWithLoadAFR", x, "alphaNUseMAPForAFR", {nullptr, "mapBinsL8"}},
    {"eTable3DWithLoadAFR", x, "fuelingType", {"mapBinsL8", "tpsBinsL8"}},
    {"eTable3DIgnition", x, "fuelingType", {"mapBins", "tpsBins", "tpsBins", "mapBins"}},
    {"eTable3DWithLoad8", x, "fuelingType", {"mapBins8", "tpsBins8"}},
    {"eTable3DWithLoad8B", x, "fuelingType", {"mapBins8B", "tpsBins8B"}},
    {"eTableInjAngle", x, "fuelingType", {"mapBins8B", "tpsBins8B"}},
    {"eTable3DVVTi", x, "fuelingType", {"vvtiMapBins10", "vvtiTPSBins10"}},
    {"eTable3DBoost",
     x,
     "enableMAPControlBoost",
     {"tpsBoostBins", "mapBoostBins", "targetBoostBins", "tpsBoostBins"}},
    {"eTable3DEngineTorque", x, "dsgUseCombinedLoad", {nullptr, "dsgCombinedLoadBin"}},
    {"eTable3DEngineTorque", x, "fuelingType", {"eTqMapBins8", "tpsBinsDSG"}},
    {"eTable3DWithLoadWarmup", y, "fuelingType", {"mapBinsWarmup", "tpsBinsWarmup"}},
    {"eTableETCOpening", y, "dbwUseMAPAsYAxis", {"dbwRPMBins", "dbwMAPBins"}},
};

// Where a name ends in a number, that is the raw upper limit. The factor before the limits turns
// it into the shown one: 200 / 2, 100 / 1 and 1000 / 10 are all 100 %. The TPS sources are
// therefore not interchangeable, since the same raw breakpoint means a different opening under
// each.
constexpr AxisSource map800 = {"MAP", "MAP", "kPa", 1, 0, 800};
constexpr AxisSource map600 = {"MAP", "MAP", "kPa", 1, 0, 600};
constexpr AxisSource tps200 = {"TPS", "TPS", "%", 2, 0, 200};
constexpr AxisSource tps100 = {"TPS", "TPS", "%", 1, 0, 100};
constexpr AxisSource tps1000 = {"TPS", "TPS", "%", 10, 0, 1000};
constexpr AxisSource pps200 = {"PPS", "PPS", "%", 2, 0, 200};
constexpr AxisSource pps100 = {"PPS", "PPS", "%", 1, 0, 100};
constexpr AxisSource rpm20000 = {"RPM", "RPM", "RPM", 1, 0, 20000};
// Same channel and limits as rpm20000, under another caption.
constexpr AxisSource engineRpm20000 = {"Engine RPM", "RPM", "RPM", 1, 0, 20000};
constexpr AxisSource engineRpm15000 = {"Engine RPM", "RPM", "RPM", 1, 0, 15000};
constexpr AxisSource rpmTargetError = {"RPM target error", "", "RPM", 1, 0, 3000};
// The rates have limits symmetric about 0, which usualBins() in axisRenewal.cpp answers with bins
// from 0 upwards.
constexpr AxisSource tpsRate = {"TPS rate", "TPSRate", "%/s", 1, -2000, 2000};
constexpr AxisSource mapSensorRate = {"MAP sensor rate", "mapSensorRate", "kPa/s", 1, -2000, 2000};
constexpr AxisSource vehicleSpeed = {"VSS", "vssSpeed", "km/h", 1, 0, 400};
constexpr AxisSource boost400 = {"Boost", "Boost", "kPa g", 1, 0, 400};
constexpr AxisSource traction500 = {"TC slip", "tcSlip", "%", 10, 0, 500};
constexpr AxisSource combinedLoad = {"Combined load", "dsgLoad", "%", 2, 0, 200};
constexpr AxisSource prethrottleBoost = {"Prethrottle boost", "preThrottleBoostPressure", "kPa g", 1, 0, 800};
constexpr AxisSource nitrousDuty = {"DC", "nitrousStage1DC", "%", 1, 0, 100};
// This one and the next describe the cells of a nitrous fuel table, not an axis; see
// selectNitrousAxes().
constexpr AxisSource nitrousCorrection = {"Nitrous fuel correction", "", "%", 1, -50, 100};
constexpr AxisSource nitrousDose = {"Nitrous fuel dose", "", "g/min", 1, -2500, 2500};

/// What axes measure.
constexpr ChoiceRow<AxisSource> sourceChoices[] = {
    {"eAccEnrichCorrectionTable", x, "accEnrichCorXAxisT", {&tps100, &map600}},
    {"eAccEnrichCorrectionTable", y, "accEnrichCorYAxisT", {&rpm20000, &tpsRate}},
    {"eUpshiftPreload", y, "psPreloadYAxis", {&tps100, &map600}},
    {"eALSTable", x, "alsUsePPSAsXAxis", {&tps200, &pps200}},
    {"eBoostTargetTable", x, "boostXAxis", {&tps100, &pps100, &tps100}},
    {"eTableETCOpening", y, "dbwUseMAPAsYAxis", {&engineRpm20000, &map800, &prethrottleBoost}},
    {"eEngineNoise", y, "knockNoiseUseTPS", {&map800, &tps200}},
    {"eUpshiftTrqReduction", y, "gearCutUseTPS", {&map800, &tps200}},
    {"dsgBlipLevel", x, "dsgBlipUseRPM", {&rpmTargetError, &rpm20000}},
    {"eTableDSGReduction", y, "dsgUseCombinedLoad", {nullptr, &combinedLoad}},
    {"eTableDSGReduction", y, "fuelingType", {&map800, &tps200}},
    {"eTable3DDiffCtrl", x, "diffControlXAxis", {&vehicleSpeed, &boost400}},
    {"eTable3DDiffCtrl", y, "diffControlYAxis", {&tps1000, &traction500}},
    {"eAccEnrichTable", y, "accEnrichType", {&tpsRate, &tpsRate, &mapSensorRate, &tpsRate}},
    {"eLCTableWithLoad", x, "lcLoadAxisType", {&tps100, &map800, &tps100}},
};

/// Tables whose axes the user picks from the whole catalogue (axisSources.h): the variables that hold his
/// choice.
struct CatalogueChoice {
    const char* tables;
    const char* xType;
    // Null when the user chooses the x axis alone; both loops over these rows must test for it.
    const char* yType = nullptr;
};
// The raw values of these variables go to getAxisTypeNames() as they are, without the clamping
// that choose() does.
constexpr CatalogueChoice catalogueChoices[] = {
    {"customIgnitionCorrection", "ignCustomCorrXAxisType", "ignCustomCorrYAxisType"},
    {"customIgnitionCorrection2", "ignCustomCorrXAxisType2", "ignCustomCorrYAxisType2"},
    {"customIgnitionCorrection3", "ignCustomCorrXAxisType3", "ignCustomCorrYAxisType3"},
    {"customFuelCorrection", "fuelCustomCorrXAxisType", "fuelCustomCorrYAxisType"},
    {"customFuelCorrection2", "fuelCustomCorrXAxisType2", "fuelCustomCorrYAxisType2"},
    {"customFuelCorrection3", "fuelCustomCorrXAxisType3", "fuelCustomCorrYAxisType3"},
    {"eTableCustomAirflowCorr", "idleDCCorrXAxisType", "idleDCCorrYAxisType"},
    {"eTable3DPWM1", "pwmTableXAxisType", "pwmTableYAxisType"},
    {"eTable3DPWM2", "pwm2TableXAxisType", "pwm2TableYAxisType"},
    {"eCustomFreqTb", "freqTableAxis"},
    {"eBoostDCCCor", "boostDCCCXAxis"},
};

/// Firmware whose lambda tables have no axes of their own has them on those of the VE tables.
wxString presentAxis(wxString name, const eMemoryMap& map) {
    // "mapBinsL8" becomes "mapBins" when the map has no table of the first name. A name without L8
    // comes back unchanged, even if the map lacks it.
    if (!map.getTable(name)) name.Replace("L8", "");
    return name;
}

/// The MAP and the TPS axis that a node may name itself.
std::vector<wxString> axesOfNode(const eParamBlock& node, TableSide side) {
    // Both names must be given. They come as a pair, the first for a fuelingType of 0 and the
    // second for the others, and chosenAxis() indexes them in that order.
    const bool canName = node.wndClass == "eTable3DWithLoad" || node.wndClass == "eTable3DWithLoadAFR";
    if (side != TableSide::x || !canName || node.wndParam1.empty() || node.wndParam2.empty()) return {};
    return {node.wndParam1, node.wndParam2};
}

/// Empty when the table has no such side.
wxString definedAxis(const eMemoryMapTblEntry& table, TableSide side) {
    if (side == TableSide::x) return table.xBins;
    // A table of a single row has no y axis, whatever its definition names.
    return table.height > 1 ? table.yBins : wxString();
}

// Three sources in order of precedence: the names in the node, the rows of axisChoices, and the
// table's own definition. The result can be the name of an axis that the map does not have; the
// lookup in axesOf() deals with that.
wxString chosenAxis(const eParamBlock& node, const eMemoryMapTblEntry& table, TableSide side,
                    const eMemoryMap& map) {
    // The comparison gives 0 or 1 as the index, so a fuelingType of 2 or 3 takes the second name.
    if (const auto named = axesOfNode(node, side); !named.empty())
        return named[map.getRawValueByName("fuelingType") != 0];
    const char* chosen = choose(axisChoices, node, side, map);
    return chosen ? presentAxis(chosen, map) : definedAxis(table, side);
}

// Collects the axes under all settings, where chosenAxis() gives the one for the present setting.
// The variables of the rows are not read; the map serves to find the table and the names that
// exist in it.
std::vector<wxString> possibleAxes(const eParamBlock& node, TableSide side, const eMemoryMap& map) {
    const eMemoryMapTblEntry* table = map.getTable(node.variable);
    if (!table) return {};
    std::vector<wxString> names = axesOfNode(node, side);
    if (!names.empty()) return names;
    for (const ChoiceRow<char>& row : axisChoices) {
        if (!row.isFor(node, side)) continue;
        // Names are compared after the L8 fallback, since two choices can become the same axis.
        // For eTable3DWithLoadAFR the two rows yield mapBinsL8 and tpsBinsL8, once each.
        for (const char* name : row.choices)
            if (name && !std::ranges::count(names, presentAxis(name, map)))
                names.push_back(presentAxis(name, map));
    }
    // The defined axis counts only when neither the node nor a row names one.
    if (const wxString own = definedAxis(*table, side); names.empty() && !own.empty()) names.push_back(own);
    return names;
}

// Every first parameter other than "stage1" means the second stage.
const char* nitrousType(const eParamBlock& node) {
    return node.wndParam1 == "stage1" ? "nitrousS1Type" : "nitrousS2Type";
}

// The type decides two things separately. Type 0 has RPM on the x axis and a correction in the
// cells, type 1 duty and correction, type 2 RPM and dose, type 3 duty and dose.
void selectNitrousAxes(const eParamBlock& node, const TableAxes& axes, eMemoryMap& map) {
    const int type = map.getRawValueByName(nitrousType(node));
    if (axes.x) setAxisSource(*axes.x, type == 0 || type == 2 ? engineRpm15000 : nitrousDuty);
    // For a fuel table the scale of the cells themselves changes, so the source is set on the
    // table and not on an axis.
    if (node.wndParam2 == "fuel")
        setAxisSource(*map.getTable(node.variable), type <= 1 ? nitrousCorrection : nitrousDose);
}

} // namespace

// Takes a map that can be changed because callers write through the returned pointers. A side is
// null when the map has no axis of the chosen name, and both are null when the table itself is
// missing, so callers test each side.
TableAxes axesOf(const eParamBlock& node, eMemoryMap& map) {
    const eMemoryMapTblEntry* table = map.getTable(node.variable);
    if (!table) return {};
    return {map.getTable(chosenAxis(node, *table, TableSide::x, map)),
            map.getTable(chosenAxis(node, *table, TableSide::y, map))};
}

std::vector<wxString> tableClassAxes(const eParamBlock& node, const eMemoryMap& map) {
    return possibleAxes(node, TableSide::x, map);
}

// This is the y side, as tableClassAxes() is the x side.
std::vector<wxString> tableClassAxesForLoad(const eParamBlock& node, const eMemoryMap& map) {
    return possibleAxes(node, TableSide::y, map);
}

// Must name each variable that the choice of axes or their scales depends on: renewAxes() skips a
// node when none of these has changed. Rows in the tables above are covered by themselves, but a
// rule written as code, such as the nitrous one, needs its own line here.
std::set<wxString> axisVariables(const eParamBlock& node) {
    std::set<wxString> variables;
    const auto addOf = [&](const auto& rows) {
        for (const auto& row : rows)
            if (isAbout(row.tables, node)) variables.insert(row.variable);
    };
    addOf(axisChoices);
    addOf(sourceChoices);
    for (const CatalogueChoice& row : catalogueChoices) {
        if (!isAbout(row.tables, node)) continue;
        variables.insert(row.xType);
        if (row.yType) variables.insert(row.yType);
    }
    if (node.wndClass == "eNitrousTable") variables.insert(nitrousType(node));
    if (node.wndClass == "eTable3DWithLoadFuelTrim")
        variables.insert(std::begin(fuelTrimAxisVariables), std::end(fuelTrimAxisVariables));
    return variables;
}

// The axis tables are found first, because the settings also decide which of them receives the
// scale. For eTableETCOpening, dbwUseMAPAsYAxis at 2 selects dbwMAPBins, the last of two axes, and
// then gives it the third source, the prethrottle boost. The cells of an axis are not converted
// here; renewAxes() looks after breakpoints that no longer fit.
void selectAxesFromVariables(const eParamBlock& node, eMemoryMap& map) {
    const TableAxes axes = axesOf(node, map);
    if (node.wndClass == "eTable3DWithLoadFuelTrim") selectFuelTrimAxes(map);
    if (node.wndClass == "eNitrousTable") selectNitrousAxes(node, axes, map);

    for (const CatalogueChoice& row : catalogueChoices) {
        if (!isAbout(row.tables, node)) continue;
        if (axes.x) getAxisTypeNames(*axes.x, map.getRawValueByName(row.xType));
        if (axes.y && row.yType) getAxisTypeNames(*axes.y, map.getRawValueByName(row.yType));
    }
    // Without a source the axis keeps its scale. For eTableDSGReduction, dsgUseCombinedLoad at 1
    // gives the combined load; at 0 the next row takes MAP or TPS by fuelingType.
    for (const TableSide side : {x, y})
        if (const AxisSource* source = choose(sourceChoices, node, side, map); source && axes.on(side))
            setAxisSource(*axes.on(side), *source);
}

bool isIgnitionOverThrottle(const eMemoryMap& map) {
    // A node made up for the question: choose() looks at nothing but its class and variable.
    // Asking the same row that the ignition table uses keeps both answers alike. A fuelingType of
    // 1 or 2 gives true, 0 and 3 give false.
    eParamBlock node(eTreeNodeKind::table);
    node.wndClass = "eTable3DIgnition";
    // The wxString makes this a comparison of the texts, not of two pointers.
    return choose(axisChoices, node, x, map) == wxString("tpsBins");
}

wxString rotarySwitchChannel(const eParamBlock& node, const eMemoryMap& map) {
    if (node.wndClass != "eRotarySwitchTable") return "";
    unsigned long number;
    // The parameter is either the number itself or the name of a variable that holds it.
    if (!node.wndParam1.ToULong(&number)) number = map.getRawValueByName(ifDefined(node.wndParam1));
    // One number covers three groups: 1 … 9 are rotarySwitch1 … 9, 10 … 19 are CAN 1 … 10, and 20
    // … 29 are BT 1 … 10. So 12 gives rotarySwitchCAN3 and 25 gives rotarySwitchBT6. From 30 on
    // the result is empty, as it is for other window classes; a negative raw value ends there too,
    // since it becomes a huge unsigned number.
    if (number == 0) return "zero";
    if (number < 10) return wxString::Format("rotarySwitch%lu", number);
    if (number < 20) return wxString::Format("rotarySwitchCAN%lu", number - 9);
    if (number < 30) return wxString::Format("rotarySwitchBT%lu", number - 19);
    return "";
}
