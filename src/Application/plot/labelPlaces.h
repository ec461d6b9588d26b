#pragma once

#include "Application/desktops/pixelRect.h"

#include <span>
#include <vector>

/// Keeps the labels of a picture apart: each asks for its place, the most important first, and is left out or
/// tries another place when it does not get it.
class LabelPlaces {
public:
    /// True when the place lies free of all that were taken so far; it is then taken.
    bool take(const PixelRect& place);

private:
    std::vector<PixelRect> m_taken;
};

/// Places for boxes of one size beside a cursor at `cursorX`, each as near to its wanted middle (rising from
/// the top) as the others allow. They stand `gap` right of the cursor, or left of it where `area` has no
/// room, and in further columns when one is not high enough.
std::vector<PixelRect> layoutLabelColumns(std::span<const int> middles, const PixelRect& area, int cursorX,
                                          int gap, int boxWidth, int boxHeight);
