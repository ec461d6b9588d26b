/*
 * Tests the help side panel, the separate help windows and the help book inside a complete running
 * client. The fixture starts the client, opens the panel and waits until the explorer has put its
 * first page there. The tests then use commands, tools, links, the language list and real keys or
 * mouse moves, and compare the viewer's topic and the page's plain text. Much of this reaches the
 * page late, through timers, idle time or the window system, hence the many calls of waitFor and
 * settle.
 */
#include "Application/configTree/configTree.h"
#include "Application/configTree/windowSubject.h"
#include "Application/help/helpDatabase.h"
#include "Application/shell/commandTable.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/framework/webBrowser.h"
#include "UI/help/generalHelpWindow.h"
#include "UI/help/helpBookWindow.h"
#include "UI/help/helpPage.h"
#include "UI/help/helpSidePanel.h"
#include "UI/help/helpTree.h"
#include "UI/help/helpViewer.h"
#include "UI/help/showHelp.h"
#include "support/windows/controls.h"
#include "support/windows/keyboard.h"
#include "support/windows/testClient.h"

#include <gmock/gmock.h>
#include <gtk/gtk.h>
#include <wx/html/helpwnd.h>
#include <wx/listbox.h>
#include <wx/textctrl.h>

namespace {

/// As the desktop does when the user clicks its button.
void closeByTitleBar(wxTopLevelWindow& window) {
    GdkEvent* const event = gdk_event_new(GDK_DELETE);
    // gdk_event_free releases the event's window, so the event needs a reference of its own.
    // Without it the window would lose one that it still counts on.
    event->any.window = GDK_WINDOW(g_object_ref(gtk_widget_get_window(window.GetHandle())));
    gtk_main_do_event(event);
    gdk_event_free(event);
}

class HelpWindowsTest : public testing::Test, protected TestClient {
protected:
    HelpWindowsTest() {
        start();
        panel().setOpen(true);
        // The explorer's first page comes a moment after the start, and would replace a test's own.
        EXPECT_TRUE(waitFor([&] { return viewer().topic().itemId == "Fueling"; }));
    }

    eHelpSidePanel& panel() { return frame().helpPanel(); }
    eHelpViewer& viewer() { return panel().viewer(); }
    bool shows(const wxString& text) { return viewer().page().ToText().Contains(text); }

    static void chooseLanguage(eHelpViewer& viewer, int language) {
        wxChoice& choice = *findAll<wxChoice>(viewer).at(0);
        // SetSelection sends no event in wx, so the viewer would not learn of the new language
        // without the next line.
        choice.SetSelection(language);
        choice.SendSelectionChangedEvent(wxEVT_CHOICE);
    }
};

TEST_F(HelpWindowsTest, ThePanelFollowsTheExplorerAndTheLanguage) {
    frame().explorer().filterByText("Injector trims");
    ASSERT_TRUE(waitFor([&] { return viewer().topic().itemId == "Injectors/Injectortrims"; }));
    EXPECT_TRUE(shows("Cylinder 8 trim"));

    chooseLanguage(viewer(), 6);
    EXPECT_TRUE(shows(helpDatabase().files().footerText()) && shows(L"英語"));
    EXPECT_TRUE(fileContent(file("config.xml")).Contains("helpLanguage"));

    appSettings().setValue(Option::helpLanguage, 0); // as the preferences do
    // setValue comes with no user input, so the idle event in which the viewer can notice the new
    // language has to be asked for.
    wxWakeUpIdle();
    EXPECT_TRUE(waitFor([&] { return !shows(L"英語"); }));
}

TEST_F(HelpWindowsTest, AnExplorerThatIsBuiltAnewLeavesPageAndHistoryAlone) {
    frame().showHelpOfSelection();
    settle();
    EXPECT_FALSE(findTool(viewer(), "Move to previous page").IsEnabled()) << "the same page again is no step";

    showHelp(ToolHelp::scope);
    frame().explorer().build(); // as for every ECU that is plugged in
    // That a page does not change can only be seen by letting time pass. waitFor keeps events
    // running for these 100 ms, so a late page of the explorer would still arrive and fail the
    // test.
    wxTimer longerThanTheExplorerWaits;
    bool waited = false;
    longerThanTheExplorerWaits.Bind(wxEVT_TIMER, [&](wxTimerEvent&) { waited = true; });
    longerThanTheExplorerWaits.StartOnce(100);
    ASSERT_TRUE(waitFor([&] { return waited; }));
    EXPECT_EQ(viewer().topic().itemId, "log_Scope");
}

TEST_F(HelpWindowsTest, JapaneseLinesEndWithinThePanel) {
    // The text has no spaces, so lines must also break between characters. Otherwise the laid-out
    // content would be wider than the window.
    viewer().showMarkup(
        L"これは翻訳です。相違がある場合は英語の原文が優先されます。燃料の噴射量を決める設定です。");
    const wxHtmlWindow& page = viewer().page();
    EXPECT_LE(page.GetInternalRepresentation()->GetWidth(), page.GetSize().x);
}

TEST_F(HelpWindowsTest, EveryHelpToolOpensThePanelAtItsItem) {
    const WindowSubject windows[] = {
        {.kind = eChildKind::variables, .node = configTree().findParamBlock("Fueling", "Fueling general")},
        {.kind = eChildKind::table, .node = configTree().findParamBlock("Fueling", "VE table 2")}};
    for (const WindowSubject& subject : windows) {
        // Closed anew for each window, so that the tool itself has to open the panel.
        panel().setOpen(false);
        useTool(*windowOpener().findOrCreate(subject), "Help");
        EXPECT_TRUE(viewer().IsShownOnScreen());
        EXPECT_EQ(viewer().topic(), helpTopicOf(*subject.node));
    }
    // The loop relies on autotune being the last value and on values without gaps. A tool added
    // behind it would go untested.
    for (int tool = 0; tool <= static_cast<int>(ToolHelp::autotune); ++tool) {
        // The topic before is kept so that a call that does nothing fails, even if an earlier tool
        // left a valid page.
        const HelpTopic before = viewer().topic();
        showHelp(static_cast<ToolHelp>(tool));
        EXPECT_TRUE(viewer().topic() != before && helpDatabase().files().findItem(viewer().topic())) << tool;
    }
}

TEST_F(HelpWindowsTest, EveryCommandHasItsPage) {
    for (const CommandRow& row : commandTable())
        EXPECT_TRUE(helpDatabase().files().findItem(helpTopicOf(row.id))) << row.id;
}

TEST_F(HelpWindowsTest, TheHistoryHoldsNineteenPages) {
    // The full stop keeps page 2 apart from page 20 in the text search. With 19 places, page 20
    // pushes out page 1 and what came before it, so 18 steps back from 20 end at 2.
    for (int page = 1; page <= 20; ++page)
        viewer().showMarkup(wxString::Format("page %d.", page));
    for (int step = 0; step < 18; ++step)
        useTool(viewer(), "Move to previous page");
    EXPECT_TRUE(shows("page 2."));
    EXPECT_FALSE(findTool(viewer(), "Move to previous page").IsEnabled());
    useTool(viewer(), "Move to next page");
    EXPECT_TRUE(shows("page 3."));
}

TEST_F(HelpWindowsTest, OnlyWebLinksGoToTheBrowserAndOnlyOwnPicturesLoad) {
    std::vector<wxString> opened;
    // The recorder stands in for the real browser and holds a reference to opened, so the old
    // function is put back before the test ends.
    const auto browser =
        std::exchange(webBrowser(), [&](const wxString& address) { return opened.push_back(address), true; });
    // Only the https address reaches the recorder. The last link comes at the end because its
    // topic is checked afterwards; it is found although it writes fueling in small letters.
    for (const char* target : {"file:///etc/passwd", "HTTP://a.org", "help://NoItem", "https://a.org/b",
                               "help://fueling/VE/VEtable1"})
        viewer().page().OnLinkClicked(wxHtmlLinkInfo(target));
    webBrowser() = browser;
    EXPECT_THAT(opened, testing::ElementsAre("https://a.org/b"));
    EXPECT_EQ(viewer().topic(), (HelpTopic{"\\Fueling.xml", "VE/VEtable1"}));

    const auto loads = [&](const wxString& source) {
        wxString redirect;
        return viewer().page().OnOpeningURL(wxHTML_URL_IMAGE, source, &redirect) != wxHTML_BLOCK;
    };
    EXPECT_TRUE(loads("a.png"));
    EXPECT_FALSE(loads("../a.png") || loads("/tmp/a.png") || loads("http://a.org/a.png"));
}

TEST_F(HelpWindowsTest, TheSashAndTheButtonSizeThePanel) {
    const auto dragTo = [&](int x) {
        wxUIActionSimulator mouse;
        const wxPoint corner = frame().ClientToScreen(panel().GetPosition()), sash = corner + wxPoint(3, 200);
        // The real pointer works in screen coordinates, so the panel must first stand on the
        // screen where the layout has put it.
        ASSERT_TRUE(waitFor([&] { return panel().ClientToScreen(wxPoint()) == corner; }));
        mouse.MouseMove(sash);
        settle();
        mouse.MouseDown();
        // The mouse capture shows that the press has arrived at the sash; a move before that would
        // not drag it.
        ASSERT_TRUE(waitFor([] { return wxWindow::GetCapture(); }));
        mouse.MouseMove(x, sash.y);
        settle();
        mouse.MouseUp();
        ASSERT_TRUE(waitFor([] { return !wxWindow::GetCapture(); }));
    };
    dragTo(0);
    EXPECT_TRUE(waitFor([&] { return frame().area().GetSize().x < minMdiWidth + 5; }));
    dragTo(wxGetDisplaySize().x - 1);
    EXPECT_TRUE(waitFor([&] { return panel().GetSize().x == 31; })) << panel().GetSize().x;

    run(Command::showHelpPanel);
    EXPECT_EQ(panel().GetSize(), wxSize(30, frame().area().GetPosition().y));
    // GetRight is the last pixel inside the rectangle, so one more gives the full client width:
    // the area has taken the room of the panel.
    EXPECT_EQ(frame().area().GetRect().GetRight() + 1, frame().GetClientSize().x);
}

TEST_F(HelpWindowsTest, ShowPinoutHasOneWindowInAnyLanguage) {
    run(Command::generalHelp);
    eCustomHelpWindow& window = *findAll<eCustomHelpWindow>(frame()).at(0);
    EXPECT_EQ(window.viewer().topic(), generalHelpTopic("introduction"));
    EXPECT_EQ(window.GetClientSize(), wxSize(800, 600));

    chooseLanguage(window.viewer(), 4);
    run(Command::showPinout);
    EXPECT_THAT(findAll<eCustomHelpWindow>(frame()), testing::ElementsAre(&window));
    EXPECT_EQ(window.tree().selectedTopic(), generalHelpTopic("pinout"));
    EXPECT_TRUE(window.viewer().page().ToText().Contains("Kanal"));
}

TEST_F(HelpWindowsTest, F1ShowsThePageOfWhatHasTheKeyboard) {
    windowOpener().open(
        {.kind = eChildKind::variables, .node = configTree().findParamBlock("Fueling", "Fueling general")});
    settle();
    pressKey(WXK_F1);
    EXPECT_TRUE(waitFor([&] { return viewer().topic().itemId == "General"; })) << viewer().topic().itemId;

    frame().explorer().filterByText("idle target");
    frame().focusExplorer();
    ASSERT_TRUE(waitFor([&] { return frame().explorer().HasFocus(); }));
    pressKey(WXK_F1);
    EXPECT_TRUE(waitFor([&] { return viewer().topic().itemId == "Target/Idletarget"; }))
        << viewer().topic().itemId;

    TestUser user;
    // This runs inside openSelected below, while the wizard is modal. Help has to open as a child
    // of the wizard, where it can still be used.
    user.works([](wxDialog& wizard) {
        pressKey(WXK_F1);
        EXPECT_TRUE(waitFor([&] { return !findAll<eCustomHelpWindow>(wizard).empty(); }));
        auto* const help = findAll<eCustomHelpWindow>(wizard).at(0);
        EXPECT_EQ(help->viewer().topic().itemId, "Injectors/Injectorswizard");
        useTool(*help, "Search");
        auto& book = *findAll<HelpBookWindow>(*help).at(0);
        auto& words = dynamic_cast<wxTextCtrl&>(*book.FindWindow(wxID_HTML_SEARCHTEXT));
        auto& found = dynamic_cast<wxListBox&>(*book.FindWindow(wxID_HTML_SEARCHLIST));
        words.SetValue("engine");
        press(book, wxID_HTML_SEARCHBUTTON);
        EXPECT_GT(found.GetCount(), 0u);
        // The list is emptied so that new entries can only come from Return in the text field, not
        // from the button.
        found.Clear();
        words.SetFocus();
        pressKey(WXK_RETURN);
        EXPECT_TRUE(waitFor([&] { return found.GetCount() > 0; }));
        EXPECT_TRUE(words.HasFocus());
        // The innermost window goes first; then keyboard and grab must be back at the wizard.
        closeByTitleBar(book);
        EXPECT_TRUE(waitFor([&] { return findAll<HelpBookWindow>(wizard).empty(); }));
        closeByTitleBar(*help);
        EXPECT_TRUE(waitFor([&] { return findAll<eCustomHelpWindow>(wizard).empty(); }));
        EXPECT_TRUE(wizard.IsDescendant(wxWindow::FindFocus())) << "the next key is meant for it";
        EXPECT_TRUE(gtk_widget_has_grab(wizard.GetHandle())) << "and no click for those behind it";
        press(wizard, wxID_CANCEL);
    });
    frame().explorer().filterByText("injectors wizard");
    frame().explorer().openSelected();
    EXPECT_THAT(findAll<eCustomHelpWindow>(frame()), testing::IsEmpty());
}

TEST_F(HelpWindowsTest, TheBookKnowsTheConnectorsInTheHelpLanguage) {
    appSettings().setValue(Option::helpLanguage, 6);
    showChmHelp(frame(), "Pinout");
    const wxString page = findAll<HelpBookWindow>(frame()).at(0)->book().GetHtmlWindow()->ToText();
    EXPECT_TRUE(page.Contains("B32") && page.Contains(L"英語")) << page.utf8_string();
}

TEST_F(HelpWindowsTest, LinksOfTheGuideOpenWhatTheySpeakOf) {
    run(Command::generalHelp);
    eCustomHelpWindow& window = *findAll<eCustomHelpWindow>(frame()).at(0);
    window.selectTopic("startingAnEngine");
    const eParamBlock* const general = configTree().findParamBlock("Fueling", "Fueling general");
    window.viewer().page().onLink("help://Fueling/General");
    const eChildFrame* const page = windowOpener().find({.kind = eChildKind::variables, .node = general});
    ASSERT_TRUE(page);
    EXPECT_TRUE(waitFor([&] { return !window.GetScreenRect().Intersects(page->GetScreenRect()); }));
    EXPECT_EQ(window.viewer().topic(), generalHelpTopic("startingAnEngine"));
    TestUser user;
    // Queued before the link is followed, as the wizard blocks onLink until it is closed.
    user.works([&](wxDialog& wizard) {
        EXPECT_EQ(wizard.GetParent(), &window) << "which would cover it";
        press(wizard, wxID_CANCEL);
    });
    window.viewer().page().onLink("help://Fueling/Injectors/Injectorswizard");

    window.viewer().page().onLink("help://Sensorsandinputs/Sensorsandinputs"); // a branch has no window
    EXPECT_EQ(window.viewer().topic().itemId, "Sensorsandinputs");
}

} // namespace
