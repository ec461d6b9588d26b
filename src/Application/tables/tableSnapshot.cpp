/*
 * Turns a table and its axes into a surface that can be looked up at any point, and fills a table
 * from such a surface. Cells are kept raw, while breakpoints are in the units of getCellValue, so
 * every lookup has to use those too. fillTable decides by the table's name and its place in the
 * tree how the surface goes on beyond its ends.
 */
#include "Application/tables/tableSnapshot.h"

#include "Application/configTree/configTree.h"
#include "Application/memoryMap/memoryMapDefinition.h"
#include "Application/tables/axisPosition.h"
#include "Application/tables/axisRules.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace {

/// With each kPa of boost the spark comes later and the mixture becomes richer, and no cylinder fills worse.
constexpr struct {
    const char* table;
    eTableSnapshot::Bound bound; ///< in the table's unit
} engineNeeds[] = {{"ignTable", {true, -0.15}},       {"ignTable2", {true, -0.15}},
                   {"veTable", {false, 0}},           {"lambdaTable", {true, -0.0007}},
                   {"lambdaTable2", {true, -0.0007}}, {"veTable2", {false, 0}}};

/// As far inside the breakpoints as the value lies outside, but at most a quarter of them, or one.
double mirrored(const std::vector<double>& breakpoints, double value) {
    const std::size_t count = breakpoints.size();
    // One breakpoint has no slope. With the value unchanged, the lookup comes out at the edge.
    if (count < 2) return value;
    const double below = breakpoints.front() - value, above = value - breakpoints.back(),
                 quarter = (breakpoints.back() - breakpoints.front()) / 4;
    if (below > 0)
        return breakpoints.front() + std::min(below, std::max(quarter, breakpoints[1] - breakpoints[0]));
    // For breakpoints 0, 50 and 100 the limit is 50, the larger of a quarter and the last
    // interval: 130 becomes 70, and 180 becomes 50.
    if (above > 0)
        return breakpoints.back() -
               std::min(above, std::max(quarter, breakpoints.back() - breakpoints[count - 2]));
    return value;
}

} // namespace

// The cells are counted from the members, since the parameters have been moved from by then. This
// relies on the order in which the members are declared.
eTableSnapshot::eTableSnapshot(std::vector<double> x, std::vector<double> y)
    : xBreakpoints(std::move(x)), yBreakpoints(std::move(y)),
      cells(xBreakpoints.size() * yBreakpoints.size()) {}

double eTableSnapshot::snapshotLookup(double x, double y) const {
    if (cells.empty()) return 0;
    const double edge = valueInside(x, y);
    if (!continuesSlope) return edge;
    // The edge plus its rise from the mirrored point. With cells 20 and 40 at 50 and 100, a lookup
    // at 130 mirrors to 70, which gives 28, and the result is 2 * 40 - 28 = 52. Inside the
    // breakpoints both lookups are the same, which leaves the plain value.
    const double value = 2 * edge - valueInside(mirrored(xBreakpoints, x), mirrored(yBreakpoints, y));
    if (!withMoreLoad || x <= xBreakpoints.back()) return value;
    // The bound moves on from the edge with the distance. With a change of -1.5, a highest value
    // 20 units beyond the last column is the edge less 30.
    const double bound = edge + withMoreLoad->change * (x - xBreakpoints.back());
    return withMoreLoad->isHighest ? std::min(value, bound) : std::max(value, bound);
}

double eTableSnapshot::valueInside(double x, double y) const {
    const int width = int(xBreakpoints.size()), height = int(yBreakpoints.size());
    const AxisPosition column = positionOn(xBreakpoints, x), row = positionOn(yBreakpoints, y);
    // A table of one row or column has no neighbour there and takes the same cells twice.
    const int nextColumn = std::min(column.index + 1, width - 1),
              nextRow = std::min(row.index + 1, height - 1);
    const auto inRow = [&](int index) {
        const double* cellsOfRow = &cells[index * width];
        return std::lerp(cellsOfRow[column.index], cellsOfRow[nextColumn], column.fraction);
    };
    return std::lerp(inRow(row.index), inRow(nextRow), row.fraction);
}

std::vector<double> breakpointsOf(const eMemoryMapTblEntry* axis, int count) {
    std::vector<double> breakpoints;
    for (int i = 0; i < count; ++i)
        breakpoints.push_back(axis ? axis->getCellValue(i, 0) : i);
    return breakpoints;
}

eTableSnapshot takeSnapshot(const eMemoryMapTblEntry& table, const TableAxes& axes) {
    eTableSnapshot snapshot(breakpointsOf(axes.x, table.width), breakpointsOf(axes.y, table.height));
    for (int y = 0; y < table.height; ++y)
        for (int x = 0; x < table.width; ++x)
            snapshot.cell(x, y) = table.getRawCell(x, y);
    return snapshot;
}

eTableSnapshot takeSnapshot(const eMemoryMapTblEntry& table, const TableAxes& axes,
                            std::span<const std::uint8_t> image) {
    const auto there = [&](const eMemoryMapTblEntry* entry) {
        // A copy, so that the entry in the map keeps its own image; empty for a missing axis.
        std::optional<eMemoryMapTblEntry> copy;
        if (entry) copy.emplace(*entry).setReadOnlyImage(image);
        return copy;
    };
    // Both copies need a name, because the snapshot is handed pointers to them.
    auto x = there(axes.x), y = there(axes.y);
    return takeSnapshot(*there(&table), {x ? &*x : nullptr, y ? &*y : nullptr});
}

eTableSnapshot takeDefaultSnapshot(const eMemoryMapTblEntry& table, const TableAxes& axes) {
    // The defaults go into a scratch image. Those of the axes are needed there too, because the
    // snapshot reads its breakpoints from the same image.
    std::vector<std::uint8_t> image(MemoryMapDefinition::tablesCapacity);
    for (const eMemoryMapTblEntry* entry :
         std::initializer_list<const eMemoryMapTblEntry*>{&table, axes.x, axes.y}) {
        if (!entry) continue;
        eMemoryMapTblEntry copy = *entry;
        copy.setImage(image);
        copy.exchangeLimits(copy.definedLimits);
        copy.restoreDefaults();
    }
    return takeSnapshot(table, axes, image);
}

void fillTable(eMemoryMapTblEntry& table, const TableAxes& axes, eTableSnapshot surface,
               const eConfigTreeStructure& tree) {
    surface.continuesSlope =
        tree.findTablePath(table.name).value_or(wxString()).StartsWith("Sensors and inputs/");
    for (const auto& [name, bound] : engineNeeds) {
        if (table.name != name) continue;
        surface.continuesSlope = true;
        // The bound is in the table's unit while the cells are raw: with a divider of 10, -0.15
        // becomes -1.5.
        surface.withMoreLoad = {bound.isHighest, bound.change * table.divider};
    }
    const std::vector<double> columns = breakpointsOf(axes.x, table.width);
    const std::vector<double> rows = breakpointsOf(axes.y, table.height);
    for (int y = 0; y < table.height; ++y)
        for (int x = 0; x < table.width; ++x)
            table.setRawCell(x, y, int(std::lround(surface.snapshotLookup(columns[x], rows[y]))));
}
