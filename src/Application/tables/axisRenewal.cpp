/*
 * Compares what axes measured before an edit with what they measure now, and replaces breakpoints
 * that have become useless. Nodes whose axis variables changed are picked first; then three maps,
 * with the former, the default and the present settings, are put under the same axis rules, so
 * that their scales can be compared. Old breakpoints go into the caller's memory before new ones
 * are written, and each changed axis is sent to the ECU.
 */
#include "Application/tables/axisRenewal.h"

#include "Application/configTree/configTree.h"
#include "Application/memoryMap/ecuSender.h"
#include "Application/memoryMap/mapImages.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/axisRules.h"
#include "Application/tables/binSpacing.h"

#include <algorithm>

namespace {

/// Numbers of one scale make sense in all that is measured by it, such as two analog inputs.
wxString scaleOf(const eMemoryMapTblEntry& axis) {
    return wxString::Format("%s %s %g %d %d", axis.name, axis.unit(), axis.divider, axis.min, axis.max);
}

/// Whether all that the axis can measure falls on a single cell.
bool isDead(const eMemoryMapTblEntry& axis) {
    // Dead means fewer than two breakpoints within the limits, or a span below a fiftieth of the
    // range. Raw limits of 0 … 800 need a span of at least 16: breakpoints from 0 to 10 give 50 *
    // 10 = 500, which is less than 800.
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
    // Limits of -2000 … 2000 give bins from 0 to 2000.
    const double highest = axis.getMaxDisplay(), lowest = axis.getMinDisplay();
    return {lowest == -highest ? 0 : lowest, highest}; // rates count upwards
}

void renew(eMemoryMapTblEntry& axis, const eMemoryMap& map, const eMemoryMapTblEntry& asDefined) {
    // The definition's breakpoints fit only the scale they were made for; on another scale they
    // could be as useless as the old ones. If no bins can be generated, the axis keeps what it
    // has.
    if (scaleOf(axis) == scaleOf(asDefined)) return axis.restoreDefaults();
    if (const auto bins = generateBins(axis, usualBins(axis, map))) axis.setFirstRow(*bins);
}

} // namespace

void renewAxes(eMemoryMap& map, const eConfigTreeStructure& tree, const MapImages& before,
               FormerBreakpoints& memory, EcuSender& ecu) {
    if (std::ranges::equal(before.variables, map.variablesImage)) return; // most edits are of cells
    std::vector<const eParamBlock*> nodes;
    // Picks the nodes by their variables, so the map is copied only when one of those has changed.
    for (const eParamBlock* node : tree.collectTableNodes())
        if (std::ranges::any_of(axisVariables(*node),
                                [&](const wxString& name) { return before.differsIn(map, ifDefined(name)); }))
            nodes.push_back(node);
    if (nodes.empty()) return;

    eMemoryMap former(map), defined(map);
    std::ranges::copy(before.variables, former.variablesImage.begin());
    defined.setDefaults();
    for (const eParamBlock* node : nodes) {
        // The limits and units of an axis follow from variables, so each map must apply its own
        // before scales are read from it.
        for (eMemoryMap* each : {&former, &defined, &map})
            selectAxesFromVariables(*node, *each);
        const TableAxes axes = axesOf(*node, map);
        for (eMemoryMapTblEntry* axis : {axes.x, axes.y}) {
            if (!axis || ecu.hasSent(*axis)) continue;
            // The same axis is looked up by name in the former map. If a setting merely switches
            // the table to another axis whose scale is unchanged, nothing is renewed.
            const wxString scale = scaleOf(*axis), formerScale = scaleOf(*former.getTable(axis->name));
            if (scale == formerScale) continue;
            // Stored before the lookup, so that switching from RPM to duty and back finds the RPM
            // breakpoints again.
            const std::vector<int> present = memory[formerScale] = axis->firstRow();
            const auto known = memory.find(scale);
            if (known != memory.end() && known->second == present) continue; // some lie beyond its limits
            // Remembered breakpoints return even if the present ones would still do. On a scale
            // not met before, live breakpoints stay, and nothing is sent.
            if (known != memory.end())
                axis->setFirstRow(known->second);
            else if (isDead(*axis))
                renew(*axis, map, *defined.getTable(axis->name));
            else
                continue;
            ecu.sendTable(*axis);
        }
    }
}
