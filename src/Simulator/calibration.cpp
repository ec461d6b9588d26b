#include "Simulator/calibration.h"

#include <algorithm>
#include <cmath>

namespace {

struct Position {
    int index = 0;
    double fraction = 0;
};

Position positionOn(const eMemoryMapTblEntry* axis, double value) {
    if (!axis) return {};
    const int last = axis->cellCount() - 1;
    int index = 0;
    while (index < last && axis->getCellValue(index + 1, 0) <= value)
        ++index;
    if (index == last) return {last, 0};
    const double low = axis->getCellValue(index, 0);
    const double high = axis->getCellValue(index + 1, 0);
    return {index, std::clamp((value - low) / (high - low), 0.0, 1.0)};
}

} // namespace

double Calibration::table(SymbolName name, double x, double y) const {
    const eMemoryMapTblEntry* table = m_map->getTable(name);
    if (!table) return 0;
    const Position column = positionOn(m_map->getTable(table->xBins), x);
    const Position row = positionOn(table->height > 1 ? m_map->getTable(table->yBins) : nullptr, y);
    const auto cell = [&](int dx, int dy) {
        return table->getCellValue(std::min(column.index + dx, table->width - 1),
                                   std::min(row.index + dy, table->height - 1));
    };
    const double top = std::lerp(cell(0, 0), cell(1, 0), column.fraction);
    const double bottom = std::lerp(cell(0, 1), cell(1, 1), column.fraction);
    return std::lerp(top, bottom, row.fraction);
}
