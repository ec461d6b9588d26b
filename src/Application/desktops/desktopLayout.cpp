/*
 * Converts window rectangles between workspaces of different sizes, each axis by itself. For a
 * change of screen, `rescale` gathers the places by desktop, derives one transform for each axis
 * from all windows there, and writes the new places back into the entries. For full screen,
 * `Enlargement` stretches single rectangles to and fro without changing anything stored. Both
 * paths round edges instead of sizes, treat windows that keep their size apart, and end in
 * `bounded`.
 */
#include "Application/desktops/desktopLayout.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {

int rounded(double value) {
    // The clamp comes before the cast because converting a double outside the range of int is
    // undefined.
    return static_cast<int>(std::clamp<double>(std::round(value), std::numeric_limits<int>::min(),
                                               std::numeric_limits<int>::max()));
}

/// Both ends are rounded, not the size, so that windows that touch still do.
DesktopLayout::Extent apply(const DesktopLayout::Transform& transform, int start, int size) {
    const auto placed = [&](double place) { return rounded((place - transform.offset) * transform.scale); };
    const int newStart = placed(start);
    // The end is summed as a double, since start + size could overflow an int. At a scale of 1.5,
    // start 10 and size 5 give the edges 15 and 23, hence size 8; even a window that shrinks to
    // nothing keeps one pixel.
    const double newSize = static_cast<double>(placed(static_cast<double>(start) + size)) - newStart;
    return {newStart, std::max(rounded(newSize), 1)};
}

/// The same size, inside the workspace as far as it has room.
DesktopLayout::Extent keep(int start, int size, int workspace) {
    // The outer max comes last, so a window larger than the workspace starts at 0 and sticks out
    // at the far end only.
    return {std::max(std::min(start, workspace - size), 0), size};
}

DesktopLayout::Extent keepShare(int start, int size, int before, int now) {
    const int room = std::max(before - size, 0), roomNow = std::max(now - size, 0);
    const int inside = std::clamp(start, 0, room);
    // Only the part of the start within the free room is scaled; what lies outside is added back
    // unchanged. With size 200, going from 1000 to 1500 turns start 400 into 400 × 1300 / 800 =
    // 650, while start -50 stays -50. The max avoids a division by zero when the window fills the
    // axis.
    return {start - inside + rounded(static_cast<double>(inside) * roomNow / std::max(room, 1)), size};
}

PixelRect stretch(const PixelRect& place, bool keepsSize, const PixelRect& from, const PixelRect& to) {
    const auto along = [&](int start, int size, int before, int now) {
        return keepsSize ? keepShare(start, size, before, now)
                         : apply({0, static_cast<double>(now) / before}, start, size);
    };
    const DesktopLayout::Extent column = along(place.x, place.width, from.width, to.width);
    const DesktopLayout::Extent row = along(place.y, place.height, from.height, to.height);
    return DesktopLayout::bounded({column.start, row.start, column.size, row.size});
}

} // namespace

PixelRect DesktopLayout::Enlargement::toShown(const PixelRect& place, bool keepsSize) const {
    return stretch(place, keepsSize, kept, shown);
}

PixelRect DesktopLayout::Enlargement::toKept(const PixelRect& place, bool keepsSize) const {
    // The same stretch with the workspaces exchanged. When `shown` is the larger, an edge rounded
    // on the way there is off by less than half a kept pixel on the way back, so it returns to its
    // old place unless a limit took hold.
    return stretch(place, keepsSize, shown, kept);
}

bool DesktopLayout::screenInfoValid(const eScreenInfo& info) {
    return info.screenWidth > 0 && info.screenHeight > 0 && info.workspaceWidth > 0 &&
           info.workspaceHeight > 0;
}

PixelRect DesktopLayout::bounded(PixelRect place) {
    constexpr int farthest = 32767;         // no display reaches further
    constexpr int largestWindow = 64 << 20; // in pixels; a larger one could not be painted
    place.width = std::clamp(place.width, 1, farthest);
    // The width is clamped first because it is the divisor here. A width of 4096 allows a height
    // of 16384, and the full 32767 allows 2048.
    place.height = std::clamp(place.height, 1, std::min(farthest, largestWindow / place.width));
    // This needs the final width: the right edge may not pass `farthest` either.
    place.x = std::clamp(place.x, -farthest, farthest - place.width);
    place.y = std::clamp(place.y, -farthest, farthest - place.height);
    return place;
}

bool DesktopLayout::needsRescale(const eScreenInfo& saved, const eScreenInfo& current) {
    // Only the screen sizes are compared, so a workspace that changed on the same screen does not
    // count.
    return screenInfoValid(saved) && screenInfoValid(current) &&
           (saved.screenWidth != current.screenWidth || saved.screenHeight != current.screenHeight);
}

DesktopLayout::Transform DesktopLayout::axisTransform(std::span<const Extent> extents, int savedScreen,
                                                      int currentScreen, int savedWorkspace,
                                                      int currentWorkspace) {
    double first = 0, last = 0;
    // Both begin at 0, so the span includes the workspace's origin even if all windows lie to the
    // right of it.
    for (const Extent& extent : extents) {
        first = std::min<double>(first, extent.start);
        last = std::max(last, static_cast<double>(extent.start) + extent.size);
    }
    // Windows from -200 to 1400 in a workspace of 1000, going to a screen and workspace of 2000,
    // span 1600: the scale is the smaller of 2 and 1.25, and they land on 0 to 2000. The span
    // cannot be zero here, as one end lies outside the old workspace.
    if (currentScreen > savedScreen && (first < 0 || last > savedWorkspace))
        return {first, std::min(static_cast<double>(currentScreen) / savedScreen,
                                currentWorkspace / (last - first))};
    return {0, static_cast<double>(currentWorkspace) / savedWorkspace};
}

void DesktopLayout::rescale(std::vector<SavedWindow>& windows, const eScreenInfo& saved,
                            const eScreenInfo& current) {
    struct Desktop {
        std::vector<std::pair<PixelRect*, bool>> places; ///< and whether the window keeps its size
        std::vector<Extent> columns, rows;
    };
    std::vector<Desktop> desktops(maxDesktops);
    for (SavedWindow& window : windows) {
        for (eDesktopEntry& entry : window.entries) {
            // An empty place belongs to a desktop that was not left yet, so there is nothing to
            // convert.
            if (entry.place.isEmpty()) continue;
            // `desktop` is used as an index unchecked and must be below `maxDesktops`.
            Desktop& desktop = desktops[entry.desktop];
            desktop.places.push_back({&entry.place, window.keepsSize});
            // The restored place gets the same transform but has no say in finding it, since only
            // `entry.place` goes into the extents.
            if (entry.restored) desktop.places.push_back({&*entry.restored, window.keepsSize});
            desktop.columns.push_back({entry.place.x, entry.place.width});
            desktop.rows.push_back({entry.place.y, entry.place.height});
        }
    }
    for (const Desktop& desktop : desktops) {
        const Transform x = axisTransform(desktop.columns, saved.screenWidth, current.screenWidth,
                                          saved.workspaceWidth, current.workspaceWidth);
        const Transform y = axisTransform(desktop.rows, saved.screenHeight, current.screenHeight,
                                          saved.workspaceHeight, current.workspaceHeight);
        for (const auto& [place, keepsSize] : desktop.places) {
            Extent column = apply(x, place->x, place->width);
            Extent row = apply(y, place->y, place->height);
            if (keepsSize) {
                // Only the start comes from the transform. The size is the old one, and `keep`
                // then pulls the window inside.
                column = keep(column.start, place->width, current.workspaceWidth);
                row = keep(row.start, place->height, current.workspaceHeight);
            }
            *place = bounded({column.start, row.start, column.size, row.size});
        }
    }
}
