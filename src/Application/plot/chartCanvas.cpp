/*
 * Draws the parts of a chart into a pixel buffer, taking places in chart units and scaling them
 * through the format. The constructor sizes and clears the picture and sets a first font; text
 * uses the font set last. Level and upright texts share one record of taken places, so the order
 * of calls matters: what is written first keeps its place, and later text that finds it taken is
 * left out.
 */
#include "Application/plot/chartCanvas.h"

// Scales the edges and derives the size from them, so neighbours meet without gap or overlap. At a
// scale of 1.5, two rects of width 1 side by side fill 3 pixels together.
PixelRect ChartFormat::pixels(const PixelRect& rect) const {
    const int x = pixels(rect.x), y = pixels(rect.y);
    return {x, y, pixels(rect.right()) - x, pixels(rect.bottom()) - y};
}

// The hairline is the scale cut to whole pixels, but at least 1: a scale of 1.5 gives 1, and 2
// gives 2.
ChartCanvas::ChartCanvas(PixelBuffer& picture, const ChartFormat& format, Typefaces& faces,
                         SchemeColour ground)
    : m_picture(picture), m_format(format), m_faces(faces), m_ground(ground),
      m_hairline(std::max(static_cast<int>(format.scale), 1)) {
    m_picture.resize(format.width, format.height);
    m_picture.fill(m_picture.bounds(), rgb(ground));
    setFont(8);
}

void ChartCanvas::fill(const PixelRect& rect, SchemeColour colour) {
    m_picture.fill(m_format.pixels(rect), rgb(colour));
}

// The scaled rect only gives the place. The thickness is the hairline, so lines are equally thick
// wherever they fall.
void ChartCanvas::row(int y, int left, int right, SchemeColour colour, Line line) {
    const PixelRect place = m_format.pixels(PixelRect{left, y, right - left, 1});
    if (line == Line::dotted)
        m_picture.dottedRow(place.y, place.x, place.right(), rgb(colour), m_hairline);
    else
        m_picture.fill({place.x, place.y, place.width, m_hairline}, rgb(colour));
}

void ChartCanvas::column(int x, int top, int bottom, SchemeColour colour, Line line) {
    const PixelRect place = m_format.pixels(PixelRect{x, top, 1, bottom - top});
    if (line == Line::dotted)
        m_picture.dottedColumn(place.x, place.y, place.bottom(), rgb(colour), m_hairline);
    else
        m_picture.fill({place.x, place.y, m_hairline, place.height}, rgb(colour));
}

void ChartCanvas::curve(std::vector<PlotPoint> points, const PixelRect& area, SchemeColour colour,
                        int width) {
    // Half a unit moves a point to the middle of its pixel: at a scale of 2, 10 becomes 21.
    const auto scale = static_cast<float>(m_format.scale);
    for (PlotPoint& point : points)
        point = {(point.x + 0.5f) * scale, (point.y + 0.5f) * scale};
    m_picture.setClip(m_format.pixels(area));
    m_picture.drawLine(points, {rgb(colour), static_cast<float>(width) * scale});
    // Without this, later drawing would be cut off at the curve's area.
    m_picture.setClip(m_picture.bounds());
}

void ChartCanvas::setFont(int points, bool bold) {
    // A point is 4/3 pixels at 96 dpi, so 9 points are 12 pixels before scaling.
    m_face = &m_faces.get(m_format.pixels(points * 4.0 / 3), bold);
}

void ChartCanvas::write(const ChartLabel& label) {
    const int width = m_face->widthOf(label.text), height = m_face->lineHeight();
    // Anchor 0 starts the text at x, 1 centres it and 2 ends it there. The inner max keeps the
    // upper bound at 0 for text wider than the picture, as clamp needs ordered bounds.
    const int x = std::clamp(m_format.pixels(label.x) - width * label.anchor / 2, 0,
                             std::max(m_picture.width() - width, 0));
    const int y = m_format.pixels(label.y);
    const int leading = height / 6, gap = m_format.pixels(1); // lines may touch, words must not
    const PixelRect ink{x - gap, y + leading, width + 2 * gap, height - 2 * leading};
    if (!m_places.take(ink)) return;
    m_picture.fill(ink, rgb(m_ground), 0.8f);
    m_picture.drawText(*m_face, label.text, x, y, rgb(label.colour));
}

void ChartCanvas::writeUpright(const wxString& text, double left, double y) {
    PixelBuffer level, upright;
    level.resize(m_face->widthOf(text), m_face->lineHeight());
    level.fill(level.bounds(), rgb(m_ground));
    level.drawText(*m_face, text, 0, 0, rgb(Colours::text));
    upright.resize(level.height(), level.width());
    // A quarter turn to the left: the first column of the level text becomes the lowest row, so it
    // reads upwards.
    for (int line = 0; line < level.height(); ++line)
        for (int x = 0; x < level.width(); ++x)
            upright.row(level.width() - 1 - x)[line] = level.row(line)[x];

    const PixelRect place{m_format.pixels(left), m_format.pixels(y) - upright.height() / 2, upright.width(),
                          upright.height()};
    if (m_places.take(place)) m_picture.paste(upright, place.x, place.y);
}
