#include "Application/tables/tableSnapshot.h"

#include "Application/tables/axisPosition.h"

#include <algorithm>
#include <cmath>

eTableSnapshot::eTableSnapshot(std::vector<double> x, std::vector<double> y)
    : xBreakpoints(std::move(x)), yBreakpoints(std::move(y)),
      cells(xBreakpoints.size() * yBreakpoints.size()) {}

double eTableSnapshot::snapshotLookup(double x, double y) const {
    if (cells.empty()) return 0;
    const int width = int(xBreakpoints.size()), height = int(yBreakpoints.size());
    const AxisPosition column = positionOn(xBreakpoints, x), row = positionOn(yBreakpoints, y);
    const int nextColumn = std::min(column.index + 1, width - 1),
              nextRow = std::min(row.index + 1, height - 1);
    const auto inRow = [&](int y) {
        return std::lerp(cells[column.index + y * width], cells[nextColumn + y * width], column.fraction);
    };
    return std::lerp(inRow(row.index), inRow(nextRow), row.fraction);
}
