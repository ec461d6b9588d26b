#include "Application/tables/binSpacing.h"

#include "Application/memoryMap/memoryMapTable.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>
#include <cmath>

AxisBins AxisBins::of(const eMemoryMapTblEntry& axis) {
    return {std::max(axis.getCellValue(0, 0, true), axis.getMinDisplay()),
            std::min(axis.getCellValue(axis.width - 1, 0, true), axis.getMaxDisplay())};
}

Result<std::vector<int>> generateBins(const eMemoryMapTblEntry& axis, const AxisBins& bins) {
    constexpr double exponents[] = {1, 1.4, 1.6};
    const double exponent = exponents[static_cast<int>(bins.spacing)];
    std::vector<int> raws;
    for (int i = 0; i < axis.width; ++i) {
        const double part = axis.width > 1 ? std::pow(double(i) / (axis.width - 1), exponent) : 0;
        const double value = std::lerp(bins.lowest, bins.highest, part);
        const int raw = axis.toRaw(axis.fromDisplayUnits(float(value)));
        raws.push_back(std::max(std::min(raw, axis.max + axis.offset), axis.min + axis.offset));
    }
    const bool rises = std::ranges::adjacent_find(raws, std::greater_equal()) == raws.end();
    if (!rises) return Failure{localizedText(Text::binsNotGenerated)};
    return raws;
}
