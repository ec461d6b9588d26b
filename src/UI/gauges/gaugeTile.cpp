/*
 * Paints the gauge that shows its value as a number on a dark tile. The ground is the face; the
 * red light of an alarm and the number are painted over it with the value, and both stay below the
 * title band, which the value pass never repaints.
 */
#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"
#include "UI/gauges/gaugeDrawing.h"
#include "UI/gauges/gaugePainters.h"

#include <wx/graphics.h>

#include <algorithm>

namespace {

constexpr Rgb litEdge{255, 0, 0}, litMiddle{200, 0, 0};

void paintFace(wxGraphicsContext& context, const GaugePicture& gauge) {
    drawTileGround(context, gauge);
}

void paintValue(wxGraphicsContext& context, const GaugePicture& gauge) {
    const wxSize& size = gauge.size;
    const GaugeContent& content = gauge.content;
    const double top = titleHeight(size), margin = scaled(6);
    const wxRect2DDouble body(0, top, size.x, size.y - top);
    if (gauge.isLit) {
        wxGraphicsGradientStops colours(colourOf(litEdge), colourOf(litEdge));
        colours.Add(colourOf(litMiddle), 0.5f);
        context.SetBrush(context.CreateLinearGradientBrush(0, 0, size.x, 0, colours));
        context.DrawRectangle(body.m_x, body.m_y, body.m_width, body.m_height);
    }
    const Rgb colour = gauge.isLit ? Colours::white : content.isPast ? gaugeBlue : gaugeGreen;
    // The smaller limit decides the letters: on a tile 100 wide with a body 80 high, min(72, 31)
    // gives 31.
    drawText(context, valueText(content, std::min(body.m_height * 0.9, size.x * 0.31), colour),
             {margin, top + margin, size.x - 2 * margin, body.m_height - 2 * margin});
}

} // namespace

const GaugePainter tilePainter{paintFace, paintValue};
