#pragma once

#include "Application/logView/slotContent.h"

/// A text at the left or right edge of a strip.
struct AxisLabel {
    wxString text;
    Typeface* font;
    Rgb colour;
    PixelRect place;
};

/// A line of text is higher than its letters.
inline PixelRect lettersOf(const AxisLabel& label) {
    const PixelRect& line = label.place;
    const int leading = line.height / 8;
    return {line.x, line.y + leading, line.width, line.height - 2 * leading};
}

/// The texts of one value axis, the most important first: the top value with the channel's name, the numbers
/// of a group's elements, the bottom value, then those between. They may still cover each other.
///
/// `room` is the width that a text may take; a longer name is cut short.
std::vector<AxisLabel> buildAxisLabels(const GraphSources& sources, const GraphView& view, Typefaces& faces,
                                       const Strip& strip, const SlotContent& slot, int room);

/// The row of a strip's grid at which this fraction of the value range lies.
int rowOfFraction(const GraphView& view, const Strip& strip, double fraction);

/// Whether the strip is high enough for lines and labels at the quarters of the range.
bool hasRoomForQuarters(const GraphView& view, const Strip& strip);
