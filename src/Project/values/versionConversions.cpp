#include "Project/values/versionConversions.h"

#include "Application/memoryMap/memoryMap.h"
#include "Foundation/texts/localizedTexts.h"

#include <algorithm>

namespace {

/// Tables of percentages whose cells lost an offset of 100 in the firmware version `since`. This is the only
/// change that is also taken back for older firmware.
struct OffsetChange {
    int since;
    const char* table;
};

constexpr OffsetChange offsetChanges[] = {
    {3017, "warmupTbl"},
    {3017, "warmupTbl2"},
    {3017, "customFuelCorrection"},
    {3017, "customFuelCorrection2"},
    {3017, "customFuelCorrection3"},
    {3017, "fuelIATCorr"},
    {3017, "egtFuelCorrection"},
    {3017, "baroCorrection"},
    {3017, "fuelTempCorr"},
    {3017, "overrunFuel2"},
    {3017, "overrunFuel"},
    {3018, "idleDSGTorqueCorr"},
    {3019, "TPSScaleTbl"},
    {3019, "dwellRPMCorr"},
    {3019, "dwellMAPCorr"},
    {3019, "boostCLTCorr"},
    {3019, "boostIATCorr"},
    {3019, "boostVSSCorrection"},
    {3019, "boostEGTCorrection"},
    {3019, "boostGearCorr"},
    {3019, "boostEthanoCorr"},
    {3019, "lcFuelEnrichment"},
    {3019, "accCLTFactor"},
    {3019, "tcUserSlipDiff"},
    {3019, "tcDiffSlipGearMulitplier"},
    {3019, "tckPDiffGearScale"},
    {3019, "tckPDiffTpsScale"},
    {3019, "tcUserSlipPerc"},
    {3019, "tcPercSlipGearMulitplier"},
    {3019, "tckPPercGearScale"},
    {3019, "tckPPercTpsScale"},
    {3019, "tcGearPercent"},
    {3019, "tcAdjPosPercent"},
    {3019, "tcUserTorqRedScle"},
    {3019, "timerFuelCorrection"},
    {3019, "timerBoostCorrection"},
};

enum class Change {
    scaleTable,        ///< cell × factor + addend
    scaleVariable,     ///< likewise
    copyTable,         ///< takes the cells of `source`
    fillFromVariable,  ///< every cell takes the raw value of `source`
    replaceValue,      ///< a variable that holds `factor` takes `addend`
    chooseThrottleMode ///< from the two variables that `dbwMode` replaced
};

/// What the firmware version `since` changed for good.
struct Upgrade {
    int since;
    Change change;
    const char* name;
    float factor = 1;
    int addend = 0;
    const char* source = nullptr;
};

/// In the order in which they are applied.
constexpr Upgrade upgrades[] = {
    {3023, Change::scaleTable, "shortTrimKPScale", 1, -100},
    {3023, Change::scaleTable, "shortTrimKIScale", 1, -100},
    {3023, Change::scaleVariable, "lambdaTrimKP", 0.125F},
    {3023, Change::scaleVariable, "lambdaTrimKI", 0.125F},
    {3024, Change::scaleVariable, "revMatchFuelCorrection", 1, -100},
    {3026, Change::copyTable, "vvtiRpmBins10_2", 1, 0, "vvtiRpmBins10"},
    {3027, Change::copyTable, "rpmBins2", 1, 0, "rpmBins"},
    {3028, Change::scaleVariable, "fuelTrim1", 1, -100},
    {3028, Change::scaleVariable, "fuelTrim2", 1, -100},
    {3028, Change::scaleVariable, "fuelTrim3", 1, -100},
    {3028, Change::scaleVariable, "fuelTrim4", 1, -100},
    {3028, Change::scaleVariable, "fuelTrim5", 1, -100},
    {3028, Change::scaleVariable, "fuelTrim6", 1, -100},
    {3028, Change::scaleVariable, "fuelTrim7", 1, -100},
    {3028, Change::scaleVariable, "fuelTrim8", 1, -100},
    {3041, Change::scaleTable, "boostCLTLimit", 2},
    {3041, Change::scaleTable, "boostOilTempLimit", 2},
    {3041, Change::scaleTable, "boostIATLimit", 2},
    {3041, Change::scaleTable, "boostVSSLimit", 2},
    {3041, Change::scaleTable, "boostEGTLimit", 2},
    {3041, Change::scaleTable, "boostGearLimit", 2},
    {3041, Change::scaleTable, "boostEthanoLimit", 2},
    {3041, Change::scaleTable, "boostTarget1", 2},
    {3041, Change::scaleTable, "boostTarget2", 2},
    {3050, Change::fillFromVariable, "idleDBWBlendPointTbl", 1, 0, "idleDBWBlendPoint"},
    {3050, Change::replaceValue, "boostBlendTargetSource", 20, 30},
    {3045, Change::chooseThrottleMode, "dbwMode"},
    {3045, Change::scaleVariable, "tcMinRPM", 0.5F},
    {3051, Change::copyTable, "idleInactiveAirFlow", 1, 0, "idleArmedAirFlow"},
    {3054, Change::scaleTable, "diffCtrlTPSBin", 5},
};

void copyTable(eMemoryMap& map, const char* from, const char* to) {
    const eMemoryMapTblEntry* const source = map.getTable(from);
    eMemoryMapTblEntry* const target = map.getTable(to);
    if (!source || !target) return;
    for (int y = 0; y < std::min(source->height, target->height); ++y)
        for (int x = 0; x < std::min(source->width, target->width); ++x)
            target->setRawCell(x, y, source->getRawCell(x, y));
}

void apply(eMemoryMap& map, const Upgrade& upgrade, const ProjectSymbols& project) {
    const wxString subject = upgrade.source ? upgrade.source : upgrade.name;
    const bool hasTable = project.tables.contains(subject), hasVariable = project.variables.contains(subject);
    switch (upgrade.change) {
    case Change::scaleTable:
        if (hasTable) map.scaleTable(upgrade.name, upgrade.factor, upgrade.addend);
        break;
    case Change::copyTable:
        if (hasTable) copyTable(map, upgrade.source, upgrade.name);
        break;
    case Change::scaleVariable:
        if (hasVariable) map.scaleVariable(upgrade.name, upgrade.factor, upgrade.addend);
        break;
    case Change::fillFromVariable:
        if (hasVariable) map.scaleTable(upgrade.name, 0, map.getRawValueByName(upgrade.source));
        break;
    case Change::replaceValue:
        if (hasVariable && map.getRawValueByName(upgrade.name) == int(upgrade.factor))
            map.setRawValueByName(upgrade.name, upgrade.addend);
        break;
    case Change::chooseThrottleMode:
        map.setRawValueByName(upgrade.name, !project.dbwEnable ? 0 : project.dbwBMWITB ? 3 : 1);
        break;
    }
}

} // namespace

void convertProjectValues(eMemoryMap& map, int savedVersion, const ProjectSymbols& project) {
    const auto isNewSince = [&](int version) {
        return savedVersion < version && map.firmwareVersion() >= version;
    };
    const auto isGoneSince = [&](int version) {
        return savedVersion >= version && map.firmwareVersion() < version;
    };
    for (const OffsetChange& change : offsetChanges) {
        const int addend = isNewSince(change.since) ? -100 : isGoneSince(change.since) ? 100 : 0;
        if (addend && project.tables.contains(change.table)) map.scaleTable(change.table, 1, addend);
    }
    for (const Upgrade& upgrade : upgrades)
        if (isNewSince(upgrade.since)) apply(map, upgrade, project);
}

Result<bool> convertTriggerAngle(eMemoryMap& map, int savedVersion) {
    constexpr int newReading = 3074, difference = 17;
    const int trigger = map.getRawValueByName("primTrigerType");
    eMemoryMapEntry* const angle = map.getVariable("triggerAngle");
    if (savedVersion >= newReading || map.firmwareVersion() < newReading || !angle ||
        (trigger != 15 && trigger != 20))
        return false;
    const int raised = angle->getRawValue() + difference;
    if (raised > angle->max + angle->offset) return Failure{localizedText(730)};
    angle->setRawValue(raised);
    return true;
}

int convertUpshiftCell(int cell, int savedVersion, int mapVersion) {
    constexpr int halved = 3074;
    if (mapVersion < halved && savedVersion >= halved) return std::min(2 * cell, 255);
    if (mapVersion >= halved && savedVersion < halved) return (cell + 1) / 2;
    return cell;
}

bool warnCamWheelPhase(const eMemoryMap& map, int savedVersion) {
    constexpr int newReading = 2124, camWheelTrigger = 30;
    return savedVersion < newReading && map.firmwareVersion() >= newReading &&
           map.getRawValueByName("primTrigerType") == camWheelTrigger;
}
