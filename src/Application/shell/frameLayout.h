#pragma once

#include "Application/desktops/pixelRect.h"

/// The narrowest explorer that the splitter allows, and what always stays for the child windows.
inline constexpr int minExplorerWidth = 10;
inline constexpr int minMdiWidth = 100;

/// What the places of the main frame's panels depend on, in pixels.
struct FrameMeasures {
    int width = 0;  ///< of the frame's client area
    int height = 0; ///< likewise
    double displayScale = 1;
    bool explorerShown = true;
    bool explorerHidesItself = false; ///< it leaves a strip at the left edge that brings it back
    int explorerWidth = 0;
    int desktopBarHeight = 0;
    int statusBarHeight = 0;
    bool eventLogShown = false;
    bool helpPanelShown = false;
    int helpPanelWidth = 0; ///< that of its button while the panel is hidden
};

/// The places of all panels around the child windows' area:
///
///     search icon, box |s| desktop bar          | help
///     explorer         |p| child windows        | panel
///     event log
///     status bar
struct FrameLayout {
    PixelRect searchIcon, searchBox, explorer, splitter, desktopBar, mdiArea, helpPanel, eventLog, statusBar;
};
FrameLayout layOutFrame(const FrameMeasures& measures);

/// The explorer width that the splitter may set when the user drags it to `wanted`.
int allowedExplorerWidth(int wanted, int frameWidth, int splitterWidth, int helpPanelWidth);

inline constexpr int collapsedHelpWidth = 30; ///< at any display scale

/// The width that the open help panel takes of what the user wants: some room stays for the child windows.
int allowedHelpPanelWidth(int wanted, int frameWidth, int explorerWidth);

/// What a frame that became too narrow gives up: first the help panel, then width of the explorer.
struct PanelSpace {
    int explorerWidth = 0;
    bool helpPanelShown = false;
};
PanelSpace fitPanels(int frameWidth, PanelSpace wanted, int helpPanelWidth);
