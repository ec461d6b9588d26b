/*
 * Draws a gauge as a round dial with a needle. paintFace draws the ground, the perforated texture,
 * the scale with its ticks and labels, and the name; paintValue adds the needle, the number and
 * the signs of an alarm or a past value. Both place things through Dial, which turns positions on
 * the scale, 0 to 1, and lengths in dial units into pixels. Later drawing covers earlier drawing,
 * so the order of the calls matters.
 */
#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"
#include "UI/gauges/gaugeDrawing.h"
#include "UI/gauges/gaugePainters.h"

#include <wx/brush.h>
#include <wx/graphics.h>

#include <cairo.h>

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr Rgb black{6, 8, 10};
constexpr Rgb hole{3, 5, 7}, holeRim{43, 48, 51}, hub{24, 27, 30}, hubRim{58, 62, 66};

// scale colours the arc, the ticks, their labels and the number, text the name and the divisor,
// and light the upper end of the ground's gradient.
struct DialColours {
    Rgb scale, text, light;
};
constexpr DialColours white{{239, 242, 244}, {155, 163, 169}, {26, 30, 33}};
constexpr DialColours blue{{100, 199, 255}, {126, 174, 200}, {19, 31, 39}};
constexpr DialColours amber{{255, 196, 92}, {190, 157, 105}, {35, 29, 20}};

const DialColours& coloursOf(const GaugeLook& look) {
    // Any style but 2 and 3 gives the white dial.
    return look.dialStyle == 2 ? blue : look.dialStyle == 3 ? amber : white;
}

/// A dial is designed as a picture of 320 x 320 units, whatever its size on the screen.
///
/// The scale runs clockwise over three quarters of a circle, from the lower left to the lower right. Name,
/// unit and value stand in the open quarter, where the needle never gets.
struct Dial {
    double unit, left, top;
    double x = 160, y = 158; ///< the needle's axis

    // The square is as large as the shorter side allows and is centred along the longer one: 480 x
    // 320 pixels give a unit of 1, left 80 and top 0.
    explicit Dial(const wxSize& size)
        : unit(std::min(size.x, size.y) / 320.0), left((size.x - 320 * unit) / 2),
          top((size.y - 320 * unit) / 2) {}

    // Since y grows downwards, angles run clockwise: position 0 is 135 degrees at the lower left,
    // 0.5 is 270 at the top, and 1 is 405, which is 45 at the lower right.
    static double angle(double position) { return (135 + 270 * position) * std::numbers::pi / 180; }
    wxPoint2DDouble at(double position, double radius) const {
        const double a = angle(position);
        return {left + unit * (x + radius * std::cos(a)), top + unit * (y + radius * std::sin(a))};
    }
    /// A box by its middle.
    wxRect2DDouble box(double middleX, double middleY, double width, double height) const {
        return {left + unit * (middleX - width / 2), top + unit * (middleY - height / 2), unit * width,
                unit * height};
    }

    void drawArc(wxGraphicsContext& context, double from, double to, double radius, Rgb colour,
                 double width) const {
        // An empty red zone ends here.
        if (from >= to) return;
        context.SetPen(context.CreatePen(wxGraphicsPenInfo(colourOf(colour), unit * width).Cap(wxCAP_BUTT)));
        wxGraphicsPath path = context.CreatePath();
        path.AddArc(left + unit * x, top + unit * y, unit * radius, angle(from), angle(to), true);
        context.StrokePath(path);
    }
    void drawDisc(wxGraphicsContext& context, double radius, Rgb colour) const {
        context.SetBrush(wxBrush(colourOf(colour)));
        const wxRect2DDouble disc = box(x, y, 2 * radius, 2 * radius);
        context.DrawEllipse(disc.m_x, disc.m_y, disc.m_width, disc.m_height);
    }
    void drawTick(wxGraphicsContext& context, const DialTick& tick, Rgb colour) const {
        const wxPoint2DDouble outer = at(tick.position, 140),
                              inner = at(tick.position, tick.isMajor ? 126 : 133);
        const double width = tick.isMajor ? 2.5 : 1.2;
        context.SetPen(context.CreatePen(wxGraphicsPenInfo(colourOf(colour), unit * width).Cap(wxCAP_BUTT)));
        context.StrokeLine(outer.m_x, outer.m_y, inner.m_x, inner.m_y);
    }
    /// Inside the ticks, at the same distance from them wherever it stands.
    void drawLabel(wxGraphicsContext& context, double position, GaugeText text) const {
        const double height = text.size * 0.72;
        text.size *= unit;
        const double width = textWidth(context, text) / unit, a = angle(position);
        // Half the extent of the text's box along the radius. At the top only the height counts: a
        // size of 20 is 14.4 high, so the reach is 7.2 and the middle lies at radius 112.8. At the
        // far left half the width counts instead. The outer edge thus stays near radius 120, clear
        // of the major ticks that end at 126.
        const double reach = (std::abs(std::cos(a)) * width + std::abs(std::sin(a)) * height) / 2;
        const double radius = 120 - reach;
        drawText(context, text, box(x + radius * std::cos(a), y + radius * std::sin(a), width + 4, height));
    }
};

/// Perforated sheet. Its 2000 holes would take 40 ms one by one, so a tile of whole pixels is repeated.
void drawTexture(wxGraphicsContext& context, const Dial& dial) {
    auto* face = static_cast<cairo_t*>(context.GetNativeContext());
    const int width = std::max(wxRound(8 * dial.unit), 1), height = std::max(wxRound(14 * dial.unit), 1);
    cairo_surface_t* tile =
        cairo_surface_create_similar(cairo_get_target(face), CAIRO_CONTENT_COLOR_ALPHA, width, height);
    cairo_t* sheet = cairo_create(tile);
    // Rounding may stretch the tile a little, so each axis has its own scale. With a unit of 0.4,
    // 3.2 x 5.6 pixels become 3 x 6, and the pattern still fills the tile exactly.
    cairo_scale(sheet, width / 8.0, height / 14.0);
    const auto punch = [sheet](double lower, double radius, Rgb colour, double opacity) {
        // One hole in the middle and a quarter of one at each corner; the quarters join with those
        // of the neighbouring tiles to form staggered rows.
        for (const auto& [x, y] : {std::pair(0, 0), {8, 0}, {4, 7}, {0, 14}, {8, 14}}) {
            cairo_new_sub_path(sheet);
            cairo_arc(sheet, x, y + lower, radius, 0, 2 * std::numbers::pi);
        }
        cairo_set_source_rgba(sheet, colour.red / 255.0, colour.green / 255.0, colour.blue / 255.0, opacity);
        cairo_fill(sheet);
    };
    // Drawn first, lower and slightly wider, so that the holes painted over them leave a rim only
    // along the lower edge.
    punch(0.6, 2.7, holeRim, 0.5); // the rims
    punch(0, 2.5, hole, 0.8);
    cairo_destroy(sheet);

    // The source and its pattern belong to this fill alone; the restore gives the context its own
    // state back.
    cairo_save(face);
    cairo_set_source_surface(face, tile, 0, 0);
    cairo_pattern_set_extend(cairo_get_source(face), CAIRO_EXTEND_REPEAT);
    cairo_rectangle(face, dial.left, dial.top, 320 * dial.unit, 320 * dial.unit);
    cairo_fill(face);
    cairo_restore(face);
    cairo_surface_destroy(tile);
}

void paintFace(wxGraphicsContext& context, const GaugePicture& gauge) {
    const wxSize& size = gauge.size;
    const GaugeContent& content = gauge.content;
    const Dial dial(size);
    const DialColours& colours = coloursOf(gauge.look);
    const GaugeScale& scale = content.scale;
    // Covers the strips beside the square too. fillBox also leaves no pen set, without which the
    // rectangle below would get an outline.
    fillBox(context, black, {0, 0, 1.0 * size.x, 1.0 * size.y});
    context.SetBrush(context.CreateLinearGradientBrush(0, dial.top, 0, size.y - dial.top,
                                                       colourOf(colours.light), colourOf(black)));
    context.DrawRectangle(dial.left, dial.top, 320 * dial.unit, 320 * dial.unit);
    drawTexture(context, dial);

    dial.drawArc(context, 0, 1, 140, colours.scale, 2);
    const auto [redStart, redEnd] = scale.redZone();
    // With a width of 6 it spans radius 135 to 141, so it covers the scale's own line and ends at
    // the same outer edge.
    dial.drawArc(context, redStart, redEnd, 138, gaugeRed, 6);

    // Small dials need relatively larger text. At 96 DPI a dial of 128 pixels has a unit of 0.4,
    // so 9 pixels are 22.5 units and are used as they are; at 256 pixels they are 11.25, and the
    // lower bounds of 20 and 18 apply.
    const double legible = scaled(9) / dial.unit; // in units of the dial
    const bool isSmall = std::min(size.x, size.y) < scaled(170);
    for (const DialTick& tick : dialTicks(scale, isSmall ? 4 : 8)) {
        const Rgb colour = tick.isRed ? gaugeRed : colours.scale;
        dial.drawTick(context, tick, colour);
        if (!tick.label.empty())
            dial.drawLabel(context, tick.position,
                           {.text = tick.label, .size = std::clamp(legible, 20.0, 28.0), .colour = colour});
    }

    const double small = dial.unit * std::clamp(legible, 18.0, 24.0);
    drawText(context, {.text = content.name, .size = small, .colour = colours.text, .squeezes = true},
             dial.box(160, 260, 178, 18));
    if (scale.labelDivisor != 1)
        drawText(context,
                 {.text = wxString::Format("x%d", scale.labelDivisor), .size = small, .colour = colours.text},
                 dial.box(160, 104, 90, 24));
}

void paintNeedle(wxGraphicsContext& context, const Dial& dial, double position) {
    // The needle is a kite: two corners 7 units to either side of the axis, the tip at 128, and a
    // tail that the negative radius puts 24 units behind the axis.
    const double side = 90 / 270.0; // a quarter turn, as a position
    const wxPoint2DDouble points[] = {dial.at(position - side, 7), dial.at(position, 128),
                                      dial.at(position + side, 7), dial.at(position, -24)};
    wxGraphicsPath needle = context.CreatePath();
    needle.MoveToPoint(points[0]);
    for (const wxPoint2DDouble& point : points)
        needle.AddLineToPoint(point);
    needle.CloseSubpath();
    // Otherwise the hub's discs would be outlined with the pen that an earlier arc or tick left
    // behind.
    context.SetPen(wxNullGraphicsPen);
    context.SetBrush(wxBrush(colourOf(gaugeRed)));
    context.FillPath(needle);
    dial.drawDisc(context, 13, hubRim);
    dial.drawDisc(context, 11, hub);
}

void paintValue(wxGraphicsContext& context, const GaugePicture& gauge) {
    const GaugeContent& content = gauge.content;
    const Dial dial(gauge.size);
    // The ring spans radius 143.5 to 148.5, just outside the scale.
    if (gauge.isLit) dial.drawArc(context, 0, 1, 146, gaugeRed, 5);
    if (content.isPast)
        drawText(context, {.text = "LOG", .size = 18 * dial.unit, .colour = gaugeBlue},
                 dial.box(160, 126, 80, 24));
    // Without a value the needle rests at the start of the scale; without a range there is no
    // needle, but the text below is still drawn.
    if (content.scale.isRange())
        paintNeedle(context, dial, content.hasValue ? content.scale.positionOf(content.value) : 0);
    const Rgb colour = gauge.isLit ? gaugeRed : content.isPast ? gaugeBlue : coloursOf(gauge.look).scale;
    drawText(context, valueText(content, 54 * dial.unit, colour), dial.box(160, 294, 220, 38));
}

} // namespace

const GaugePainter dialPainter{paintFace, paintValue};
