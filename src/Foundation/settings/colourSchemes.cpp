/*
 * Turns values, hues and factors into colours. makeColourRamp works out the 256 colours of a
 * scheme in advance, and colourRamp then only looks a value up in the ramp that the settings hold
 * and tints it. Computed components are truncated to 8 bits, so they wrap round and do not stop at
 * 255.
 */
#include "Foundation/settings/colourSchemes.h"

#include "Foundation/settings/appSettings.h"

#include <algorithm>
#include <cmath>

namespace {

/// Truncates towards zero and keeps the lowest 8 bits.
std::uint8_t component(double value) {
    return static_cast<std::uint8_t>(static_cast<int>(value));
}

// The index is turned round first: 0 gives green {1, 255, 0}, 127 yellow {255, 255, 0} and 255 red
// {255, 0, 0}.
Rgb greenToRed(int index) {
    const int i = 255 - index;
    return i <= 127 ? Rgb{255, component(2 * i), 0} : Rgb{component(511 - 2 * i), 255, 0};
}

Rgb blueToViolet(int index) {
    return {component(index), 100, 255};
}

Rgb blueOverGreenToRed(int index) {
    // The clamp keeps the height at 1 or below, so indexes 254 and 255 give the same pure red.
    const float height = (std::clamp(index - 127, -127, 127) + 128) / 255.0f;
    const float part = height < 0.5f ? 2 * height : 2 * (height - 0.5f);
    const std::uint8_t rising = component(part * 255), falling = component((1 - part) * 255);
    return height < 0.5f ? Rgb{0, rising, falling} : Rgb{rising, falling, 0};
}

} // namespace

ColourRamp makeColourRamp(int scheme) {
    const auto colourAt = scheme == 0 ? greenToRed : scheme == 1 ? blueToViolet : blueOverGreenToRed;
    ColourRamp ramp;
    for (int index = 0; index < static_cast<int>(ramp.size()); ++index)
        ramp[index] = colourAt(index);
    return ramp;
}

Rgb colourRamp(double value, double saturation, double brightness) {
    const eAppSettings& settings = appSettings();
    if (settings.colourScheme() == plainColourScheme) return {};
    // The limit of 1.0 keeps the index inside the ramp: 0.5 gives 127, and 3.0 gives 255 like 1.0.
    const int index = value > 0 ? static_cast<int>(std::min(value, 1.0) * 255) : 0; // also for "not a number"
    const Rgb colour = settings.ramp()[index];
    const auto shade = [&](int part) {
        return component(brightness * (255 * (1 - saturation) + saturation * part));
    };
    return {shade(colour.red), shade(colour.green), shade(colour.blue)};
}

Rgb colourFromHsv(double hue, double saturation, double value) {
    const double sector = std::fmod(hue / 60, 6);
    const double chroma = value * saturation;
    const double second = chroma * (1 - std::fabs(std::fmod(sector, 2) - 1));
    const double parts[6][3] = {{chroma, second, 0}, {second, chroma, 0}, {0, chroma, second},
                                {0, second, chroma}, {second, 0, chroma}, {chroma, 0, second}};
    // A negative hue, or one that is no number, has no sector to index and comes out black. Hue 90
    // is sector 1.5: half red, full green.
    if (!(sector >= 0)) return {};
    const auto& part = parts[static_cast<int>(sector)];
    const auto colour = [&](int index) { return component((part[index] + value - chroma) * 255); };
    return {colour(0), colour(1), colour(2)};
}

Rgb scaledColour(Rgb colour, double factor) {
    return {component(colour.red * factor), component(colour.green * factor),
            component(colour.blue * factor)};
}
