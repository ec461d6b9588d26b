/*
 * Draws a gauge as a horizontal bar that grows from the left with the value. paintFace lays down
 * the ground, the scale line, the red zone and the labels, and paintValue puts the bar and its
 * number over them. Both derive the same Layout from the gauge's size, so the two layers fit
 * together.
 */
#include "Foundation/settings/namedColours.h"
#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"
#include "UI/gauges/gaugeDrawing.h"
#include "UI/gauges/gaugePainters.h"

#include <wx/graphics.h>

#include <algorithm>

namespace {

using Colours::white;
constexpr Rgb greenBar{6, 92, 0}, redBar{140, 0, 0}, litBar{255, 0, 16};

/// From top to bottom: name, value over the bar, scale with its labels.
struct Layout {
    double title, bar, labels;

    // The order of the fields matters, as bar needs title and labels needs both. A height of 110
    // with a title of 24 gives a bar of 58.48 and leaves 27.52 for the labels.
    explicit Layout(const wxSize& size)
        : title(titleHeight(size)), bar((size.y - title) * 0.68), labels(size.y - title - bar) {}
    double barEnd() const { return title + bar; }
};

void paintFace(wxGraphicsContext& context, const GaugePicture& gauge) {
    drawTileGround(context, gauge);
    const wxSize& size = gauge.size;
    const GaugeScale& scale = gauge.content.scale;
    const Layout layout(size);
    const double line = std::max(scaled(1), 1), tick = layout.labels * 0.25, margin = scaled(3);
    fillBox(context, white, {0, layout.barEnd(), 1.0 * size.x, line});
    const auto [redStart, redEnd] = scale.redZone();
    fillBox(context, gaugeRed, {redStart * size.x, layout.barEnd(), (redEnd - redStart) * size.x, 3 * line});
    const std::array<wxString, 3> labels = barLabels(scale);
    // Three labels of one size, each with room for one more digit.
    double height = layout.labels * 0.65;
    const double width = (size.x - 2 * margin) / 3;
    // Each label is measured at the height left by those before it, so the tightest one decides:
    // 125 pixels of text in a width of 100 shrink the height to 0.8 of itself.
    for (const wxString& label : labels)
        height *= std::min(1.0, width / textWidth(context, {.text = label + "0", .size = height}));
    for (int i = 0; i < 3; ++i) {
        // 0, 0.5 and 1 both place the tick and align the text, so the outer labels end at the
        // margins.
        const double position = i / 2.0;
        fillBox(context, white, {(size.x - line) * position, layout.barEnd(), line, tick});
        drawText(context, {.text = labels[i], .size = height, .align = position},
                 {margin + width * i, layout.barEnd() + tick, width, layout.labels - tick});
    }
}

void paintValue(wxGraphicsContext& context, const GaugePicture& gauge) {
    const wxSize& size = gauge.size;
    const GaugeContent& content = gauge.content;
    const Layout layout(size);
    const double margin = scaled(6);
    const GaugeScale& scale = content.scale;
    if (content.hasValue) {
        // The lit alarm outranks the blue of a past value, which in turn outranks the red zone.
        const Rgb colour = gauge.isLit                  ? litBar
                           : content.isPast             ? gaugeBlue
                           : scale.isRed(content.value) ? redBar
                                                        : greenBar;
        fillBox(context, colour, {0, layout.title, scale.positionOf(content.value) * size.x, layout.bar});
    }
    drawText(context, valueText(content, std::min(layout.bar, size.x * 0.31), white),
             {margin, layout.title + margin / 2, size.x - 2 * margin, layout.bar - margin});
}

} // namespace

const GaugePainter barPainter{paintFace, paintValue};
