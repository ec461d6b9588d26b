#pragma once

#include "Application/logView/stripTexts.h"

/// Paints one page of the log graph, all but the cursor (graphCursor.h): the grounds with selection, marking
/// and time grid, the strips on them, and the time axis with the user's log markers. The picture gets the
/// size of the view.
///
/// Painting lets the ranges of autoscaled channels grow with the values in view. Returns the texts of the
/// strips, for the cursor.
std::vector<StripTexts> paintGraph(const GraphSources& sources, const GraphView& view, Typefaces& faces,
                                   PixelBuffer& picture);
