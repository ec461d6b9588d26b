/*
 * Carries saved values over to the firmware version of the map. Single numbers pass through
 * NumberConversion, which looks their name up in a list of linear changes and applies one when the
 * two versions lie on either side of it. The functions for a whole map expect it to hold the
 * project's values already: they fill tables and variables from others, shift the trigger angle,
 * or tell that a warning is due.
 */
#include "Project/values/versionConversions.h"

#include "Application/memoryMap/memoryMap.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {

/// What the firmware version `since` did to the raw numbers of a table or variable: number × factor + addend.
struct NumberChange {
    // The first version with the new numbers; a project saved with exactly this version has them
    // already.
    int since;
    const char* name;
    double factor = 1;
    double addend = 0;
    bool goesBack = false; ///< older firmware gets the old numbers back
};

/// Tables of percentages that lost an offset of 100.
constexpr NumberChange offsetOf100(int since, const char* table) {
    // A saved 120 becomes 20, and 20 becomes 120 again for older firmware.
    return {since, table, 1, -100, true};
}

// The search takes the first row with a matching name, so a second row for the same name would
// have no effect.
constexpr NumberChange numberChanges[] = {
    offsetOf100(3017, "warmupTbl"),
    offsetOf100(3017, "warmupTbl2"),
    offsetOf100(3017, "customFuelCorrection"),
    offsetOf100(3017, "customFuelCorrection2"),
    offsetOf100(3017, "customFuelCorrection3"),
    offsetOf100(3017, "fuelIATCorr"),
    offsetOf100(3017, "egtFuelCorrection"),
    offsetOf100(3017, "baroCorrection"),
    offsetOf100(3017, "fuelTempCorr"),
    offsetOf100(3017, "overrunFuel2"),
    offsetOf100(3017, "overrunFuel"),
    offsetOf100(3018, "idleDSGTorqueCorr"),
    offsetOf100(3019, "TPSScaleTbl"),
    offsetOf100(3019, "dwellRPMCorr"),
    offsetOf100(3019, "dwellMAPCorr"),
    offsetOf100(3019, "boostCLTCorr"),
    offsetOf100(3019, "boostIATCorr"),
    offsetOf100(3019, "boostVSSCorrection"),
    offsetOf100(3019, "boostEGTCorrection"),
    offsetOf100(3019, "boostGearCorr"),
    offsetOf100(3019, "boostEthanoCorr"),
    offsetOf100(3019, "lcFuelEnrichment"),
    offsetOf100(3019, "accCLTFactor"),
    offsetOf100(3019, "tcUserSlipDiff"),
    offsetOf100(3019, "tcDiffSlipGearMulitplier"),
    offsetOf100(3019, "tckPDiffGearScale"),
    offsetOf100(3019, "tckPDiffTpsScale"),
    offsetOf100(3019, "tcUserSlipPerc"),
    offsetOf100(3019, "tcPercSlipGearMulitplier"),
    offsetOf100(3019, "tckPPercGearScale"),
    offsetOf100(3019, "tckPPercTpsScale"),
    offsetOf100(3019, "tcGearPercent"),
    offsetOf100(3019, "tcAdjPosPercent"),
    offsetOf100(3019, "tcUserTorqRedScle"),
    offsetOf100(3019, "timerFuelCorrection"),
    offsetOf100(3019, "timerBoostCorrection"),
    {3023, "shortTrimKPScale", 1, -100},
    {3023, "shortTrimKIScale", 1, -100},
    {3023, "lambdaTrimKP", 0.125},
    {3023, "lambdaTrimKI", 0.125},
    {3024, "revMatchFuelCorrection", 1, -100},
    {3028, "fuelTrim1", 1, -100},
    {3028, "fuelTrim2", 1, -100},
    {3028, "fuelTrim3", 1, -100},
    {3028, "fuelTrim4", 1, -100},
    {3028, "fuelTrim5", 1, -100},
    {3028, "fuelTrim6", 1, -100},
    {3028, "fuelTrim7", 1, -100},
    {3028, "fuelTrim8", 1, -100},
    {3041, "boostCLTLimit", 2},
    {3041, "boostOilTempLimit", 2},
    {3041, "boostIATLimit", 2},
    {3041, "boostVSSLimit", 2},
    {3041, "boostEGTLimit", 2},
    {3041, "boostGearLimit", 2},
    {3041, "boostEthanoLimit", 2},
    {3041, "boostTarget1", 2},
    {3041, "boostTarget2", 2},
    {3045, "tcMinRPM", 0.5},
    {3054, "diffCtrlTPSBin", 5},
    {3074, "dsgVSSAutoUpshift", 0.5, 0.5, true}, // rounds up
};

} // namespace

// Does nothing when either table is missing. Cells of the target beyond the source's size keep
// what they hold.
void copyCells(eMemoryMap& map, const char* from, const char* to) {
    const eMemoryMapTblEntry* const source = map.getTable(from);
    eMemoryMapTblEntry* const target = map.getTable(to);
    if (!source || !target) return;
    for (int y = 0; y < std::min(source->height, target->height); ++y)
        for (int x = 0; x < std::min(source->width, target->width); ++x)
            target->setRawCell(x, y, source->getRawCell(x, y));
}

NumberConversion::NumberConversion(const wxString& name, int savedVersion, int mapVersion) {
    const auto change =
        std::ranges::find_if(numberChanges, [&](const NumberChange& c) { return name == c.name; });
    // A name without a row keeps factor 1 and addend 0, so isNeeded() is false.
    if (change == std::end(numberChanges)) return;
    if (savedVersion < change->since && mapVersion >= change->since) {
        m_factor = change->factor;
        m_addend = change->addend;
    } else if (change->goesBack && savedVersion >= change->since && mapVersion < change->since) {
        // The inverse for the rows that go back: with factor 1 the addend changes its sign, and
        // the 0.5 that serves for rounding is dropped. An old 5 became 5 × 0.5 + 0.5 = 3 and
        // returns as 6.
        m_factor = 1 / change->factor;
        m_addend = -std::trunc(change->addend);
    }
}

int NumberConversion::operator()(int raw) const {
    // Clamping keeps the cast defined for huge products. The cast itself cuts toward zero, so 15 ×
    // 0.125 = 1.875 gives 1.
    constexpr double limit = std::numeric_limits<int>::max();
    return static_cast<int>(std::clamp(raw * m_factor + m_addend, -limit, limit));
}

void convertProjectValues(eMemoryMap& map, int savedVersion, const ProjectSymbols& project) {
    const auto isNewSince = [&](int version) {
        // True only for an upgrade across `version`; for a project taken to older firmware none of
        // the rules below applies.
        return savedVersion < version && map.firmwareVersion() >= version;
    };
    const auto copySaved = [&](const char* from, const char* to) {
        // Without this test the default cells of `from` would overwrite the target's own defaults.
        if (project.tables.contains(from)) copyCells(map, from, to);
    };
    if (isNewSince(3026)) copySaved("vvtiRpmBins10", "vvtiRpmBins10_2");
    if (isNewSince(3027)) copySaved("rpmBins", "rpmBins2");
    // Two switches become one code: 0 without `dbwEnable`, otherwise 3 with `dbwBMWITB` and 1
    // without it.
    if (isNewSince(3045))
        map.setRawValueByName("dbwMode", !project.dbwEnable ? 0 : project.dbwBMWITB ? 3 : 1);
    if (isNewSince(3050)) {
        if (project.variables.contains("idleDBWBlendPoint"))
            map.scaleTable("idleDBWBlendPointTbl", 0, map.getRawValueByName("idleDBWBlendPoint"));
        // A 20 is renumbered to 30 only if the project brought it, since a default of 20 would
        // already follow the new numbering.
        if (project.variables.contains("boostBlendTargetSource") &&
            map.getRawValueByName("boostBlendTargetSource") == 20)
            map.setRawValueByName("boostBlendTargetSource", 30);
    }
    if (isNewSince(3051)) copySaved("idleArmedAirFlow", "idleInactiveAirFlow");
}

Result<bool> convertTriggerAngle(eMemoryMap& map, int savedVersion) {
    constexpr int newReading = 3074, difference = 17;
    const int trigger = map.getRawValueByName("primTrigerType");
    eMemoryMapEntry* const angle = map.getVariable("triggerAngle");
    // 1 for an upgrade across 3074, -1 for a downgrade, 0 when both versions are on the same side.
    // An angle of 60 becomes 77 or 43.
    const int direction = (map.firmwareVersion() >= newReading) - (savedVersion >= newReading);
    if (direction == 0 || !angle || (trigger != 15 && trigger != 20)) return false;
    const int converted = angle->getRawValue() + direction * difference;
    // Only the end toward which the angle moves is tested, and before anything is written.
    if (direction > 0 && converted > angle->max + angle->offset)
        return Failure{localizedText(Text::renixTriggerNotConverted)};
    if (direction < 0 && converted < angle->min + angle->offset)
        return Failure{localizedText(Text::renixTriggerNotLowered)};
    angle->setRawValue(converted);
    return true;
}

bool warnCamWheelPhase(const eMemoryMap& map, int savedVersion) {
    constexpr int newReading = 2124, camWheelTrigger = 30;
    // Holds for upgrades alone; going back across 2124 gives no warning.
    return savedVersion < newReading && map.firmwareVersion() >= newReading &&
           map.getRawValueByName("primTrigerType") == camWheelTrigger;
}
