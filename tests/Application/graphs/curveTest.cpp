/*
 * Drags points of a small curve with pixel distances and compares the cells, the undo steps and
 * the writes to a recording ECU. A drag changes the model at once, but the ECU gets nothing before
 * commit, which sends the table as one write and leaves one undo step; abandon puts the old cells
 * back instead. The labels and the search for the point under the mouse are checked on the same
 * curve.
 */
#include "../tables/shownTable.h"
#include "Application/graphs/curveDrag.h"
#include "support/common/ecuRecorder.h"

#include <gtest/gtest.h>

namespace {

/// A curve from 0 to 1000 in a plot of 500 pixels: a pixel is 2, and there is a line at every 100.
class CurveTest : public testing::Test {
protected:
    // The recorder is declared after the definition, so it can be attached only here, when both
    // exist.
    CurveTest() { definition.map.ecu = &ecu; }

    // The drag starts at height 0, so applyDrag takes the distance from the start: negative is up
    // and raises the value.
    CurveDrag grab(int first, int last) { return {curve.model, {{first, 0}, {last, 0}}, room, 0}; }
    std::vector<int> cells() const { return curve.rows()[0]; }

    TestFoundation foundation;
    TestDefinition definition{R"(<variables/><tables>
        <symbol name="bins" storage="sword" width="4" bins="1" min="-40" max="200" desc="CLT" unit="C"
                default="0 A 32 64"/>
        <symbol name="curve" storage="u12" width="4" max="1000" xBins="bins" defHex="1" desc="Fuel" unit="%"
                default="96 FA 352 32"/></tables>)",
                              R"(<item name="i"><table name="curve" variable="curve"/></item>)"};
    LiveData live;
    EcuRecorder ecu;
    ShownTable curve{definition, live, definition.page("i", "curve")};
    const CurveRoom room{.width = 600, .height = 547, .textHeight = 12};
    const std::vector<int> start{150, 250, 850, 50};
    // Four values of 12 bits fill 6 bytes.
    const std::vector<wxString> wholeTable{wxString::Format("tables %d 6", curve.model.table().byteOffset)};
};

// Worked for {110, 61}: the line from {70, 85} to {150, 25} passes 6 pixels above, which is 4.8 at
// a right angle, and holds both its ends. From {110, 64} it is 7.2 and nothing is held. {60, 90}
// is equally far from two points, and the first wins.
TEST_F(CurveTest, TheMouseHoldsTheNearestPointBeforeALine) {
    const PixelRect plot{50, 10, 200, 100};
    const auto points = curvePoints(curve.model, plot);
    EXPECT_EQ(points, (std::vector<PixelPoint>{{50, 95}, {70, 85}, {150, 25}, {250, 105}}));
    EXPECT_EQ(cellsUnder({70, 92}, points, plot, 1), (CellRange{{1, 0}, {1, 0}}));
    EXPECT_EQ(cellsUnder({110, 61}, points, plot, 1), (CellRange{{1, 0}, {2, 0}}));
    EXPECT_EQ(cellsUnder({110, 64}, points, plot, 1), std::nullopt);
    EXPECT_EQ(cellsUnder({60, 90}, points, plot, 2), (CellRange{{0, 0}, {0, 0}}));
}

TEST_F(CurveTest, LabelsAreInTheUsersUnitsAndFewerInALowPlot) {
    EXPECT_EQ(room.intervals(), 10);
    EXPECT_EQ((CurveRoom{600, 200, 12}.intervals()), 5);
    EXPECT_EQ((CurveRoom{600, 110, 12}.intervals()), 3);
    foundation.settings.setValue(Option::usedUnits, 1);
    const CurveRoom lowPlot{600, 110, 12};
    const CurveLabels labels(curve.model, lowPlot);
    EXPECT_EQ(labels.values, (std::vector<wxString>{"0", "333", "667", "1000"}));
    EXPECT_EQ(labels.breakpoints, (std::vector<wxString>{"32", "50", "122", "212"}));
    EXPECT_EQ(labels.valueTitle, "Fuel [%]");
}

// The range of 510 in 10 intervals gives steps of 51, counted from zero and not from the minimum,
// so the labels run from -51 to 408. Dragging 30 down by 27 pixels leaves 2.46, near enough to
// jump to 0.
TEST_F(CurveTest, ZeroIsALineOfItsOwn) {
    curve.model.table().min = -100;
    curve.model.table().max = 410;
    const CurveLabels labels(curve.model, room);
    EXPECT_EQ(labels.values.front(), "-51");
    EXPECT_EQ(labels.values.back(), "408");
    curve.model.setValue({3, 0}, 30);
    CurveDrag drag = grab(3, 3);
    drag.applyDrag(27); // a pixel is 1.02
    EXPECT_EQ(cells()[3], 0);
}

// From 150, 18 pixels up give 186, still 14 from the line at 200; 19 give 188 and jump onto it.
// Once there the value holds at 222 and lets go at 224. On the way back 214 is too far away to be
// caught again.
TEST_F(CurveTest, APointJumpsOntoALineAndStaysUntilTheMouseHasClearlyLeft) {
    CurveDrag drag = grab(0, 0);
    for (const auto& [up, value] :
         {std::pair(18, 186), {19, 200}, {36, 200}, {37, 224}, {32, 214}, {900, 1000}}) {
        drag.applyDrag(-up);
        EXPECT_EQ(cells()[0], value) << up;
    }
    EXPECT_TRUE(ecu.writes.empty());
    EXPECT_TRUE(*drag.commit());
    EXPECT_EQ(ecu.writes, wholeTable);
    ASSERT_EQ(definition.map.undo.stepCount(), 1);
    EXPECT_EQ(definition.map.undo.stepName(0), "Modify curve");
}

// The whole block stops when its first cell meets a limit: 850 can rise by 150 only, so all three
// do. The second drag counts from the start values, not from the first result.
TEST_F(CurveTest, ABlockKeepsItsShapeAtTheLimits) {
    CurveDrag drag = grab(0, 2);
    drag.applyDrag(-400);
    EXPECT_EQ(cells(), (std::vector{300, 400, 1000, 50}));
    drag.applyDrag(400);
    EXPECT_EQ(cells(), (std::vector{0, 100, 700, 50}));
}

TEST_F(CurveTest, AClickChangesNothingEvenBesideALine) {
    curve.model.setValue({0, 0}, 195);
    CurveDrag drag = grab(0, 0);
    EXPECT_FALSE(drag.applyDrag(0));
    EXPECT_FALSE(drag.commit());
    EXPECT_EQ(definition.map.undo.stepCount(), 0);
}

TEST_F(CurveTest, AnAbandonedDragLeavesWhatTheEcuHas) {
    CurveDrag drag = grab(1, 2);
    EXPECT_TRUE(drag.applyDrag(10));
    drag.abandon();
    EXPECT_EQ(cells(), start);
    EXPECT_TRUE(ecu.writes.empty());
}

// Exactly one write is expected, so setValue on the model sends nothing by itself.
TEST_F(CurveTest, RestoredDefaultsReachTheEcuWhole) {
    curve.model.setValue({3, 0}, 999);
    EXPECT_TRUE(curve.edits.restoreDefaults());
    EXPECT_EQ(cells(), start);
    EXPECT_EQ(ecu.writes, wholeTable);
}

} // namespace
