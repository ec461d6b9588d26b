#include "Application/wizards/batteryCurves.h"

#include "Application/configTree/treeNodes.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/wizards/wizardTarget.h"

Result<void> applyBatteryCurve(eMemoryMap& map, const eParamBlock& node, const CurveWizard& wizard,
                               const eCalibrationManager& lists, int preset) {
    const std::vector<BatteryCurve>& list = lists.*wizard.list;
    eMemoryMapTblEntry* const table = map.getTable(node.wndParam1);
    if (preset >= std::ssize(list) || !table || table->width < BatteryCurve::length) return {};

    WizardState state(map, node, 1);
    state.bytes[0] = static_cast<std::uint8_t>(preset);
    return editMap(map, wizard.undoStep, [&](EcuSender& ecu) {
        for (int y = 0; y < (wizard.fillsEveryRow ? table->height : 1); ++y)
            for (int x = 0; x < BatteryCurve::length; ++x)
                table->setCellValue(x, y, list[preset].milliseconds[x]);
        ecu.sendTable(*table);
        state.store(ecu);
    });
}
