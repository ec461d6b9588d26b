#pragma once

#include <span>

/// Where a value stands on a table axis.
///
/// Breakpoints rise strictly. Between two of them the position is linear; outside it is clamped, so that a
/// cursor never leaves the table. NaN stands at 0.
struct AxisPosition {
    int index = 0;       ///< breakpoint at or below the value, never the last one of several
    double fraction = 0; ///< 0 … 1 towards the next one
};

AxisPosition positionOn(std::span<const double> breakpoints, double value);
