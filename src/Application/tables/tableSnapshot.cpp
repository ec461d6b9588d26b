#include "Application/tables/tableSnapshot.h"

#include "Application/memoryMap/memoryMapDefinition.h"
#include "Application/tables/axisPosition.h"
#include "Application/tables/axisRules.h"
#include "Application/tables/cellText.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace {

/// A slope may lead far beyond what any cell can hold.
int wholeNumber(double value) {
    constexpr double highest = 1e9;
    return int(std::lround(std::clamp(value, -highest, highest)));
}

} // namespace

eTableSnapshot::eTableSnapshot(std::vector<double> x, std::vector<double> y)
    : xBreakpoints(std::move(x)), yBreakpoints(std::move(y)),
      cells(xBreakpoints.size() * yBreakpoints.size()) {}

AxisPosition eTableSnapshot::placeOn(const std::vector<double>& breakpoints, double value) const {
    AxisPosition place = positionOn(breakpoints, value);
    if (!continuesSlope || breakpoints.size() < 2) return place;
    const double low = breakpoints[place.index], high = breakpoints[place.index + 1];
    if (high > low) place.fraction = (value - low) / (high - low);
    return place;
}

double eTableSnapshot::snapshotLookup(double x, double y) const {
    if (cells.empty()) return 0;
    const int width = int(xBreakpoints.size()), height = int(yBreakpoints.size());
    const AxisPosition column = placeOn(xBreakpoints, x), row = placeOn(yBreakpoints, y);
    const int nextColumn = std::min(column.index + 1, width - 1),
              nextRow = std::min(row.index + 1, height - 1);
    const auto between = [&](double low, double high, double fraction) {
        if (std::max(low, high) < noLimit) return std::lerp(low, high, fraction);
        return fraction <= 0 ? low : fraction >= 1 ? high : std::min(low, high);
    };
    const auto inRow = [&](int index) {
        const double* cellsOfRow = &cells[index * width];
        return between(cellsOfRow[column.index], cellsOfRow[nextColumn], column.fraction);
    };
    return between(inRow(row.index), inRow(nextRow), row.fraction);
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
        for (int x = 0; x < table.width; ++x) {
            const double cell = snapshot.cell(x, y) = table.getRawCell(x, y);
            if (isNoLimit(table, table.getCellValue(x, y)))
                snapshot.noLimit = std::min(snapshot.noLimit, cell);
        }
    return snapshot;
}

eTableSnapshot takeSnapshot(const eMemoryMapTblEntry& table, const TableAxes& axes,
                            std::span<const std::uint8_t> image) {
    const auto there = [&](const eMemoryMapTblEntry* entry) {
        std::optional<eMemoryMapTblEntry> copy;
        if (entry) copy.emplace(*entry).setReadOnlyImage(image);
        return copy;
    };
    auto x = there(axes.x), y = there(axes.y);
    return takeSnapshot(*there(&table), {x ? &*x : nullptr, y ? &*y : nullptr});
}

eTableSnapshot takeDefaultSnapshot(const eMemoryMapTblEntry& table, const TableAxes& axes) {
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

void fillTable(eMemoryMapTblEntry& table, const TableAxes& axes, const eTableSnapshot& surface) {
    const std::vector<double> columns = breakpointsOf(axes.x, table.width);
    const std::vector<double> rows = breakpointsOf(axes.y, table.height);
    for (int y = 0; y < table.height; ++y)
        for (int x = 0; x < table.width; ++x)
            table.setRawCell(x, y, wholeNumber(surface.snapshotLookup(columns[x], rows[y])));
}
