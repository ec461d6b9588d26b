/*
 * Finds a spot for a new window by counting how many windows cover each 8-pixel cell of the area,
 * then trying the wanted size at one cell after another. `CoverSums` turns the counts into running
 * sums once, so a candidate costs the same however large the window is. The scan runs from the top
 * left and ends early at the first uncovered place.
 */
#include "Application/desktops/freePlace.h"

#include <algorithm>
#include <limits>
#include <vector>

namespace {

constexpr int cell = 8;

/// How often cells are covered, summed from the top left corner, so that the sum over any rectangle of cells
/// takes four look-ups.
class CoverSums {
public:
    // The table has one more row and column than the grid. Those at index 0 stay zero, so neither
    // the summing nor `in` needs a special case at the edge.
    CoverSums(int columns, int rows, std::span<const PixelRect> windows)
        : m_stride(columns + 1), m_sums((columns + 1) * (rows + 1)) {
        for (const PixelRect& window : windows) {
            const int left = std::clamp(window.x / cell, 0, columns - 1);
            // `right()` lies just outside, hence the - 1: a window from 0 to 16 covers cells 0 and
            // 1, not 2. Clamping keeps the index inside the table.
            const int right = std::clamp((window.right() - 1) / cell, 0, columns - 1);
            const int top = std::clamp(window.y / cell, 0, rows - 1);
            const int bottom = std::clamp((window.bottom() - 1) / cell, 0, rows - 1);
            for (int row = top; row <= bottom; ++row)
                for (int column = left; column <= right; ++column)
                    ++at(column + 1, row + 1);
        }
        // Must run after all windows are counted and in this order, since each sum builds on the
        // finished ones to its left and above.
        for (int row = 1; row <= rows; ++row)
            for (int column = 1; column <= columns; ++column)
                at(column, row) += at(column - 1, row) + at(column, row - 1) - at(column - 1, row - 1);
    }

    int in(int column, int row, int width, int height) {
        return at(column + width, row + height) - at(column, row + height) - at(column + width, row) +
               at(column, row);
    }

private:
    int& at(int column, int row) { return m_sums[row * m_stride + column]; }

    int m_stride;
    std::vector<int> m_sums;
};

} // namespace

PixelRect freePlace(int areaWidth, int areaHeight, std::span<const PixelRect> others, int width, int height) {
    PixelRect best{0, 0, width, height};
    // Rounded down, while the needed cells are rounded up: 100 pixels give 12 columns and a width
    // of 20 needs 3, so a window that is placed ends inside the area.
    const int columns = areaWidth / cell, rows = areaHeight / cell;
    const int neededColumns = (width + cell - 1) / cell, neededRows = (height + cell - 1) / cell;
    if (columns <= 0 || rows <= 0 || neededColumns > columns || neededRows > rows) return best;

    CoverSums cover(columns, rows, others);
    int leastCovered = std::numeric_limits<int>::max();
    for (int row = 0; row <= rows - neededRows; ++row) {
        for (int column = 0; column <= columns - neededColumns; ++column) {
            const int covered = cover.in(column, row, neededColumns, neededRows);
            // Equal cover does not replace an earlier place, so the first of equals wins.
            if (covered >= leastCovered) continue;
            leastCovered = covered;
            best.x = column * cell;
            best.y = row * cell;
            if (covered == 0) return best;
        }
    }
    return best;
}
