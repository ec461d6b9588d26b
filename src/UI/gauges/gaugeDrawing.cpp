#include "UI/gauges/gaugeDrawing.h"

#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"
#include "UI/gauges/gaugePainters.h"

#include <wx/brush.h>
#include <wx/graphics.h>

#include <algorithm>

namespace {

constexpr double digitHeight = 0.72; ///< of a font's size
constexpr double unitSize = 0.5;     ///< of the value's size
constexpr double unitDistance = 0.15;

double widthOf(wxGraphicsContext& context, const wxString& text) {
    if (text.empty()) return 0;
    double width = 0, height = 0;
    context.GetTextExtent(text, &width, &height);
    return width;
}

/// Writes with the baseline at y.
void writeAt(wxGraphicsContext& context, const wxString& text, double x, double y) {
    double width = 0, height = 0, descent = 0;
    context.GetTextExtent(text, &width, &height, &descent);
    context.DrawText(text, x, y - (height - descent));
}

} // namespace

void fillBox(wxGraphicsContext& context, Rgb colour, const wxRect2DDouble& box) {
    context.SetPen(wxNullGraphicsPen);
    context.SetBrush(wxBrush(colourOf(colour)));
    context.DrawRectangle(box.m_x, box.m_y, box.m_width, box.m_height);
}

void drawText(wxGraphicsContext& context, const GaugeText& text, const wxRect2DDouble& box) {
    const auto useSize = [&](double size) {
        wxFontInfo font = fontOfPixels(std::max(size, 1.0)).FaceName("Arial").Italic(text.isItalic);
        context.SetFont(font.Bold(text.isBold), colourOf(text.colour));
    };
    useSize(text.size * unitSize);
    double unitWidth = widthOf(context, text.unit);
    if (unitWidth > 0) unitWidth += text.size * unitDistance;
    useSize(text.size);
    double width = widthOf(context, text.text);
    const double widest = std::max(width, widthOf(context, text.widest)) + unitWidth;
    const double fit =
        std::min({1.0, box.m_width / std::max(widest, 1.0), box.m_height / (text.size * digitHeight)});
    const double size = text.size * fit;

    width *= fit;
    unitWidth *= fit;
    const double x = box.m_x + (box.m_width - width - unitWidth) / 2;
    const double y = box.m_y + (box.m_height + size * digitHeight) / 2;
    useSize(size);
    writeAt(context, text.text, x, y);
    if (text.unit.empty()) return;
    useSize(size * unitSize);
    writeAt(context, text.unit, x + width + size * unitDistance, y);
}

double titleHeight(const wxSize& gauge) {
    return std::max(std::min(gauge.y / 3, scaled(24)), 1);
}

void drawTileGround(wxGraphicsContext& context, const GaugePicture& gauge) {
    const GaugeLook& look = gauge.look;
    const double width = gauge.size.x, title = titleHeight(gauge.size), margin = scaled(6);
    fillBox(context, look.isDark ? Rgb{32, 32, 32} : Rgb{16, 16, 16},
            {0, title, width, gauge.size.y - title});
    fillBox(context, look.isDark ? Rgb{51, 51, 51} : Rgb{200, 200, 200}, {0, 0, width, title});
    const Rgb colour = !look.isDark ? Rgb{0, 0, 0} : look.isGreen ? gaugeGreen : Rgb{255, 255, 255};
    drawText(context, {.text = gauge.content.name, .size = 1.0 * scaled(13), .colour = colour},
             {margin, 0, width - 2 * margin, title});
}
