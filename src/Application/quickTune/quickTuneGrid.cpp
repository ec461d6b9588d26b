/*
 * Converts between cell numbers and pixels. Numbers always count in rows of `most`, while sizes
 * follow the actual columns and rows, so the two must not be mixed.
 */
#include "Application/quickTune/quickTuneGrid.h"

#include "Foundation/settings/appSettings.h"

#include <algorithm>

static_assert(QuickTuneGrid::most * QuickTuneGrid::most == eAppSettings::quickTuneCells);

QuickTuneGrid QuickTuneGrid::of(const eAppSettings& settings) {
    return {std::clamp(settings.quickTuneGridWidth, fewest, most),
            std::clamp(settings.quickTuneGridHeight, fewest, most)};
}

PixelRect QuickTuneGrid::placeOf(int cell, int width, int height) const {
    const int column = cell % most, band = cell / most + 1;
    // Each edge is computed from the whole size and the next cell's start is this one's end, so
    // rounding leaves no gaps: a width of 100 in three columns gives 33, 33 and 34.
    const int x = column * width / columns, y = band * height / (rows + 1);
    return {x, y, (column + 1) * width / columns - x, (band + 1) * height / (rows + 1) - y};
}

std::optional<int> QuickTuneGrid::cellAt(int x, int y, int width, int height) const {
    const double band = bandHeight(std::max(height, 1));
    if (y <= band) return std::nullopt;
    const int column = std::clamp(columns * x / std::max(width, 1), 0, columns - 1);
    return column + most * std::min(static_cast<int>(y / band) - 1, rows - 1);
}

double QuickTuneGrid::textScale(double width, double height) const {
    const double fit = std::min(width / 400 * fewest / columns, height / 250 * fewest / rows);
    return std::clamp(0.8 * fit, 0.3, 2.0);
}
