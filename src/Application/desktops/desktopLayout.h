#pragma once

#include "Application/desktops/desktopModel.h"

#include <span>
#include <vector>

/// The screen that a layout was made for, and the area that the windows have on it when the main frame is
/// maximized. All zero when unknown.
struct eScreenInfo {
    int screenWidth = 0;
    int screenHeight = 0;
    int workspaceWidth = 0;
    int workspaceHeight = 0;

    bool operator==(const eScreenInfo&) const = default;
};

/// Fits a layout to another screen.
///
/// Every desktop is stretched by the ratio of the workspaces. On a larger screen a desktop whose windows lie
/// partly outside the old workspace is instead shifted so that all are seen, and stretched no further than
/// they fit. Pages of settings keep their size, as their rows do.
namespace DesktopLayout {

bool screenInfoValid(const eScreenInfo& info);

/// Whether the layout comes from a screen of another size, with both sizes known.
bool needsRescale(const eScreenInfo& saved, const eScreenInfo& current);
void rescale(std::vector<SavedWindow>& windows, const eScreenInfo& saved, const eScreenInfo& current);

/// Full screen shows a desktop larger than in the workspace that its places are kept for.
///
/// Edges are stretched, so that windows that touch still do. A page keeps its size, its share of the free
/// room, and what of it lies outside.
struct Enlargement {
    PixelRect kept{0, 0, 1, 1}, shown{0, 0, 1, 1}; ///< both workspaces

    PixelRect toShown(const PixelRect& place, bool keepsSize) const;
    PixelRect toKept(const PixelRect& place, bool keepsSize) const;
    bool operator==(const Enlargement&) const = default;
};

/// The nearest place at which a display can hold the window.
PixelRect bounded(PixelRect place);

/// One axis: new = (old - offset) × scale.
struct Transform {
    double offset = 0;
    double scale = 1;
};

/// What a window takes of an axis.
struct Extent {
    int start = 0;
    int size = 0;
};

Transform axisTransform(std::span<const Extent> extents, int savedScreen, int currentScreen,
                        int savedWorkspace, int currentWorkspace);

} // namespace DesktopLayout
