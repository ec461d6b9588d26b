/*
 * Fills a table over battery voltage, and for coils the dwell correction over engine speed, from
 * an entry of the injector or coil list, and finds out which entry a filled table came from.
 * Recognition works by writing: a candidate is applied to a scratch copy of the map, and the copy
 * is compared with the real map. Whatever applyBatteryCurve writes into tables therefore also
 * decides what findBatteryCurve accepts.
 */
#include "Application/wizards/batteryCurves.h"

#include "Application/configTree/treeNodes.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/coilDwell.h"
#include "Application/tables/tableSnapshot.h"
#include "Application/wizards/wizardTarget.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace {

constexpr double ratedPressure = 300; ///< kPa, of the flows in the list

// The axis counts 6, 7 and so on up to 17 V. The single row at 0 makes a lookup depend on the
// voltage alone.
eTableSnapshot millisecondsOverVolts(const BatteryCurve& curve) {
    std::vector<double> volts(BatteryCurve::length);
    std::iota(volts.begin(), volts.end(), BatteryCurve::lowestVolts);
    eTableSnapshot snapshot(volts, {0});
    std::ranges::copy(curve.milliseconds, snapshot.cells.begin());
    return snapshot;
}

/// Between two sparks a coil has to charge, to burn and to rest.
void limitDwellOverSpeed(eMemoryMap& map, EcuSender& ecu) {
    constexpr double largestShare = 0.7;
    eMemoryMapTblEntry* const correction = map.getTable("dwellRPMCorr");
    if (!correction) return;
    const double dwell = dwellOfRunningEngine(map);
    const std::vector<double> speeds = breakpointsOf(map.getTable(correction->xBins), correction->width);
    for (int x = 0; x < correction->width; ++x) {
        // The cap of 1 keeps the correction from ever lengthening the dwell. With 4 ms between
        // sparks and a dwell of 3 ms the share is 0.7 * 4 / 3 = 0.93, and the cell becomes -7 %,
        // rounded down so that the dwell stays within its share.
        const double share = std::min(1.0, largestShare * timeBetweenSparks(map, speeds[x]) / dwell);
        correction->setCellValue(x, 0, static_cast<float>(std::floor(100 * (share - 1))));
    }
    ecu.sendTable(*correction);
}

} // namespace

int findBatteryCurve(eMemoryMap& map, const eParamBlock& node, const CurveWizard& wizard,
                     const eCalibrationManager& lists) {
    eMemoryMap copy(map);
    const auto isInUse = [&](int entry) {
        // An earlier candidate has left its writes in the copy, so both images start afresh.
        copy.variablesImage = map.variablesImage;
        copy.tablesImage = map.tablesImage;
        (void)applyBatteryCurve(copy, node, wizard, lists, entry, wizard.isOfCoils); // no ECU has it
        const int present = map.getRawValueByName(ifDefined(node.wndParam3));
        const bool hasIgniter = wizard.isOfCoils && present == amplifiedCoil;
        // For injectors the setting was not written, so the flow passes whatever it is. For a coil
        // of type 0 it is not compared, as an igniter may have put it there.
        return copy.tablesImage == map.tablesImage &&
               (hasIgniter || copy.getRawValueByName(ifDefined(node.wndParam3)) == present);
    };
    return findEntryInUse(WizardState(map, node, 1).bytes[0], int((lists.*wizard.list).size()), isInUse);
}

std::optional<int> settingOfPart(const BatteryCurve& part, const CurveWizard& wizard, const eMemoryMap& map) {
    if (!part.setting || wizard.isOfCoils) return part.setting;
    const double pressure = map.getVariableValue("fuelRailBasepressure", ratedPressure);
    // Flow grows with the root of the pressure: 440 cc/min at 300 kPa become 508 at 400 kPa.
    return static_cast<int>(std::lround(*part.setting * std::sqrt(pressure / ratedPressure)));
}

Result<void> applyBatteryCurve(eMemoryMap& map, const eParamBlock& node, const CurveWizard& wizard,
                               const eCalibrationManager& lists, int preset, bool takesSetting,
                               bool hasIgniter) {
    const std::vector<BatteryCurve>& list = lists.*wizard.list;
    eMemoryMapTblEntry* const table = map.getTable(node.wndParam1);
    const eMemoryMapTblEntry* const axis = table ? map.getTable(table->xBins) : nullptr;
    if (preset >= std::ssize(list) || !axis) return {};

    WizardState state(map, node, 1);
    // Has to be read before the new preset replaces it, or the distributor of the former coil
    // would be forgotten.
    const int former = state.bytes[0];
    const bool hadDistributor = former < std::ssize(list) && list[former].name.Contains("Distributor");
    state.bytes[0] = static_cast<std::uint8_t>(preset);
    eMemoryMapEntry* const variable = map.getVariable(ifDefined(node.wndParam3));
    const std::optional<int> setting = settingOfPart(list[preset], wizard, map);
    return editMap(map, wizard.undoStep, [&](EcuSender& ecu) {
        const eTableSnapshot curve = millisecondsOverVolts(list[preset]);
        for (int y = 0; y < table->height; ++y)
            for (int x = 0; x < table->width; ++x)
                table->setCellValue(x, y, float(curve.snapshotLookup(axis->getCellValue(x, 0), 0)));
        ecu.sendTable(*table);
        if (takesSetting && variable && setting) {
            variable->setRawValue(hasIgniter ? amplifiedCoil : *setting);
            ecu.sendVariable(*variable);
        }
        // Comes after the curve and the type, because the correction is worked out from the map as
        // it then stands.
        if (wizard.isOfCoils && (map.getRawValueByName("sparkDistribution") != 0 || hadDistributor))
            limitDwellOverSpeed(map, ecu);
        state.store(ecu);
    });
}
