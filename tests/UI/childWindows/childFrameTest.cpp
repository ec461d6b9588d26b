/*
 * Drives child windows with a simulated mouse and keyboard and compares the place, focus and
 * content that result. The area, the tab bar, the manager and the helpers that open windows come
 * from DesktopsTest; the fixture here adds mouse gestures in window coordinates. A typical test
 * opens windows, gives them known places, settles, makes a gesture and reads place(). Settling
 * before a gesture matters, since screenPoint() asks where the window lies at that moment.
 */
#include "UI/desktops/testDesktops.h"
#include "support/windows/controls.h"
#include "support/windows/keyboard.h"

#include <gtk/gtk.h>

namespace {

wxRect contentOf(const eChildFrame& frame) {
    // In the coordinates of the frame, so it can be compared directly with GetRect() of a child.
    return {frame.GetClientAreaOrigin(), frame.GetClientSize()};
}

/// The arrow at the end of a toolbar that is too narrow for its tools. It leads to the others.
wxSize sizeOfArrow(const wxToolBar& bar) {
    wxSize size;
    // Captures nothing, because GTK takes a plain function pointer; the result travels through the
    // untyped argument. If no arrow is visible, the size stays 0 by 0.
    const auto measure = [](GtkWidget* part, void* result) {
        if (!GTK_IS_TOOL_ITEM(part) && gtk_widget_is_visible(part))
            *static_cast<wxSize*>(result) = {gtk_widget_get_allocated_width(part),
                                             gtk_widget_get_allocated_height(part)};
    };
    // Unlike gtk_container_foreach, forall also visits internal children, and the arrow is one of
    // them.
    gtk_container_forall(GTK_CONTAINER(bar.GTKGetToolbar()), measure, &size);
    return size;
}

} // namespace

/// Real windows under a real mouse.
class ChildFrameTest : public DesktopsTest {
protected:
    // Set anew for each test, as the setting lives outside the fixture and one test below turns it
    // off.
    ChildFrameTest() { appSettings().windowsSnap = true; }

    wxPoint screenPoint(const wxWindow* window, int x, int y) const {
        return window->ClientToScreen(wxPoint(x, y));
    }

    void moveMouse(wxPoint to) {
        mouse.MouseMove(to);
        settle();
    }
    void click(wxPoint at) {
        moveMouse(at);
        mouse.MouseClick();
        settle();
    }
    /// In small steps, as a hand does.
    void drag(wxPoint from, wxPoint distance) {
        moveMouse(from);
        mouse.MouseDown();
        settle();
        // Multiplying before dividing makes the last step land exactly on the distance: -98 gives
        // -24, -49, -73 and -98.
        for (int i = 1; i <= 4; ++i)
            moveMouse(from + wxPoint(distance.x * i / 4, distance.y * i / 4));
        mouse.MouseUp();
        settle();
    }

    wxUIActionSimulator mouse;
};

TEST_F(ChildFrameTest, ASubclassGivesContentAndGetsTheRest) {
    auto* notes = openChild<NotesWindow>(*area);
    auto* dial = openChild<DialWindow>(*area, 1);
    settle();
    EXPECT_EQ(notes->GetSize(), wxSize(400, 300));
    EXPECT_EQ(notes->text->GetRect(), contentOf(*notes)) << "the text fills what caption and toolbar leave";
    // The toolbar pushes the content of notes down; dial has none.
    EXPECT_GT(contentOf(*notes).y, contentOf(*dial).y);
    EXPECT_EQ(dial->GetClientSize(), wxSize(160, 160));
    // Border and caption add 4 to the content's width of 160 and 24 to its height. The x of 400 is
    // the width of notes.
    EXPECT_EQ(dial->place(), (PixelRect{400, 0, 164, 184})) << "beside the first window";
    EXPECT_TRUE(dial->isActive());
}

TEST_F(ChildFrameTest, ATooNarrowToolBarLeadsToAllItsToolsFromTheStart) {
    for (const int tools : {3, 30}) {
        // Made by hand instead of with openChild(), so that the tools are set before the window
        // first appears.
        auto* notes = new NotesWindow(*area);
        notes->useTools(tools);
        notes->appear();
        // Measured again on each try, because the toolbar may get its final layout late. 3 tools
        // must fit, 30 must not.
        const auto hasArrow = [&] { return sizeOfArrow(*findAll<wxToolBar>(*notes).at(0)).x > 10; };
        EXPECT_TRUE(waitFor([&] { return hasArrow() == (tools == 30); })) << tools;
    }
}

TEST_F(ChildFrameTest, WhatEditsIsSwitchedOffWhileTheEcuMustNotBeWrittenTo) {
    // A table is edited in its content, so the text is switched off with it; a scope merely shows
    // values and stays usable. The Clear tool is marked as editing and goes off in both.
    for (const eChildKind kind : {eChildKind::table, eChildKind::scope}) {
        auto* notes = openChild<NotesWindow>(*area);
        notes->setSource({kind});
        // Relies on NotesWindow making its toolbar before its text. If that order changes, the
        // cast to a reference throws.
        const auto& tools = dynamic_cast<wxToolBar&>(*notes->GetChildren().front());
        const int clear = tools.GetToolByPos(0)->GetId();
        notes->setEnabled(false);
        EXPECT_EQ(notes->text->IsEnabled(), kind == eChildKind::scope);
        EXPECT_FALSE(tools.GetToolEnabled(clear)) << "in a window of any kind";
        notes->setEnabled(true);
        EXPECT_TRUE(notes->text->IsEnabled());
        EXPECT_TRUE(tools.GetToolEnabled(clear));
    }
}

TEST_F(ChildFrameTest, AClickInTheContentActivatesAndFocusesTheWindow) {
    auto* notes = openChild<NotesWindow>(*area);
    // Opened last, so it is the active window and the first click has something to change.
    auto* dial = openChild<DialWindow>(*area, 1);
    settle();
    click(screenPoint(notes, 100, 200));
    EXPECT_TRUE(notes->isActive());
    EXPECT_TRUE(notes->text->HasFocus());
    click(screenPoint(dial, 80, 80));
    EXPECT_TRUE(dial->isActive());
    EXPECT_FALSE(notes->text->HasFocus()) << "keys must not reach a window in the background";
}

TEST_F(ChildFrameTest, WindowsStickToEachOtherWhileMovedAndSized) {
    auto* first = openNotes("first");
    first->setPlace({0, 0, 300, 200});
    auto* second = openNotes("second");
    second->setPlace({400, 50, 300, 200});
    settle();

    // Moves the left edge from 400 to 302, which is 2 away from the right edge of the first window
    // at 300. The y has nothing near and follows the mouse from 50 to 70.
    drag(screenPoint(second, 60, 12), {-98, 20});
    EXPECT_EQ(second->place(), (PixelRect{300, 70, 300, 200})) << "2 pixels away it sticks";
    // The mouse passes 1, 2 and 3 pixels on its way. The place has to be reckoned from the start
    // of the drag: steps added to the stuck place would never get it loose.
    drag(screenPoint(second, 60, 12), {4, 0});
    EXPECT_EQ(second->place().x, 304) << "4 pixels away it does not";

    // The right edge would go from 300 to 306 and sticks to the second window at 304.
    drag(screenPoint(first, 297, 100), {6, 0});
    EXPECT_EQ(first->place(), (PixelRect{0, 0, 304, 200})) << "taken at the content beside the border";
    // Taken at the lower left corner: the left edge goes from 304 to 354 and the width shrinks by
    // the same 50, while the height grows by 30.
    drag(screenPoint(second, 1, 199), {50, 30});
    EXPECT_EQ(second->place(), (PixelRect{354, 70, 250, 230}));
    // The right edge stays at 604. With a smallest width of 100 the left edge stops at 504,
    // however far the mouse goes on.
    drag(screenPoint(second, 1, 100), {500, 0});
    EXPECT_EQ(second->place(), (PixelRect{504, 70, 100, 230})) << "never below its smallest size";
}

TEST_F(ChildFrameTest, ASquareWindowStaysSquareUnderTheMouse) {
    auto* dial = openChild<DialWindow>(*area, 1);
    settle();
    // The mouse asks for a content of 220 by 180; the larger side decides, so both become 220.
    drag(screenPoint(dial, 162, 182), {60, 20});
    EXPECT_EQ(dial->GetClientSize(), wxSize(220, 220));
}

TEST_F(ChildFrameTest, AWindowCannotBeDraggedOutOfReach) {
    // Otherwise a nearby edge could decide the place instead of the limit that is tested.
    appSettings().windowsSnap = false;
    auto* window = openNotes("window");
    window->setPlace({100, 100, 300, 200});
    settle();
    // Unlimited, this would lead to x -190 and y -300. The right edge would still be at 110, so it
    // is the check of y that needs the limit.
    drag(screenPoint(window, 200, 12), {-290, -400});
    const PixelRect place = window->place();
    EXPECT_GT(place.right(), 0);
    EXPECT_GT(place.y, -20) << "the caption stays in the area";
}

TEST_F(ChildFrameTest, ALockedDesktopKeepsItsWindowsInPlace) {
    auto* window = openNotes("window");
    const PixelRect place = window->place();
    auto* other = openNotes("other");
    bar->setLocked(0, true);
    settle();
    // Five attempts follow: moving, sizing, the maximize button, the call behind it and tiling.
    // The place must survive them all, though the clicks may still activate the window.
    drag(screenPoint(window, 60, 12), {50, 50});
    drag(screenPoint(window, place.width - 2, 100), {50, 0});
    click(screenPoint(window, place.width - 35, 12));
    window->toggleMaximized();
    area->tile(wxVERTICAL);
    EXPECT_EQ(window->place(), place);
    EXPECT_TRUE(window->isActive());
    click(screenPoint(window, place.width - 12, 12));
    EXPECT_EQ(area->children(), std::vector<eChildFrame*>{other}) << "it can still be closed";
}

TEST_F(ChildFrameTest, AMaximizedWindowFillsTheAreaUntilTabOrADoubleClick) {
    auto* window = openNotes("window");
    const PixelRect place = window->place();
    settle();
    // The maximize button, 35 pixels from the right edge; the close button is at 12.
    click(screenPoint(window, place.width - 35, 12));
    EXPECT_EQ(window->place(), area->view());
    drag(screenPoint(window, 60, 12), {50, 50});
    EXPECT_EQ(window->place(), area->view());
    mouse.Char(WXK_TAB, wxMOD_CONTROL);
    settle();
    EXPECT_EQ(window->place(), area->view()) << "leads to the question above";
    // Puts the keyboard into the text, from where a plain Tab restores the window.
    click(screenPoint(window, 60, 200));
    mouse.Char(WXK_TAB);
    settle();
    EXPECT_EQ(window->place(), place);

    moveMouse(screenPoint(window, 60, 12));
    doubleClick();
    EXPECT_TRUE(window->isMaximized());
    // Maximizing is kept per desktop: toggling the window on desktop 1 must not change what
    // desktop 0 remembers, nor the place to which it returns there.
    bar->selectTab(1);
    manager.bringToFront(window);
    window->toggleMaximized();
    bar->selectTab(0);
    EXPECT_TRUE(window->isMaximized()) << "each desktop remembers it";
    window->toggleMaximized();
    EXPECT_EQ(window->place(), place);
}

TEST_F(ChildFrameTest, WindowsOfALargerScreenAreScrolledTo) {
    auto* far = openNotes("far");
    far->setPlace({1500, 100, 300, 200});
    auto* near = openNotes("near");
    area->fitScrollBars();
    settle();
    // The window near was opened last, so far has to be activated to bring the view to it.
    area->activate(far);
    settle();
    EXPECT_GT(area->view().right(), 1500);
    // Places count from the corner of the whole desktop and not of the visible part, so scrolling
    // leaves them alone.
    EXPECT_EQ(far->place().x, 1500);
    far->Close();
    settle();
    EXPECT_EQ(area->view().x, 0);
    EXPECT_TRUE(near->isActive());
}

TEST_F(ChildFrameTest, TheWindowMenuListsWhatIsShown) {
    // In a menu label & marks a shortcut letter and a tab starts an accelerator. Both must be
    // neutralized, or the item would read "RD" and claim Ctrl+Q.
    auto* first = openNotes("R&D\tCtrl+Q");
    openNotes("second");
    wxMenu menu;
    menu.Append(wxID_MDI_WINDOW_NEXT, "Next");
    area->listWindowsIn(&menu);
    openNotes("third")->Close();
    area->refreshWindowList();
    // Next is at position 0 and the two open windows are at 2 and 3. The third was closed before
    // the refresh and must not appear.
    ASSERT_EQ(menu.GetMenuItemCount(), 4u);
    const wxMenuItem* item = menu.FindItemByPosition(2);
    EXPECT_EQ(item->GetItemLabelText(), "R&D Ctrl+Q");
    // Handed to the menu itself, because it was never attached to a menu bar that could send it.
    wxCommandEvent chosen(wxEVT_MENU, item->GetId());
    menu.ProcessEvent(chosen);
    EXPECT_TRUE(first->isActive());
}

TEST_F(ChildFrameTest, ScrollingOneDesktopLeavesTheOthersAlone) {
    auto* home = openChild<DialWindow>(*area, 1);
    settle();
    const wxPoint seenAt = home->GetScreenPosition();
    bar->selectTab(1);
    openChild<DialWindow>(*area, 2)->setPlace({2000, 1500, 200, 200});
    area->fitScrollBars();
    area->Scroll(60, 60);
    settle();
    const auto* opened = openChild<DialWindow>(*area, 3);
    settle();
    EXPECT_TRUE(area->GetScreenRect().Contains(opened->GetScreenRect()));
    bar->selectTab(0);
    EXPECT_TRUE(waitFor([&] { return home->GetScreenPosition() == seenAt; }));
}

TEST_F(ChildFrameTest, AWindowThatThisDisplayEnlargesIsSavedAsItWas) {
    auto* dial = openChild<DialWindow>(*area, 1);
    // Smaller than the window may get, so it is shown at its smallest size. The stored place must
    // stay as given, or saving on this display would enlarge it for others.
    dial->showAs({.place = {10, 10, 50, 40}}, false);
    EXPECT_EQ(dial->GetSize(), dial->GetMinSize());
    EXPECT_EQ(dial->viewNow().place, (PixelRect{10, 10, 50, 40}));
}

TEST_F(ChildFrameTest, WindowsGiveWayToAMenuOfHigherLetters) {
    auto* notes = openChild<NotesWindow>(*area);
    const wxSize room = area->GetSize();
    // 3 pixels higher than the area, as if a taller menu bar had taken them. So small an excess
    // must neither bring scroll bars nor alter what is saved.
    const PixelRect whole{0, 0, room.x, room.y + 3};
    notes->showAs({.place = whole}, false);
    area->fitScrollBars();
    settle();
    EXPECT_EQ(area->GetClientSize(), room) << "without scroll bars";
    EXPECT_EQ(notes->viewNow().place, whole);
}

TEST_F(ChildFrameTest, ACoveredWindowShowsNoTooltip) {
    auto* dial = openChild<DialWindow>(*area, 1);
    auto& face = *findAll<wxPanel>(*dial).at(0);
    face.SetToolTip("Engine speed");
    const auto showsTooltip = [&] {
        // Asks the handlers of the widget directly through the signal that GTK sends before it
        // shows a tooltip, so no popup has to be awaited. The tooltip object belongs to this
        // lambda and is released after use.
        GtkTooltip* const tooltip = GTK_TOOLTIP(g_object_new(GTK_TYPE_TOOLTIP, nullptr));
        gboolean isShown = FALSE;
        g_signal_emit_by_name(face.m_wxwindow, "query-tooltip", 5, 5, FALSE, tooltip, &isShown);
        g_object_unref(tooltip);
        return isShown != FALSE;
    };
    moveMouse(screenPoint(&face, 5, 5));
    EXPECT_TRUE(waitFor(showsTooltip));
    // Lies exactly over the dial, while the mouse stays where it was.
    openChild<NotesWindow>(*area)->setPlace(dial->place());
    EXPECT_TRUE(waitFor([&] { return !showsTooltip(); }));
}

TEST_F(ChildFrameTest, CtrlF4ClosesTheActiveWindowAlone) {
    // Declared as the base type so that std::vector{first} below gets the element type of
    // children().
    eChildFrame* const first = openNotes("first");
    openNotes("second");
    settle();
    pressKey(WXK_F4, wxMOD_CONTROL);
    EXPECT_EQ(area->children(), std::vector{first});
    // The key must also work while the keyboard is outside the window that it closes.
    explorer->SetFocus();
    pressKey(WXK_F4, wxMOD_CONTROL);
    EXPECT_TRUE(area->children().empty());
}
