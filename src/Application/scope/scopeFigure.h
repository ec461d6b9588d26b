#pragma once

#include "Application/desktops/pixelRect.h"
#include "Foundation/settings/namedColours.h"

#include <wx/string.h>

#include <limits>
#include <optional>
#include <vector>

class PixelBuffer;
class Typefaces;
struct ChartFormat;

/// What the scope graph shows, as lists of shapes and texts in 96-DPI units. They are painted in the order of
/// the lists, so that no line crosses a text.
struct ScopeFigure {
    /// A filled rectangle; one that is a unit or two wide is a line.
    struct Bar {
        PixelRect place;
        SchemeColour colour;
        int dash = 0; ///< breaks an upright line into pieces of this length
    };
    struct Dot {
        int x = 0; ///< of the middle
        int y = 0;
        SchemeColour rim;
        SchemeColour inside;
    };
    /// One that would cover an earlier one is left out: of teeth that stand close only some get their number.
    struct Label {
        enum Anchor { left, centre, right };

        wxString text;
        int x = 0; ///< of the anchor
        int y = 0; ///< of the top, or of the bottom for one that stands
        Anchor anchor = left;
        bool stands = false;
        int points = 9;
        bool bold = false;
        std::optional<SchemeColour> ground = SchemeColour{{255, 255, 255}, {5, 5, 5}};
        int leftmost = std::numeric_limits<int>::min(); ///< it begins no further left
    };
    /// A line of the box beside the mouse.
    struct Readout {
        wxString text;
        int y = 0;
        SchemeColour colour = Colours::text;
    };

    static constexpr SchemeColour ground{{255, 254, 244}, {1, 1, 1}};

    std::vector<Bar> bars;
    std::vector<Dot> dots;
    std::vector<Label> labels;
    std::vector<Readout> readouts; ///< none without the mouse
    int mouseX = 0;
};

/// The picture takes the format's size.
void paintFigure(const ScopeFigure& figure, const ChartFormat& format, Typefaces& faces,
                 PixelBuffer& picture);
