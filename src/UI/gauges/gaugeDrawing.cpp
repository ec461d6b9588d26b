/*
 * Supplies the drawing that the gauge painters share: filled boxes, the ground of tiles, and text
 * that is fitted into a box. drawText measures a text with its unit, shrinks it as far as it stays
 * legible, then squeezes or cuts what is still too wide. Measuring and writing both use the font
 * last set in the context, so the order of the useFont calls matters.
 */
#include "UI/gauges/gaugeDrawing.h"

#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"
#include "UI/gauges/gaugePainters.h"

#include <wx/brush.h>
#include <wx/graphics.h>

#include <algorithm>

namespace {

constexpr double digitHeight = 0.72; ///< of a font's size
constexpr double unitSize = 0.44;    ///< of the value's size
// The gap before the unit, also as a share of the value's size.
constexpr double unitDistance = 0.15;
constexpr int smallestSize = 9; ///< that can be read, at 96 DPI

double widthOf(wxGraphicsContext& context, const wxString& text) {
    if (text.empty()) return 0;
    double width = 0, height = 0;
    context.GetTextExtent(text, &width, &height);
    return width;
}

void useFont(wxGraphicsContext& context, const GaugeText& text, double size) {
    // Given a plain font, the context would ask the display each time on which monitor its window lies.
    const wxFont font = fontOfPixels(size).FaceName("Arial").Bold();
    context.SetFont(context.GetRenderer()->CreateFont(font, colourOf(text.colour)));
}

/// Writes with the baseline at y, and tells how wide that was.
double writeAt(wxGraphicsContext& context, const wxString& text, double x, double y) {
    double width = 0, height = 0, descent = 0;
    context.GetTextExtent(text, &width, &height, &descent);
    // DrawText wants the top of the text, which lies above the baseline by the height without the
    // descent.
    context.DrawText(text, x, y - (height - descent));
    return width;
}

wxString cutShort(wxGraphicsContext& context, wxString text, double width) {
    // A box too narrow for any letter still gets the ellipsis alone.
    while (!text.empty() && widthOf(context, text + L"…") > width)
        text.RemoveLast();
    return text.Trim() + L"…";
}

} // namespace

void fillBox(wxGraphicsContext& context, Rgb colour, const wxRect2DDouble& box) {
    context.SetPen(wxNullGraphicsPen);
    context.SetBrush(wxBrush(colourOf(colour)));
    context.DrawRectangle(box.m_x, box.m_y, box.m_width, box.m_height);
}

double textWidth(wxGraphicsContext& context, const GaugeText& text) {
    double unitWidth = 0;
    if (!text.unit.empty()) {
        useFont(context, text, text.size * unitSize);
        unitWidth = widthOf(context, text.unit) + text.size * unitDistance;
    }
    // Set last on purpose: drawText goes on measuring with the font of the main text, not with
    // that of the unit.
    useFont(context, text, text.size);
    return widthOf(context, text.text) + unitWidth;
}

void drawText(wxGraphicsContext& context, const GaugeText& text, const wxRect2DDouble& box) {
    if (text.size < 1 || box.m_width < 1 || box.m_height < 1) return;
    double width = textWidth(context, text);
    double widest = width;
    // Room is kept for the longest text that may come, so that the size of the digits does not
    // jump when the value gains a digit.
    if (text.widest.length() > text.text.length())
        widest += widthOf(context, text.widest) - widthOf(context, text.text);
    const double fit =
        std::min(box.m_width / std::max(widest, 1.0), box.m_height / (text.size * digitHeight));
    const double smallest = std::min(1.0 * scaled(smallestSize), text.size);
    // Text only shrinks, and not below the legible size unless it was asked for smaller. At 96 DPI
    // a size of 54 with a fit of 0.5 becomes 27, and with a fit of 0.1 it becomes 9 instead of
    // 5.4.
    const double size = std::max(text.size * std::min(fit, 1.0), smallest);

    useFont(context, text, size);
    wxString shown = text.text;
    width *= size / text.size;
    const double y = box.m_y + (box.m_height + size * digitHeight) / 2;
    // The width was scaled rather than measured again, so one pixel of excess is tolerated.
    if (width > box.m_width + 1 && text.squeezes) {
        context.PushState();
        context.Translate(box.m_x, 0);
        // Only the width is compressed, so the letters keep their height and the text fills the
        // box exactly. The unit is not drawn on this path.
        context.Scale(box.m_width / widthOf(context, shown), 1);
        writeAt(context, shown, 0, y);
        return context.PopState();
    }
    if (width > box.m_width + 1) {
        shown = cutShort(context, shown, box.m_width);
        width = widthOf(context, shown);
    }
    const double x = box.m_x + (box.m_width - width) * text.align;
    const double unitX = x + writeAt(context, shown, x, y) + size * unitDistance;
    if (text.unit.empty()) return;
    useFont(context, text, size * unitSize);
    writeAt(context, text.unit, unitX, y);
}

GaugeText valueText(const GaugeContent& content, double size, Rgb colour) {
    // The text that stands in for a value is written smaller and without a unit.
    if (!content.hasValue) return {.text = content.text, .size = size * 0.6, .colour = colour};
    return {
        .text = content.text, .size = size, .colour = colour, .unit = content.unit, .widest = content.widest};
}

double titleHeight(const wxSize& gauge) {
    // A third of the height, up to 24 pixels at 96 DPI: a height of 60 gives 20, and 100 gives 24.
    // The 1 keeps a tiny gauge from having no title row.
    return std::max(std::min(gauge.y / 3, scaled(24)), 1);
}

void drawTileGround(wxGraphicsContext& context, const GaugePicture& gauge) {
    const GaugeLook& look = gauge.look;
    const double width = gauge.size.x, title = titleHeight(gauge.size), margin = scaled(6);
    // The two boxes together cover the whole gauge, so nothing of the surface beneath shows
    // through.
    fillBox(context, Colours::valueGround.in(look.isDark), {0, title, width, gauge.size.y - title});
    fillBox(context, Colours::labelGround.in(look.isDark), {0, 0, width, title});
    const Rgb colour = look.isDark && look.isGreen ? Colours::plainText : Colours::text.in(look.isDark);
    drawText(context, {.text = gauge.content.name, .size = 1.0 * scaled(13), .colour = colour},
             {margin, 0, width - 2 * margin, title});
}
