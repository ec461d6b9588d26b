#include "Application/desktops/windowSnapping.h"

#include <algorithm>
#include <cstdlib>
#include <functional>

namespace {

/// The smallest shift within the snapping distance; of two equal ones that to the left or the top.
class NearestShift {
public:
    explicit NearestShift(int reach) : m_distance(reach + 1) {}

    void offer(int shift) {
        const int distance = std::abs(shift);
        if (distance < m_distance || (distance == m_distance && m_found && shift < m_shift)) {
            m_distance = distance;
            m_shift = shift;
            m_found = true;
        }
    }

    int shift() const { return m_shift; }
    int distance() const { return m_distance; }

private:
    int m_distance;
    int m_shift = 0;
    bool m_found = false;
};

struct Shifts {
    NearestShift horizontal;
    NearestShift vertical;
};

/// Offers every way to put an edge of the window onto the facing edge of one beside it. `allows` decides
/// about a shift of one of the window's edges.
Shifts findShifts(const PixelRect& window, std::span<const PixelRect> others, int distance,
                  const std::function<bool(SizingEdge edge, int shift)>& allows) {
    Shifts nearest{NearestShift(distance), NearestShift(distance)};
    const auto offer = [&](NearestShift& axis, SizingEdge edge, int shift) {
        if (allows(edge, shift)) axis.offer(shift);
    };
    for (const PixelRect& other : others) {
        if (window.y < other.bottom() && other.y < window.bottom()) {
            offer(nearest.horizontal, SizingEdge::left, other.right() - window.x);
            offer(nearest.horizontal, SizingEdge::right, other.x - window.right());
        }
        if (window.x < other.right() && other.x < window.right()) {
            offer(nearest.vertical, SizingEdge::top, other.bottom() - window.y);
            offer(nearest.vertical, SizingEdge::bottom, other.y - window.bottom());
        }
    }
    return nearest;
}

bool isWithin(int size, int minimum, int maximum) {
    return size >= std::max(minimum, 1) && (maximum <= 0 || size <= maximum);
}

bool allowsSize(const SizingRules& rules, int width, int height) {
    return isWithin(width, rules.minimumWidth, rules.maximumWidth) &&
           isWithin(height, rules.minimumHeight, rules.maximumHeight);
}

int clampSize(int size, int minimum, int maximum) {
    size = std::max({size, minimum, 1});
    return maximum > 0 ? std::min(size, maximum) : size;
}

/// Gives the window another size; the edges that the user does not move stay.
PixelRect resized(const PixelRect& window, SizingEdge edge, int width, int height) {
    PixelRect result{window.x, window.y, width, height};
    if (movesLeftEdge(edge)) result.x = window.right() - width;
    if (movesTopEdge(edge)) result.y = window.bottom() - height;
    return result;
}

int squareSide(const PixelRect& start, SizingEdge edge, int width, int height, const SizingRules& rules) {
    const bool sideways = movesLeftEdge(edge) || movesRightEdge(edge);
    const bool upright = movesTopEdge(edge) || movesBottomEdge(edge);
    const bool followWidth =
        sideways && (!upright || std::abs(width - start.width) >= std::abs(height - start.height));
    return std::max({followWidth ? width - rules.chromeWidth : height - rules.chromeHeight,
                     rules.minimumWidth - rules.chromeWidth, rules.minimumHeight - rules.chromeHeight, 1});
}

} // namespace

bool movesLeftEdge(SizingEdge edge) {
    return edge == SizingEdge::left || edge == SizingEdge::topLeft || edge == SizingEdge::bottomLeft;
}
bool movesRightEdge(SizingEdge edge) {
    return edge == SizingEdge::right || edge == SizingEdge::topRight || edge == SizingEdge::bottomRight;
}
bool movesTopEdge(SizingEdge edge) {
    return edge == SizingEdge::top || edge == SizingEdge::topLeft || edge == SizingEdge::topRight;
}
bool movesBottomEdge(SizingEdge edge) {
    return edge == SizingEdge::bottom || edge == SizingEdge::bottomLeft || edge == SizingEdge::bottomRight;
}

PixelRect sizeWindow(const PixelRect& start, SizingEdge edge, int dx, int dy, const SizingRules& rules) {
    int width = start.width, height = start.height;
    if (movesLeftEdge(edge)) width -= dx;
    if (movesRightEdge(edge)) width += dx;
    if (movesTopEdge(edge)) height -= dy;
    if (movesBottomEdge(edge)) height += dy;
    if (rules.keepSquare) {
        const int side = squareSide(start, edge, width, height, rules);
        return resized(start, edge, side + rules.chromeWidth, side + rules.chromeHeight);
    }
    return resized(start, edge, clampSize(width, rules.minimumWidth, rules.maximumWidth),
                   clampSize(height, rules.minimumHeight, rules.maximumHeight));
}

PixelRect snapMoving(const PixelRect& window, std::span<const PixelRect> others, int distance) {
    const Shifts nearest = findShifts(window, others, distance, [](SizingEdge, int) { return true; });
    PixelRect result = window;
    result.x = std::max(window.x + nearest.horizontal.shift(), 0);
    result.y = std::max(window.y + nearest.vertical.shift(), 0);
    return result;
}

PixelRect snapSizing(const PixelRect& window, SizingEdge edge, std::span<const PixelRect> others,
                     int distance, const SizingRules& rules) {
    const auto grownBy = [&](SizingEdge side, int shift) {
        return side == SizingEdge::left || side == SizingEdge::top ? -shift : shift;
    };
    const auto allows = [&](SizingEdge side, int shift) {
        const bool sideways = side == SizingEdge::left || side == SizingEdge::right;
        const bool moves = sideways ? (side == SizingEdge::left ? movesLeftEdge(edge) : movesRightEdge(edge))
                                    : (side == SizingEdge::top ? movesTopEdge(edge) : movesBottomEdge(edge));
        const int growth = grownBy(side, shift);
        return moves && allowsSize(rules, window.width + (sideways || rules.keepSquare ? growth : 0),
                                   window.height + (!sideways || rules.keepSquare ? growth : 0));
    };
    const Shifts nearest = findShifts(window, others, distance, allows);
    int wider =
        grownBy(movesLeftEdge(edge) ? SizingEdge::left : SizingEdge::right, nearest.horizontal.shift());
    int higher = grownBy(movesTopEdge(edge) ? SizingEdge::top : SizingEdge::bottom, nearest.vertical.shift());
    if (rules.keepSquare)
        wider = higher = nearest.horizontal.distance() <= nearest.vertical.distance() ? wider : higher;
    return resized(window, edge, window.width + wider, window.height + higher);
}

PixelRect withCaptionInReach(PixelRect window) {
    constexpr int graspable = 40;
    window.x = std::max(window.x, std::min(graspable - window.width, 0));
    window.y = std::max(window.y, 0);
    return window;
}
