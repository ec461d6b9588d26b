/*
 * Finds the interval of an axis that holds a value, and how far into it the value lies.
 */
#include "Application/tables/axisPosition.h"

#include <algorithm>

AxisPosition positionOn(std::span<const double> breakpoints, double value) {
    // Written as a negation so that NaN is caught too.
    if (breakpoints.size() < 2 || !(value > breakpoints.front())) return {};
    const int last = int(breakpoints.size()) - 2;
    // The search leaves out both ends: on 0, 10, 20 the value 20 gives index 1 and fraction 1, not
    // index 2.
    const auto above = std::upper_bound(breakpoints.begin() + 1, breakpoints.end() - 1, value);
    const int index = std::min(int(above - breakpoints.begin()) - 1, last);
    const double low = breakpoints[index], high = breakpoints[index + 1];
    return {index, high > low ? std::clamp((value - low) / (high - low), 0.0, 1.0) : 0.0};
}
