/*
 * Checks the default options and the colours that the schemes give to values, rows and lines.
 * colourRamp takes no settings as an argument and follows those of the foundation in force.
 */
#include "support/common/foundation.h"

#include <gtest/gtest.h>

namespace {

TEST(AppSettings, StartWithTheDefaultsOfAllOptions) {
    const eAppSettings settings;
    EXPECT_EQ(settings.getValue(Option::realTimeAutotuneDelay), 600);
    EXPECT_EQ(settings.getValue(Option::table2dColour), (Rgb{255, 0, 0}.packed()));
    EXPECT_FALSE(settings.imperialUnits());
}

TEST(ColourSchemes, RunThroughTheirColours) {
    struct Row {
        int scheme, index;
        Rgb colour;
    };
    for (const Row& row : {Row{0, 0, {1, 255, 0}}, Row{0, 127, {255, 255, 0}}, Row{0, 128, {255, 254, 0}},
                           Row{0, 255, {255, 0, 0}}, Row{1, 0, {0, 100, 255}}, Row{1, 255, {255, 100, 255}},
                           Row{2, 255, makeColourRamp(7)[254]}})
        EXPECT_EQ(makeColourRamp(row.scheme)[row.index], row.colour) << row.scheme << " " << row.index;
    EXPECT_EQ(colourFromHsv(120, 1, 1), (Rgb{0, 255, 0}));
    // Without saturation the hue has no effect, and half of 255 is cut down to 127.
    EXPECT_EQ(colourFromHsv(359, 0, 0.5), (Rgb{127, 127, 127}));
}

TEST(ColourSchemes, ColourValuesAndRows) {
    TestFoundation foundation;
    eAppSettings& settings = foundation.settings;
    // With 0 as the second argument the result is white. With 1, values beyond the ramp take its
    // ends, and NaN takes the lower one. The third argument scales the colour: half of (1, 255, 0)
    // is cut to (0, 127, 0).
    EXPECT_EQ(colourRamp(0.5, 0, 1), (Rgb{255, 255, 255}));
    EXPECT_EQ(colourRamp(2, 1, 1), (Rgb{255, 0, 0}));
    EXPECT_EQ(colourRamp(-1, 1, 0.5), (Rgb{0, 127, 0}));
    EXPECT_EQ(colourRamp(std::numeric_limits<double>::quiet_NaN(), 1, 1), (Rgb{1, 255, 0}));
    EXPECT_EQ(settings.schemeColour(3), (Rgb{0, 255, 255}));
    EXPECT_EQ(settings.schemeColour(9), (Rgb{255, 80, 80}));
    settings.darkModeActive = false;
    EXPECT_EQ(settings.lineColour(30), (Rgb{255, 255, 255}));
    settings.applyColourScheme(plainColourScheme);
    EXPECT_EQ(settings.lineColour(3), Rgb{});
    // The call that gave white at the start gives black under the plain scheme without dark mode.
    EXPECT_EQ(colourRamp(0.5, 0, 1), Rgb{});
}

} // namespace
