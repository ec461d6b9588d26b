#include "Application/wizards/batteryCurves.h"

#include "Application/configTree/treeNodes.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/tableSnapshot.h"
#include "Application/wizards/wizardTarget.h"

#include <algorithm>
#include <numeric>

namespace {

eTableSnapshot millisecondsOverVolts(const BatteryCurve& curve) {
    std::vector<double> volts(BatteryCurve::length);
    std::iota(volts.begin(), volts.end(), BatteryCurve::lowestVolts);
    eTableSnapshot snapshot(volts, {0});
    std::ranges::copy(curve.milliseconds, snapshot.cells.begin());
    return snapshot;
}

} // namespace

int findBatteryCurve(eMemoryMap& map, const eParamBlock& node, const CurveWizard& wizard,
                     const eCalibrationManager& lists) {
    return findEntryInUse(map, WizardState(map, node, 1).bytes[0], int((lists.*wizard.list).size()),
                          [&](eMemoryMap& copy, int entry) {
                              (void)applyBatteryCurve(copy, node, wizard, lists, entry); // no ECU has it
                          });
}

Result<void> applyBatteryCurve(eMemoryMap& map, const eParamBlock& node, const CurveWizard& wizard,
                               const eCalibrationManager& lists, int preset) {
    const std::vector<BatteryCurve>& list = lists.*wizard.list;
    eMemoryMapTblEntry* const table = map.getTable(node.wndParam1);
    const eMemoryMapTblEntry* const axis = table ? map.getTable(table->xBins) : nullptr;
    if (preset >= std::ssize(list) || !axis) return {};

    WizardState state(map, node, 1);
    state.bytes[0] = static_cast<std::uint8_t>(preset);
    return editMap(map, wizard.undoStep, [&](EcuSender& ecu) {
        const eTableSnapshot curve = millisecondsOverVolts(list[preset]);
        for (int y = 0; y < (wizard.fillsEveryRow ? table->height : 1); ++y)
            for (int x = 0; x < table->width; ++x)
                table->setCellValue(x, y, float(curve.snapshotLookup(axis->getCellValue(x, 0), 0)));
        ecu.sendTable(*table);
        state.store(ecu);
    });
}
