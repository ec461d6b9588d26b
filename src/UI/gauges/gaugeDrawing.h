#pragma once

#include "Foundation/helpers/rgb.h"

#include <wx/geometry.h>
#include <wx/string.h>

class wxGraphicsContext;
struct GaugePicture;

/// Colours that all types of gauges share.
inline constexpr Rgb gaugeRed{255, 32, 42};
inline constexpr Rgb gaugeGreen{0, 255, 0};
inline constexpr Rgb gaugeBlue{0, 128, 255}; ///< a value under the log graph's cursor

void fillBox(wxGraphicsContext& context, Rgb colour, const wxRect2DDouble& box);

/// A text on a gauge. It stands in the middle of its box, smaller than wanted when it would not fit.
struct GaugeText {
    wxString text;
    double size = 12; ///< wanted, in pixels
    Rgb colour{255, 255, 255};
    bool isBold = true;
    bool isItalic = false;
    wxString unit = {};   ///< behind the text, in smaller letters
    wxString widest = {}; ///< makes room for this text, so that a changing number keeps its size
};
void drawText(wxGraphicsContext& context, const GaugeText& text, const wxRect2DDouble& box);

/// Value and bar gauges are dark tiles below a band with the channel's name.
void drawTileGround(wxGraphicsContext& context, const GaugePicture& gauge);
double titleHeight(const wxSize& gauge);
