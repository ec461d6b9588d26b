/*
 * Derives a whole palette by blending a few base colours towards black or white. The order of the
 * assignments counts: the plot follows from the background, the lines from the plot, and the
 * outlines and highlights from the curve and the accent. Both branches must therefore set text,
 * curve and accent before the shared lines at the end use them.
 */
#include "Application/graphs/curveColours.h"

#include "Foundation/settings/appSettings.h"
#include "Foundation/settings/colourSchemes.h"
#include "Foundation/settings/namedColours.h"

namespace {

using Colours::black, Colours::white;

constexpr Rgb grey(std::uint8_t level) {
    return {level, level, level};
}

// A part of 0 keeps the colour and 1 reaches the other; beyond that a channel could leave its
// byte. Fractions are cut: 100 towards 255 by 0.42 gives 165.
Rgb blendColour(Rgb colour, Rgb towards, double part) {
    const auto blend = [part](int from, int to) { return std::uint8_t(from + part * (to - from)); };
    return {blend(colour.red, towards.red), blend(colour.green, towards.green),
            blend(colour.blue, towards.blue)};
}

Rgb curveColour(Rgb chosen, bool isDark) {
    // Pure yellow comes to 226, so it is darkened strongly on a light ground; pure blue comes to
    // 28 and is lightened strongly on a dark one.
    const int luminance = (30 * chosen.red + 59 * chosen.green + 11 * chosen.blue) / 100;
    return isDark ? blendColour(chosen, white, luminance >= 90 ? 0.10 : 0.42)
                  : blendColour(chosen, black, luminance > 210 ? 0.35 : 0.06);
}

} // namespace

CurveColours::CurveColours(bool isReadOnly) {
    const eAppSettings& settings = appSettings();
    const bool isDark = settings.darkModeActive;
    const auto contrasted = [isDark](Rgb colour, double inLight, double inDark) {
        return isDark ? blendColour(colour, white, inDark) : blendColour(colour, black, inLight);
    };
    background = settings.backgroundColour();
    plot = isDark ? blendColour(background, black, 0.12) : blendColour(background, white, 0.22);
    gridLines = contrasted(plot, 0.11, 0.12);
    frame = contrasted(plot, 0.22, 0.24);

    if (isReadOnly) {
        text = grey(isDark ? 155 : 145);
        curve = pointOutline = accent = grey(isDark ? 135 : 145);
        filledArea = grey(224);
    } else {
        text = grey(isDark ? 226 : 38);
        filledArea = Rgb::fromPacked(settings.getValue(Option::table2dColour));
        // In the plain scheme the line takes the text's colour, while the area keeps the chosen
        // one.
        curve = curveColour(settings.colourScheme() == plainColourScheme ? Colours::plainText : filledArea,
                            isDark);
        pointOutline = contrasted(curve, 0.10, 0.12);
        accent = contrasted(curve, 0.6, 0.35);
    }
    labels = blendColour(text, plot, isDark ? 0.25 : 0.22);
    selectedOutline = contrasted(accent, 0.3, 0.45);
    hover = contrasted(curve, 0.72, 0.58);
    hoverOutline = contrasted(plot, 0.78, 0.82);
}
