#pragma once

#include "Application/logView/axisLabels.h"
#include "Application/logView/graphView.h"
#include "Application/plot/pixelBuffer.h"
#include "Foundation/settings/namedColours.h"

#include <array>

/// A value on a patch of its trace's colour: beside the cursor, and at a trace's extremes.
struct ValueBox {
    ValueBox(const GraphView& view, Typeface& font, const wxString& text, Rgb colour)
        : text(text), colour(colour), m_font(&font), m_padding(view.scaled(2)) {
        place = {0, 0, m_font->widthOf(text) + 2 * m_padding, m_font->lineHeight()};
    }

    void draw(PixelBuffer& picture) const {
        const bool isDark = 299 * colour.red + 587 * colour.green + 114 * colour.blue < 140000;
        picture.fill(place, colour);
        picture.drawText(*m_font, text, place.x + m_padding, place.y, Colours::text.in(isDark));
    }

    wxString text;
    Rgb colour;
    PixelRect place; ///< has the size for the text; whoever makes the box moves it

private:
    Typeface* m_font;
    int m_padding;
};

/// The value at the least or greatest point of a trace, and the line that leads there.
struct GraphMark {
    ValueBox box;
    std::array<PlotPoint, 3> leader;
};

/// What stands over the traces of a strip: the axis labels, and the marks at the extremes. The lines to the
/// marks pass below all texts.
class StripTexts {
public:
    StripTexts(const GraphView& view, const Strip& strip, Rgb ground, std::vector<AxisLabel> axes,
               std::vector<GraphMark> marks);

    /// Draws all of it over the finished traces.
    void draw(PixelBuffer& picture);

    /// Marks can make way: by number, in the order of `marks`.
    using Hidden = std::vector<bool>;
    const std::vector<GraphMark>& marks() const { return m_marks; }
    /// All that `hide` changes.
    PixelRect hiddenArea(const Hidden& hidden) const;
    /// Draws the finished strip as it would be without these marks.
    void hide(const Hidden& hidden, PixelBuffer& picture) const;

private:
    PixelRect areaOf(const GraphMark& mark) const;
    void drawAllBut(const Hidden& hidden, PixelBuffer& picture) const;

    PixelRect m_inside; ///< of the strip, between the lines at its edges
    int m_line;         ///< width of a thin line
    Rgb m_ground;
    std::vector<AxisLabel> m_axes;
    std::vector<GraphMark> m_marks;
    std::vector<PixelBuffer> m_below; ///< the traces alone, in the area of each mark
};
