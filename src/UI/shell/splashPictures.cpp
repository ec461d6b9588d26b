/*
 * Paints the splash picture and the fainter one for the contributors, both from a computed surface
 * instead of an image file. paintPicture sets up the bitmap, the scale and the dark gradient, then
 * hands its context to the given painter. The surface takes its height and its colour from the
 * same efficiency function.
 */
#include "UI/shell/splashPictures.h"

#include "UI/framework/programTitle.h"

#include <wx/dcmemory.h>
#include <wx/graphics.h>
#include <wx/image.h>

#include <cmath>
#include <memory>

namespace {

// All drawing uses these units, and the context scales them: at 1.5 the bitmap has 1022 by 728
// pixels.
constexpr int pictureWidth = 681;
constexpr int pictureHeight = 485;

/// A typical volumetric efficiency over engine speed and load, each from 0 to 1.
double efficiency(double speed, double load) {
    // A bell curve with its top at speed 0.62; there full load gives about 1, while speed 0
    // without load gives about 0.09.
    const double torquePeak = std::exp(-std::pow((speed - 0.62) / 0.33, 2));
    const double resonance = 0.16 * std::exp(-std::pow((speed - 0.3) / 0.09, 2)) * load;
    return (0.25 + 0.75 * load) * (0.35 + 0.65 * torquePeak) + resonance;
}

wxPoint2DDouble onPicture(double speed, double load) {
    // No load lies in front: it shifts a point 265 to the left and 95 down. Efficiency lifts it,
    // as y grows downwards; speed 0 without load lands near (60, 287).
    const double depth = 1 - load;
    return {325 + 300 * speed - 265 * depth, 205 + 65 * speed + 95 * depth - 145 * efficiency(speed, load)};
}

/// Blue where the engine breathes little, through green and yellow to red.
wxColour heightColour(double height, unsigned char alpha) {
    // The hue runs from 0.62, blue, down to 0, red; a height of 0.5 gives 0.31, a green. The clamp
    // keeps it in that range.
    const wxImage::RGBValue rgb = wxImage::HSVtoRGB({0.62 * (1 - std::clamp(height, 0.0, 1.0)), 0.78, 0.92});
    return {rgb.red, rgb.green, rgb.blue, alpha};
}

/// The fuel map as tuners know it: a coloured surface, painted from the back to the front.
void paintMap(wxGraphicsContext& context, unsigned char alpha) {
    constexpr int cells = 22;
    context.SetPen(context.CreatePen(wxGraphicsPenInfo(wxColour(12, 14, 18, alpha)).Width(0.8)));
    // Full load lies at the back and is painted first, so that nearer cells cover it.
    for (int row = cells - 1; row >= 0; --row)
        for (int column = 0; column < cells; ++column) {
            const double speed = double(column) / cells, load = double(row) / cells, step = 1.0 / cells;
            wxGraphicsPath cell = context.CreatePath();
            cell.MoveToPoint(onPicture(speed, load));
            cell.AddLineToPoint(onPicture(speed + step, load));
            cell.AddLineToPoint(onPicture(speed + step, load + step));
            cell.AddLineToPoint(onPicture(speed, load + step));
            cell.CloseSubpath();
            // The colour is that of the middle of the cell, not of a corner.
            context.SetBrush(wxBrush(heightColour(efficiency(speed + step / 2, load + step / 2), alpha)));
            context.DrawPath(cell);
        }
}

template <typename Paint>
wxBitmap paintPicture(double scale, Paint paint) {
    wxBitmap picture(wxRound(pictureWidth * scale), wxRound(pictureHeight * scale), 24);
    wxMemoryDC dc(picture);
    // Declared after the device context it draws on, and so destroyed before it.
    const std::unique_ptr<wxGraphicsContext> context(wxGraphicsContext::Create(dc));
    context->Scale(scale, scale);
    context->SetBrush(context->CreateLinearGradientBrush(0, 0, 0, pictureHeight, wxColour(38, 43, 52),
                                                         wxColour(10, 11, 14)));
    context->DrawRectangle(0, 0, pictureWidth, pictureHeight);
    paint(*context);
    return picture;
}

} // namespace

wxBitmap splashPicture(double scale) {
    return paintPicture(scale, [](wxGraphicsContext& context) {
        paintMap(context, 255);
        context.SetFont(wxFontInfo(wxSize(0, 46)).Bold().Family(wxFONTFAMILY_SWISS), *wxWHITE);
        context.DrawText(programTitle(), 28, 335);
        context.SetPen(*wxTRANSPARENT_PEN);
        context.SetBrush(wxBrush(wxColour(200, 0, 0)));
        context.DrawRectangle(30, 392, pictureWidth - 60, 2);
    });
}

wxBitmap contributorsPicture(double scale) {
    // At 40 of 255 the map is a faint pattern over the gradient.
    return paintPicture(scale, [](wxGraphicsContext& context) { paintMap(context, 40); });
}
