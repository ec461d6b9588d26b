#pragma once

#include "Application/desktops/pixelRect.h"

#include <span>

/// The edges of a window that the user moves: one, the two of a corner, or none.
namespace SizingEdge {
enum : int {
    none = 0,
    left = 1,
    right = 2,
    top = 4,
    bottom = 8,
    topLeft = top | left,
    topRight = top | right,
    bottomLeft = bottom | left,
    bottomRight = bottom | right
};
} // namespace SizingEdge

/// What a window allows while it is sized; all sizes are outer ones.
struct SizingRules {
    int minimumWidth = 1;
    int minimumHeight = 1;
    int maximumWidth = 0; ///< 0: any
    int maximumHeight = 0;
    bool keepSquare = false; ///< the content stays as wide as it is high
    int chromeWidth = 0;     ///< what border, caption and toolbar take of a square window's size
    int chromeHeight = 0;
};

/// The window after the mouse moved an edge of `start` by (dx, dy). The opposite edge stays. A square window
/// follows the side that the mouse changes more.
PixelRect sizeWindow(const PixelRect& start, int edges, int dx, int dy, const SizingRules& rules);

/// Lets a moving window stick to the nearest edge of another one that it passes within `distance` pixels, and
/// keeps it from leaving the area at the top and the left.
PixelRect snapMoving(const PixelRect& window, std::span<const PixelRect> others, int distance);

/// The same for the edges that move while a window is sized, as far as the rules allow the new size.
PixelRect snapSizing(const PixelRect& window, int edges, std::span<const PixelRect> others, int distance,
                     const SizingRules& rules);

/// A window from elsewhere, moved so far that its caption can be taken with the mouse.
PixelRect withCaptionInReach(PixelRect window);
