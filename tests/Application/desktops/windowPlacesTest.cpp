/*
 * Checks the geometry of windows on a desktop, as functions from rectangles to a rectangle or an
 * index. First comes the search for a free place, then the snapping of windows that are moved or
 * sized, and last the way to a neighbour in a given direction. The expected values sit close to
 * the limits, so that one pixel more or less would give another result.
 */
#include "Application/desktops/windowPlaces.h"
#include "Application/desktops/windowSnapping.h"

#include <gtest/gtest.h>

TEST(FreePlace, FindsTheFirstGapRowByRow) {
    // A window that keeps its size is expected at multiples of 8: the first free column after 100
    // is 104. A window larger than the desktop goes to the corner at its own size, even over
    // another one.
    const PixelRect window{0, 0, 100, 100};
    EXPECT_EQ(freePlace(800, 600, {}, 100, 100), (PixelRect{0, 0, 100, 100}));
    EXPECT_EQ(freePlace(800, 600, {&window, 1}, 100, 100), (PixelRect{104, 0, 100, 100}));
    EXPECT_EQ(freePlace(200, 600, {&window, 1}, 100, 100), (PixelRect{0, 104, 100, 100}));
    EXPECT_EQ(freePlace(800, 600, {&window, 1}, 100, 700), (PixelRect{0, 0, 100, 700}));
    EXPECT_EQ(freePlace(800, 600, {&window, 1}, 900, 100), (PixelRect{0, 0, 900, 100}));
    EXPECT_EQ(freePlace(205, 601, {&window, 1}, 101, 601), (PixelRect{104, 0, 101, 601})) << "just fits";
    EXPECT_EQ(freePlace(0, 0, {&window, 1}, 10, 10), (PixelRect{0, 0, 10, 10}));
}

TEST(FreePlace, AWindowThatGivesWayTakesTheLargestGap) {
    const PixelRect table{0, 0, 605, 646}, display{605, 0, 540, 280};
    const auto placeOf = [](const std::vector<PixelRect>& others, int width, int height) {
        // The last two arguments are the least width and height to which the new window may
        // shrink.
        return freePlace(1145, 646, others, width, height, 200, 300);
    };
    // Right of the table 1145 − 605 = 540 pixels are free, so the width gives way from 585 to 540.
    // With the display there too, the gap below it is 646 − 280 = 366 high.
    EXPECT_EQ(placeOf({table}, 585, 646), (PixelRect{605, 0, 540, 646}));
    EXPECT_EQ(placeOf({table, display}, 585, 646), (PixelRect{605, 280, 540, 366}));
    EXPECT_EQ(placeOf({display, table}, 300, 200), (PixelRect{608, 280, 300, 200})) << "it has room";
    // Half of 1100 is 550, more than the 540 that are free, so the width is kept. In the next case
    // 646 − 347 = 299 pixels remain, one less than the least height of 300.
    EXPECT_EQ(placeOf({table}, 1100, 646).width, 1100) << "less than half is too little";
    EXPECT_EQ(placeOf({table, {605, 0, 540, 347}}, 585, 400).height, 400) << "and less than the least size";
}

TEST(FreePlace, WithoutAGapItCoversAsLittleAsPossible) {
    // The first window covers the whole desktop, the second just the left 240 pixels. From x = 240
    // on, one window is covered instead of two.
    const std::vector<PixelRect> windows{{0, 0, 400, 400}, {0, 0, 240, 400}};
    EXPECT_EQ(freePlace(400, 400, windows, 160, 160), (PixelRect{240, 0, 160, 160}));
}

TEST(WindowSnapping, AMovingWindowSticksToAnEdgeWithinReach) {
    const std::vector<PixelRect> others{{100, 100, 100, 100}};
    // The reach is 3: a left edge at 202 sticks to the neighbour's right edge at 200, one at 204
    // does not. In the last case −7 is further off than the reach and still comes to 0.
    const struct {
        PixelRect moved, expected;
    } cases[] = {
        {{202, 120, 50, 50}, {200, 120, 50, 50}}, {{204, 120, 50, 50}, {204, 120, 50, 50}},
        {{202, 201, 50, 50}, {202, 201, 50, 50}}, // beside a corner there is no edge
        {{48, 120, 50, 50}, {50, 120, 50, 50}},   {{120, 203, 50, 50}, {120, 200, 50, 50}},
        {{-7, -2, 50, 50}, {0, 0, 50, 50}},
    };
    for (const auto& test : cases)
        EXPECT_EQ(snapMoving(test.moved, others, 3), test.expected);

    // The window could go left to 98 or right so that its edge meets 152, by 2 pixels each.
    const std::vector<PixelRect> bothSides{{0, 0, 98, 100}, {152, 0, 50, 100}};
    EXPECT_EQ(snapMoving({100, 0, 50, 50}, bothSides, 3).x, 98) << "of two equal shifts that to the left";
}

TEST(WindowSnapping, SizingMovesOnlyTheEdgesInHand) {
    const PixelRect start{100, 100, 200, 150};
    const SizingRules rules{.minimumWidth = 80, .minimumHeight = 60};
    EXPECT_EQ(sizeWindow(start, SizingEdge::right, 30, 40, rules), (PixelRect{100, 100, 230, 150}));
    // The opposite edges stay at 300 and 250. That also holds at the least width below, where x
    // ends at 300 − 80 = 220 and not further right.
    EXPECT_EQ(sizeWindow(start, SizingEdge::topLeft, 30, -40, rules), (PixelRect{130, 60, 170, 190}));
    EXPECT_EQ(sizeWindow(start, SizingEdge::left, 900, 0, rules), (PixelRect{220, 100, 80, 150}));

    const std::vector<PixelRect> others{{332, 100, 50, 50}};
    EXPECT_EQ(snapSizing({100, 100, 230, 150}, SizingEdge::right, others, 3, rules),
              (PixelRect{100, 100, 232, 150}));
    // The right edge at 330 is within reach of 332, but the left one is in hand, so nothing moves.
    EXPECT_EQ(snapSizing({100, 100, 230, 150}, SizingEdge::left, others, 3, rules),
              (PixelRect{100, 100, 230, 150}));
    // The snap would need a width of 232. As the maximum is 231, it is left out altogether, and
    // the width does not become 231.
    const SizingRules narrow{.maximumWidth = 231};
    EXPECT_EQ(snapSizing({100, 100, 230, 150}, SizingEdge::right, others, 3, narrow).width, 230);
}

TEST(WindowSnapping, ASquareWindowStaysSquareWhileItIsSizedAndSnapped) {
    // The content is 100 × 100 under a caption: 4 and 24 pixels go to the chrome.
    const PixelRect start{100, 100, 104, 124};
    const SizingRules rules{
        .minimumWidth = 54, .minimumHeight = 74, .keepSquare = true, .chromeWidth = 4, .chromeHeight = 24};
    EXPECT_EQ(sizeWindow(start, SizingEdge::right, 20, 0, rules), (PixelRect{100, 100, 124, 144}));
    // The larger pull counts: 30 pixels make the content 130 × 130. With the chrome this is 134 ×
    // 154, and the corner goes to 70, 70 because right and bottom stay at 204 and 224.
    EXPECT_EQ(sizeWindow(start, SizingEdge::topLeft, -10, -30, rules), (PixelRect{70, 70, 134, 154}));
    EXPECT_EQ(sizeWindow(start, SizingEdge::bottom, 0, -500, rules), (PixelRect{100, 100, 54, 74}));
    const std::vector<PixelRect> others{{206, 100, 50, 200}};
    EXPECT_EQ(snapSizing(start, SizingEdge::bottomRight, others, 3, rules), (PixelRect{100, 100, 106, 126}));
}

TEST(WindowSnapping, ACaptionFromAnotherScreenComesIntoReach) {
    // At −60 a window 100 wide still shows 40 pixels of its caption. The one at −20 shows 80 and
    // stays.
    EXPECT_EQ(withCaptionInReach({-500, -30, 100, 80}), (PixelRect{-60, 0, 100, 80}));
    EXPECT_EQ(withCaptionInReach({-20, 30, 100, 80}), (PixelRect{-20, 30, 100, 80}));
}

TEST(NeighbourWindow, IsTheNearestOneThatLiesAhead) {
    const PixelRect current{200, 200, 100, 100};
    const std::vector<PixelRect> others{{320, 200, 100, 100},
                                        {500, 200, 100, 100},
                                        {200, 320, 100, 100},
                                        {0, 180, 100, 100},
                                        {200, 200, 50, 50}};
    EXPECT_EQ(neighbourWindow(current, others, Direction::right), 0);
    EXPECT_EQ(neighbourWindow(current, others, Direction::down), 2);
    EXPECT_EQ(neighbourWindow(current, others, Direction::left), 3);
    // The window at 0, 180 is the one whose top lies above 200, so it is the answer for up
    // although it is far to the left. The small window at 200, 200 shares the corner of the
    // current one and is chosen in no direction.
    EXPECT_EQ(neighbourWindow(current, others, Direction::up), 3);
    EXPECT_EQ(neighbourWindow({0, 0, 10, 10}, others, Direction::left), -1);
}
