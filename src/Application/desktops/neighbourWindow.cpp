/*
 * Picks the neighbour of a window by comparing squared distances between the middles of facing
 * edges. Candidates first have to pass `liesAhead`; then the edge that `current` turns in the
 * direction is measured against the opposite edge of each.
 */
#include "Application/desktops/neighbourWindow.h"

#include <cstdint>
#include <limits>

namespace {

struct Point {
    std::int64_t x, y;
};

Point edgeMiddle(const PixelRect& rect, Direction edge) {
    // 2LL makes the sum 64 bits wide before it can overflow. Halves are rounded up: x 10 and width
    // 5 give 13.
    const Point centre{(2LL * rect.x + rect.width + 1) / 2, (2LL * rect.y + rect.height + 1) / 2};
    switch (edge) {
    case Direction::right:
        return {rect.right(), centre.y};
    case Direction::down:
        return {centre.x, rect.bottom()};
    case Direction::left:
        return {rect.x, centre.y};
    case Direction::up:
        return {centre.x, rect.y};
    }
    return centre;
}

Direction opposite(Direction direction) {
    // Relies on the order right, down, left, up: up is 3, and (3 + 2) % 4 is 1, down.
    return static_cast<Direction>((static_cast<int>(direction) + 2) % 4);
}

// Compares top left corners, not facing edges, so a window that overlaps `current` can still be
// reached.
bool liesAhead(const PixelRect& rect, const PixelRect& current, Direction direction) {
    switch (direction) {
    case Direction::right:
        return rect.x > current.x;
    case Direction::down:
        return rect.y > current.y;
    case Direction::left:
        return rect.x < current.x;
    case Direction::up:
        return rect.y < current.y;
    }
    return false;
}

} // namespace

int neighbourWindow(const PixelRect& current, std::span<const PixelRect> others, Direction direction) {
    const Point from = edgeMiddle(current, direction);
    std::int64_t nearest = std::numeric_limits<std::int64_t>::max();
    int found = -1;
    for (size_t i = 0; i < others.size(); ++i) {
        if (!liesAhead(others[i], current, direction)) continue;
        const Point to = edgeMiddle(others[i], opposite(direction));
        const std::int64_t distance = (to.x - from.x) * (to.x - from.x) + (to.y - from.y) * (to.y - from.y);
        // An equal distance does not replace the earlier find.
        if (distance >= nearest) continue;
        nearest = distance;
        found = static_cast<int>(i);
    }
    return found;
}
