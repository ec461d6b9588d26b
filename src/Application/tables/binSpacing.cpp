/*
 * Computes new breakpoints from two ends and a spacing: each index becomes a part from 0 to 1, the
 * part a value between the ends, and the value a raw number.
 */
#include "Application/tables/binSpacing.h"

#include "Application/memoryMap/memoryMapTable.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>
#include <cmath>

AxisBins AxisBins::of(const eMemoryMapTblEntry& axis) {
    return {std::max(axis.getCellValue(0, 0, true), axis.getMinDisplay()),
            std::min(axis.getCellValue(axis.width - 1, 0, true), axis.getMaxDisplay())};
}

namespace {

/// Where a breakpoint lies between the ends, 0 … 1.
double partOf(const eMemoryMapTblEntry& axis, int index, BinSpacing spacing) {
    constexpr double exponents[] = {1, 1.4, 1.6};
    const int last = axis.width - 1;
    const double first = axis.getCellValue(0, 0), span = axis.getCellValue(last, 0) - first;
    // Avoids a division by zero. With two or more breakpoints all parts are then equal, and
    // generateBins fails.
    if (last < 1 || (spacing == BinSpacing::present && span <= 0)) return 0;
    // Breakpoints at 10, 20 and 50 give 0, 0.25 and 1, so their pattern is stretched to the new
    // ends.
    if (spacing == BinSpacing::present) return (axis.getCellValue(index, 0) - first) / span;
    // The spacing indexes the exponents, so present must have returned before. Halfway, 0.5 to the
    // power of 1.4 is about 0.38.
    return std::pow(double(index) / last, exponents[static_cast<int>(spacing)]);
}

} // namespace

Result<std::vector<int>> generateBins(const eMemoryMapTblEntry& axis, const AxisBins& bins) {
    std::vector<int> raws;
    for (int i = 0; i < axis.width; ++i) {
        const double value = std::lerp(bins.lowest, bins.highest, partOf(axis, i, bins.spacing));
        const int raw = axis.toRaw(axis.fromDisplayUnits(float(value)));
        // Raw numbers include the offset, min and max do not.
        raws.push_back(std::max(std::min(raw, axis.max + axis.offset), axis.min + axis.offset));
    }
    // Five breakpoints from 0 to 3 in raw steps of 1 cannot all differ.
    const bool rises = std::ranges::adjacent_find(raws, std::greater_equal()) == raws.end();
    if (!rises) return Failure{localizedText(Text::binsNotGenerated)};
    return raws;
}
