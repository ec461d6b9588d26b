#pragma once

#include "Application/plot/labelPlaces.h"
#include "Application/plot/pixelBuffer.h"
#include "Application/plot/typeface.h"
#include "Foundation/settings/namedColours.h"

#include <cmath>

/// The picture that a window wants of a chart.
struct ChartFormat {
    int width = 0; ///< in pixels of the device
    int height = 0;
    double scale = 1; ///< of them in one at 96 DPI
    bool darkScheme = false;

    bool operator==(const ChartFormat&) const = default;
    int pixels(double units) const { return static_cast<int>(std::lround(units * scale)); }
    PixelRect pixels(const PixelRect& rect) const;
};

/// A text of a chart.
struct ChartLabel {
    enum Anchor { left, centre, right };

    wxString text;
    double x = 0; ///< of the anchor
    double y = 0; ///< of the top
    SchemeColour colour = Colours::text;
    Anchor anchor = left;
};

/// Draws the frame of a chart that is laid out at 96 DPI: axes and grid stay sharp at any scale, colours
/// follow the scheme, and a label that would cover an earlier one is left out.
class ChartCanvas {
public:
    enum class Line { solid, dotted };

    /// The picture takes the format's size, and is all ground.
    ChartCanvas(PixelBuffer& picture, const ChartFormat& format, Typefaces& faces, SchemeColour ground);

    int width() const { return static_cast<int>(m_format.width / m_format.scale); }
    int height() const { return static_cast<int>(m_format.height / m_format.scale); }

    void fill(const PixelRect& rect, SchemeColour colour);
    void row(int y, int left, int right, SchemeColour colour, Line line = Line::solid);
    void column(int x, int top, int bottom, SchemeColour colour, Line line = Line::solid);
    /// A smooth line, as far as it lies in `area`.
    void curve(std::vector<PlotPoint> points, const PixelRect& area, SchemeColour colour, int width);

    void setFont(int points, bool bold = false);
    double widthOf(const wxString& text) const { return m_face->widthOf(text) / m_format.scale; }
    double lineHeight() const { return m_face->lineHeight() / m_format.scale; }
    /// What was drawn under the text fades.
    void write(const ChartLabel& label);
    /// To be read upwards, with its middle at the height `y`.
    void writeUpright(const wxString& text, double left, double y);

private:
    Rgb rgb(SchemeColour colour) const { return colour.in(m_format.darkScheme); }

    PixelBuffer& m_picture;
    ChartFormat m_format;
    Typefaces& m_faces;
    SchemeColour m_ground;
    int m_hairline;
    Typeface* m_face = nullptr;
    LabelPlaces m_places;
};
