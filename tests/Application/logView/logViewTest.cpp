/*
 * Checks the parts of the log view that work without a picture: strip heights, scrolling and
 * zooming, time labels and grid, trace reduction, saved weights and the preset menu. Most tests
 * feed plain values to a function and compare the whole result, with small helpers that turn
 * strips or menus into comparable lists and texts. The viewport test differs: it keeps one object
 * through a chain of calls, so each step there starts from the state the step before has left.
 */
#include "Application/logView/graphLogState.h"
#include "Application/logView/logPresets.h"
#include "Application/logView/logViewport.h"
#include "Application/logView/timeScale.h"
#include "Application/logView/traceReduction.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numeric>

namespace {

std::vector<int> heightsOf(const std::vector<Strip>& strips) {
    std::vector<int> heights;
    for (const Strip& strip : strips)
        heights.push_back(strip.height);
    return heights;
}

// Uses the strips 0 to count - 1 without holes; a count of 0 stands for a view with no channel.
std::vector<Strip> layout(int count, const StripWeights& weights, int height) {
    std::vector<int> used(count);
    std::iota(used.begin(), used.end(), 0);
    return stripLayout(used, weights, height);
}

// Weights of 10, 1 and 1 would give 250, 25 and 25 of 300 pixels, but the small strips are held at
// 60, which leaves 180. Where 60 for each does not fit, as with 170 for three, the height is split
// evenly and the last strip takes the rest. No strips in use still give one of full height, and a
// negative height gives 1 pixel each.
TEST(StripLayout, SharesTheHeightByWeightButLeavesEachStripItsLeast) {
    const struct {
        int count;
        StripWeights weights;
        int height;
        std::vector<int> expected;
    } cases[] = {{3, {1, 1, 1}, 500, {167, 167, 166}},
                 {3, {10, 1, 1}, 300, {180, 60, 60}},
                 {3, {9, 1, 1}, 170, {56, 56, 58}},
                 {2, {0, 2e6}, 400, {60, 340}},
                 {0, {1}, 200, {200}},
                 {2, {1, 1}, -5, {1, 1}}};
    for (const auto& each : cases)
        EXPECT_EQ(heightsOf(layout(each.count, each.weights, each.height)), each.expected);
}

TEST(StripLayout, ADraggedBorderMovesOnlyItsTwoStrips) {
    const StripWeights weights{1, 2, 1};
    const std::vector<Strip> strips = layout(3, weights, 400);
    // The first border lies at 100 and can be grasped up to 6 pixels below. The lower edge of the
    // last strip is no border.
    EXPECT_EQ(borderAt(strips, 106), 0);
    EXPECT_EQ(borderAt(strips, 107), std::nullopt);
    EXPECT_EQ(borderAt(strips, 400), std::nullopt);
    const auto dragged = [&](int by) {
        return heightsOf(layout(3, dragBorder(strips, weights, 0, by), 400));
    };
    // The two strips share 300 pixels throughout, so a drag stops when one of them is down to 60,
    // and the third keeps its 100.
    EXPECT_EQ(dragged(30), (std::vector{130, 170, 100}));
    EXPECT_EQ(dragged(-999), (std::vector{60, 240, 100}));
    EXPECT_EQ(dragged(999), (std::vector{240, 60, 100}));
}

TEST(LogViewport, ZoomsAroundTheMouseTheNewestFrameOrTheSelection) {
    LogViewport view;
    view.setWidth(900);
    view.setFrameCount(100000);
    EXPECT_EQ(view.firstFrame(), 0);
    view.goToNewest();
    view.zoomBy(3, std::nullopt);
    EXPECT_EQ(view.position(), 99999);

    view.scrollTo(50000);
    // Taken once and not renewed, so the drift of all four zoom steps together has to stay within
    // 2 frames.
    const double underMouse = view.frameAt(200);
    for (const int levels : {1, 5, -8, 2}) {
        view.zoomBy(levels, 200);
        EXPECT_NEAR(view.frameAt(200), underMouse, 2);
    }

    // The ends come in reverse order on purpose. 450 frames over a width of 900 make 2 pixels a
    // frame, and the view starts at the lower end.
    view.zoomToSelection({7450, 7000});
    EXPECT_EQ(view.pixelsPerFrame(), 2);
    EXPECT_EQ(view.firstFrame(), 7000);
    view.zoomToSelection({});
    EXPECT_EQ(view.pixelsPerFrame(), 80);
    view.zoomFullOut(std::nullopt);
    // The log is now much shorter than the place looked at, so the position must come back to its
    // last frame, 299.
    view.setFrameCount(300);
    EXPECT_EQ(view.firstFrame(), 0);
    EXPECT_EQ(view.position(), 299);
}

TEST(TimeScale, WritesTimes) {
    // Fractions are cut, not rounded: 59.9 stays in second 59. Hours appear only when there are
    // some.
    EXPECT_EQ(formatLogTime(59.9), "00:59");
    EXPECT_EQ(formatLogTime(47100), "13:05:00");
    EXPECT_EQ(formatLogTime(3599.5, 2), "59:59.50");
    // Covers a minute of frames at 25 a second, 4 hundredths apart. Times such as 1.16 have no
    // exact binary form, so careless cutting would lose a hundredth.
    for (int frame = 0; frame < 1500; ++frame)
        ASSERT_EQ(formatLogTime(frame / 25.0, 2),
                  wxString::Format("00:%02d.%02d", frame / 25, frame % 25 * 4));
}

TEST(TimeScale, GridLinesStandAtTrueTimesAtEveryZoom) {
    using Lines = std::vector<TimeLine>;
    // Positions are frames, 25 to the second. At 10 pixels a frame the lines stand 0.1 s apart and
    // the full second at 25 is a main one; at 0.0625 they stand 4 s apart with a main one at 20 s.
    EXPECT_EQ(timeGrid(22, 28, 10), (Lines{{22.5, false}, {25, true}, {27.5, false}}));
    EXPECT_EQ(timeGrid(201, 280, 1), (Lines{{225, false}, {250, true}, {275, false}}));
    EXPECT_EQ(timeGrid(333, 650, 0.0625), (Lines{{400, false}, {500, true}, {600, false}}));
}

TEST(TraceReduction, KeepsEveryColumnsPeaksAndItsGaps) {
    // A step of 0.25 puts four samples into each pixel column; the last column has only two.
    const float samples[] = {5, 9, 1, 4, /**/ 2, NAN, 8, 3, /**/ NAN, NAN, NAN, NAN, /**/ 7, 7};
    std::vector<PlotPoint> points;
    reduceTrace(samples, {.firstX = 10, .step = 0.25}, points);
    wxString text;
    for (const PlotPoint& point : points)
        text += wxString::Format("%g:%g ", point.x, point.y);
    // Points stand at the middle of their column. The second column gives 8 before 2, since 8 is
    // nearer to the 9 that the line comes from. A single NAN among values is passed over, a column
    // of nothing else leaves one NAN as the gap, and equal values leave one point.
    EXPECT_EQ(text, "10.5:1 10.5:9 11.5:8 11.5:2 12.5:nan 13.5:7 ");
}

TEST(GraphLogState, ABlockFromAFileGetsPlainWeightsWhereItHasBadOnes) {
    using namespace eGraphLogState;
    eChildState state;
    // Weights are stored in thousandths, so 2500 comes back as 2.5.
    state[weightWord(3, 0)] = 2500;
    state[weightWord(3, 1)] = -4;
    EXPECT_EQ(weightsOf(completed(state), 3), equalStripWeights) << "no log graph wrote it";
    // Only a marked block is read at all. Now the good weight counts, and the negative one alone
    // falls back to 1.
    state[mark] = marked;
    EXPECT_EQ(weightsOf(completed(state), 3), (StripWeights{2.5, 1, 1, 1, 1, 1, 1, 1}));
}

wxString textOf(const std::vector<PresetMenuItem>& menu) {
    wxString text;
    // A negative preset number means a submenu, whose items follow in parentheses; a real preset
    // ends with a semicolon.
    for (const PresetMenuItem& item : menu)
        text += item.label + (item.preset < 0 ? "(" + textOf(item.submenu) + ")" : ";");
    return text;
}

TEST(LogPresets, NamesLeadIntoSubmenus) {
    std::vector<eLogPreset> presets;
    for (const char* name : {"Engine/Fuel", "Engine", "engine/Ignition", "A//B", "A/", "a/B\\C"})
        presets.push_back({name, {}});
    // "Engine" and "engine" share one submenu, since case does not count, while the preset called
    // just "Engine" stays an item beside it. Only the first of two slashes splits "A//B", which
    // leaves "/B"; "A/" has nothing after its slash and remains whole. A backslash splits like a
    // slash.
    EXPECT_EQ(textOf(presetMenuTree(presets)), "Engine(Fuel;Ignition;)Engine;A(/B;B(C;))A/;");
    presets.assign(120, {"x", {}});
    // The menu ends at 100 presets, however many there are.
    EXPECT_EQ(presetMenuTree(presets).size(), 100u);
}

} // namespace
