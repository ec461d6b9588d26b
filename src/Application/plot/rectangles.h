#pragma once

#include "Application/desktops/pixelRect.h"

#include <algorithm>

/// The pixels that lie in both; all zeros when there are none.
inline PixelRect intersection(const PixelRect& a, const PixelRect& b) {
    const int x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    const PixelRect both{x, y, std::min(a.right(), b.right()) - x, std::min(a.bottom(), b.bottom()) - y};
    return both.isEmpty() ? PixelRect() : both;
}

/// The smallest rectangle that holds both.
inline PixelRect boundingBox(const PixelRect& a, const PixelRect& b) {
    if (a.isEmpty() || b.isEmpty()) return a.isEmpty() ? b : a;
    const int x = std::min(a.x, b.x), y = std::min(a.y, b.y);
    return {x, y, std::max(a.right(), b.right()) - x, std::max(a.bottom(), b.bottom()) - y};
}
