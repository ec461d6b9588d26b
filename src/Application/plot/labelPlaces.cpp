/*
 * Decides where labels may stand so that they don't cover each other. One part grants rectangles
 * first come, first served and remembers them; the other computes in one pass the boxes beside a
 * cursor, filling columns from the top, and keeps nothing between calls.
 */
#include "Application/plot/labelPlaces.h"

#include <algorithm>

bool LabelPlaces::take(const PixelRect& place) {
    const auto covers = [&](const PixelRect& taken) { return !intersection(taken, place).isEmpty(); };
    if (std::ranges::any_of(m_taken, covers)) return false;
    m_taken.push_back(place);
    return true;
}

std::vector<PixelRect> layoutLabelColumns(std::span<const int> middles, const PixelRect& area, int cursorX,
                                          int gap, int boxWidth, int boxHeight) {
    const int count = static_cast<int>(middles.size());
    const int perColumn = std::max(area.height / boxHeight, 1);
    const int width = (count + perColumn - 1) / perColumn * boxWidth;
    int left = cursorX + gap + width > area.right() ? cursorX - gap - width : cursorX + gap;
    left = std::max(std::min(left, area.right() - width), area.x);

    std::vector<PixelRect> places;
    for (int i = 0; i < count; ++i) {
        const int column = i / perColumn, stillToPlace = std::min(count, (column + 1) * perColumn) - i;
        const int highest = i % perColumn == 0 ? area.y : places.back().bottom();
        // This box and those still to come in its column must fit below `lowest`. With an area 100
        // high, boxes of 20 and middles 85, 90 and 95, the tops become 40, 60 and 80.
        const int lowest = area.bottom() - stillToPlace * boxHeight;
        const int top = std::max(std::min(middles[i] - boxHeight / 2, lowest), highest);
        places.push_back({left + column * boxWidth, top, boxWidth, boxHeight});
    }
    return places;
}
