/*
 * Checks the turning of the 3D view, the way arrow keys follow it, and the mesh drawn from a
 * table. The view is a pitch and a yaw in degrees, and stepInTable is tested against seen, which
 * projects the step back onto the screen.
 */
#include "../tables/shownTable.h"
#include "Application/graphs/surfaceView.h"

#include <gtest/gtest.h>

namespace {

// The pitch stops at 80 and at -30. The yaw drops whole turns: -5 + 730 = 725, which is 5.
TEST(SurfaceView, ThePitchStopsAndTheYawGoesRound) {
    SurfaceView view;
    view.turn(-183, 100);
    EXPECT_EQ(view, (SurfaceView{80, -5}));
    view.turn(730, -200);
    EXPECT_EQ(view, (SurfaceView{-30, 5}));
}

TEST(SurfaceView, AnArrowKeyMovesTheCursorTheWayItPointsOnTheScreen) {
    EXPECT_EQ(SurfaceView().stepInTable({1, 0}), (TableCell{1, 0}));
    EXPECT_EQ(SurfaceView().stepInTable({0, 1}), (TableCell{0, 1}));
    // These yaws never hit an odd multiple of 45 degrees, where two table directions would fit an
    // arrow equally well.
    for (float yaw = -350; yaw < 360; yaw += 20)
        for (const TableCell arrow : {TableCell{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
            const SurfaceView view{80, yaw};
            const TableCell step = view.stepInTable(arrow);
            const Point3D seen = view.seen({float(step.x), 0, float(step.y)});
            // Just below the cosine of 45 degrees, 0.707, as the pitch shortens steps up the
            // screen a little.
            EXPECT_GT(seen.x * float(arrow.x) + seen.y * float(arrow.y), 0.69) << yaw;
        }
}

// The box goes from -0.5 to 0.5. Breakpoint 25 of 100 and value 100 of 400 both give -0.25, so the
// height follows the values present, not the maximum of 900.
TEST(SurfaceMesh, FillsTheBoxAndSurvivesEqualBreakpoints) {
    TestFoundation foundation;
    TestDefinition definition{R"(<variables/><tables>
        <symbol name="x" storage="word" width="3" bins="1" max="900" default="0 19 64"/>
        <symbol name="y" storage="word" width="2" bins="1" max="900" default="0 A"/>
        <symbol name="t" storage="word" width="3" height="2" max="900" xBins="x" yBins="y" defHex="1"
                default="0 64 190 0 64 190"/></tables>)",
                              R"(<item name="i"><table name="t" variable="t"/></item>)"};
    LiveData live;
    ShownTable table(definition, live, definition.page("i", "t"));
    const auto middle = eGraph3DMesh(table.model).at({1, 1});
    EXPECT_EQ(middle.place, (Point3D{-0.25F, -0.25F, 0.5F}));
    EXPECT_NEAR(middle.normal.x, 0.707, 0.001);
    EXPECT_NEAR(middle.normal.y, -0.707, 0.001);

    // Both rows now lie at the same place, which leaves no surface to take a normal from; it must
    // point straight along the height axis instead.
    definition.map.getTable("y")->setRawCell(1, 0, 0);
    table.model.refresh();
    EXPECT_EQ(eGraph3DMesh(table.model).at({1, 1}).normal, (Point3D{0, -1, 0}));
}

} // namespace
