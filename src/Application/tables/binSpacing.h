#pragma once

#include "Foundation/helpers/result.h"

#include <vector>

class eMemoryMapTblEntry;

/// How breakpoints are spread between the ends of an axis: evenly, ever wider apart, or as they are.
enum class BinSpacing { linear, exponential1, exponential2, present };

/// What the bins wizard asks the user for, in his units.
struct AxisBins {
    double lowest = 0;
    double highest = 0;
    BinSpacing spacing = BinSpacing::linear;

    /// The ends of an axis as it is now, within its limits.
    static AxisBins of(const eMemoryMapTblEntry& axis);
    bool operator==(const AxisBins&) const = default;
};

/// The raw breakpoints. Fails when two of them would be equal at the axis' resolution, or fall.
Result<std::vector<int>> generateBins(const eMemoryMapTblEntry& axis, const AxisBins& bins);
