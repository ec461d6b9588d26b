/*
 * Looks up table values by interpolation. Each axis turns an engine value into a cell index and a
 * fraction, and the four cells around that point are blended along x first, then along y.
 */
#include "Simulator/calibration.h"

#include "Application/tables/axisPosition.h"

#include <algorithm>
#include <cmath>

namespace {

/// The place on a table's axis; the only row or column of a table without one.
AxisPosition placeOn(const eMemoryMapTblEntry* axis, double value) {
    if (!axis) return {};
    std::array<double, 64> breakpoints;
    // Breakpoints after the 64th are left out.
    const int count = std::min<int>(axis->cellCount(), breakpoints.size());
    for (int i = 0; i < count; ++i)
        breakpoints[i] = axis->getCellValue(i, 0);
    return positionOn(std::span(breakpoints).first(count), value);
}

} // namespace

double Calibration::table(SymbolName name, double x, double y) const {
    const eMemoryMapTblEntry* table = m_map->getTable(name);
    return table ? this->table(name, m_map->getTable(table->xBins), x, m_map->getTable(table->yBins), y) : 0;
}

double Calibration::table(SymbolName name, const eMemoryMapTblEntry* xAxis, double x,
                          const eMemoryMapTblEntry* yAxis, double y) const {
    const eMemoryMapTblEntry* table = m_map->getTable(name);
    if (!table) return 0;
    const AxisPosition column = placeOn(xAxis, x);
    // A table with one row ignores y.
    const AxisPosition row = placeOn(table->height > 1 ? yAxis : nullptr, y);
    const auto cell = [&](int dx, int dy) {
        // At the last column or row the neighbour would lie outside, so the last cell stands in
        // for it.
        return table->getCellValue(std::min(column.index + dx, table->width - 1),
                                   std::min(row.index + dy, table->height - 1));
    };
    // Cells 10 and 20 above 30 and 40, at fractions 0.5 across and 0.25 down, give 15 and 35, then
    // 20.
    const double top = std::lerp(cell(0, 0), cell(1, 0), column.fraction);
    const double bottom = std::lerp(cell(0, 1), cell(1, 1), column.fraction);
    return std::lerp(top, bottom, row.fraction);
}
