/*
 * Paints the tune display into a kept pixel buffer and returns the rectangles that changed. `show`
 * compares the new content with the last one and hands only the differing parts to a short-lived
 * `Painter`, unless the format or look changed, when all is painted again. Each part sets the clip
 * to its own place first, then paints from the ground up, so it can be renewed without touching
 * its neighbours. Sizes of texts follow both the grid's text scale and the device's scale.
 */
#include "Application/quickTune/quickTunePicture.h"

namespace {

constexpr Rgb black{1, 0, 0}, white{255, 255, 255}, grey{128, 128, 128}, yellow{255, 255, 0};
constexpr Rgb liveValue{0, 255, 0}, cursorValue{0, 128, 255};
constexpr SchemeColour cellEdge{{255, 255, 255}, {85, 85, 85}};

constexpr int labelPoints = 14, tickPoints = 9, valuePoints = 26; ///< at the text scale 1
constexpr double labelShare = 0.34;                               ///< of a cell's height

// Heights in the mixture bar, as shares of four times its own
constexpr double measuredRow = 0.02, differenceRow = 0.07, targetRow = 0.12, tickRow = 0.19, rowHeight = 0.06;

/// The text, or as much of it as fits with an ellipsis.
wxString shortened(wxString text, Typeface& face, int width) {
    if (face.widthOf(text) <= width) return text;
    // The ellipsis counts in every try. When not even one character fits beside it, the ellipsis
    // stands alone, however narrow the width.
    while (!text.empty() && face.widthOf(text + L"…") > width)
        text.RemoveLast();
    return text + L"…";
}

// Holds references to the look and the format, so both must outlive it; `show` makes a new one for
// each call.
class Painter {
public:
    Painter(PixelBuffer& pixels, const QuickTuneContent::Look& look, const ChartFormat& format,
            Typefaces& faces)
        : m_pixels(pixels), m_look(look), m_format(format), m_faces(faces),
          m_scale(look.grid.textScale(format.width / format.scale, format.height / format.scale)) {}

    PixelRect paintCell(int index, const QuickTuneContent::Cell& cell) {
        const PixelRect place = m_look.grid.placeOf(index, m_format.width, m_format.height);
        const PixelRect band{place.x, place.y, place.width, static_cast<int>(labelShare * place.height)};
        // The field takes what the band leaves, so rounding opens no gap: a cell 100 high is split
        // into 34 and 66.
        const PixelRect field{place.x, band.bottom(), place.width, place.height - band.height};
        // Text may be larger than its cell, and a neighbour that hasn't changed would not be
        // painted again to cover the spill.
        m_pixels.setClip(place);
        m_pixels.fill(band, Colours::labelGround.in(m_format.darkScheme));
        if (cell.isLit)
            fillAlarm(field);
        else
            m_pixels.fill(field, Colours::valueGround.in(m_format.darkScheme));
        m_pixels.fill({place.x + 1, place.y, line(m_scale), place.height}, cellEdge.in(m_format.darkScheme));

        Typeface& face = font(points(labelPoints), true);
        const int indent = m_format.pixels(6 * m_scale + 4);
        m_pixels.drawText(face, shortened(cell.label, face, band.width - indent), band.x + indent,
                          band.y + (band.height - face.lineHeight()) / 2,
                          m_format.darkScheme ? m_look.darkLabel : Rgb());
        writeValue(cell.value, field, cell.isLit ? white : valueColour());
        // The grounds of the outer cells have just covered their piece of the window's border, so
        // it is drawn again last; the clip keeps it to this cell.
        paintBorder();
        return place;
    }

    PixelRect paintMixture(const MixtureBar& bar) {
        // The same rounding as in the grid's `placeOf`, so the bar ends exactly where the first
        // row of cells begins.
        const PixelRect place{0, 0, m_format.width, m_format.height / (m_look.grid.rows + 1)};
        m_pixels.setClip(place);
        m_pixels.fill(place, m_format.darkScheme ? m_look.darkGround : black);
        paintScale(*bar.scale);
        const int measured = xOf(bar.measured.place), target = xOf(bar.target.place);
        // The target may lie on either side of the measured value. This bar overlaps both rows of
        // segments slightly, so it comes after the scale, and the markers come after it.
        m_pixels.fill(
            {std::min(measured, target), yOf(differenceRow), std::abs(target - measured), yOf(rowHeight)},
            bar.differenceColour());
        paintRow(bar.scale->name, bar.measured, measuredRow, measuredRow);
        // A head is two thirds of the row high. Starting a third down, it ends level with the
        // stem: 0.14 + 0.04 = 0.12 + 0.06.
        paintRow("TRGT", bar.target, targetRow, targetRow + rowHeight / 3);
        return place;
    }

private:
    int points(int atScaleOne) const { return std::max(static_cast<int>(atScaleOne * m_scale), 1); }
    // A point is 4/3 pixels at 96 DPI: 26 points become 35 pixels at scale 1.
    Typeface& font(int points, bool bold) { return m_faces.get(m_format.pixels(points * 4.0 / 3), bold); }
    // Rounded down to whole units, but at least one, before the device's scale applies, so a thin
    // line never vanishes at a small text scale.
    int line(double width) const { return m_format.pixels(std::max(static_cast<int>(width), 1)); }
    Rgb valueColour() const { return m_look.isPast ? cursorValue : liveValue; }
    int xOf(double share) const { return static_cast<int>(share * m_format.width); }
    int yOf(double share) const {
        // With three rows of cells, four bands are the window's height. With more rows the bands
        // shrink and the shares with them, so the contents stay within the bar.
        return static_cast<int>(share * 4 * m_look.grid.bandHeight(m_format.height));
    }

    /// Bright red at the sides, darker in the middle.
    void fillAlarm(const PixelRect& field) {
        for (int x = 0; x < field.width; ++x) {
            // In a field 100 wide, red is 255 at x = 0, 227 at 25 and 200 at 50.
            const auto red =
                static_cast<std::uint8_t>(200 + 55 * std::abs(2 * x - field.width) / field.width);
            m_pixels.fill({field.x + x, field.y, 1, field.height}, {red, 0, 0});
        }
    }

    /// In the middle, and smaller where it would run into the next cell.
    void writeValue(const wxString& value, const PixelRect& field, Rgb colour) {
        const int margin = m_format.pixels(std::max(4 * m_scale, 2.0)), width = field.width - 2 * margin;
        int size = points(valuePoints);
        // Goes down point by point until the value fits in both directions, but not below the size
        // of the ticks; what is still too wide then gets an ellipsis.
        while (size > points(tickPoints) &&
               (font(size, true).widthOf(value) > width || font(size, true).lineHeight() > field.height))
            --size;
        Typeface& face = font(size, true);
        const wxString text = shortened(value, face, width);
        m_pixels.drawText(face, text, field.x + (field.width - face.widthOf(text)) / 2,
                          field.y + (field.height - face.lineHeight()) / 2, colour);
    }

    void paintBorder() {
        // These are the edges of the window, not of the cell; an inner cell's clip lets none of
        // them through.
        const int side = line(m_scale), width = m_format.width, height = m_format.height;
        m_pixels.fill({0, 0, side, height}, black);
        m_pixels.fill({width - side, 0, side, height}, black);
        m_pixels.fill({0, height - side, width, side}, black);
    }

    void paintScale(const MixtureScale& scale) {
        Typeface& face = font(points(tickPoints), false);
        // There is one tick more than segments, as both ends of the scale are labelled; the loop
        // is left after the last tick, before a box is drawn.
        for (int segment = 0; segment <= scale.segments; ++segment) {
            const int x = xOf(scale.segmentLeft(segment));
            const wxString tick = scale.tickText(segment);
            const int width = face.widthOf(tick);
            // The last tick would run over the window's edge and is pushed left. In a window 400
            // wide, a text of 30 at x = 390 starts at 369 instead of 375.
            m_pixels.drawText(face, tick, std::min(x - width / 2, m_format.width - width - 1), yOf(tickRow),
                              white);
            if (segment == scale.segments) break;
            for (const double row : {measuredRow, targetRow}) {
                // The box starts one pixel early and ends at the next segment's x, so neighbours
                // share one grey column instead of showing two.
                const PixelRect box{x - 1, yOf(row), xOf(scale.segmentLeft(segment + 1)) - x + 1,
                                    yOf(rowHeight)};
                m_pixels.fill(box, grey);
                m_pixels.fill({box.x + 1, box.y + 1, box.width - 2, box.height - 2},
                              scale.segmentColour(segment));
            }
        }
    }

    /// The marker is a stem as high as the row, with a head at the end that looks away from the other one.
    void paintRow(const wxString& name, const MixtureBar::Marker& marker, double row, double head) {
        Typeface& face = font(points(labelPoints), true);
        const int y = yOf(row + rowHeight / 2) - face.lineHeight() / 2;
        m_pixels.drawText(face, name, m_format.pixels(4 * m_scale + 2), y, white);
        m_pixels.drawText(face, marker.text, xOf(0.15), y, valueColour());
        // Both parts are centred on the place: at scale 1 the stem is 2 pixels wide and the head
        // 6.
        const int x = xOf(marker.place), half = line(1);
        m_pixels.fill({x - half, yOf(row), 2 * half, yOf(rowHeight)}, yellow);
        m_pixels.fill({x - 3 * half, yOf(head), 6 * half, yOf(rowHeight * 2 / 3)}, yellow);
    }

    PixelBuffer& m_pixels;
    const QuickTuneContent::Look& m_look;
    const ChartFormat& m_format;
    Typefaces& m_faces;
    double m_scale; ///< of texts
};

} // namespace

std::vector<PixelRect> QuickTunePicture::show(const QuickTuneContent& content, const ChartFormat& format,
                                              Typefaces& faces) {
    // A change of the grid is a change of the look, so cells that drop out of it don't linger in
    // the picture.
    const bool isAllNew = format != m_format || content.look != m_content.look;
    // Resizing loses the picture even when the size stays the same, so it must go together with
    // painting every part.
    if (isAllNew) m_pixels.resize(format.width, format.height);
    Painter painter(m_pixels, content.look, format, faces);
    std::vector<PixelRect> changed;
    if (isAllNew || content.mixture != m_content.mixture)
        changed.push_back(painter.paintMixture(content.mixture));
    for (int cell = 0; cell < std::ssize(content.cells); ++cell)
        if (content.look.grid.contains(cell) && (isAllNew || content.cells[cell] != m_content.cells[cell]))
            changed.push_back(painter.paintCell(cell, content.cells[cell]));
    // Stored only now, because the comparisons above need the previous state.
    m_format = format;
    m_content = content;
    return changed;
}
