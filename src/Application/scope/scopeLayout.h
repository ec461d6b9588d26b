#pragma once

#include "Application/scope/scopeFigure.h"
#include "Application/scope/scopeViewport.h"

struct ScopeData;

/// How the user looks at a capture. Sizes and places are 96-DPI units, times tenths of a millisecond.
struct ScopeView {
    /// A lower graph is laid out for this height, and shows a part of that.
    static constexpr int leastHeight = 400;

    ScopeViewport viewport;
    int width = 0;
    int height = 0;
    int scrolledDown = 0;

    double cursorStart = 0; ///< where the user pressed the button …
    double cursorEnd = 0;   ///< … and where he dragged to
    std::optional<int> mouseX;
};

/// Five lanes over one time axis: the primary trigger, the two cams, the ignition and the injection outputs.
/// Behind them lie a grid of milliseconds and the band between the cursors; beside the mouse stands what the
/// cursors measure.
ScopeFigure layoutScope(const ScopeData& scope, const ScopeView& view);
