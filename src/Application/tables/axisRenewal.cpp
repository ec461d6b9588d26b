#include "Application/tables/axisRenewal.h"

#include "Application/configTree/configTree.h"
#include "Application/memoryMap/ecuSender.h"
#include "Application/memoryMap/mapImages.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/axisRules.h"
#include "Application/tables/binSpacing.h"

#include <algorithm>

namespace {

/// Whether numbers of the one make sense in the other, as those of two analog inputs do.
bool haveSameScale(const eMemoryMapTblEntry& one, const eMemoryMapTblEntry& other) {
    return one.unit() == other.unit() && one.divider == other.divider && one.min == other.min &&
           one.max == other.max;
}

/// Whether all that the axis can measure falls on a single cell. Any other breakpoints are the user's: he may
/// put the setting back, and expects to find them.
bool isDead(const eMemoryMapTblEntry& axis) {
    const double low = axis.min + axis.offset, high = axis.max + axis.offset;
    int reached = 0;
    for (int i = 0; i < axis.width; ++i)
        reached += axis.getRawCell(i, 0) >= low && axis.getRawCell(i, 0) <= high;
    return reached < 2 || 50 * (axis.getRawCell(axis.width - 1, 0) - axis.getRawCell(0, 0)) < high - low;
}

/// The main axes tell how far the project's engine goes; ranges have room for any engine.
AxisBins usualBins(const eMemoryMapTblEntry& axis, const eMemoryMap& map) {
    for (const char* name : {"rpmBins", "mapBins", "tpsBins"})
        if (const eMemoryMapTblEntry* main = map.getTable(name); main && main->logdep == axis.logdep)
            return AxisBins::of(*main);
    const double highest = axis.getMaxDisplay(), lowest = axis.getMinDisplay();
    return {lowest == -highest ? 0 : lowest, highest}; // rates count upwards
}

void renew(eMemoryMapTblEntry& axis, const eMemoryMap& map, const eMemoryMapTblEntry& asDefined) {
    if (haveSameScale(axis, asDefined)) return axis.restoreDefaults();
    const auto bins = generateBins(axis, usualBins(axis, map));
    for (int i = 0; bins && i < axis.cellCount(); ++i)
        axis.setRawCell(i % axis.width, i / axis.width, (*bins)[i]);
}

} // namespace

void renewAxes(eMemoryMap& map, const eConfigTreeStructure& tree, const MapImages& before, EcuSender& ecu) {
    std::vector<const eParamBlock*> nodes;
    for (const eParamBlock* node : tree.collectTableNodes())
        if (std::ranges::any_of(axisVariables(*node), [&](const wxString& name) {
                const eMemoryMapEntry* variable = map.getVariable(ifDefined(name));
                return variable && variable->getRawValue() != variable->rawValueIn(before.variables);
            }))
            nodes.push_back(node);
    if (nodes.empty()) return;

    eMemoryMap former(map), defined(map);
    std::ranges::copy(before.variables, former.variablesImage.begin());
    defined.setDefaults();
    for (const eParamBlock* node : nodes) {
        for (eMemoryMap* each : {&former, &defined, &map})
            selectAxesFromVariables(*node, *each);
        const TableAxes axes = axesOf(*node, map);
        for (eMemoryMapTblEntry* axis : {axes.x, axes.y}) {
            if (!axis || ecu.hasSent(*axis) || haveSameScale(*axis, *former.getTable(axis->name)) ||
                !isDead(*axis))
                continue;
            renew(*axis, map, *defined.getTable(axis->name));
            ecu.sendTable(*axis);
        }
    }
}
