/*
 * Checks the pixel arithmetic of the main frame: where the panels and the child windows go, which
 * panel yields when the frame is narrow, and how the status fields shrink. The functions take
 * measures and return rectangles or widths, so no window is needed.
 */
#include "Application/shell/frameLayout.h"
#include "Application/shell/statusBarFields.h"

#include <gtest/gtest.h>

namespace {

FrameMeasures maximized() {
    return {
        .width = 1280, .height = 900, .explorerWidth = 180, .desktopBarHeight = 20, .statusBarHeight = 18};
}

} // namespace

TEST(FrameLayout, GivesTheChildWindowsWhatThePanelsLeave) {
    FrameMeasures measures = maximized();
    // The explorer's 180 and a splitter of 1 put x at 181, which leaves 1280 - 181 = 1099. The
    // height is 900 - 20 - 18 = 862.
    EXPECT_EQ(layOutFrame(measures).mdiArea, (PixelRect{181, 20, 1099, 862}));

    measures.eventLogShown = true;
    measures.helpPanelShown = true;
    measures.helpPanelWidth = 400;
    const FrameLayout full = layOutFrame(measures);
    // The help panel takes 400 from the width and the event log 100 from the height. The help
    // panel starts at the top beside the desktop bar, so it is 20 higher than the child windows:
    // 900 - 18 - 100 = 782.
    EXPECT_EQ(full.mdiArea, (PixelRect{181, 20, 699, 762}));
    EXPECT_EQ(full.helpPanel, (PixelRect{880, 0, 400, 782}));
    EXPECT_EQ(full.eventLog, (PixelRect{0, 782, 1280, 100}));

    measures = maximized();
    measures.explorerShown = false;
    EXPECT_EQ(layOutFrame(measures).mdiArea.x, 0);
    measures.explorerHidesItself = true;
    EXPECT_EQ(layOutFrame(measures).mdiArea.x, 2) << "the strip that brings the explorer back";
}

TEST(FrameLayout, GrowsWithTheDisplayScale) {
    struct Case {
        double scale;
        int splitter, searchRow;
    };
    // Scaled sizes lose their fraction: 25 * 1.25 = 31.25 gives 31, and the splitter stays at 1
    // until the scale is 2.
    for (const Case& row : {Case{1, 1, 25}, Case{1.25, 1, 31}, Case{2, 2, 50}}) {
        FrameMeasures measures = maximized();
        measures.displayScale = row.scale;
        const FrameLayout layout = layOutFrame(measures);
        EXPECT_EQ(layout.splitter.width, row.splitter);
        EXPECT_EQ(layout.searchBox.height, row.searchRow);
        EXPECT_EQ(layout.explorer.y, row.searchRow);
    }
}

TEST(FrameLayout, NarrowFramesGiveUpTheHelpPanelFirst) {
    // 100 pixels stay reserved for the child windows: 180 + 400 + 100 = 680 is the last width with
    // a help panel. Without it the explorer keeps 180 down to 280, then shrinks to its minimum.
    const auto fit = [](int width) { return fitPanels(width, {180, true}, 400); };
    EXPECT_TRUE(fit(680).helpPanelShown);
    EXPECT_FALSE(fit(679).helpPanelShown);
    EXPECT_EQ(fit(280).explorerWidth, 180);
    EXPECT_EQ(fit(200).explorerWidth, 100);
    EXPECT_EQ(fit(20).explorerWidth, minExplorerWidth);

    EXPECT_EQ(allowedExplorerWidth(-50, 1000, 1, 0), minExplorerWidth);
    // 499 is 1000 less 400, 100 and 1. Where the upper limit falls below the minimum, as with 90
    // below, the minimum wins.
    EXPECT_EQ(allowedExplorerWidth(2000, 1000, 1, 400), 499);
    EXPECT_EQ(allowedExplorerWidth(300, 90, 1, 0), minExplorerWidth);
}

TEST(FrameLayout, StatusFieldsGiveWayButStayLegible) {
    const auto widthAt = [](int room, double displayScale) {
        int width = 0;
        // Each width is cut to whole pixels by itself, so the sum cannot exceed the scaled total.
        for (const StatusFieldRow& row : statusFieldTable())
            width += static_cast<int>(row.width * statusFieldScale(room, displayScale));
        return width;
    };
    EXPECT_LE(widthAt(1200, 1.25), 1200);
    EXPECT_LE(widthAt(1200, 2), 1200);
    EXPECT_EQ(statusFieldScale(3000, 1.25), 1.25);
    // The scale never drops below 1 here, even if the room is too small, so that the fields stay
    // readable.
    EXPECT_EQ(statusFieldScale(600, 2), 1);
}
