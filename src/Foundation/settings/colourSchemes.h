#pragma once

#include "Foundation/helpers/rgb.h"

#include <array>

/// The 256 colours from the lowest to the highest value, as tables and graphs show them.
using ColourRamp = std::array<Rgb, 256>;

/// Scheme 0 runs from green to red, 1 from blue to violet, any other from blue over green to red.
ColourRamp makeColourRamp(int scheme);

/// In this scheme rows and values have no colour of their own: they come out black, and painters put the
/// ordinary text colour in its place.
inline constexpr int plainColourScheme = 3;

/// The colour of a value (0 to 1) in the scheme in use. Saturation 0 leads to white, brightness 0 to black.
Rgb colourRamp(double value, double saturation, double brightness);

/// Hue in degrees, saturation and value from 0 to 1.
Rgb colourFromHsv(double hue, double saturation, double value);

/// Every component times the factor, of which the lowest 8 bits count.
Rgb scaledColour(Rgb colour, double factor);

inline constexpr Rgb tableHighlightColour{150, 150, 255};
constexpr Rgb tableSelectionColour(bool strong) {
    return strong ? Rgb{200, 150, 255} : Rgb{240, 220, 255};
}
