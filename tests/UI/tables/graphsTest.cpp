/*
 * Drags points of a curve and turns a surface with simulated mouse input, then compares table
 * cells, undo steps and the writes that reach a recorder in place of the ECU. The base fixture
 * opens the table's window and swaps the link, and the derived ones find the graph in that window
 * and wait for its first drawing. Input is handled by the event loop, so a move is followed by
 * settling, and results that come later are waited for.
 */
#include "Application/memoryMap/memoryMap.h"
#include "UI/desktops/childrenManager.h"
#include "UI/desktops/tabbedView.h"
#include "UI/tables/curveGraph.h"
#include "UI/tables/surfaceGraph.h"
#include "UI/tables/tableGrid.h"
#include "support/common/ecuRecorder.h"
#include "support/windows/controls.h"
#include "support/windows/keyboard.h"
#include "support/windows/tableWindows.h"
#include "support/windows/testClient.h"

#include <gtest/gtest.h>

/// The graphs of tables, worked with a real mouse.
namespace {

class GraphTest : public testing::Test, protected TestClient {
protected:
    explicit GraphTest(const wxString& name) {
        start();
        frame().desktopBar().selectTab(7); // an empty one
        table = mainMemoryMap().getTable(name);
        window = openTableWindow(name);
        settle();
        // From here on writes of the memory map go to the recorder. The swap comes last, so it
        // starts empty of whatever opening the window did.
        m_link = std::exchange(mainMemoryMap().ecu, &ecu);
    }
    // The body runs before the members are destroyed, so the map does not keep a pointer to a
    // recorder that is gone.
    ~GraphTest() override { mainMemoryMap().ecu = m_link; }

    void moveMouse(const wxPoint& place) {
        mouse.MouseMove(place);
        settle();
    }

    EcuRecorder ecu;
    eMemoryMapTblEntry* table;
    eChildFrame* window;
    wxUIActionSimulator mouse;

private:
    EcuWriter* m_link;
};

class CurveGraphTest : public GraphTest {
protected:
    // The base constructor has already opened the window, which is why the reference can be bound
    // here. The points are filled in later, and a position taken before that would index an empty
    // list.
    CurveGraphTest() : GraphTest("fuelIATCorr"), graph(*findAll<eGraph2D>(*window).at(0)) {
        EXPECT_TRUE(waitFor([&] { return !graph.points().empty(); }));
        settle();
    }

    wxPoint point(int i) const {
        return graph.ClientToScreen(wxPoint(graph.points()[i].x, graph.points()[i].y));
    }
    int cell(int i) const { return table->getRawCell(i, 0); }

    /// Presses on a point and pulls it up.
    void pull(int i) {
        const wxPoint from = point(i);
        const int before = cell(i);
        moveMouse(from);
        mouse.MouseDown();
        moveMouse(from - wxSize(0, 25));
        EXPECT_TRUE(waitFor([&] { return cell(i) > before; }));
    }

    eGraph2D& graph;
};

TEST_F(CurveGraphTest, ADraggedPointIsSentOnceWhenLetGoAlsoOutsideAndTheKeysGoOnThere) {
    const int neighbour = cell(3);
    pull(2);
    // 30 pixels above the graph's upper edge, with the button held. The point must still follow
    // and stop at the highest value the table allows.
    moveMouse(graph.ClientToScreen(wxPoint(20, -30)));
    EXPECT_TRUE(ecu.writes.empty());
    mouse.MouseUp();
    ASSERT_TRUE(waitFor([&] { return ecu.writes.size() == 1; }));
    EXPECT_EQ(cell(2), table->max + table->offset);
    EXPECT_EQ(cell(3), neighbour);
    // The many values passed on the way up count as one change, for undo as for the ECU.
    EXPECT_EQ(mainMemoryMap().undo.stepCount(), 1);

    // The dragged point stays selected, so a key takes it one step down from the maximum.
    strikeKey(frame(), WXK_DOWN);
    EXPECT_EQ(cell(2), table->max + table->offset - table->step);
}

TEST_F(CurveGraphTest, BehindATypedNumberUpAndDownLeadAlongTheCurve) {
    findAll<eTable3D>(*window).at(0)->SetFocus();
    // 5 goes to cell 0, 6 to cell 1 and 7 to cell 2, from where Up leads back to cell 1 and 8
    // replaces the 6. The second Return opens the editor on that 8 without any typing, so the last
    // Up raises it by one step instead of moving on.
    for (const int key : {int{'5'}, int{WXK_DOWN}, int{'6'}, int{WXK_DOWN}, int{'7'}, int{WXK_UP}, int{'8'},
                          int{WXK_RETURN}, int{WXK_RETURN}, int{WXK_UP}})
        strikeKey(frame(), key);
    const auto rawOf = [&](float shown) { return table->toRaw(table->fromDisplayUnits(shown)); };
    EXPECT_EQ((std::vector{cell(0), cell(1), cell(2)}),
              (std::vector{rawOf(5), rawOf(8) + table->step, rawOf(7)}))
        << "with nothing typed they step the value";
}

TEST_F(CurveGraphTest, ShiftWidensTheSelectionAndThenMovesItAsAWhole) {
    const std::vector before{cell(1), cell(2), cell(3), cell(4)};
    moveMouse(point(1));
    mouse.MouseClick();
    mouse.KeyDown(WXK_SHIFT);
    // Shift and the second click extend the selection from point 1 to point 3. Shift stays down
    // during the pull, so that pressing on point 2 does not reduce it to that one.
    moveMouse(point(3));
    mouse.MouseClick();
    pull(2);
    mouse.MouseUp();
    mouse.KeyUp(WXK_SHIFT);
    ASSERT_TRUE(waitFor([&] { return !ecu.writes.empty(); }));
    // The distance is measured at point 2, whose old value is at index 1 because the list starts
    // with cell 1. Points 1 and 3 must have moved as far, and point 4 not at all.
    const int shift = cell(2) - before[1];
    EXPECT_EQ((std::vector{cell(1) - shift, cell(2) - shift, cell(3) - shift, cell(4)}), before);
}

TEST_F(CurveGraphTest, ADragThatTheLinkForbidsIsTakenBack) {
    const int before = cell(2);
    pull(2);
    // Editing is forbidden while the button is still down, so the release meets a drag that began
    // when it was allowed.
    window->setEnabled(false);
    mouse.MouseUp();
    settle();
    EXPECT_EQ(cell(2), before);
    EXPECT_TRUE(ecu.writes.empty());
}

class SurfaceGraphTest : public GraphTest {
protected:
    SurfaceGraphTest() : GraphTest("veTable"), graph(*findAll<eGraph3D>(*window).at(0)) {
        // Pictures are counted from the first one on. Without this wait it could arrive during a
        // test and be taken for a redraw.
        EXPECT_TRUE(waitFor([&] { return graph.pictureCount() > 0; }));
        settle();
    }

    eGraph3D& graph;
};

TEST_F(SurfaceGraphTest, IsDrawnOnlyWhenItsPictureChanges) {
    const int pictures = graph.pictureCount();
    // Both calls ask for an update although no value has changed, and no new picture may come of
    // it. The key below does change a value and must cause one.
    childrenManager().updateAllChildren();
    window->update();
    settle();
    EXPECT_EQ(graph.pictureCount(), pictures);

    strikeKey(frame(), '=');
    EXPECT_TRUE(waitFor([&] { return graph.pictureCount() > pictures; }));
}

TEST_F(SurfaceGraphTest, TheMouseTurnsItAndArrowKeysTurnWithIt) {
    const wxPoint corner = graph.ClientToScreen(wxPoint(50, 50));
    moveMouse(corner);
    mouse.MouseDown();
    moveMouse(corner + wxSize(180, 9));
    mouse.MouseUp();
    ASSERT_TRUE(waitFor([&] { return graph.view() == SurfaceView{40, -2}; }));

    const int before = table->getRawCell(1, 0);
    // Left leads to column 1 here, the next higher one, because the arrows go by what is seen on
    // the screen.
    strikeKey(frame(), WXK_LEFT); // seen from behind
    strikeKey(frame(), '=');
    EXPECT_EQ(table->getRawCell(1, 0), before + table->step);
    // With Alt the arrow turns the surface instead of moving the selection: one press takes 5 off
    // the first angle, from 40 to 35.
    strikeKey(frame(), WXK_UP, wxMOD_ALT);
    EXPECT_EQ(graph.view(), (SurfaceView{35, -2}));
}

} // namespace
