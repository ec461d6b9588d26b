/*
 * Paints the pictures at run time from formulas and fixed coordinates. The public functions each
 * hand a lambda to paintPicture, which creates the bitmap and sets the scale, so the painting code
 * reckons in units of scale 1 throughout. The splash and contributors pictures share a dark ground
 * and the fuel map, and the edition picture draws a housing from one of two descriptions. Later
 * calls paint over earlier ones, so their order decides what is visible.
 */
#include "UI/about/splashPictures.h"

#include "UI/framework/colours.h"
#include "UI/framework/programTitle.h"

#include <wx/dcmemory.h>
#include <wx/graphics.h>
#include <wx/image.h>

#include <cmath>
#include <memory>

namespace {

constexpr int pictureWidth = 681;
constexpr int pictureHeight = 485;

constexpr Rgb nightTop{38, 43, 52}, nightBottom{10, 11, 14}, meshLines{12, 14, 18}, titleRule{200, 0, 0};
constexpr Rgb housingEdge{70, 70, 75}, plug{28, 28, 32}, pins{214, 180, 90};

/// A typical volumetric efficiency over engine speed and load, each from 0 to 1.
double efficiency(double speed, double load) {
    // One wide bell lies around 62 % of the speed, and a narrow one around 30 % that grows with
    // load. At speed 0.62 and full load the result is about 1, and without load 0.25.
    const double torquePeak = std::exp(-std::pow((speed - 0.62) / 0.33, 2));
    const double resonance = 0.16 * std::exp(-std::pow((speed - 0.3) / 0.09, 2)) * load;
    return (0.25 + 0.75 * load) * (0.35 + 0.65 * torquePeak) + resonance;
}

// A slanted view in which y grows downwards. More speed leads to the right, less load leads to the
// left and towards the viewer, and efficiency lifts the point. Speed 0 without load lands near
// (60, 287), full speed at full load near (625, 194).
wxPoint2DDouble onPicture(double speed, double load) {
    const double depth = 1 - load;
    return {325 + 300 * speed - 265 * depth, 205 + 65 * speed + 95 * depth - 145 * efficiency(speed, load)};
}

/// Blue where the engine breathes little, through green and yellow to red.
wxColour heightColour(double height, unsigned char alpha) {
    // The hue runs from 0.62 at height 0 through 0.31, a green, at one half to 0 at height 1. The
    // clamp keeps it in that range.
    const wxImage::RGBValue rgb = wxImage::HSVtoRGB({0.62 * (1 - std::clamp(height, 0.0, 1.0)), 0.78, 0.92});
    return {rgb.red, rgb.green, rgb.blue, alpha};
}

/// The fuel map as tuners know it: a coloured surface, painted from the back to the front.
void paintMap(wxGraphicsContext& context, unsigned char alpha) {
    constexpr int cells = 22;
    context.SetPen(context.CreatePen(wxGraphicsPenInfo(colourOf(meshLines, alpha)).Width(0.8)));
    // High load lies at the back, so the rows run downwards and nearer cells cover those behind
    // them.
    for (int row = cells - 1; row >= 0; --row)
        for (int column = 0; column < cells; ++column) {
            const double speed = double(column) / cells, load = double(row) / cells, step = 1.0 / cells;
            wxGraphicsPath cell = context.CreatePath();
            cell.MoveToPoint(onPicture(speed, load));
            cell.AddLineToPoint(onPicture(speed + step, load));
            cell.AddLineToPoint(onPicture(speed + step, load + step));
            cell.AddLineToPoint(onPicture(speed, load + step));
            cell.CloseSubpath();
            // The colour is that of the middle of the cell; taken at a corner, the colours would
            // be shifted against the surface.
            context.SetBrush(wxBrush(heightColour(efficiency(speed + step / 2, load + step / 2), alpha)));
            context.DrawPath(cell);
        }
}

// The size is rounded to whole pixels: a width of 681 at scale 1.25 gives 851.
template <typename Paint>
wxBitmap paintPicture(int width, int height, double scale, Paint paint) {
    // A depth of 24 bits has no alpha channel, so each painter starts by covering the whole
    // ground.
    wxBitmap picture(wxRound(width * scale), wxRound(height * scale), 24);
    wxMemoryDC dc(picture);
    // Declared after the DC, the context is destroyed before it, while its target still exists.
    const std::unique_ptr<wxGraphicsContext> context(wxGraphicsContext::Create(dc));
    context->Scale(scale, scale);
    paint(*context);
    return picture;
}

void paintNight(wxGraphicsContext& context) {
    context.SetBrush(
        context.CreateLinearGradientBrush(0, 0, 0, pictureHeight, colourOf(nightTop), colourOf(nightBottom)));
    // One unit more than the picture, because rounding can make the bitmap slightly larger than
    // the scaled size.
    context.DrawRectangle(0, 0, pictureWidth + 1, pictureHeight + 1);
}

/// What tells the two ECUs apart.
struct Housing {
    const char* label;
    wxColour top, bottom, accent;
    int connectors;
};

// The flange comes first, so the body hides its middle and only the ends with the screws stick
// out. Both are centred on x = 150, where the label is centred as well.
void paintHousing(wxGraphicsContext& context, const Housing& housing) {
    context.SetPen(wxPen(colourOf(housingEdge)));
    context.SetBrush(context.CreateLinearGradientBrush(0, 50, 0, 190, housing.top, housing.bottom));
    context.DrawRoundedRectangle(14, 92, 272, 60, 8); // the flange with its screws
    context.DrawRoundedRectangle(34, 45, 232, 145, 10);

    context.SetPen(wxPen(colourOf(Colours::black, 60), 3));
    for (int fin = 60; fin <= 90; fin += 10)
        context.StrokeLine(52, fin, 248, fin);

    context.SetPen(*wxTRANSPARENT_PEN);
    context.SetBrush(*wxWHITE_BRUSH);
    for (int x : {19, 271})
        context.DrawEllipse(x, 117, 10, 10);
    context.SetBrush(wxBrush(housing.accent));
    context.DrawRectangle(34, 106, 232, 44);
    context.SetFont(wxFontInfo(wxSize(0, 26)).Bold().Family(wxFONTFAMILY_SWISS), *wxWHITE);
    double width, height;
    context.GetTextExtent(housing.label, &width, &height);
    // The point (150, 128) is the middle of the accent band, which reaches from 106 to 150.
    context.DrawText(housing.label, 150 - width / 2, 128 - height / 2);

    // The connectors share a width of 200. Two of them get 100 each, with 8 columns of pins from
    // 64 to 127 in the first; a single one gets 20 columns.
    const double each = 200.0 / housing.connectors;
    for (int connector = 0; connector < housing.connectors; ++connector) {
        const double left = 50 + each * connector;
        context.SetBrush(wxBrush(colourOf(plug)));
        context.DrawRoundedRectangle(left + 4, 182, each - 8, 44, 5);
        context.SetBrush(wxBrush(colourOf(pins)));
        for (double pin = left + 14; pin < left + each - 14; pin += 9)
            for (int row : {193, 203, 213})
                context.DrawRectangle(pin, row, 4, 4);
    }
}

} // namespace

wxBitmap splashPicture(double scale) {
    return paintPicture(pictureWidth, pictureHeight, scale, [](wxGraphicsContext& context) {
        paintNight(context);
        paintMap(context, 255);
        context.SetFont(wxFontInfo(wxSize(0, 46)).Bold().Family(wxFONTFAMILY_SWISS), *wxWHITE);
        context.DrawText(programTitle(), 28, 335);
        // The map has left its mesh pen in the context, which would draw a border around the rule.
        context.SetPen(*wxTRANSPARENT_PEN);
        context.SetBrush(wxBrush(colourOf(titleRule)));
        context.DrawRectangle(30, 392, pictureWidth - 60, 2);
    });
}

wxBitmap contributorsPicture(double scale) {
    return paintPicture(pictureWidth, pictureHeight, scale, [](wxGraphicsContext& context) {
        paintNight(context);
        // The low opacity lets the ground through, so white text stays readable on the map.
        paintMap(context, 40);
    });
}

wxBitmap editionPicture(Edition edition, double scale) {
    static const Housing nerox{"QOR NEROX", {88, 92, 100}, {38, 40, 46}, {183, 28, 28}, 2};
    static const Housing vetrano{"QOR VETRANO", {214, 217, 222}, {150, 154, 162}, {69, 90, 100}, 1};
    return paintPicture(300, 271, scale, [edition](wxGraphicsContext& context) {
        context.SetBrush(*wxWHITE_BRUSH);
        context.DrawRectangle(0, 0, 301, 272);
        // Every edition other than nerox gets the second housing.
        paintHousing(context, edition == Edition::nerox ? nerox : vetrano);
    });
}
