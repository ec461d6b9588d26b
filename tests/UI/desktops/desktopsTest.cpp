/*
 * Tests what the desktops remember and how layouts are stored, loaded, scaled and locked. A window
 * exists once but has a place and a state per desktop: changing the tab keeps those of the old
 * desktop and applies those of the new one. NotesWindow makes this visible through its line and
 * its counters. Loading a layout replaces the windows, so pointers to them must be fetched again
 * with findWindow().
 */
#include "UI/desktops/testDesktops.h"

#include "Foundation/files/fileNames.h"
#include "Foundation/texts/localizedTexts.h"
#include "UI/desktops/desktopCommands.h"
#include "UI/logGraph/sharedPages.h"

#include <gtk/gtk.h>
#include <wx/uiaction.h>

TEST_F(DesktopsTest, EachDesktopShowsItsOwnWindowsAtTheirOldPlaces) {
    NotesWindow* first = openNotes("first");
    first->setPlace({40, 50, 300, 200});
    first->line = 7;
    bar->selectTab(2);
    EXPECT_FALSE(first->IsShown());
    NotesWindow* second = openNotes("second");
    EXPECT_EQ(second->place().x, 0) << "the first window does not lie here";

    // Shows the same window on desktop 2 as well, where it gets a place and a line of its own.
    manager.bringToFront(first);
    first->setPlace({500, 300, 250, 150});
    first->line = 9;
    bar->selectTab(0);
    EXPECT_EQ(first->place(), (PixelRect{40, 50, 300, 200}));
    EXPECT_EQ(first->line, 7);
    EXPECT_EQ(area->activeChild(), first);
    EXPECT_FALSE(second->IsShown());

    first->Close();
    EXPECT_FALSE(first->IsShown());
    // Closing takes the window off the shown desktop. It ends when it is closed on the last one.
    EXPECT_EQ(manager.desktopCountOf(first), 1) << "it stays on the other desktop";
    bar->selectTab(2);
    EXPECT_EQ(first->place(), (PixelRect{500, 300, 250, 150}));
    first->Close();
    EXPECT_EQ(findWindow("first"), nullptr);
    settle();
    EXPECT_EQ(area->activeChild(), second);
}

TEST_F(DesktopsTest, ARestoredLayoutLooksAsItWasStored) {
    NotesWindow* notes = openNotes("notes");
    notes->setPlace({30, 40, 350, 250});
    notes->line = 42;
    notes->toggleMaximized();
    bar->selectTab(3);
    openNotes("other")->setPlace({1, 2, 300, 200});
    // Opened after the other window, which is then activated. The order in the file must therefore
    // follow the stacking and not the time of opening.
    openNotes("below");
    area->activate(findWindow("other"));
    bar->setLocked(3, true);
    // Graph pages and log groups belong to no window, but are stored in the layout too.
    graphPages().pages[0].channels[5] = 126;
    customLogGroups()[2] = {15, 16};
    const wxString path = foundation.folder.path("new folder/layout.qornlayout");
    ASSERT_TRUE(manager.saveDesktops(path));

    // Clears all that the file should bring back, so nothing can seem restored because it was
    // still there.
    manager.closeAllChildren(false);
    bar->loadTabs({}, 0);
    graphPages().pages[0].channels[5] = 0;
    customLogGroups()[2].clear();
    manager.loadDesktops(path);
    settle();
    EXPECT_EQ(bar->tabCount(), 5);
    EXPECT_TRUE(bar->tab(3).locked);
    EXPECT_EQ(graphPages().pages[0].channels[5], 126);
    EXPECT_EQ(customLogGroups()[2], (std::vector<int>{15, 16}));
    // The windows of hidden desktops are made as well: one lies on desktop 0 and two on desktop 3.
    ASSERT_EQ(area->children().size(), 3u);
    EXPECT_EQ(area->children().back()->GetTitle(), "other") << "the uppermost is opened last";
    EXPECT_EQ(findWindow("other")->place(), (PixelRect{1, 2, 300, 200}));
    EXPECT_TRUE(findWindow("other")->IsShown());
    EXPECT_TRUE(findWindow("other")->isActive()) << "the keyboard was there";

    bar->selectTab(0);
    // The old pointer died with its window.
    notes = static_cast<NotesWindow*>(findWindow("notes"));
    EXPECT_EQ(notes->place(), area->view());
    // Both facts must come from the file: that it was maximized, and the place to which it
    // returns.
    notes->toggleMaximized();
    EXPECT_EQ(notes->place(), (PixelRect{30, 40, 350, 250}));
    EXPECT_EQ(notes->line, 42);
    EXPECT_TRUE(notes->isActive()) << "the top left window of a restored desktop";
}

TEST_F(DesktopsTest, AWindowRestoredAtItsFirstSizeHasItsContentInPlace) {
    NotesWindow* notes = openNotes("notes");
    const wxRect content = notes->text->GetRect();
    const wxString path = foundation.folder.path("layout.qornlayout");
    ASSERT_TRUE(manager.saveDesktops(path));
    // The stored size equals that of a new window, so the content must be laid out even though no
    // change of size asks for it.
    manager.loadDesktops(path);
    notes = static_cast<NotesWindow*>(findWindow("notes"));
    settle();
    EXPECT_EQ(notes->text->GetRect(), content);
    // The counter starts at 0 in the new window: restoring must rebuild it, but not twice.
    EXPECT_EQ(notes->rebuilt, 1);
}

TEST_F(DesktopsTest, KeysStillArriveWhenTheLastWindowIsClosed) {
    int keys = 0;
    // Key events climb from the focused window to the frame. If the focus vanished with the closed
    // window, none would arrive.
    frame->Bind(wxEVT_CHAR_HOOK, [&](wxKeyEvent&) { ++keys; });
    openNotes("notes")->Close();
    settle();
    wxUIActionSimulator().Char('A');
    settle();
    EXPECT_EQ(keys, 1);
}

TEST_F(DesktopsTest, ALayoutFromAnotherScreenIsFittedWhenTheUserWants) {
    const auto load = [&](int screenWidth) {
        manager.loadDesktops(foundation.folder.write(
            "big.qornlayout",
            wxString::Format(
                "<desktops screenWidth='%d' screenHeight='2000' workspaceWidth='3000' workspaceHeight='1800'>"
                "<windows><window name='a' pname='Notes'><desktop id='0' posX='1500' posY='900' w='600' "
                "h='400'/>"
                "</window></windows><tabs count='2'/></desktops>",
                screenWidth)
                .utf8_string()));
        return findWindow("a")->place();
    };
    // Yes halves place and size alike, from 1500, 900, 600, 400 to 750, 450, 300, 200.
    const PixelRect fitted{750, 450, 300, 200}, asItWas{1500, 900, 600, 400};
    TestUser user;
    user.answers(wxYES);
    EXPECT_EQ(load(3200), fitted);
    EXPECT_EQ(load(3200), fitted) << "without another question";
    // Another width counts as another screen, so the remembered Yes does not apply and the user is
    // asked again.
    user.answers(wxNO);
    EXPECT_EQ(load(3300), asItWas);
}

TEST_F(DesktopsTest, FullScreenShowsTheDesktopsLargerAndKeepsThem) {
    // Rounded down to even numbers, 1023 to 1022 for example, so that half of it doubles back
    // exactly. With half as workspace the enlargement is 2.
    const wxSize whole = area->GetSize() / 2 * 2;
    area->SetSize(whole);
    screen.workspaceWidth = whole.x / 2;
    screen.workspaceHeight = whole.y / 2;
    const auto stored = [&](const wxString& name) {
        const wxString path = foundation.folder.path(name);
        EXPECT_TRUE(manager.saveDesktops(path));
        return fileContent(path);
    };
    openNotes("still")->setPlace({100, 50, 200, 120});
    openNotes("moved")->setPlace({20, 30, 200, 120});
    const auto before = stored("before");

    manager.showEnlarged(true);
    EXPECT_EQ(findWindow("still")->place(), (PixelRect{200, 100, 400, 240}));
    // Compares the whole files: while enlarged, places are stored in their normal size.
    EXPECT_EQ(stored("enlarged"), before);
    manager.loadDesktops(foundation.folder.path("before"));
    EXPECT_EQ(findWindow("still")->place(), (PixelRect{200, 100, 400, 240}));

    const PixelRect chosen{300, 200, 500, 260};
    findWindow("moved")->setPlace(chosen);
    findWindow("still")->toggleMaximized();
    bar->selectTab(1);
    bar->selectTab(0);
    EXPECT_EQ(findWindow("moved")->place(), chosen);
    manager.showEnlarged(false);
    // A place chosen while enlarged is halved on the way back: 300, 200, 500, 260 become 150, 100,
    // 250, 130.
    EXPECT_EQ(findWindow("moved")->place(), (PixelRect{150, 100, 250, 130}));
    EXPECT_EQ(findWindow("still")->GetSize(), whole) << "it fills what there is";
    findWindow("still")->toggleMaximized();
    // The place from before maximizing was enlarged and reduced with the rest and comes back
    // without a rounding error.
    EXPECT_EQ(findWindow("still")->place(), (PixelRect{100, 50, 200, 120}));
}

TEST_F(DesktopsTest, ARequestDuringTheQuestionIsServedInItsPlace) {
    const wxString window =
        "<windows><window name='%s' pname='Notes'><desktop/></window></windows></desktops>";
    const wxString fromElsewhere =
        "<desktops screenWidth='800' screenHeight='600' workspaceWidth='700' workspaceHeight='500'>";
    const auto file = [&](const wxString& name) {
        return foundation.folder.write(name, (fromElsewhere + wxString::Format(window, name)).utf8_string());
    };
    const wxString first = file("first"), second = file("second");
    TestUser user;
    user.works([&](wxDialog& question) {
        // Arrives while the first load waits for its answer. It must not open a second dialog
        // inside the first, but take the place of the first file.
        manager.loadDesktops(second);
        // Answers through GTK, since the message box is a native dialog without wx buttons to
        // press.
        gtk_dialog_response(GTK_DIALOG(question.GetHandle()), GTK_RESPONSE_NO);
    });
    manager.loadDesktops(first); // and asks only once
    EXPECT_EQ(findWindow("first"), nullptr);
    EXPECT_NE(findWindow("second"), nullptr);
}

TEST_F(DesktopsTest, ADamagedLayoutLeavesTheWindowsAndIsKept) {
    openNotes("notes");
    const wxString path = foundation.folder.write("damaged.qornlayout", "<desktops><windows>");
    TestUser user;
    user.answers(wxOK);
    manager.loadDesktops(path);
    EXPECT_NE(findWindow("notes"), nullptr);
    EXPECT_NE(user.messages().back().find("damaged.qornlayout"), wxString::npos);

    ASSERT_TRUE(manager.saveDesktops(path));
    // Saving must not destroy what could not be read, so the damaged content is moved aside first.
    EXPECT_EQ(fileContent(path + ".bad"), "<desktops><windows>");
    // Unlike a damaged file, a missing one counts as an empty layout and clears the desktops.
    manager.loadDesktops(foundation.folder.path("missing.qornlayout"));
    EXPECT_TRUE(area->children().empty());
}

TEST_F(DesktopsTest, OpeningAWindowOnALockedDesktopNeedsConsent) {
    NotesWindow* notes = openNotes("notes");
    // A null pointer stands for a window that is yet to be opened.
    EXPECT_TRUE(manager.confirmDesktopUnlocked(nullptr));
    bar->setLocked(0, true);
    EXPECT_TRUE(manager.confirmDesktopUnlocked(notes)) << "it lies there already";
    TestUser user;
    user.answers(wxNO);
    EXPECT_FALSE(manager.confirmDesktopUnlocked(nullptr));
    EXPECT_TRUE(manager.isActiveDesktopLocked());
    user.answers(wxYES);
    EXPECT_TRUE(manager.confirmDesktopUnlocked(nullptr));
    // Consent unlocks the desktop for good, not just for this window.
    EXPECT_FALSE(bar->tab(0).locked);
}

TEST_F(DesktopsTest, TabLeadsToTheExplorerAndWithAnArrowToTheNextWindow) {
    NotesWindow* left = openNotes("left");
    NotesWindow* right = openNotes("right");
    settle();
    wxUIActionSimulator keys;
    const auto type = [&](int key, bool down) {
        down ? keys.KeyDown(key) : keys.KeyUp(key);
        settle();
    };
    // Tab acts when it is released, since it may be the start of a combination. The arrow uses it
    // up, so letting it go must not lead to the explorer.
    type(WXK_TAB, true);
    type(WXK_LEFT, true);
    type(WXK_LEFT, false);
    type(WXK_TAB, false);
    EXPECT_TRUE(left->isActive());
    EXPECT_TRUE(left->text->HasFocus());
    EXPECT_FALSE(explorer->HasFocus());

    keys.Char(WXK_TAB);
    EXPECT_TRUE(waitFor([&] { return explorer->HasFocus(); }));
    keys.Char(WXK_TAB);
    EXPECT_TRUE(waitFor([&] { return right->text->HasFocus(); })) << "the frame chose this one";
}

TEST_F(DesktopsTest, OnlyShownWindowsAreRefreshedAndFastOnesThreeTimesAsOften) {
    struct FastNotes : NotesWindow {
        using NotesWindow::NotesWindow;
        bool needsFastUpdate() const override { return true; }
    };
    NotesWindow* hidden = openNotes("hidden");
    bar->selectTab(1);
    settle();
    // Forgets the updates from the time when it was still shown.
    hidden->updated = 0;
    NotesWindow* slow = openNotes("slow");
    auto* fast = openChild<FastNotes>(*area);
    waitFor([&] { return slow->updated >= 4; });
    // The two timers need not be in step, so 2 updates either way are allowed: at 4 slow ones, 10
    // to 14 fast ones pass.
    EXPECT_GE(fast->updated, 3 * slow->updated - 2);
    EXPECT_LE(fast->updated, 3 * slow->updated + 2);
    EXPECT_EQ(hidden->updated, 0);
}

TEST_F(DesktopsTest, DesktopsAreStoredForTheEcuOnlyWhenTheUserWantsThat) {
    DesktopCommands commands(*frame, manager, *bar);
    documentPaths().setDeviceName("Race car");
    openNotes("notes");
    // The order matters: the second round also shows that the first did not write the file of the
    // ECU.
    for (const int own : {0, 1}) {
        appSettings().setValue(Option::loadECUDesktops, own);
        const wxString file = documentPaths().desktopsFile(own ? "Race car" : "Default");
        EXPECT_FALSE(wxFileExists(file));
        commands.storeDesktops();
        EXPECT_TRUE(wxFileExists(file));
    }
    manager.closeAllChildren(false);
    commands.loadDesktops();
    EXPECT_EQ(area->children().size(), 1u);

    // Steps back from the first of five desktops and so arrives at the last; the next step wraps
    // the other way.
    commands.selectNext(-1);
    EXPECT_EQ(bar->activeTab(), 4);
    commands.selectNext(1);
    EXPECT_EQ(manager.getActiveDesktop(), 0);

    TestUser user;
    const wxString chosen = foundation.folder.path("mine");
    user.chooses(chosen);
    commands.saveLayout();
    manager.closeAllChildren(false);
    // Saved without an extension and opened with it, so saving has to add it.
    user.chooses(chosen + getLayoutExtension());
    commands.openLayout();
    EXPECT_EQ(area->children().size(), 1u);
    // Nobody can create files under /proc, so this fails whatever rights the test has.
    user.chooses("/proc/no such folder/x");
    user.answers(wxOK);
    commands.saveLayout();
    EXPECT_FALSE(user.messages().empty()) << "a failed save is told";
}

TEST_F(DesktopsTest, LogGraphWindowsFollowThePagesThatTheyShare) {
    struct GraphWindow : eChildFrame {
        explicit GraphWindow(MdiArea& area) : eChildFrame(area, {.title = "Graph log 1"}) {
            setSource({eChildKind::graphLog, "", "1"});
        }
        void getState(eChildState& state) override { state[0] = page; }
        void setState(const eChildState& state) override { page = state.within(0, 0, 19, 0); }
        int page = 5;
    };
    auto* graph = openChild<GraphWindow>(*area);
    // Hides the window first: its page must follow the changes although it is not on the shown
    // desktop.
    bar->selectTab(1);
    insertOrRemoveGraphPage(manager, 2, false);
    // Page 2 is taken out, so those behind it move up by one, and 5 becomes 4.
    EXPECT_EQ(graph->page, 4);
    moveGraphPage(manager, 4, 0);
    EXPECT_EQ(graph->page, 0);
    insertOrRemoveGraphPage(manager, 3, true, "not at the end");
    EXPECT_EQ(graphPages().count, 11);
    // 11 is the number of pages and thus the index just behind the last, so the new page is
    // appended.
    insertOrRemoveGraphPage(manager, 11, true, "new");
    EXPECT_EQ(graphPages().pages[11].name, "new");
    // Returning applies the stored state again. Had the change reached the window alone, the old 5
    // would be back.
    bar->selectTab(0);
    EXPECT_EQ(graph->page, 0) << "page 5 became 4 and then 0";
}
