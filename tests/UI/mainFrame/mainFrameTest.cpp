/*
 * Runs the whole main frame in a test client and checks its desktops, sizes, keyboard focus, full
 * screen, shortcuts, definitions and what is kept on leaving. Tests act through menu commands,
 * simulated keys and direct calls, then look at the frame, the memory map, the frame store or the
 * files written. What the window system does with a delay is awaited with waitFor() or settle()
 * before it is checked. Questions need a TestUser who has the answer before the command runs.
 * Files made in the background are looked for only after stop().
 */
#include "Application/liveData/liveData.h"
#include "Application/shell/commandTable.h"
#include "Core/logs/frameRecorder.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/settings/optionsFile.h"
#include "Foundation/shortcuts/shortcutTable.h"
#include "Foundation/texts/textNames.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/childWindows/sampleWindows.h"
#include "UI/desktops/desktopCommands.h"
#include "UI/desktops/tabbedView.h"
#include "UI/framework/displayScale.h"
#include "UI/help/helpSidePanel.h"
#include "UI/mainFrame/definitionSwitch.h"
#include "UI/mainFrame/frameCommands.h"
#include "UI/mainFrame/statusBar.h"
#include "support/windows/keyboard.h"
#include "support/windows/testClient.h"

#include <gmock/gmock.h>
#include <wx/filefn.h>
#include <wx/filename.h>
#include <wx/region.h>
#include <wx/splitter.h>
#include <wx/uiaction.h>

namespace {

class MainFrameTest : public testing::Test, protected TestClient {
protected:
    MainFrameTest() { start(); }

    // The command must have an item in the menu bar: FindItem() gives null for an unknown one, and
    // the result is used at once.
    bool isItemEnabled(int command) { return frame().GetMenuBar()->FindItem(command)->IsEnabled(); }
};

} // namespace

TEST_F(MainFrameTest, GreetsAFirstStartWithItsDesktops) {
    std::vector<wxString> names;
    for (const DesktopTab& tab : frame().desktopBar().tabs())
        names.push_back(tab.name);
    ASSERT_EQ(names.size(), 19u);
    EXPECT_EQ(names[0], "Desktop 1");
    EXPECT_EQ(names[5], "Log");
    EXPECT_EQ(names[6], "Dashboard");
    EXPECT_EQ(names[18], "Extra 12");

    // Label and text are joined, so the test does not depend on where the field divides them.
    const eStatusBarField& antiLag = frame().statusBar().field(10);
    EXPECT_EQ(antiLag.label + antiLag.text, "ALS#1");
    EXPECT_TRUE(frame().GetTitle().EndsWith(" - [Untitled]"));
    EXPECT_EQ(frame().definitions().loadedVersion(), 3075);
}

TEST(FirstStart, TheDeliveredWindowsFillTheirDesktopsWithoutOverlap) {
    for (const Edition edition : {Edition::nerox, Edition::vetrano}) {
        TestClient client({.edition = edition});
        // This has to be set before start(), which opens the windows.
        client.startsWithDeliveredWindows = true;
        client.start();
        const wxRect room = client.frame().area().GetClientRect();
        for (int desktop = 0; desktop < 7; ++desktop) {
            client.run(Command::selectDesktop + desktop);
            // The region starts as the whole room and loses the rectangle of each window in turn.
            // A window that overlaps an earlier one or sticks out is not wholly inside the rest,
            // and a gap leaves something over at the end.
            wxRegion free(room);
            for (const eChildFrame* child : client.frame().area().shownChildren()) {
                EXPECT_EQ(free.Contains(child->GetRect()), wxInRegion) << child->GetTitle();
                free.Subtract(child->GetRect());
            }
            EXPECT_TRUE(free.IsEmpty()) << "desktop " << desktop;
        }
        for (const int cell : {0, 1, 2, 5, 6, 7, 10, 11, 12})
            EXPECT_NE(liveLogMap().getChannelIndex(appSettings().quickTuneChannels[cell]), noChannel);
    }
}

TEST_F(MainFrameTest, KnowsItsMaximizedAndItsPlainSize) {
    EXPECT_EQ(frame().maximizedMdiArea().workspaceHeight, frame().area().GetSize().y);
    frame().Maximize(false);
    // The toolkit learns only afterwards what the window manager's frame adds.
    const wxRect upToAFrame(scaled(wxSize(840, 640)));
    EXPECT_TRUE(waitFor([&] { return upToAFrame.Contains(wxRect(frame().GetSize())); }));
    EXPECT_NEAR(frame().GetSize().x, scaled(800), scaled(40));
    EXPECT_NEAR(frame().GetSize().y, scaled(600), scaled(40));
}

TEST_F(MainFrameTest, OnAnEmptyDesktopTheExplorerHasTheKeyboard) {
    appSettings().panelAutohide = true;
    frame().showExplorerPanel(false);
    // This desktop has no window that could take the keyboard, so the explorer is expected to get
    // it, although it was hidden and hides itself.
    run(Command::selectDesktop + 9);
    ASSERT_TRUE(waitFor([&] { return frame().explorerHasFocus(); }));
    pressKey(WXK_ESCAPE); // to the search box
    EXPECT_FALSE(frame().explorerHasFocus());
    pressKey(WXK_TAB);
    EXPECT_TRUE(frame().explorerHasFocus());
}

TEST_F(MainFrameTest, EscapeEndsTheFullScreenWhereNoWindowTakesTheKey) {
    run(Command::showFullScreen);
    ASSERT_TRUE(frame().IsFullScreen());
    EXPECT_TRUE(frame().statusBar().IsShown()) << "it says how to go back";
    EXPECT_EQ(frame().statusBar().said(), localizedText(Text::fullScreenEndsWith));
    frame().focusExplorer();
    pressKey(WXK_ESCAPE); // to the search box
    EXPECT_TRUE(frame().IsFullScreen());
    // The first Escape was used up by the explorer. From the search box the key reaches the frame,
    // which leaves full screen and takes the check mark off the menu item.
    pressKey(WXK_ESCAPE);
    EXPECT_FALSE(frame().IsFullScreen());
    EXPECT_FALSE(frame().GetMenuBar()->IsChecked(Command::showFullScreen));
    EXPECT_TRUE(frame().statusBar().IsShown());
}

TEST_F(MainFrameTest, FullScreenChangesNoStoredDesktop) {
    eChildFrame* const notes = openChild<NotesWindow>(frame().area(), "Notes");
    notes->setSource({eChildKind::table, "Notes", "Notes"});
    notes->setPlace({200, 100, 400, 300});
    // Comparing the saved file as text catches a change to any stored value, not just to the place
    // of this window.
    const auto stored = [&] {
        EXPECT_TRUE(frame().desktops().saveDesktops(file("stored")));
        return fileContent(file("stored"));
    };
    for (const bool isMaximized : {true, false}) {
        frame().Maximize(isMaximized);
        ASSERT_TRUE(waitFor([&] { return frame().IsMaximized() == isMaximized; }));
        // The frame's new size may still be moving windows, so the state to compare with is taken
        // only when that is over.
        settle();
        const auto before = stored();
        run(Command::showFullScreen);
        EXPECT_EQ(stored(), before) << "while it comes";
        // The window grows with the area, from a height of 300 but to less than 400, and the
        // stored layout must not take over this passing size.
        ASSERT_TRUE(waitFor([&] { return notes->GetSize().y > 300; }));
        EXPECT_LT(notes->GetSize().y, 400) << "also when the frame was small";
        EXPECT_EQ(stored(), before);
        run(Command::showFullScreen);
        EXPECT_EQ(stored(), before) << "while it goes";
        // The window has to be back at its exact place before the next pass, or small rounding
        // errors would add up.
        ASSERT_TRUE(waitFor([&] { return notes->place() == PixelRect{200, 100, 400, 300}; }));
    }
}

TEST_F(MainFrameTest, DesktopsFittedToASmallScreenGetTheRoomOfTheHelp) {
    // One window fills the whole workspace of 2000 by 1300, so after fitting it has to fill the
    // whole area here, whatever size that is.
    const wxString office = folder.write(
        "office.qornlayout", "<desktops screenWidth='2560' screenHeight='1440' workspaceWidth='2000' "
                             "workspaceHeight='1300'><windows><window name='LOGGRAPH' pname='1'>"
                             "<desktop posX='0' posY='0' w='2000' h='1300'/></window></windows></desktops>");
    frame().helpPanel().setOpen(true);
    frame().setExplorerWidth(440);
    TestUser user;
    user.answers(wxYES);
    frame().desktops().loadDesktops(office);
    EXPECT_FALSE(frame().helpPanel().isOpen());
    EXPECT_EQ(frame().explorer().GetSize().x, firstPanelWidths().explorer);
    ASSERT_EQ(frame().area().shownChildren().size(), 1u);
    EXPECT_EQ(frame().area().shownChildren().front()->GetSize(), frame().area().GetSize());

    // Loading closed the help the first time to gain room. Opened again by hand, it has to survive
    // a second loading of the same layout.
    frame().helpPanel().setOpen(true);
    frame().desktops().loadDesktops(office);
    EXPECT_TRUE(frame().helpPanel().isOpen()) << "the user wants it";
}

TEST_F(MainFrameTest, OnASmallScreenTablesStillShowBothTheirPanes) {
    const wxString office = folder.write(
        "office.qornlayout",
        "<desktops screenWidth='2560' screenHeight='1440' workspaceWidth='2000' "
        "workspaceHeight='1300'><windows>"
        "<window name='VE table 1' pname='Fueling'><desktop w='1000' h='1300' ed0='3' ed1='775'/></window>"
        "<window name='Idle target' pname='Idle'><desktop posX='1000' w='1000' h='1300' ed0='1180'/></window>"
        "</windows></desktops>");
    TestUser user;
    user.answers(wxYES);
    frame().desktops().loadDesktops(office);
    // Gives the height of the second pane in the window's splitter. Without a splitter it gives 0,
    // which fails both expectations below.
    const auto paneBelow = [&](int window) {
        const auto shown = frame().area().shownChildren();
        for (wxWindow* child : shown.at(window)->GetChildren())
            if (const auto* panes = dynamic_cast<wxSplitterWindow*>(child))
                return panes->GetWindow2()->GetSize().y;
        return 0;
    };
    EXPECT_GT(paneBelow(0), frame().area().GetSize().y / 4) << "the graph";
    // The stored split leaves 1300 - 1180 = 120 below it, and less 62 that is 58. The lower pane
    // keeps about this height although the window itself was made smaller.
    EXPECT_NEAR(paneBelow(1), 1300 - 1180 - 62, 10) << "the cells";
}

TEST_F(MainFrameTest, ClosesOnlyWhenTheUserMeansIt) {
    openChild<NotesWindow>(frame().area(), "Notes");
    {
        TestUser user;
        user.answers(wxNO);
        // A refused exit must leave no trace: the frame stays and the settings file is not
        // written.
        frame().Close();
        EXPECT_EQ(user.messages().back(), localizedText(Text::askExit));
        EXPECT_FALSE(frame().isClosing());
        EXPECT_FALSE(wxFileName::Exists(file("config.xml")));
    }
    TestUser user;
    user.answers(wxYES);
    frame().Close();
    EXPECT_TRUE(wxFileName::Exists(file("config.xml")));
    EXPECT_TRUE(wxFileName::Exists(file("Default/desktops.qornlayout")));
}

TEST_F(MainFrameTest, TheQuestionOnLeavingNamesWhatWillBeLost) {
    // The changed value is what could be lost, and it adds the first paragraph to the question.
    mainMemoryMap().setRawValueByName("engineDisplacement", 1781);
    TestUser user;
    user.answers(wxNO); // though no window is open
    frame().Close();
    // ElementsAre with one entry also demands that both parts come in a single message, not in two
    // dialogs.
    EXPECT_THAT(user.messages(),
                testing::ElementsAre(localizedText(Text::valuesGoToQuickSaves, "Default/QuickSave") + "\n\n" +
                                     localizedText(Text::askExit)));
    ASSERT_FALSE(frame().isClosing());
    appSettings().setValue(Option::dontAskOnExit, 1);
    frame().Close();
}

TEST_F(MainFrameTest, ARecordedDriveIsKeptAtExit) {
    frameRecorder().beginLiveLog(documentPaths().logsFolder());
    frameRecorder().add(std::vector<eLogFrame>(10 * logFrameRate));
    frame().Close();
    stop(); // the log file is made in the background
    EXPECT_FALSE(wxFindFirstFile(file("Default/Logs/*.qornlog3")).empty());
}

TEST_F(MainFrameTest, TheEndOfTheSessionLosesNoWork) {
    mainMemoryMap().setRawValueByName("engineDisplacement", 1781);
    frameRecorder().beginLiveLog(documentPaths().logsFolder());
    frameRecorder().add(std::vector<eLogFrame>(10 * logFrameRate));
    // No TestUser is set up here, so unlike an ordinary Close() this way out cannot count on an
    // answer.
    frame().endSession();
    stop();
    EXPECT_FALSE(wxFindFirstFile(file("Default/QuickSave/*.qorn3")).empty());
    EXPECT_FALSE(wxFindFirstFile(file("Default/Logs/*.qornlog3")).empty());
}

TEST_F(MainFrameTest, WhatTheFlashLacksIsKeptAtExitThoughAFileHasIt) {
    for (const wxString car : {"Golf", "Secret"}) {
        // Both cars have a file, and yet the exit save is expected for the Golf. For the secret
        // car none may appear, so the search has to come back empty exactly when isSecret is true.
        const bool isSecret = car == "Secret";
        mainMemoryMap().home.movedTo({"1", car, isSecret}, nullptr);
        mainMemoryMap().home.savedAs(folder.write("evening.qorn3", ""));
        frame().endSession();
        stop();
        EXPECT_EQ(wxFindFirstFile(file(car + "/QuickSave/*_exit.qorn3")).empty(), isSecret);
        // stop() ended the client, so the next pass needs a new one.
        start();
    }
}

TEST_F(MainFrameTest, TellsWhenTheDesktopsCannotBeSaved) {
    openChild<NotesWindow>(frame().area(), "Notes");
    const wxString desktops = file("Default/desktops.qornlayout");
    // A folder with the name of the file makes each attempt to write it fail.
    ASSERT_TRUE(wxFileName::Mkdir(desktops, wxS_DIR_DEFAULT, wxPATH_MKDIR_FULL)); // in the file's way
    TestUser user;
    user.answers(wxOK);
    frame().desktopCommands().keepDesktops();
    frame().desktopCommands().keepDesktops(); // once is enough
    settle();
    EXPECT_THAT(user.messages(), testing::SizeIs(1));

    // The answers are used in this order: first the question about leaving, then the message that
    // names the file which could not be written.
    user.answers(wxYES); // to exit
    user.answers(wxOK);
    frame().Close();
    EXPECT_THAT(user.messages().back().utf8_string(), testing::HasSubstr(desktops.utf8_string()));
}

TEST_F(MainFrameTest, CommandsFollowTheSituation) {
    EXPECT_FALSE(isItemEnabled(Command::undo));
    // An operation that was added but not undone gives nothing to redo.
    mainMemoryMap().undo.addOperation("Edit");
    EXPECT_FALSE(isItemEnabled(Command::redo));
    EXPECT_FALSE(isItemEnabled(Command::vehicleVin));
    EXPECT_TRUE(isItemEnabled(Command::showEventLog));
}

TEST_F(MainFrameTest, TheFocusGoesBetweenExplorerAndWindows) {
    auto* first = openChild<NotesWindow>(frame().area(), "First");
    auto* second = openChild<NotesWindow>(frame().area(), "Second");
    frame().area().activate(first);
    run(Command::switchFocus);
    EXPECT_TRUE(waitFor([&] { return frame().explorerHasFocus(); }));
    // While the explorer has the keyboard no child counts as active, so the way back to the first
    // window has to be remembered elsewhere.
    EXPECT_EQ(frame().area().activeChild(), nullptr);
    run(Command::switchFocus);
    EXPECT_EQ(frame().area().activeChild(), first);

    run(Command::switchFocus);
    // Neither step uses the command, so the frame has to notice by itself that the second window
    // had the keyboard last, and must not return to the first.
    second->SetFocus(); // with the mouse
    frame().explorer().SetFocus();
    run(Command::switchFocus);
    EXPECT_EQ(frame().area().activeChild(), second) << "it had the keyboard last";

    // The braces turn both values into int, as the list needs one common type. Both keys lead from
    // the search box to the explorer.
    for (const int key : {int{WXK_TAB}, int{'\\'}}) {
        frame().focusSearchBox("idle");
        pressKey(key, wxMOD_CONTROL);
        EXPECT_TRUE(waitFor([&] { return frame().explorerHasFocus(); })) << key;
    }

    run(Command::closeAllWindows);
    EXPECT_THAT(frame().area().shownChildren(), testing::IsEmpty());
}

TEST_F(MainFrameTest, TheFocusNeverGoesToWhatIsNotSeen) {
    constexpr int here = Command::selectDesktop + 8, elsewhere = Command::selectDesktop + 9;
    run(elsewhere);
    openChild<NotesWindow>(frame().area(), "Elsewhere");
    run(Command::showUndoList);
    eChildFrame* undoList = frame().area().activeChild();
    // The undo list on the other desktop was the last window with the keyboard. After the change
    // of desktop the command must pass it over and pick the window that can be seen.
    run(Command::switchFocus);
    run(here);
    auto* seen = openChild<NotesWindow>(frame().area(), "Seen");
    frame().explorer().SetFocus();
    run(Command::switchFocus);
    EXPECT_EQ(frame().area().activeChild(), seen);

    frame().explorer().SetFocus();
    run(Command::showTreeView);
    EXPECT_TRUE(seen->text->HasFocus()) << "the explorer was hidden";
    // Both commands concern the explorer, and while it is hidden they must not draw the keyboard
    // away from the window.
    for (const int command : {Command::switchFocus, Command::collapseTree}) {
        run(command);
        EXPECT_TRUE(seen->text->HasFocus()) << command;
    }

    run(Command::showUndoList);
    // The same window is expected again, fetched from the other desktop, not a second undo list.
    EXPECT_EQ(frame().area().activeChild(), undoList);
    EXPECT_TRUE(undoList->IsShown());
}

TEST_F(MainFrameTest, AnExplorerThatHidesItselfComesBackAtTheLeftEdge) {
    appSettings().panelAutohide = true;
    openChild<NotesWindow>(frame().area(), "Notes");
    // The first switch brings the explorer out and the second leaves it, upon which it hides.
    run(Command::switchFocus);
    run(Command::switchFocus);
    ASSERT_FALSE(frame().explorer().IsShown());
    wxUIActionSimulator mouse;
    mouse.MouseMove(frame().ClientToScreen(wxPoint(1, 400)));
    mouse.MouseClick();
    EXPECT_TRUE(waitFor([&] { return frame().explorerHasFocus(); }));
    EXPECT_TRUE(frame().explorer().IsShown());
}

TEST_F(MainFrameTest, UndoAndRedoInAFieldChangeNoSettings) {
    eUndo& undo = mainMemoryMap().undo;
    undo.addOperation("Edit");
    undo.addOperation("Another");
    // Of two operations one is undone, so position 1 leaves room both ways: a key that got through
    // would move it to 0 or 2.
    ASSERT_TRUE(undo.undo());
    for (const int key : {'Z', 'Y'}) {
        frame().focusSearchBox();
        settle();
        pressKey(key, wxMOD_CONTROL);
        EXPECT_EQ(undo.position(), 1);
    }
    frame().explorer().SetFocus();
    // The change of focus has to arrive before the key, otherwise the search box would still get
    // it.
    settle();
    pressKey('Z', wxMOD_CONTROL);
    EXPECT_EQ(undo.position(), 0);
}

TEST_F(MainFrameTest, DefinitionsThatAreMissingChangeNothing) {
    const auto windows = frame().area().shownChildren();
    mainMemoryMap().setRawValueByName("engineDisplacement", 1781);
    // An empty result means that the definitions could not be loaded. Below, the value inside
    // tells whether anything was switched: true for a new version, false for the one already in
    // use.
    EXPECT_FALSE(frame().definitions().switchTo(3050));
    EXPECT_FALSE(frame().definitions().switchTo(3076));
    EXPECT_EQ(frame().area().shownChildren(), windows);
    EXPECT_EQ(mainMemoryMap().getRawValueByName("engineDisplacement"), 1781);

    EXPECT_TRUE(*frame().definitions().switchTo(3070));
    EXPECT_FALSE(*frame().definitions().switchTo(3070)) << "nothing to do";
    // A successful switch closes the windows, on all desktops.
    EXPECT_EQ(frame().area().children().size(), 0u);
    EXPECT_TRUE(mainMemoryMap().home.isSafe());
}

TEST_F(MainFrameTest, AClientThatCannotLoadItsDefinitionsEnds) {
    // The statement runs in a child process, so the user who confirms the message has to be
    // created inside it, and the client of this test lives on.
    EXPECT_EXIT(
        {
            TestUser user;
            user.answers(wxOK);
            frame().definitions().setFirmwareVersion(3076);
        },
        testing::ExitedWithCode(255), "");
    EXPECT_TRUE(wxFindFirstFile(file("Default/QuickSave/*.qorn3")).empty()) << "there was nothing to keep";
}

TEST_F(MainFrameTest, TheMarkerKeyCountsAlsoWhenItIsUpAgainByNow) {
    frame().focusExplorer();
    frameRecorder().add(std::vector<eLogFrame>(1));
    for (const int marker : {1, 2}) {
        // The key is down and up again before the next frame is recorded, and still each strike
        // has to raise the marker by one.
        strikeKey(frame(), 'M');
        frameRecorder().add(std::vector<eLogFrame>(1));
        EXPECT_EQ(frameStore().logMarker(), marker);
    }
}

TEST_F(MainFrameTest, TheMarkerKeyIsOnlyALetterWhereTextIsTyped) {
    // Binds the key, strikes it, and records one frame before reading, since the marker is looked
    // up in the recorded frames.
    const auto markerAfter = [&](int key) {
        shortcutTable().set("Set log marker", {.keyCode = key});
        strikeKey(frame(), key);
        frameRecorder().add(std::vector<eLogFrame>(1));
        return frameStore().logMarker();
    };
    frame().focusSearchBox();
    EXPECT_EQ(markerAfter('M'), 0);
    // Home is no letter, so it sets a marker even while the search box has the keyboard.
    EXPECT_EQ(markerAfter(WXK_HOME), 1);
}

TEST_F(MainFrameTest, APlainLetterCanSwitchTheDesktop) {
    shortcutTable().set("Next desktop", {.keyCode = 'N'});
    // In the search box the letter could be taken as text, so the keyboard goes to the explorer
    // first.
    frame().focusExplorer();
    strikeKey(frame(), 'N');
    EXPECT_EQ(frame().desktopBar().activeTab(), 1);
}
