#pragma once

#include "Application/desktops/pixelRect.h"

#include <span>

/// The edge or corner by which the user sizes a window.
enum class SizingEdge { none, left, right, top, topLeft, topRight, bottom, bottomLeft, bottomRight };

bool movesLeftEdge(SizingEdge edge);
bool movesRightEdge(SizingEdge edge);
bool movesTopEdge(SizingEdge edge);
bool movesBottomEdge(SizingEdge edge);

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
PixelRect sizeWindow(const PixelRect& start, SizingEdge edge, int dx, int dy, const SizingRules& rules);

/// Lets a moving window stick to the nearest edge of another one that it passes within `distance` pixels, and
/// keeps it from leaving the area at the top and the left.
PixelRect snapMoving(const PixelRect& window, std::span<const PixelRect> others, int distance);

/// The same for the edges that move while a window is sized, as far as the rules allow the new size.
PixelRect snapSizing(const PixelRect& window, SizingEdge edge, std::span<const PixelRect> others,
                     int distance, const SizingRules& rules);

/// A window from elsewhere, moved so far that its caption can be taken with the mouse.
PixelRect withCaptionInReach(PixelRect window);
