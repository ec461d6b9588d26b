/*
 * Checks how a viewport maps a capture's time range onto a window's pixels. Zoom is pixels per
 * unit of time, so a fresh view starts at the width divided by the last edge, and each test moves
 * on from there.
 */
#include "Application/scope/scopeViewport.h"

#include "Application/scope/scopeDecoder.h"

#include <gtest/gtest.h>

namespace {

ScopeViewport viewOf(double lastEdge, int width) {
    eDecodedScope scope;
    scope.primaryEdges.push_back({.time = lastEdge});
    ScopeViewport view;
    view.setCapture(scope);
    view.setWidth(width);
    return view;
}

} // namespace

TEST(ScopeViewport, ZoomStepsGrowAndEnd) {
    ScopeViewport view = viewOf(5000, 1000);
    // The whole capture fits at 1000 / 5000 = 0.2, and eight steps of 0.1 lead to the 1 that heads
    // the list.
    for (int step = 0; step < 8; ++step)
        view.zoomIn();
    std::vector<float> expected{1, 1.2f, 1.4f, 1.6f, 1.8f, 2, 2.5f, 3, 3.5f, 4, 4.5f};
    for (float zoom = 5.5f; zoom < 40; zoom += zoom < 10 ? 1 : 2)
        expected.push_back(zoom);
    // 40 stands twice because a further step at the limit must change nothing.
    expected.insert(expected.end(), {40, 40});
    for (const float zoom : expected) {
        ASSERT_NEAR(view.zoom(), zoom, 1e-4);
        ASSERT_NEAR(view.timeAt(500), 2500, 5) << "the middle stays";
        view.zoomIn();
    }
}

TEST(ScopeViewport, ZoomingOutBeyondTheEndDoesNotLoseTheCapture) {
    ScopeViewport view = viewOf(100'000, 1000);
    view.zoomOut();
    EXPECT_FLOAT_EQ(view.zoom(), 0.101f);
    view.zoomIn();
    EXPECT_NEAR(view.timeAt(500), 500 / 0.101, 1);
}

TEST(ScopeViewport, CursorsFillNineTenthsUpToTheLargestZoom) {
    ScopeViewport view = viewOf(5000, 1000);
    view.zoomTo(700, 700);
    EXPECT_FLOAT_EQ(view.zoom(), 0.2f);
    // The cursors are 200 apart, in either order: 0.9 * 1000 / 200 = 4.5. The spare tenth is
    // split, so the left margin is 50 / 4.5, about 11, before 700.
    view.zoomTo(900, 700);
    EXPECT_FLOAT_EQ(view.zoom(), 4.5f);
    EXPECT_EQ(view.position(), 690);
    view.zoomTo(700, 700.01);
    EXPECT_EQ(view.zoom(), 40);
}

TEST(ScopeViewport, OnlyTheWholeViewFollowsTheWidth) {
    EXPECT_EQ(viewOf(3, 100).length(), 10);
    ScopeViewport view = viewOf(2000, 1000);
    view.setWidth(500);
    EXPECT_FLOAT_EQ(view.zoom(), 0.25f);
    // After scrolling, the view is no longer the whole one, so the next width must leave the zoom
    // alone.
    view.scrollTo(9999);
    view.setWidth(1000);
    EXPECT_FLOAT_EQ(view.zoom(), 0.25f);
    EXPECT_EQ(view.position(), 2000);
}
