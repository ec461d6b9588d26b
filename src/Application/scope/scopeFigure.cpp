/*
 * Paints a laid-out figure into a pixel buffer, turning 96-DPI units into pixels by the format's
 * scale and each colour pair into the colour of the light or dark scheme. `paintFigure` sizes and
 * clears the picture, then lets one `FigurePainter` draw bars, dots, labels and at last the
 * readouts, so that later shapes lie over earlier ones. The painter remembers the places that
 * labels took during this one painting, hence the order of the labels decides which of two
 * colliding ones is seen.
 */
#include "Application/scope/scopeFigure.h"

#include "Application/plot/chartCanvas.h"

namespace {

constexpr SchemeColour readoutGround{{255, 255, 255}, {16, 16, 16}};
constexpr SchemeColour mouseLine{{32, 32, 128}, {32, 32, 128}};
constexpr float dotRadius = 5;
constexpr int readoutPoints = 9;

struct FigurePainter {
    const ChartFormat& format;
    Typefaces& faces;
    PixelBuffer& picture;
    LabelPlaces places{};

    Rgb rgb(SchemeColour colour) const { return colour.in(format.darkScheme); }
    // A point is 1/72 of an inch and a unit 1/96, so 9 points make 12 units before scaling.
    Typeface& face(int points, bool bold) const { return faces.get(format.pixels(points * 4.0 / 3), bold); }

    void draw(const ScopeFigure::Bar& bar) const {
        PixelRect place = format.pixels(bar.place);
        // Rounded by their edges, equal lines would differ in width at a scale that is not whole.
        if (bar.place.width <= 2) place.width = format.pixels(bar.place.width);
        if (bar.dash == 0) return picture.fill(place, rgb(bar.colour));
        if (bar.dash == 1)
            return picture.dottedColumn(place.x, place.y, place.bottom(), rgb(bar.colour), place.width);
        // Pieces and gaps are equally long: at scale 1 a dash of 4 fills four rows and leaves
        // four. The last piece is cut off at the bottom of the bar.
        const int dash = format.pixels(bar.dash);
        for (int y = place.y; y < place.bottom(); y += 2 * dash)
            picture.fill({place.x, y, place.width, std::min(dash, place.bottom() - y)}, rgb(bar.colour));
    }

    void draw(const ScopeFigure::Dot& dot) const {
        const auto scale = static_cast<float>(format.scale);
        const PlotPoint middle{(dot.x + 0.5f) * scale, (dot.y + 0.5f) * scale};
        picture.fillDisc(middle, dotRadius * scale, rgb(dot.rim));
        picture.fillDisc(middle, (dotRadius - 1.5f) * scale, rgb(dot.inside));
    }

    void draw(const ScopeFigure::Label& label) {
        Typeface& font = face(label.points, label.bold);
        const int width = font.widthOf(label.text), height = font.lineHeight();
        // The anchor's value counts half widths: a text 40 pixels wide moves left by 0, 20 or 40
        // for `left`, `centre` or `right`.
        int x = format.pixels(label.x) - width * label.anchor / 2;
        if (x < label.leftmost * format.scale) x = format.pixels(label.leftmost);
        const int y = format.pixels(label.y) - (label.stands ? height : 0);
        const int leading = height / 8, gap = format.pixels(1);
        const PixelRect ink{x - gap, y + leading, width + 2 * gap, height - 2 * leading};
        // The room to keep free is wider than the ground but lower, so neighbours in a row stay
        // apart while stacked texts may come closer.
        const PixelRect room{ink.x - gap, ink.y + leading, ink.width + 2 * gap, ink.height - 2 * leading};
        // The bounds are tested first, so a label outside the picture takes no room from one that
        // can be seen.
        if (intersection(ink, picture.bounds()).isEmpty() || !places.take(room)) return;
        if (label.ground) picture.fill(ink, rgb(*label.ground));
        picture.drawText(font, label.text, x, y, rgb(Colours::text));
    }

    /// They stand right of the mouse as long as there is room.
    void draw(const std::vector<ScopeFigure::Readout>& readouts, int mouseX) const {
        Typeface& font = face(readoutPoints, false);
        int width = 0;
        for (const ScopeFigure::Readout& line : readouts)
            width = std::max(width, font.widthOf(line.text + " "));
        const int mouse = format.pixels(mouseX), x = mouse + width > picture.width() ? mouse - width : mouse;
        // `front` and `back` need at least one readout, which `paintFigure` checks, and the lines
        // must run from top to bottom for the box to hold them.
        const int top = format.pixels(readouts.front().y);
        const int bottom = format.pixels(readouts.back().y) + font.lineHeight();
        picture.fill({x, top, width, bottom - top}, rgb(readoutGround));
        for (const ScopeFigure::Readout& line : readouts)
            picture.drawText(font, line.text, x, format.pixels(line.y), rgb(line.colour));
        picture.fill({mouse, 0, format.pixels(1), picture.height()}, rgb(mouseLine));
    }
};

} // namespace

void paintFigure(const ScopeFigure& figure, const ChartFormat& format, Typefaces& faces,
                 PixelBuffer& picture) {
    FigurePainter painter{format, faces, picture};
    picture.resize(format.width, format.height);
    picture.fill(picture.bounds(), painter.rgb(ScopeFigure::ground));
    for (const ScopeFigure::Bar& bar : figure.bars)
        painter.draw(bar);
    for (const ScopeFigure::Dot& dot : figure.dots)
        painter.draw(dot);
    for (const ScopeFigure::Label& label : figure.labels)
        painter.draw(label);
    if (!figure.readouts.empty()) painter.draw(figure.readouts, figure.mouseX);
}
