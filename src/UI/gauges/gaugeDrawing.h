#pragma once

#include "Foundation/helpers/rgb.h"

#include <wx/geometry.h>
#include <wx/string.h>

class wxGraphicsContext;
struct GaugeContent;
struct GaugePicture;

/// Colours that all types of gauges share.
inline constexpr Rgb gaugeRed{255, 32, 42};
inline constexpr Rgb gaugeGreen{0, 255, 0};
inline constexpr Rgb gaugeBlue{0, 128, 255}; ///< a value under the log graph's cursor

void fillBox(wxGraphicsContext& context, Rgb colour, const wxRect2DDouble& box);

/// A text on a gauge. It is written smaller when it would not fit into its box, down to a size that can just
/// be read, and then cut short.
struct GaugeText {
    wxString text;
    double size = 12; ///< wanted, in pixels
    Rgb colour{255, 255, 255};
    wxString unit = {};    ///< behind the text, in smaller letters
    wxString widest = {};  ///< makes room for this text, so that a changing number keeps its size
    double align = 0.5;    ///< 0: at the left end of the box … 1: at the right
    bool squeezes = false; ///< its letters get narrower in place of being cut
};
void drawText(wxGraphicsContext& context, const GaugeText& text, const wxRect2DDouble& box);
/// Without a box.
double textWidth(wxGraphicsContext& context, const GaugeText& text);

/// A gauge's value with its unit; the dashes that stand for none are smaller.
GaugeText valueText(const GaugeContent& content, double size, Rgb colour);

/// Value and bar gauges are dark tiles below a band with the channel's name.
void drawTileGround(wxGraphicsContext& context, const GaugePicture& gauge);
double titleHeight(const wxSize& gauge);
