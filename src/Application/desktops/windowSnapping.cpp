/*
 * Works out the new rectangle of a window while the user moves or sizes it, from the arguments
 * alone and without state between calls. For sizing, sizeWindow applies the mouse movement and the
 * limits, and snapSizing looks for nearby edges under the same kind of rules. Both end in resized,
 * which holds the edges that are not being moved. snapMoving shares the search in findShifts but
 * accepts every shift it is offered.
 */
#include "Application/desktops/windowSnapping.h"

#include <algorithm>
#include <cstdlib>
#include <functional>

namespace {

constexpr int sideways = SizingEdge::left | SizingEdge::right, upright = SizingEdge::top | SizingEdge::bottom;

/// The smallest shift within the snapping distance; of two equal ones that to the left or the top.
class NearestShift {
public:
    // One more than the reach, so that a shift of exactly `reach` still counts. An axis that found
    // nothing thus also reports a greater distance than one that did, on which snapSizing relies
    // for square windows.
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
                  const std::function<bool(int edge, int shift)>& allows) {
    Shifts nearest{NearestShift(distance), NearestShift(distance)};
    const auto offer = [&](NearestShift& axis, int edge, int shift) {
        if (allows(edge, shift)) axis.offer(shift);
    };
    for (const PixelRect& other : others) {
        // Only a window that shares some rows with this one can hold it sideways; touching at a
        // corner is not enough. Both axes are judged from the unshifted place.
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
    // A maximum of 0 or less sets no limit, and a size below 1 is refused whatever the minimum
    // says.
    return size >= std::max(minimum, 1) && (maximum <= 0 || size <= maximum);
}

bool allowsSize(const SizingRules& rules, int width, int height) {
    return isWithin(width, rules.minimumWidth, rules.maximumWidth) &&
           isWithin(height, rules.minimumHeight, rules.maximumHeight);
}

int clampSize(int size, int minimum, int maximum) {
    size = std::max({size, minimum, 1});
    // The maximum comes last, so it wins where the two limits contradict each other.
    return maximum > 0 ? std::min(size, maximum) : size;
}

/// Gives the window another size; the edges that the user does not move stay.
PixelRect resized(const PixelRect& window, int edges, int width, int height) {
    PixelRect result{window.x, window.y, width, height};
    if (edges & SizingEdge::left) result.x = window.right() - width;
    if (edges & SizingEdge::top) result.y = window.bottom() - height;
    return result;
}

int squareSide(const PixelRect& start, int edges, int width, int height, const SizingRules& rules) {
    const bool followWidth = edges & sideways && (!(edges & upright) || std::abs(width - start.width) >=
                                                                            std::abs(height - start.height));
    // The limits are outer sizes, so the chrome is taken off before they are compared. With a
    // chrome of 10 × 30 and minimums of 100 × 100 the side is at least max(90, 70) = 90, which
    // makes a window of 100 × 120.
    return std::max({followWidth ? width - rules.chromeWidth : height - rules.chromeHeight,
                     rules.minimumWidth - rules.chromeWidth, rules.minimumHeight - rules.chromeHeight, 1});
}

} // namespace

PixelRect sizeWindow(const PixelRect& start, int edges, int dx, int dy, const SizingRules& rules) {
    int width = start.width, height = start.height;
    if (edges & SizingEdge::left) width -= dx;
    if (edges & SizingEdge::right) width += dx;
    if (edges & SizingEdge::top) height -= dy;
    if (edges & SizingEdge::bottom) height += dy;
    if (rules.keepSquare) {
        const int side = squareSide(start, edges, width, height, rules);
        return resized(start, edges, side + rules.chromeWidth, side + rules.chromeHeight);
    }
    return resized(start, edges, clampSize(width, rules.minimumWidth, rules.maximumWidth),
                   clampSize(height, rules.minimumHeight, rules.maximumHeight));
}

PixelRect snapMoving(const PixelRect& window, std::span<const PixelRect> others, int distance) {
    const Shifts nearest = findShifts(window, others, distance, [](int, int) { return true; });
    PixelRect result = window;
    result.x = std::max(window.x + nearest.horizontal.shift(), 0);
    result.y = std::max(window.y + nearest.vertical.shift(), 0);
    return result;
}

PixelRect snapSizing(const PixelRect& window, int edges, std::span<const PixelRect> others, int distance,
                     const SizingRules& rules) {
    const auto grownBy = [](int edge, int shift) { return edge & SizingEdge::topLeft ? -shift : shift; };
    const auto allows = [&](int edge, int shift) {
        const int growth = grownBy(edge, shift);
        // An edge that the user does not move never snaps. Without a square, each axis is tested
        // alone, with the other size as it is now; a square grows on both.
        return (edges & edge) &&
               allowsSize(rules, window.width + (edge & sideways || rules.keepSquare ? growth : 0),
                          window.height + (edge & upright || rules.keepSquare ? growth : 0));
    };
    const Shifts nearest = findShifts(window, others, distance, allows);
    int wider = grownBy(edges & sideways, nearest.horizontal.shift());
    int higher = grownBy(edges & upright, nearest.vertical.shift());
    // A square has one growth for both sides, so the nearer snap decides and the other is dropped;
    // on a tie the horizontal one wins. With a distance of 8, an axis without a find counts as 9
    // and loses to a shift of 5.
    if (rules.keepSquare)
        wider = higher = nearest.horizontal.distance() <= nearest.vertical.distance() ? wider : higher;
    return resized(window, edges, window.width + wider, window.height + higher);
}

PixelRect withCaptionInReach(PixelRect window) {
    constexpr int graspable = 40;
    // Keeps 40 pixels of the window's right end inside the left border: one that is 300 wide may
    // start at -260. A window narrower than 40 may not start below 0.
    window.x = std::max(window.x, std::min(graspable - window.width, 0));
    window.y = std::max(window.y, 0);
    return window;
}
