/*
 * Reads the lambda table at the breakpoints of the VE table with the same number. The two are
 * matched by name, their axes by the quantity they measure. Lambda cells are interpolated as raw
 * numbers and converted at the end.
 */
#include "Application/tables/lambdaTargets.h"

#include "Application/configTree/configTree.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/tableModel.h"
#include "Application/tables/tableSnapshot.h"

namespace {

// A missing axis matches nothing, not even another missing one.
bool measureTheSame(const eMemoryMapTblEntry* a, const eMemoryMapTblEntry* b) {
    return a && b && a->logdep == b->logdep;
}

} // namespace

std::vector<float> lambdaTargets(const eTable3DCfg& veTable, const eConfigTreeStructure& tree) {
    wxString number;
    // The rest of the name lands in number, so "veTable2" leads to "lambdaTable2".
    if (!veTable.table().name.StartsWith("veTable", &number)) return {};
    eMemoryMap& map = veTable.map();
    // Axes in the table's own order; those of the model may be turned.
    const TableAxes axes = axesOf(veTable.node(), map);
    for (const eParamBlock* node : tree.collectTableNodes()) {
        if (node->variable != "lambdaTable" + number || !map.getTable(node->variable)) continue;
        const eMemoryMapTblEntry& lambda = *map.getTable(node->variable);
        const TableAxes lambdaAxes = axesOf(*node, map);
        if (!measureTheSame(axes.x, lambdaAxes.x) || !measureTheSame(axes.y, lambdaAxes.y)) return {};

        const eTableSnapshot surface = takeSnapshot(lambda, lambdaAxes);
        std::vector<float> targets;
        for (const double y : breakpointsOf(axes.y, veTable.table().height))
            for (const double x : breakpointsOf(axes.x, veTable.table().width))
                targets.push_back(lambda.fromRaw(float(surface.snapshotLookup(x, y))));
        return targets;
    }
    return {};
}
