#pragma once

#include <algorithm>

/// A rectangle of whole pixels; right and bottom lie just outside it.
struct PixelRect {
    int x = 0;
    int y = 0;
    int width = 0;
    int height = 0;

    int right() const { return x + width; }
    int bottom() const { return y + height; }
    bool isEmpty() const { return width <= 0 || height <= 0; }
    bool operator==(const PixelRect&) const = default;
};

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
