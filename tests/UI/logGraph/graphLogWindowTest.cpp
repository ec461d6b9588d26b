/*
 * Tests the graph log window in a running client with a recorded log of 5000 frames. The fixture
 * opens window 1 at one pixel per frame, so after a scroll to the start a mouse x is also a frame
 * number. Mouse events mostly go straight to the graph, and the effects are read from the
 * viewport, the strips, the frame store and the live data. Windows share the pages and the cursor
 * and selection in the live data, and several tests open a second window to see that one does not
 * disturb the other.
 */
#include "UI/logGraph/graphLogWindow.h"

#include "Application/desktops/sharedChannels.h"
#include "Core/logs/numberedFrames.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/desktops/tabbedView.h"
#include "UI/logGraph/graphLog.h"
#include "UI/plot/timeScrollBar.h"
#include "support/windows/controls.h"
#include "support/windows/keyboard.h"
#include "support/windows/testClient.h"

#include <gmock/gmock.h>
#include <wx/textdlg.h>

namespace {

class GraphLogWindow : public testing::Test, protected TestClient {
protected:
    GraphLogWindow() {
        start();
        frameStore().record(numberedFrames(5000));
        window = open(1);
        graph = &window->graph();
        graph->forgetMouse(); // the real one may happen to stand there
        graph->zoomBy(1);     // a pixel for each frame
    }

    // Also returns a window that is already open: a second open(2) in a test gives the same one,
    // brought to the front.
    eGraphLogWindow* open(int number) {
        const WindowSubject subject{.kind = eChildKind::graphLog, .number = number};
        windowOpener().bringToFront(subject);
        settle();
        return dynamic_cast<eGraphLogWindow*>(windowOpener().find(subject));
    }

    void mouse(wxEventType type, wxPoint point, bool isDown = false) {
        wxMouseEvent event(type);
        event.SetPosition(point);
        event.SetLeftDown(isDown);
        graph->ProcessWindowEvent(event);
    }
    void drag(wxPoint from, wxPoint to) {
        mouse(wxEVT_LEFT_DOWN, from, true);
        mouse(wxEVT_MOTION, to, true);
        mouse(wxEVT_LEFT_UP, to);
    }
    void pickFromMenu(const wxString& line) {
        // The menu blocks the right click until a line is picked, so the pick is queued first.
        user.picks(line);
        mouse(wxEVT_RIGHT_DOWN, {50, 20});
    }
    void typesName(const wxString& name) {
        user.works([name](wxDialog& dialog) {
            dynamic_cast<wxTextEntryDialog&>(dialog).SetValue(name);
            press(dialog, wxID_OK);
        });
    }
    // This is the frame at the right edge, so after Home it equals the width of the graph and not
    // 0.
    int position() const { return graph->viewport().position(); }
    // The reference leads into the shared pages, so an assignment changes the page itself and not
    // a copy.
    GraphPages::Channels& channels() const { return graphPages().pages[graph->page()].channels; }

    TestUser user;
    eGraphLogWindow* window;
    eGraphLog* graph;
};

TEST_F(GraphLogWindow, AFrameThatIsOnlyShownIsNoLogToSave) {
    EXPECT_TRUE(findTool(*window, "Save log").IsEnabled());
    frameStore().clearStoredFrames();
    frameStore().showProvisional({});
    EXPECT_TRUE(waitFor([&] { return !findTool(*window, "Save log").IsEnabled(); }));
    EXPECT_TRUE(findTool(*window, "Pause/Start log").IsEnabled());
}

TEST_F(GraphLogWindow, KeysAndWheelMoveThroughTheLogAndItsPages) {
    EXPECT_EQ(window->GetTitle(), "Graph log 1 - [Untitled]");
    EXPECT_EQ(position(), 4999);
    // Traced from 4999: Shift+Left goes back 10, Shift+PageDown 128, and Right goes on 2.
    // Ctrl+Left from page 0 wraps round to 11, the last, and the 0 key takes the tenth page, index
    // 9.
    const struct {
        int key, modifiers, position, page;
    } steps[] = {{WXK_LEFT, wxMOD_SHIFT, 4989, 0},
                 {WXK_PAGEDOWN, wxMOD_SHIFT, 4861, 0},
                 {WXK_RIGHT, 0, 4863, 0},
                 {WXK_LEFT, wxMOD_CONTROL, 4863, 11},
                 {'0', 0, 4863, 9},
                 {WXK_END, 0, 4999, 9},
                 {WXK_HOME, 0, graph->GetClientSize().x, 9}};
    for (const auto& step : steps) {
        strikeKey(frame(), step.key, step.modifiers);
        EXPECT_EQ(position(), step.position) << step.key;
        EXPECT_EQ(graph->page(), step.page) << step.key;
    }
    wxMouseEvent notch(wxEVT_MOUSEWHEEL);
    notch.m_wheelRotation = -120;
    graph->ProcessWindowEvent(notch);
    notch.SetShiftDown(true);
    graph->ProcessWindowEvent(notch);
    // One notch moves 24 frames and with Shift 96, counted from frame 0 after Home.
    EXPECT_EQ(graph->viewport().firstFrame(), 24 + 96);
    strikeKey(frame(), 'q');
    EXPECT_EQ(graph->viewport().pixelsPerFrame(), 2);
    strikeKey(frame(), WXK_DOWN, wxMOD_ALT);
    EXPECT_EQ(graph->viewport().pixelsPerFrame(), 0.0625);
}

TEST_F(GraphLogWindow, OtherWindowsShowTheFrameUnderTheMouseWhateverASecondGraphPaints) {
    eGraphLog& other = open(2)->graph();
    channels() = GraphPages::emptyChannels;
    channels()[0] = liveLogMap().findChannel("CLT")->guid;
    channels()[2] = firstMathChannelId; // reads nothing
    graph->scrollTo(0);
    mouse(wxEVT_MOTION, {53, 20});
    other.repaint();
    EXPECT_EQ(liveData().cursorFrame, 53);
    window->Close();
    EXPECT_FALSE(liveData().showsCursor());
}

TEST_F(GraphLogWindow, GaugesShowThePastOnlyWhenTheMouseHasMovedOverTheGraph) {
    const auto moveMouse = [&] {
        // Two places, so that the second is a move within the graph, wherever the pointer stood
        // before.
        moveMouseTo(*graph, {50, 20});
        moveMouseTo(*graph, {53, 20});
        return waitFor([] { return liveData().showsCursor(); });
    };
    ASSERT_TRUE(moveMouse());
    user.works([&](wxDialog& dialog) {
        EXPECT_FALSE(liveData().showsCursor());
        // The pointer is left over the dialog, so closing it puts the graph under a mouse that has
        // not moved.
        moveMouseTo(dialog, {20, 20});
        dialog.Close();
    });
    mouse(wxEVT_LEFT_DCLICK, {53, 20});
    settle();
    EXPECT_FALSE(liveData().showsCursor()) << "it lies there because the dialog has closed";
    EXPECT_TRUE(moveMouse());
}

TEST_F(GraphLogWindow, TheThumbStandsWhereTheViewDoes) {
    auto& bar = *findAll<eGraphLogHScrollBar>(*window).at(0);
    const auto send = [&](wxEventType type, int x) {
        wxMouseEvent event(type);
        event.SetPosition({x, bar.GetClientSize().y / 2});
        event.SetLeftDown(type != wxEVT_LEFT_UP);
        bar.ProcessWindowEvent(event);
    };
    graph->scrollTo(0);
    // The button is as wide as the bar is high, so this x is the first pixel of the thumb when the
    // view is at the start.
    const int first = bar.GetClientSize().y; // behind the button
    send(wxEVT_LEFT_DOWN, first);
    send(wxEVT_MOTION, bar.GetClientSize().x);
    send(wxEVT_LEFT_UP, bar.GetClientSize().x);
    EXPECT_EQ(position(), 4999);
}

TEST_F(GraphLogWindow, ASelectionGoesWithItsWindow) {
    eGraphLogWindow *second = open(2), *third = open(3);
    second->graph().select({1000, 2000});
    third->graph().select({10, 20});
    // The live data holds the third window's selection, which was made last; closing the second
    // must not clear it.
    second->Close();
    settle();
    EXPECT_EQ(liveData().selectionEnd, 20);
    third->Close();
    settle();
    EXPECT_EQ(liveData().selectionStart, liveData().selectionEnd) << "scatter plots show the whole log again";
}

TEST_F(GraphLogWindow, CropKeepsWhatWasSelectedInThisWindow) {
    graph->scrollTo(0);
    // Drawn from right to left, the selection still becomes 53 to 153 with the end left out: 100
    // frames, which are numbered from 0 after the crop. The later selection in window 2 must not
    // be the one that is cropped to.
    drag({153, 20}, {53, 20});
    open(2)->graph().select({1000, 2000});
    pickFromMenu("Crop to selection");
    const std::vector<int> kept = numbersIn(frameStore());
    ASSERT_EQ(kept.size(), 100u);
    EXPECT_EQ(kept.front(), 53);
    EXPECT_EQ(graph->selection(), (LogSelection{0, 100}));
    open(2)->update();
    EXPECT_EQ(liveData().selectionEnd, 100) << "the other window's selection just goes";
}

TEST_F(GraphLogWindow, AClickThatSlipsSelectsNothing) {
    graph->scrollTo(0);
    drag({153, 20}, {155, 20});
    EXPECT_TRUE(graph->selection().isEmpty());
    EXPECT_EQ(liveData().selectionStart, liveData().selectionEnd);
}

TEST_F(GraphLogWindow, StripHeightsStayWithTheirPageWhenAnotherWindowMovesIt) {
    channels() = GraphPages::emptyChannels;
    // Channel slot 0 lies in strip 0 and slot 6 in strip 3, the one left when the first is hidden.
    channels()[0] = channels()[6] = 1;
    const int border = graph->strips()[0].bottom();
    drag({50, border + 3}, {50, border + 23});
    EXPECT_EQ(graph->strips()[0].bottom(), border + 20);
    EXPECT_TRUE(graph->selection().isEmpty());

    eTabbedView& otherTabs = open(2)->pageTabs();
    // The page goes from place 0 to 3, and deleting place 1 before it moves it to 2. Window 1 has
    // to follow its page, heights included.
    otherTabs.moveTab(0, 3);
    otherTabs.deleteTab(1);
    EXPECT_EQ(window->pageTabs().activeTab(), 2);
    EXPECT_EQ(window->pageTabs().tabCount(), 11);
    EXPECT_EQ(graph->strips()[0].bottom(), border + 20);
    pickFromMenu("Restore heights");
    EXPECT_EQ(graph->strips()[0].bottom(), border);
    pickFromMenu("Hide");
    EXPECT_EQ(graph->strips().at(0).index, 3);
}

TEST_F(GraphLogWindow, APresetBringsItsPageBackAndNoOtherTakesItsName) {
    channels()[15] = firstArrayGroupId;
    const GraphPages::Channels saved = channels();
    user.picks("Change preset/<Save>");
    typesName("Fueling");
    // One right click uses up this whole queue: the name Fueling is taken, OK closes the message,
    // and a second name is asked for.
    user.answers(wxOK);
    typesName("Mine/Idle");
    mouse(wxEVT_RIGHT_DOWN, {50, 20});
    EXPECT_THAT(user.messages().at(0).utf8_string(), testing::HasSubstr("Fueling"));

    pickFromMenu("Change preset/Fueling");
    EXPECT_EQ(channels()[15], noChannel);
    EXPECT_EQ(channels()[1], liveLogMap().findChannel("MAP")->guid);
    pickFromMenu("Change preset/Mine/Idle");
    EXPECT_EQ(channels(), saved);
}

TEST_F(GraphLogWindow, DeletingAllPresetsBringsTheDeliveredOnesBack) {
    const auto click = [](wxDialog& dialog, const char* label) {
        press(dialog, wxWindow::FindWindowByLabel(label, &dialog)->GetId());
    };
    const std::vector<eLogPreset>& delivered = liveLogMap().presets();
    user.picks("Change preset/<Manage>");
    user.works([&](wxDialog& dialog) {
        click(dialog, "Move Down");
        EXPECT_EQ(appSettings().logPresets().at(1).name, delivered[0].name);
        for (std::size_t i = 0; i < delivered.size(); ++i)
            click(dialog, "&Delete");
    });
    mouse(wxEVT_RIGHT_DOWN, {50, 20});
    EXPECT_TRUE(appSettings().logPresets().empty());
    // With no presets stored the menu still offers the delivered ones, and taking one stores the
    // full list again.
    user.picks("Change preset/Overview");
    pressKey(WXK_MENU);
    EXPECT_EQ(appSettings().logPresets().size(), delivered.size());
}

} // namespace
