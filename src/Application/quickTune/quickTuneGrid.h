#pragma once

#include "Application/desktops/pixelRect.h"

#include <optional>

class eAppSettings;

/// How the tune display divides its window: into bands of equal height, the mixture bar in the first and a
/// row of cells in each of the others.
///
/// A cell is named by its place in the largest grid, column + 5 · row, so that it keeps its channel when the
/// grid shrinks and grows again.
struct QuickTuneGrid {
    static constexpr int fewest = 3, most = 5; ///< columns or rows

    int columns = fewest;
    int rows = fewest;

    bool operator==(const QuickTuneGrid&) const = default;
    /// An options file may hold any size.
    static QuickTuneGrid of(const eAppSettings& settings);

    bool contains(int cell) const { return cell % most < columns && cell / most < rows; }
    double bandHeight(int height) const { return height / (rows + 1.0); }
    PixelRect placeOf(int cell, int width, int height) const;
    /// Nothing on the mixture bar. A point outside the window counts for the nearest cell.
    std::optional<int> cellAt(int x, int y, int width, int height) const;

    /// The factor of all fonts in a window of this size at 96 DPI.
    double textScale(double width, double height) const;
};
