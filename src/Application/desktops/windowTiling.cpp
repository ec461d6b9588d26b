/*
 * Cuts an area into window places column by column, and gets rows instead by tiling the area with
 * its sides exchanged and swapping the axes back.
 */
#include "Application/desktops/windowTiling.h"

#include <cmath>
#include <utility>

namespace {

/// Windows stacked in columns; the last columns take those that are left over.
std::vector<PixelRect> stackInColumns(int width, int height, int count) {
    std::vector<PixelRect> places;
    const int columns = static_cast<int>(std::sqrt(count));
    for (int column = 0; column < columns; ++column) {
        // Seven windows get 2 columns, the first with 3 rows and the last with 4.
        const int rows = count / columns + (column >= columns - count % columns ? 1 : 0);
        // Neighbours compute their common edge by the same formula, so rounding leaves no gap: 100
        // pixels in 3 columns are cut at 33 and 66.
        const int left = width * column / columns, right = width * (column + 1) / columns;
        for (int row = 0; row < rows; ++row) {
            const int top = height * row / rows, bottom = height * (row + 1) / rows;
            places.push_back({left, top, right - left, bottom - top});
        }
    }
    return places;
}

} // namespace

std::vector<PixelRect> tilePlaces(int areaWidth, int areaHeight, int count, bool lying) {
    if (lying) return stackInColumns(areaWidth, areaHeight, count);
    std::vector<PixelRect> places = stackInColumns(areaHeight, areaWidth, count);
    for (PixelRect& place : places) {
        std::swap(place.x, place.y);
        std::swap(place.width, place.height);
    }
    return places;
}
