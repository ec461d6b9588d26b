#include "UI/framework/iconStore.h"

#include "support/common/foundation.h"

#include <gtest/gtest.h>

TEST(IconStore, EveryIconHasAPictureOfItsOwnOnLightAndOnDark) {
    TestFoundation foundation;
    eIconStore light, dark;
    foundation.settings.darkModeActive = false;
    light.load();
    // The store picks its pictures in load, so light keeps its own although dark mode is on when
    // the two are compared.
    foundation.settings.darkModeActive = true;
    dark.load();

    EXPECT_GE(light.names().size(), 152u);
    EXPECT_EQ(light.names(), dark.names());
    for (const wxString& name : light.names()) {
        EXPECT_EQ(light.getBitmap(name).GetSize(), wxSize(light.iconSize(), light.iconSize())) << name;
        EXPECT_TRUE(light.getIcon(name).IsOk()) << name;
        EXPECT_FALSE(dark.getBitmap(name).IsSameAs(light.getBitmap(name))) << name;
    }
}

TEST(IconStore, AnUnknownNameShowsTheUndefinedPicture) {
    TestFoundation foundation;
    eIconStore icons;
    // Before load even a known name yields an invalid bitmap.
    EXPECT_FALSE(icons.getBitmap("undo").IsOk());
    icons.load();
    // Names are case-sensitive: "Undo" is unknown, "undo" is not.
    EXPECT_TRUE(icons.getBitmap("Undo").IsSameAs(icons.getBitmap("undefined")));
    EXPECT_FALSE(icons.getBitmap("undo").IsSameAs(icons.getBitmap("undefined")));
}

TEST(IconStore, PicturesFollowTheDisplayScale) {
    // 1.12 * 16 = 17.92 stays at 16, while 1.125 * 16 = 18, midway, goes up to 20. At scale 3 the
    // size stops at 32.
    const std::pair<double, int> cases[] = {{1, 16},    {1.12, 16},  {1.125, 20}, {1.5, 24},
                                            {1.75, 28}, {1.875, 32}, {3, 32}};
    for (const auto& [scale, size] : cases)
        EXPECT_EQ(iconSizeFor(scale), size) << scale;
}

TEST(IconStore, ToolsThatAreOffAreGreyAndFaint) {
    wxImage white(1, 1);
    white.SetRGB(0, 0, 255, 255, 255);
    for (const auto& [darkMode, alpha] : {std::pair{false, 85}, {true, 102}}) {
        const wxImage grey = disabledPicture(white, darkMode);
        EXPECT_EQ(grey.GetRed(0, 0), 254);
        EXPECT_EQ(grey.GetAlpha(0, 0), alpha);
    }
}
