/*
 * Checks how window places are carried from one screen size to another. DesktopLayout::rescale
 * changes stored windows for good, whereas an Enlargement maps places to a larger area for showing
 * and back for saving, which must not shift them by a single pixel. Places are x, y, width and
 * height.
 */
#include "Application/desktops/desktopLayout.h"

#include <gtest/gtest.h>

namespace {

// The screen's size comes first, then the smaller workspace in which windows lie.
const eScreenInfo fullHd{1920, 1080, 1900, 900};

// Rescales all places together, since the extent of the others can change the ratio, and gives the
// first one back. The place to restore has to move along with the current one.
PixelRect rescaled(const eScreenInfo& to, const std::vector<PixelRect>& places, bool keepsSize = false) {
    std::vector<SavedWindow> windows;
    for (const PixelRect& place : places)
        windows.push_back({"", "", {{.desktop = 3, .place = place, .restored = place}}, keepsSize});
    DesktopLayout::rescale(windows, fullHd, to);
    EXPECT_EQ(windows[0].entries[0].restored, windows[0].entries[0].place);
    return windows[0].entries[0].place;
}

} // namespace

TEST(DesktopLayout, FollowsTheRatioOfTheWorkspaces) {
    // Width and height have their own ratios: 1260 / 1900 turns 950 into 630, and 540 / 900 turns
    // 450 into 270.
    EXPECT_EQ(rescaled({1280, 720, 1260, 540}, {{950, 450, 950, 450}}), (PixelRect{630, 270, 630, 270}));
    EXPECT_EQ(rescaled({1280, 720, 1260, 540}, {{0, 0, 1, 1}}), (PixelRect{0, 0, 1, 1}));
}

TEST(DesktopLayout, PagesKeepTheSizeThatShowsTheirRows) {
    EXPECT_EQ(rescaled({1280, 720, 1260, 540}, {{950, 300, 500, 350}}, true),
              (PixelRect{630, 180, 500, 350}));
    // Scaled to about 928, the page would end at 1428, beyond 1260. It moves left to 1260 - 500 =
    // 760 and likewise up to 540 - 400 = 140, instead of shrinking.
    EXPECT_EQ(rescaled({1280, 720, 1260, 540}, {{1400, 500, 500, 400}}, true),
              (PixelRect{760, 140, 500, 400}));
}

TEST(DesktopLayout, ALargerScreenShowsWhatLayOutsideTheOldOne) {
    const eScreenInfo doubled{3840, 2160, 3820, 1980};
    // From -100 to 2000 on a workspace of 1900: all of it fits the new one at 3820 / 2100.
    EXPECT_EQ(rescaled(doubled, {{-100, 0, 1050, 450}, {950, 0, 1050, 900}}), (PixelRect{0, 0, 1910, 990}));
    // Less than the screen's own ratio of 2 is taken only where it must be.
    EXPECT_EQ(rescaled(doubled, {{-100, 0, 200, 450}}), (PixelRect{0, 0, 400, 990}));
}

TEST(DesktopLayout, OnlyKnownScreensOfDifferentSizeNeedIt) {
    EXPECT_TRUE(DesktopLayout::needsRescale(fullHd, {1280, 720, 1260, 540}));
    // The screens are compared, not the workspaces, which may differ on the same screen. A size of
    // zero means an unknown screen.
    EXPECT_FALSE(DesktopLayout::needsRescale(fullHd, {1920, 1080, 1000, 500}));
    EXPECT_FALSE(DesktopLayout::needsRescale(fullHd, {}));
    EXPECT_FALSE(DesktopLayout::needsRescale({}, fullHd));
}

TEST(Enlargement, LeadsThereAndBack) {
    const DesktopLayout::Enlargement enlargement{.kept = {0, 0, 1100, 640}, .shown = {0, 0, 1146, 712}};
    const PixelRect left{0, 0, 605, 640}, right{605, 0, 495, 640};
    // Edges are what must agree: if x and width were rounded apart from each other, neighbours
    // could get a gap or overlap.
    EXPECT_EQ(enlargement.toShown(left, false).right(), enlargement.toShown(right, false).x) << "they touch";
    EXPECT_EQ(enlargement.toShown(right, false).right(), 1146);
    for (const bool keepsSize : {false, true})
        for (const PixelRect& place : {left, right, PixelRect{37, 211, 300, 429}, PixelRect{-20, 30, 90, 50},
                                       PixelRect{900, 500, 300, 200}, PixelRect{0, 0, 300, 800}}) {
            const PixelRect shown = enlargement.toShown(place, keepsSize);
            EXPECT_EQ(enlargement.toKept(shown, keepsSize), place) << place.x << " " << keepsSize;
            if (keepsSize) {
                EXPECT_EQ(shown.height, place.height);
            }
        }
    // Both far edges touch the shown area, 846 + 300 = 1146 and 512 + 200 = 712, so the page goes
    // to the kept corner: 1100 - 300 = 800 and 640 - 200 = 440.
    EXPECT_EQ(enlargement.toKept({846, 512, 300, 200}, true), (PixelRect{800, 440, 300, 200}))
        << "a page in the corner stays there";
}
