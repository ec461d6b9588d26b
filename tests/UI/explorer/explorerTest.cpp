/*
 * Runs the whole client and works its explorer with simulated keys and menu picks: searching,
 * filtering, opening and closing windows, and following changes of the configuration. The helpers
 * find entries by their label and list the titles of the shown windows, which most tests compare.
 * Keys reach whatever has the focus, so the tests wait for the tree to have it before they type
 * there. Tree items are looked up again after a rebuild, because the old ids are gone by then.
 */
#include "Application/configTree/configTree.h"
#include "Application/configTree/windowSubject.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/shell/commandTable.h"
#include "Application/userLogic/userFunctions.h"
#include "Core/logs/frameRecorder.h"
#include "Foundation/settings/colourSchemes.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/desktops/tabbedView.h"
#include "UI/explorer/explorerSearchBox.h"
#include "UI/framework/typedEntry.h"
#include "support/windows/controls.h"
#include "support/windows/keyboard.h"
#include "support/windows/testClient.h"

#include <gmock/gmock.h>

namespace {

/// The explorer of the whole client, worked as the user does.
class ExplorerTest : public testing::Test, protected TestClient {
protected:
    ExplorerTest() { start(); }

    eMainTreeView& tree() { return frame().explorer(); }

    /// The entry below another one, or at the top.
    wxTreeItemId entry(const wxString& label, wxTreeItemId parent = {}) {
        // Looks at direct children only and returns the first with that label. An invalid id comes
        // back when there is none, which counts as false in the expectations.
        wxTreeItemIdValue cookie;
        if (!parent) parent = tree().GetRootItem();
        for (auto item = tree().GetFirstChild(parent, cookie); item;
             item = tree().GetNextChild(parent, cookie))
            if (tree().GetItemText(item) == label) return item;
        return {};
    }
    wxString selected() { return tree().GetItemText(tree().GetSelection()); }
    // The false keeps the count to the top level, without the entries inside the branches.
    int topEntries() { return static_cast<int>(tree().GetChildrenCount(tree().GetRootItem(), false)); }

    void search(const char* text) {
        frame().focusSearchBox();
        typeText(text);
        pressKey(WXK_RETURN);
    }
    /// Picks a line of the context menu of an entry.
    void pickFromMenu(const wxTreeItemId& item, int line) {
        tree().SelectItem(item);
        wxTreeEvent event(wxEVT_TREE_ITEM_MENU, &tree(), item);
        tree().CallAfter([line] {
            for (int i = 0; i <= line; ++i)
                wxUIActionSimulator().Char(WXK_DOWN);
            wxUIActionSimulator().Char(WXK_RETURN);
        });
        tree().ProcessWindowEvent(event);
        settle();
    }

    std::vector<wxString> titles() {
        std::vector<wxString> titles;
        for (const eChildFrame* child : frame().area().shownChildren())
            titles.push_back(child->GetTitle());
        return titles;
    }
    WindowSubject page(const wxString& item, const wxString& window) {
        return {.kind = eChildKind::variables, .node = configTree().findParamBlock(item, window)};
    }
};

using testing::ElementsAre;
using testing::IsEmpty;

} // namespace

TEST_F(ExplorerTest, ASearchedSettingIsOpenAfterAFewKeys) {
    search("lambda sensor parameters");
    EXPECT_THAT(titles(), ElementsAre("Lambda sensor - Lambda sensor parameters"));
    EXPECT_FALSE(frame().explorerHasFocus()) << "the page has the keyboard";
    // A search without a match leaves the page that is already open alone, hence still one title.
    search("flux capacitor");
    EXPECT_TRUE(entry("Nothing found"));
    EXPECT_EQ(titles().size(), 1);

    tree().SetFocus();
    ASSERT_TRUE(waitFor([&] { return tree().HasFocus(); }));
    pressKey(WXK_ESCAPE);
    ASSERT_TRUE(waitFor([&] { return !tree().HasFocus(); }));
    typeText("x"); // in the search box again, in place of the old text
    // The tree is filtered while the text is typed, without Return; no match for "x" keeps the
    // Ignition branch. Deleting the letter empties the box and brings the branches back.
    EXPECT_TRUE(waitFor([&] { return !entry("Ignition"); }));
    pressKey(WXK_BACK);
    EXPECT_TRUE(entry("Ignition"));
}

TEST_F(ExplorerTest, ASearchedPageTakesTheNextNumberAlsoWhenItIsOpen) {
    // The first round opens the page and the second finds it open. Both must put the keyboard on
    // the number, or the typed limit would go elsewhere.
    for (const char* limit : {"6100", "6200"}) {
        search("rev limiter 1");
        typeText(limit);
        pressKey(WXK_RETURN);
        EXPECT_EQ(std::to_string(mainMemoryMap().getVariable("rpmLimit")->getRawValue()), limit);
        forgetTypedEntries(frame().area()); // other values have come
        // Left without Return on purpose: the next search meets a half-typed 7000, and the second
        // round must still end at exactly 6200.
        typeText("7000");
    }
}

TEST_F(ExplorerTest, WhatIsTypedInTheTreeIsSearched) {
    tree().SetFocus();
    ASSERT_TRUE(waitFor([&] { return tree().HasFocus(); }));
    // Typed with the tree focused, not the search box: the letters and the blanks have to arrive
    // there as one text, and Return then opens the match.
    typeText("ve table 2");
    EXPECT_THAT(titles(), IsEmpty()) << "the blank opens nothing";
    pressKey(WXK_RETURN);
    EXPECT_THAT(titles(), ElementsAre(testing::HasSubstr("VE table 2")));
}

TEST_F(ExplorerTest, EveryLetterBeginsASearch) {
    const auto searched = [&] { return findAll<ExplorerSearchBox>(frame()).at(0)->GetValue(); };
    frameRecorder().add(std::vector<eLogFrame>(1)); // the marker's key marks a drive, and then begins a word
    for (const char* word : {"hall", "map"}) {
        // The focus goes back to the tree before the second word, so "map" has to replace "hall"
        // and not be added to it.
        tree().SetFocus();
        ASSERT_TRUE(waitFor([&] { return tree().HasFocus(); }));
        typeText(word);
        EXPECT_EQ(searched(), word);
    }
    // These letters are sent as events made by hand, which does not depend on the keyboard layout.
    // Each is expected to stand alone in the box, so a letter that comes to the tree starts
    // afresh.
    for (const wxUniChar letter : wxString(L"Öк")) {
        wxKeyEvent typed(wxEVT_CHAR);
        typed.m_uniChar = letter.GetValue();
        tree().ProcessWindowEvent(typed);
        EXPECT_EQ(searched(), wxString(letter));
    }
}

TEST_F(ExplorerTest, TheBestMatchIsScrolledIntoView) {
    // The words match across levels: "gauges" is the branch and "vehicle speed" the entry in it.
    tree().filterByText("gauges vehicle speed");
    settle();
    ASSERT_EQ(selected(), "Vehicle speed");
    EXPECT_TRUE(tree().IsVisible(tree().GetSelection()));
}

TEST_F(ExplorerTest, BranchesThatTheUserOpenedStayOpen) {
    tree().Expand(entry("Idle"));
    search("boost target");
    // An empty filter ends the search, and the tree returns to the branches that were open before
    // it.
    tree().filterByText("");
    EXPECT_TRUE(tree().IsExpanded(entry("Idle")));
    EXPECT_FALSE(tree().IsExpanded(entry("Boost"))) << "only the search had opened it";
    // build() makes the items anew, so the open state has to be carried over from the old tree.
    // Collapsing counts as the user's wish as well and must survive the next build.
    tree().build();
    EXPECT_TRUE(tree().IsExpanded(entry("Idle")));
    tree().collapseAll();
    tree().build();
    EXPECT_FALSE(tree().IsExpanded(entry("Idle")));
}

TEST_F(ExplorerTest, AskedForAgainAWindowComesToTheFrontOrGoes) {
    const WindowSubject fan = page("Outputs", "Coolant fan"), pump = page("Outputs", "Fuel pump");
    windowOpener().open(fan);
    windowOpener().open(pump);
    // The fan's page is open but behind the pump's, so asking again brings it forward. The next
    // request finds it in front and hides it.
    windowOpener().open(fan);
    EXPECT_EQ(frame().area().activeChild(), windowOpener().find(fan));
    EXPECT_EQ(titles().size(), 2u);
    windowOpener().open(fan);
    EXPECT_THAT(titles(), ElementsAre("Outputs - Fuel pump"));
    // children() also counts hidden windows, unlike titles(). An unchanged count shows that the
    // hidden page was shown again instead of a second one being made.
    const std::size_t windows = frame().area().children().size();
    windowOpener().open(fan);
    EXPECT_EQ(frame().area().children().size(), windows) << "the same window comes back";
    EXPECT_EQ(titles().size(), 2u);
}

TEST_F(ExplorerTest, AllWindowsOfABranchOpenAndGo) {
    // Line numbers in the branch's context menu, counted from 0 as pickFromMenu() expects.
    constexpr int openAll = 2, closeAll = 3;
    const wxTreeItemId triggers = entry("Triggers", entry("Ignition"));
    ASSERT_TRUE(triggers);
    frame().desktopBar().setLocked(0, true);
    {
        // The block ends this user before the next one takes over the answers.
        TestUser user;
        user.answers(wxNO);
        pickFromMenu(triggers, openAll);
        EXPECT_THAT(titles(), IsEmpty());
    }
    TestUser user;
    // One answer serves both picks: opening the branch asks, closing it does not.
    user.answers(wxYES);
    pickFromMenu(triggers, openAll);
    EXPECT_THAT(titles(), ElementsAre("Triggers - Primary trigger", "Triggers - Secondary trigger",
                                      "Triggers - CAM #2", "Triggers - Ignition lock"));
    pickFromMenu(triggers, closeAll);
    EXPECT_THAT(titles(), IsEmpty());
}

TEST_F(ExplorerTest, AutotuneSaysWhyItDoesNotOpen) {
    TestUser user;
    user.answers(wxOK);
    search("log autotune");
    // No page opens to take the keyboard, so after the message it is expected back in the tree.
    ASSERT_TRUE(waitFor([&] { return tree().HasFocus(); }));
    EXPECT_THAT(user.messages(), ElementsAre(testing::HasSubstr("Record or open one first")));
    EXPECT_THAT(titles(), IsEmpty());
}

TEST_F(ExplorerTest, FollowsWhatTheClientKnows) {
    const int all = topEntries();
    tree().showConfiguration(false);
    // Without a configuration just the log and the gauges remain, as they do not depend on one.
    EXPECT_EQ(topEntries(), 2);
    EXPECT_TRUE(entry("Log") && entry("Gauges"));
    tree().showConfiguration(true);
    EXPECT_EQ(topEntries(), all);

    // Functions are numbered from 0 in the map and from 1 in the tree: index 2 shows as "Fn 3".
    EXPECT_TRUE(editMap(mainMemoryMap(), "Name a function",
                        [](EcuSender&) { eUserFunctions(mainMemoryMap()).setFunctionName(2, "FAN"); }));
    settle();
    EXPECT_TRUE(entry("Fn 3 (FAN)", entry("Functions")));

    appSettings().applyColourScheme(plainColourScheme);
    frame().settingsChanged();
    EXPECT_EQ(tree().GetForegroundColour(), *wxGREEN);
}
