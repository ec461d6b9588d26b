#pragma once

#include "Application/logView/valueBox.h"

/// Paints one page of the log graph, all but the cursor (graphCursor.h): the grounds with selection, marking
/// and time grid, the strips on them, and the time axis with the user's log markers. The picture gets the
/// size of the view.
///
/// Painting lets the ranges of autoscaled channels grow with the values in view. Returns the marks at
/// the extremes, for the cursor.
std::vector<MarkPatch> paintGraph(const GraphSources& sources, const GraphView& view, Typefaces& faces,
                                  PixelBuffer& picture);
