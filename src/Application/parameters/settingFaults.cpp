/*
 * Checks the settings of a memory map against each other and collects what does not fit as faults.
 * A check reads raw values and tables and returns a message, which is empty when the settings go
 * together; a table pairs it with the settings it is about. The combinations run first, then the
 * pressure thresholds, the sensor ends and the needs that findLacks reports. Their messages all
 * pass one gate, which drops empty ones and those about a setting that is not in use, and marks
 * the rows of the others.
 */
#include "Application/configTree/configTree.h"
#include "Application/liveData/logMap.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/faults.h"
#include "Application/parameters/functionNeeds.h"
#include "Application/parameters/parameterRules.h"
#include "Application/tables/axisRules.h"
#include "Application/tables/coilDwell.h"
#include "Application/tables/tableSnapshot.h"
#include "Application/tables/tableUse.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>
#include <climits>
#include <cstdlib>
#include <initializer_list>

namespace {

/// A pressure, and a setting's value, as the user reads them.
wxString pressureText(int kilopascals) {
    // Whole numbers do for kPa, but a psi is nearly 7 kPa, so it gets a decimal: 250 kPa reads as
    // 36.3 psi.
    if (!appSettings().imperialUnits()) return wxString::Format("%d kPa", kilopascals);
    return wxString::Format("%.1f psi", toImperial(UnitKind::kilopascal, static_cast<float>(kilopascals)));
}

wxString valueText(const eMemoryMapEntry& variable, int value) {
    // A bool is worded here as yes or no; for other types the entry words its own value.
    if (variable.getType() != "bool") return variable.getValueText(value);
    return localizedText(value ? Text::yes : Text::no);
}

wxString checkInjectionTiming(const eMemoryMap& map) {
    // Only the two together clash: an injAngleCtrl above 0 and the double squirt. Either one alone
    // passes.
    if (map.getRawValueByName("injAngleCtrl") <= 0 || map.getRawValueByName("fireInjectorTwicePerCycle") == 0)
        return {};
    return "For Injection Timing Control using Start of Injection or End of Injection, the Squirt Twice Per "
           "Cycle option must not be enabled. Please disable this option.";
}

// Starts from the first cell and not from 0, so a table of negative cells gives its true highest
// value. The table needs at least one cell.
float highestIn(const eMemoryMapTblEntry& table) {
    float highest = table.getCellValue(0, 0);
    for (int y = 0; y < table.height; ++y)
        for (int x = 0; x < table.width; ++x)
            highest = std::max(highest, table.getCellValue(x, y));
    return highest;
}

// The angle has to lie between the greatest advance in ignTable and one cylinder's share of the
// 720 degrees of a cycle, both ends included. With 4 cylinders the share is 180. If the greatest
// advance is 35, an angle of 30 is too low, 35 to 180 pass and 181 is too high.
wxString checkTriggerAngle(const eMemoryMap& map) {
    // Taken as at least 1, because the next line divides by it.
    const int cylinders = std::max(map.getRawValueByName("numCylinders"), 1);
    const int limit = 720 / cylinders, angle = map.getRawValueByName("triggerAngle");
    const float advance = highestIn(*map.getTable("ignTable"));
    if (angle < advance) return localizedText(Text::triggerAngleBelowAdvance, advance);
    if (angle <= limit) return {};
    return wxString::Format(
        "The trigger angle value is too high. The maximum valid value for %d cylinders is "
        "%d degrees!",
        cylinders, limit);
}

// Both tooth checks leave early with this text, since they go on to divide by the teeth and the
// cylinders.
const char* const noTeeth = "The number of primary trigger teeth and cylinders must be greater than zero.";

wxString checkTriggerTeeth(const eMemoryMap& map) {
    const int teeth = map.getRawValueByName("numTeeth");
    const int cylinders = map.getRawValueByName("numCylinders");
    if (teeth <= 0 || cylinders <= 0) return noTeeth;
    // A cycle is two turns, hence twice the teeth. 60 teeth and 4 cylinders pass: 360 % 60 is 0
    // and 120 % 4 is 0. 36 teeth and 5 cylinders fail, because 72 % 5 leaves 2.
    if (360 % teeth == 0 && 2 * teeth % cylinders == 0) return {};
    return "The declared number of primary trigger teeth is incorrect. Their number multiplied by 2 "
           "should be divisible without remainder by the number of cylinders, and 360 should be "
           "divisible by the number of teeth without remainder. Typical numbers of teeth are 60, 36, "
           "24, 12, (number of cylinders), (number of cylinders divided by 2).";
}

/// How many teeth the wheels of the trigger types lack at the end of each turn.
int missingTeeth(int triggerType) {
    // Other types give 0. The gap then starts at the tooth count itself, which no remainder can
    // reach, so the check of the first tooth passes.
    return triggerType == 0 ? 2 : triggerType == 1 ? 1 : triggerType == 18 ? 3 : 0;
}

// Follows the sparks of a whole cycle over the wheel and fails as soon as one falls where teeth
// are missing.
wxString checkFirstTriggerTooth(const eMemoryMap& map) {
    const int teeth = map.getRawValueByName("numTeeth");
    const int cylinders = map.getRawValueByName("numCylinders");
    if (teeth <= 0 || cylinders <= 0) return noTeeth;
    // Teeth count from 0 here. A wheel of 60 that lacks 2 has its gap from 58 on, so places 58 and
    // 59 are refused.
    const int gap = teeth - missingTeeth(map.getRawValueByName("primTrigerType"));
    int tooth = map.getRawValueByName("firstTriggerTooth");
    // The step is one cylinder's share of the teeth of two turns, 30 for 60 teeth and 4 cylinders.
    // A first tooth of 20 leads to 20, 50, 80 and 110, on the wheel 20, 50, 20 and 50, which is
    // fine. A first tooth of 28 leads to 58 and fails in a gap that starts there.
    for (int event = 0; event < cylinders; ++event, tooth += 2 * teeth / cylinders)
        if (tooth % teeth >= gap)
            return "The first trigger tooth value is invalid, as the ignition event would occur at "
                   "the missing tooth gap. Please adjust the first trigger tooth value!";
    return {};
}

/// The cylinders fire one after the other, each once.
wxString checkFiringOrder(const eMemoryMap& map) {
    const int cylinders = map.getRawValueByName("numCylinders");
    std::set<int> order;
    for (int event = 1; event <= cylinders; ++event)
        order.insert(map.getRawValueByName(wxString::Format("firingOrder%d", event)));
    // The set drops repeats. As many different numbers as cylinders, from 1 up to their count, can
    // only be each cylinder once. For four cylinders 1, 3, 4, 2 passes, while 1, 3, 3, 2 leaves
    // only three numbers and fails.
    const bool isWhole =
        std::ssize(order) == cylinders && *order.begin() == 1 && *order.rbegin() == cylinders;
    return isWhole ? wxString() : localizedText(Text::firingOrderIncomplete, cylinders);
}

/// Each cylinder comes twice in a cycle to the place where the crankshaft is for its spark.
wxString checkSingleSpark(const eMemoryMap& map) {
    // Raw values of primTrigerType that count as telling the phase without a secondary pattern.
    static constexpr int wheelsWithPhase[] = {4, 5, 9, 16, 17, 24, 26, 27, 30, 31, 32};
    // The phase matters only with both values at 0, for single spark without a distributor. A
    // value in either one ends the check without a message.
    const bool isPhaseNeeded =
        map.getRawValueByName("ignOutputsMode") == 0 && map.getRawValueByName("sparkDistribution") == 0;
    const bool isPhaseKnown = map.getRawValueByName("secTrigerPattern") != 0 ||
                              std::ranges::count(wheelsWithPhase, map.getRawValueByName("primTrigerType"));
    return isPhaseNeeded && !isPhaseKnown ? localizedText(Text::singleSparkNeedsCam) : wxString();
}

/// One coil for many cylinders has to charge and to burn between two sparks.
wxString checkDistributor(const eMemoryMap& map) {
    // Charging may take up to 80 percent of the time between two sparks; the rest is left for the
    // burn.
    constexpr double largestShare = 0.8;
    const eMemoryMapTblEntry* const correction = map.getTable("dwellRPMCorr");
    if (map.getRawValueByName("sparkDistribution") == 0 || !correction) return {};
    const double limit = map.getRawValueByName("rpmLimit");
    std::vector<double> speeds = breakpointsOf(map.getTable(correction->xBins), correction->width);
    const double uncorrected = dwellOfRunningEngine(map);
    eTableSnapshot dwell(speeds, {0});
    // The cells are percent on top of the plain dwell: with a dwell of 3, a cell of -10 gives 2.7.
    // The curve covers all breakpoints, and the speeds to test are cut down only afterwards.
    for (int x = 0; x < correction->width; ++x)
        dwell.cell(x, 0) = uncorrected * (1 + correction->getCellValue(x, 0) / 100);
    // The engine never runs beyond the limit for long, so breakpoints above it do not count, but
    // the limit itself is tested even if it lies between two. Breakpoints 1000, 4000 and 8000 with
    // a limit of 6500 lead to tests at 1000, 4000 and 6500. The message names the first speed that
    // fails.
    std::erase_if(speeds, [&](double speed) { return speed > limit; });
    speeds.push_back(limit);
    for (const double speed : speeds)
        if (dwell.snapshotLookup(speed, 0) > largestShare * timeBetweenSparks(map, speed))
            return localizedText(Text::coilChargesTooLong, static_cast<int>(speed));
    return {};
}

wxString checkDistributorMode(const eMemoryMap& map) {
    // With a distributor only an ignOutputsMode of 0 passes, the one that checkSingleSpark treats
    // as single spark.
    const bool isWasted =
        map.getRawValueByName("sparkDistribution") != 0 && map.getRawValueByName("ignOutputsMode") != 0;
    return isWasted ? localizedText(Text::distributorNeedsSingleSpark) : wxString();
}

wxString checkMapSensor(const eMemoryMap& map) {
    // The built-in sensor wins over an analog input, so choosing both leaves the external sensor
    // without effect.
    const bool isIgnored =
        map.getRawValueByName("useBuiltInMap") != 0 && map.getRawValueByName("mapAnalogIn") != 0;
    return isIgnored ? localizedText(Text::externalMapIsIgnored) : wxString();
}

/// A pedal whose voltage really falls mostly has a check signal that rises.
wxString checkPedalDirection(const eMemoryMap& map) {
    // Compares the stored ends, not a live voltage: 800 released and 200 pressed is a falling
    // signal.
    const auto falls = [&](const char* released, const char* pressed) {
        return map.getRawValueByName(released) > map.getRawValueByName(pressed);
    };
    // A check signal that is connected and rises vouches for a falling main signal, which is then
    // accepted. If the check signal falls too, or there is none, the ends of the main signal count
    // as exchanged.
    const bool isChecked =
        map.getRawValueByName("ppsInputCheck") != 0 && !falls("ppsCheckMin", "ppsCheckMax");
    const bool isExchanged = map.getRawValueByName("dbwMode") != 0 && falls("ppsMin", "ppsMax") && !isChecked;
    return isExchanged ? localizedText(Text::pedalIsExchanged) : wxString();
}

/// Above these pressures something acts, so the MAP sensor has to reach beyond them.
constexpr const char* pressureThresholds[] = {"fuelCutAbovePressure", "lgMinMAP",    "knockActionMinMAP",
                                              "shortTermMinMAP",      "vtecMAPMin1", "vtecMAPMin2"};

/// In kPa. The client does not know how far the ECU's own sensor reaches.
int endOfMapSensor(const eMemoryMap& map) {
    // The greatest int stands for an end that is not known. Thresholds then lie below it, and the
    // lower of it and the fuel cut is the fuel cut, so the callers need no special case.
    const eMemoryMapTblEntry* const sensor = map.getTable("mapSensorCal");
    if (!sensor || map.getRawValueByName("useBuiltInMap") != 0) return INT_MAX;
    // The two ends of the calibration may stand in either order, so the greater one counts.
    return std::max(sensor->getRawCell(0, 0), sensor->getRawCell(1, 0));
}

/// A sensor that ends at the pressure outside is for an engine that nothing can overboost.
wxString checkPressureThreshold(const eMemoryMap& map, const wxString& threshold) {
    constexpr int outside = 110; // kPa
    const int highest = endOfMapSensor(map);
    // A threshold exactly at the end of the sensor is not reached: with an end of 250 kPa, 249
    // passes and 250 is reported. A sensor that ends at 110 kPa or less excuses the fuel cut
    // alone; the other thresholds still have to lie below its end.
    const bool isReached = map.getRawValueByName(threshold) < highest;
    const bool isNeedless = threshold == "fuelCutAbovePressure" && highest <= outside;
    return isReached || isNeedless ? wxString()
                                   : localizedText(Text::thresholdBeyondMapSensor, pressureText(highest));
}

/// The greatest pressure that boost control goes for, and the table that asks for it.
struct BoostTarget {
    // The description for the user, not the name the table is looked up by.
    wxString table;
    int pressure = 0; ///< absolute, in kPa; 0 while boost control is off
};

BoostTarget highestBoostTarget(const eMemoryMap& map) {
    constexpr int outside = 100; // kPa
    BoostTarget highest;
    for (const char* name : {"boostTarget1", "boostTarget2"}) {
        const eMemoryMapTblEntry& targets = *map.getTable(name);
        // The cells hold pressure above the outside, and the other pressures here are absolute, so
        // 100 kPa is added. The fraction is cut off: a highest cell of 80.6 gives 180.
        const int pressure = outside + int(highestIn(targets));
        // A table counts only while boost control is on and TableUse names no reason for it to
        // rest. If neither counts, the pressure stays 0, which the callers take as nothing to
        // check. Of two equal targets the first table is kept.
        const bool acts = map.getRawValueByName("boostControlType") != 0 &&
                          TableUse(name, map, eLogMap()).reasonToRest(nullptr).empty();
        if (acts && pressure > highest.pressure) highest = {targets.desc, pressure};
    }
    return highest;
}

/// Closed loop would open the valve ever further, until only the fuel cut is left.
wxString checkBoostTargets(const eMemoryMap& map) {
    // The target has to stay below both the end of the sensor and the fuel cut, whichever is
    // lower. With a sensor to 300 kPa and a cut at 250, a target of 249 passes and 250 is reported
    // with 250 as the limit.
    const int limit = std::min(endOfMapSensor(map), map.getRawValueByName("fuelCutAbovePressure"));
    const auto [table, highest] = highestBoostTarget(map);
    if (highest == 0 || highest < limit) return {};
    return localizedText(Text::boostTargetTooHigh, table, pressureText(highest), pressureText(limit));
}

/// The last breakpoint of a table over the pressure, in kPa.
int lastPressureOf(const eMemoryMapTblEntry& table, const eMemoryMap& map) {
    // The breakpoints are a table of their own, found by the name in xBins. Its last cell is the
    // greatest pressure only as long as they rise.
    const eMemoryMapTblEntry& pressures = *map.getTable(table.xBins);
    return pressures.getRawCell(pressures.width - 1, 0);
}

/// Beyond the last breakpoint the ECU goes on with the last column: the spark of an engine without boost.
wxString checkIgnitionReachesTargets(const eMemoryMap& map) {
    const eMemoryMapTblEntry& ignition = *map.getTable("ignTable");
    const int last = lastPressureOf(ignition, map);
    // With the ignition table over throttle, its axis holds no pressure to compare with. A target
    // equal to the last breakpoint is still covered.
    if (isIgnitionOverThrottle(map) || highestBoostTarget(map).pressure <= last) return {};
    return localizedText(Text::tableEndsBelowBoost, ignition.desc, pressureText(last));
}

wxString checkTablesReachBoost(const eMemoryMap& map) {
    // Only fuelingType 0 is checked. The tables are tried in the order below, and the message
    // names the first that ends too early.
    if (map.getRawValueByName("fuelingType") != 0) return {};
    for (const char* name : {"ignTable", "veTable", "lambdaTable"}) {
        const eMemoryMapTblEntry& table = *map.getTable(name);
        const int last = lastPressureOf(table, map);
        // A factor of 1.4 in whole numbers: the fuel cut may lie up to 40 percent above the last
        // breakpoint. With a last breakpoint of 200 kPa, a cut at 280 gives 1400 against 1400 and
        // passes; 281 gives 1405 and is reported.
        if (map.getRawValueByName("fuelCutAbovePressure") * 5 > last * 7)
            return localizedText(Text::tableEndsBelowBoost, table.desc, pressureText(last));
    }
    return {};
}

/// Beside lambda 1 a narrowband sensor only tells rich from lean.
wxString checkNarrowband(const eMemoryMap& map) {
    // Raw cells hold lambda in hundredths, so 98 to 102 pass, and 97 or 103 does not.
    constexpr int stoichiometric = 100, tolerance = 2;
    const eMemoryMapTblEntry& targets = *map.getTable("lambdaTable");
    const eMemoryMapTblEntry& pressures = *map.getTable(targets.xBins);
    const int highest = map.getRawValueByName("shortTermMaxMAP");
    const bool isSteered =
        map.getRawValueByName("shortTermEnable") != 0 && map.getRawValueByName("oxygenSensorType") == 0;
    // Does not run at all unless the correction is on and the sensor is of type 0. It stops at the
    // first breakpoint above shortTermMaxMAP, which relies on rising pressures: with 40, 80 and
    // 120 and a maximum of 100, only the first two columns are read.
    for (int x = 0; isSteered && x < targets.width && pressures.getRawCell(x, 0) <= highest; ++x)
        for (int y = 0; y < targets.height; ++y)
            if (std::abs(targets.getRawCell(x, y) - stoichiometric) > tolerance)
                return localizedText(Text::narrowbandKnowsOneLambda, pressureText(highest));
    return {};
}

/// Nitrous without its fuel melts the engine.
wxString checkNitrousEnd(const eMemoryMap& map, const char* revLimit, const char* cutType) {
    // The fuel cut would come while nitrous still flows. An end exactly at the limit passes, as
    // does a limit whose cut type is 0. With an end of 7000 and a fuel cut at 6500 the message
    // names 6500.
    const int end = map.getRawValueByName("nitrousMaxRPM"), limit = map.getRawValueByName(revLimit);
    const bool cutsFuel = map.getRawValueByName(cutType) != 0;
    return cutsFuel && end > limit ? localizedText(Text::nitrousBeyondRevLimit, limit) : wxString();
}

wxString checkNitrous1(const eMemoryMap& map) {
    return checkNitrousEnd(map, "rpmLimit", "revLimit1CutType");
}

wxString checkNitrous2(const eMemoryMap& map) {
    // The second limit counts only when an input is chosen for it; the first one has no such
    // condition.
    const bool isLimited = map.getRawValueByName("revLimit2Input") != 0;
    return isLimited ? checkNitrousEnd(map, "revLimit2Target", "revLimit2CutType") : wxString();
}

wxString checkIgnitionLock(const eMemoryMap& map) {
    // Reported at any angle, since the lock itself is the point. The format drops needless zeros:
    // 10.0 reads as 10, 10.5 stays.
    if (map.getRawValueByName("lockIgnition") == 0) return {};
    return localizedText(Text::ignitionIsLocked,
                         wxString::Format("%g", map.getVariableValue("lockIgnitionAngle")));
}

/// What several settings make together. All of their rows are red.
struct Combination {
    wxString (*check)(const eMemoryMap&);
    std::initializer_list<const char*> variables; ///< first the one that it is about
    Fault::Kind kind = Fault::Kind::conflict;
};

// The first setting of a row matters most: the fault stands on its page, and is dropped when that
// setting is not in use. If the map lacks any setting of a row, its check does not run. Rows
// without a kind are conflicts.
constexpr Combination combinations[] = {
    {checkInjectionTiming, {"injAngleCtrl", "fireInjectorTwicePerCycle"}},
    {checkTriggerAngle, {"triggerAngle", "numCylinders"}},
    {checkTriggerTeeth, {"numTeeth", "numCylinders"}},
    {checkFirstTriggerTooth, {"firstTriggerTooth", "numTeeth", "numCylinders"}},
    {checkFiringOrder,
     {"firingOrder1", "firingOrder2", "firingOrder3", "firingOrder4", "firingOrder5", "firingOrder6",
      "firingOrder7", "firingOrder8", "numCylinders"}},
    {checkSingleSpark, {"ignOutputsMode", "secTrigerPattern"}},
    {checkDistributor, {"sparkDistribution", "rpmLimit"}, Fault::Kind::lack},
    {checkDistributorMode, {"ignOutputsMode"}},
    {checkMapSensor, {"useBuiltInMap", "mapAnalogIn"}},
    {checkPedalDirection, {"ppsMin", "ppsMax"}},
    {checkBoostTargets, {"boostControlType", "fuelCutAbovePressure"}},
    {checkIgnitionReachesTargets, {"boostControlType"}},
    {checkTablesReachBoost, {"fuelCutAbovePressure"}, Fault::Kind::lack},
    {checkNarrowband, {"shortTermEnable", "shortTermMaxMAP", "oxygenSensorType"}},
    {checkNitrous1, {"nitrousMaxRPM", "rpmLimit", "revLimit1CutType"}},
    {checkNitrous2, {"nitrousMaxRPM", "revLimit2Target", "revLimit2CutType"}},
    {checkIgnitionLock, {"lockIgnition"}},
};

/// The two ends of a sensor. Closer together, they make much of its noise, or nothing of its signal.
constexpr struct {
    // The order of the two is the order in the message. The least distance is in the unit of the
    // settings' values, not in raw steps.
    const char* ends[2];
    float least;
} sensorEnds[] = {
    {{"tpsMin", "tpsMax"}, 0.5F},      {{"tpsCheckMin", "tpsCheckMax"}, 0.5F},
    {{"ppsMin", "ppsMax"}, 0.5F},      {{"ppsCheckMin", "ppsCheckMax"}, 0.5F},
    {{"wboAFRAt0V", "wboAFRAt5V"}, 1}, {{"wbo2AFRAt0V", "wbo2AFRAt5V"}, 1},
};

} // namespace

std::vector<Fault> findSettingFaults(const eMemoryMap& map, const eConfigTreeStructure& tree) {
    std::vector<Fault> faults;
    // The last part of a path is the setting's own name, so the page is what stands before it. The
    // nameOf below takes the other half.
    const auto pageOf = [&](const wxString& variable) {
        return tree.variablePathText(variable).BeforeLast('/');
    };
    const auto add = [&](Fault::Kind kind, const wxString& problem, const std::vector<wxString>& variables) {
        // The first setting is dereferenced, so it has to exist in the map. An empty problem
        // leaves before that.
        if (problem.empty() || !isInUse(*map.getVariable(variables.front()), map, tree)) return;
        Fault fault{kind, pageOf(variables.front()), {problem}};
        for (const wxString& variable : variables) // those on other pages say where it comes from
            fault.rows.emplace(variable,
                               pageOf(variable) == fault.place ? problem : fault.place + ": " + problem);
        faults.push_back(std::move(fault));
    };
    const auto isKnown = [&](const char* variable) {
        return map.getVariable(ifDefined(variable)) != nullptr;
    };

    // The settings are looked for before the call, because a check reads them without asking
    // whether they exist.
    for (const auto& [check, variables, kind] : combinations)
        if (std::ranges::all_of(variables, isKnown)) // older firmware lacks some
            add(kind, check(map), {variables.begin(), variables.end()});
    for (const char* threshold : pressureThresholds)
        if (isKnown(threshold))
            add(Fault::Kind::conflict, checkPressureThreshold(map, threshold), {threshold});
    const auto nameOf = [&](const wxString& variable) {
        return tree.variablePathText(variable).AfterLast('/');
    };
    // The distance counts in both directions, so a falling signal passes: 4.5 and 0.5 lie 4 apart.
    // Ends at 2.0 and 2.3 lie only 0.3 apart and are reported where 0.5 is the least; exactly 0.5
    // passes.
    for (const auto& [ends, least] : sensorEnds)
        if (std::ranges::all_of(ends, isKnown) &&
            std::abs(map.getVariableValue(ends[0]) - map.getVariableValue(ends[1])) < least)
            add(Fault::Kind::conflict,
                localizedText(Text::sensorEndsTooClose, nameOf(ends[0]), nameOf(ends[1])),
                {ends[0], ends[1]});
    // Puts a colon and the value behind a name, or nothing when the need is not about a certain
    // value.
    const auto behind = [&](const wxString& variable, std::optional<int> value) {
        return value ? ": " + valueText(*map.getVariable(variable), *value) : wxString();
    };
    // The function comes first, so the fault stands on its page and vanishes when it is not in
    // use. Its name alone is enough there, while the source gets its whole path, as it may be on
    // another page.
    for (const auto& [function, source, wanted, chosen] : findLacks(map))
        add(Fault::Kind::lack,
            localizedText(Text::settingNeeds, nameOf(function) + behind(function, chosen),
                          tree.variablePathText(source) + behind(source, wanted)),
            {function, source});
    return faults;
}
