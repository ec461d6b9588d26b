/*
 * Computes where windows go on a desktop and which one lies next to another, purely from the
 * rectangles handed in. `freePlace` tries the full size on a grid of cells with `CoverSums`; when
 * no such place is free and the caller allows less, `largestGap` looks for a smaller one.
 * `tilePlaces` divides the whole area through `stackInColumns`, and `neighbourWindow` measures
 * between the middles of facing edges.
 */
#include "Application/desktops/windowPlaces.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>
#include <utility>

namespace {

constexpr int cell = 8;

/// How often cells are covered, summed from the top left corner, so that the sum over any rectangle of cells
/// takes four look-ups.
class CoverSums {
public:
    // Row 0 and column 0 of the table stay zero, which spares the look-ups a test at the edge.
    CoverSums(int columns, int rows, std::span<const PixelRect> windows)
        : m_stride(columns + 1), m_sums((columns + 1) * (rows + 1)) {
        for (const PixelRect& window : windows) {
            const int left = std::clamp(window.x / cell, 0, columns - 1);
            // The last pixel covered is `right()` - 1, so a window that ends at 16 does not count
            // in cell 2.
            const int right = std::clamp((window.right() - 1) / cell, 0, columns - 1);
            const int top = std::clamp(window.y / cell, 0, rows - 1);
            const int bottom = std::clamp((window.bottom() - 1) / cell, 0, rows - 1);
            for (int row = top; row <= bottom; ++row)
                for (int column = left; column <= right; ++column)
                    ++at(column + 1, row + 1);
        }
        // Sums in place: the entries to the left and above are complete when they are read, and
        // their common part is taken off once.
        for (int row = 1; row <= rows; ++row)
            for (int column = 1; column <= columns; ++column)
                at(column, row) += at(column - 1, row) + at(column, row - 1) - at(column - 1, row - 1);
    }

    int in(int column, int row, int width, int height) {
        // Takes off what lies left and above, then adds back the corner that was taken off twice.
        return at(column + width, row + height) - at(column, row + height) - at(column + width, row) +
               at(column, row);
    }

private:
    int& at(int column, int row) { return m_sums[row * m_stride + column]; }

    int m_stride;
    std::vector<int> m_sums;
};

/// The largest free part of the area between these two sizes; empty without one.
PixelRect largestGap(int areaWidth, int areaHeight, std::span<const PixelRect> others, int width, int height,
                     int leastWidth, int leastHeight) {
    std::vector<PixelRect> obstacles(others.begin(), others.end());
    // A wall along the right edge of the area. It ends the gaps there and, being the last obstacle
    // for corners inside, makes the sweep try the space behind the last window.
    obstacles.push_back({areaWidth, 0, 1, areaHeight});
    std::ranges::sort(obstacles, {}, &PixelRect::x);
    // A gap can be pushed left and up until it meets a window or the edge of the area, so its
    // corner is found among these values.
    std::vector<int> lefts{0}, tops{0};
    for (const PixelRect& other : others) {
        lefts.push_back(other.right());
        tops.push_back(other.bottom());
    }
    PixelRect largest;
    const auto tryGap = [&](const PixelRect& gap) {
        // Both least sizes must be above zero, which `freePlace` sees to: this turns away the zero
        // or negative widths and heights that the sweep produces. Of equal areas the first stays.
        if (gap.width >= leastWidth && gap.height >= leastHeight &&
            gap.width * gap.height > largest.width * largest.height)
            largest = gap;
    };
    for (const int left : lefts)
        for (const int top : tops) {
            int bottom = areaHeight; // of what is free as far as the next obstacle
            // Obstacles come by rising x. Each time the gap up to the next one is tried, then its
            // top lowers the ceiling on height for all wider gaps. From corner 0, 0 in an area of
            // 100 × 80, a window at 40, 30 gives 40 × 80 first and 100 × 30 at the wall, before
            // the limits of `width` and `height`.
            for (const PixelRect& next : obstacles) {
                // What ends left of the corner or above it cannot limit the gap.
                if (next.right() <= left || next.bottom() <= top) continue;
                tryGap({left, top, std::min(width, next.x - left), std::min(height, bottom - top)});
                bottom = std::min(bottom, std::max(next.y, top));
            }
        }
    return largest;
}

/// Windows stacked in columns; the last columns take those that are left over.
std::vector<PixelRect> stackInColumns(int width, int height, int count) {
    std::vector<PixelRect> places;
    // Rounded down: 7 windows make 2 columns with 3 and 4 rows. A count of 0 gives no columns, so
    // the loop with its divisions is not entered.
    const int columns = static_cast<int>(std::sqrt(count));
    for (int column = 0; column < columns; ++column) {
        const int rows = count / columns + (column >= columns - count % columns ? 1 : 0);
        // Both edges are computed from the full width, so neighbours meet and no pixel is lost:
        // 100 in three columns is cut at 33 and 66.
        const int left = width * column / columns, right = width * (column + 1) / columns;
        for (int row = 0; row < rows; ++row) {
            const int top = height * row / rows, bottom = height * (row + 1) / rows;
            places.push_back({left, top, right - left, bottom - top});
        }
    }
    return places;
}

// 64 bits, because distances between these points are squared.
struct Point {
    std::int64_t x, y;
};

/// In the order of `Direction`.
constexpr Point ways[] = {{1, 0}, {0, 1}, {-1, 0}, {0, -1}};

/// Of the edge that looks this way.
Point edgeMiddle(const PixelRect& rect, Point way) {
    // `part` picks the far edge, the near edge or, for the axis across the direction, the middle:
    // 10 and 15 give 13.
    const auto place = [](std::int64_t part, std::int64_t first, std::int64_t end) {
        return part > 0 ? end : part < 0 ? first : (first + end + 1) / 2;
    };
    return {place(way.x, rect.x, rect.right()), place(way.y, rect.y, rect.bottom())};
}

} // namespace

PixelRect freePlace(int areaWidth, int areaHeight, std::span<const PixelRect> others, int width, int height,
                    int leastWidth, int leastHeight) {
    PixelRect best{0, 0, width, height};
    if (areaWidth <= 0 || areaHeight <= 0) return best;

    const auto cellsFor = [](int length) { return (length + cell - 1) / cell; };
    const int neededColumns = cellsFor(width), neededRows = cellsFor(height);
    // The area is rounded up too, as places are limited by pixels below: in 100 pixels a width of
    // 20 may start at column 10 and reads cells 10 to 12, which needs 13 columns.
    CoverSums cover(cellsFor(areaWidth), cellsFor(areaHeight), others);
    int leastCovered = std::numeric_limits<int>::max();
    // A window larger than the area never enters the loops and keeps the top left corner.
    for (int row = 0; row * cell + height <= areaHeight; ++row) {
        for (int column = 0; column * cell + width <= areaWidth; ++column) {
            const int covered = cover.in(column, row, neededColumns, neededRows);
            if (covered >= leastCovered) continue;
            leastCovered = covered;
            best.x = column * cell;
            best.y = row * cell;
            if (covered == 0) return best;
        }
    }
    // Without least sizes the window must keep its size, even if it covers others.
    if (leastWidth <= 0 || leastHeight <= 0) return best;
    // The gap must offer at least half the wanted size, rounded up, so a width of 301 shrinks to
    // 151 at most. If none does, the least covered place at full size is used.
    const PixelRect gap =
        largestGap(areaWidth, areaHeight, others, width, height, std::max(leastWidth, (width + 1) / 2),
                   std::max(leastHeight, (height + 1) / 2));
    return gap.isEmpty() ? best : gap;
}

std::vector<PixelRect> tilePlaces(int areaWidth, int areaHeight, int count, bool lying) {
    if (lying) return stackInColumns(areaWidth, areaHeight, count);
    // Stacks in an area with its sides exchanged and then mirrors the result, which turns columns
    // into rows: 5 windows become a row of 2 above a row of 3.
    std::vector<PixelRect> places = stackInColumns(areaHeight, areaWidth, count);
    for (PixelRect& place : places) {
        std::swap(place.x, place.y);
        std::swap(place.width, place.height);
    }
    return places;
}

int neighbourWindow(const PixelRect& current, std::span<const PixelRect> others, Direction direction) {
    const Point way = ways[static_cast<int>(direction)], from = edgeMiddle(current, way);
    std::int64_t nearest = std::numeric_limits<std::int64_t>::max();
    int found = -1;
    for (size_t i = 0; i < others.size(); ++i) {
        // One part of `way` is zero and the other 1 or -1, so the sum is the signed step of the
        // top left corner in the direction asked for.
        const bool liesAhead = (others[i].x - current.x) * way.x + (others[i].y - current.y) * way.y > 0;
        if (!liesAhead) continue;
        // The reversed direction selects the edge that faces `current`.
        const Point to = edgeMiddle(others[i], {-way.x, -way.y});
        const std::int64_t distance = (to.x - from.x) * (to.x - from.x) + (to.y - from.y) * (to.y - from.y);
        if (distance >= nearest) continue;
        nearest = distance;
        found = static_cast<int>(i);
    }
    return found;
}
