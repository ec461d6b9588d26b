/*
 * Types, clicks and drags in a property page of a child window and compares the vector of numbers
 * behind its rows. The sheet holds that vector by reference: a test changes it directly and calls
 * rebuild to play a change from outside, while keys and mouse change it through the rows.
 * Selecting a row puts the keyboard there, and what is typed stays in the editor until a key such
 * as Return, Tab or Down stores it. Painting, focus and some clicks take effect later, so the
 * tests settle or wait before they look.
 */
#include "Foundation/texts/textNames.h"
#include "UI/desktops/testDesktops.h"
#include "UI/framework/noticeLine.h"
#include "UI/properties/propertyGrid.h"
#include "UI/properties/samplePages.h"
#include "UI/undo/undoGuard.h"
#include "support/windows/controls.h"
#include "support/windows/keyboard.h"
#include "support/windows/screenPicture.h"

#include <wx/menu.h>

namespace {

// The grid has to be the first child of the page; the cast to a reference throws if it is not.
PropertyGrid& gridOf(PropertyPage& page) {
    return dynamic_cast<PropertyGrid&>(*page.GetChildren().front());
}

/// What a row shows to the right of its label.
wxString shown(PropertyPage& page, std::size_t row) {
    // Row 0 is the category, so Parameter 3 is row 4.
    return gridOf(page).property(row)->GetValueAsString();
}

} // namespace

/// A page of 150 parameters in a child window.
class ParameterSheetTest : public DesktopsTest {
protected:
    ParameterSheetTest() {
        // Gives 0, 1, 3, 4.5, 0, 1, 9, 10.5 and so on: the first two of every four belong to a
        // switch and a list, the other two to number rows.
        for (std::size_t i = 0; i < values.size(); ++i)
            values[i] = i % 4 < 2 ? i % 2 : i * 1.5;
        sheet = openChild<ParameterSheet>(*area, values);
        sheet->page->SetFocus();
        settle();
    }
    void select(const wxString& row) {
        sheet->page->selectRow(row);
        settle();
    }

    // The rows keep references to these elements. Shrinking does not move the ones that stay, but
    // rebuild must follow before a removed row is used.
    std::vector<double> values = std::vector<double>(150);
    ParameterSheet* sheet;
};

TEST_F(ParameterSheetTest, ATypedValueOutlivesTheRefreshesOfOthers) {
    select("Parameter 2");
    typeText("12");
    // The value under the editor changes as well, and the 12 being typed must win over the 7. The
    // 3 typed after the refresh is added to it, which makes 123.
    values[2] = 7;
    values[3] = 8;
    sheet->rebuild();
    settle();
    EXPECT_EQ(shown(*sheet->page, 4), "8.00");
    typeText("3");
    pressKey(WXK_RETURN);
    EXPECT_EQ(values[2], 123);

    // Also when the page gets other rows meanwhile, and it stays where it was scrolled to.
    gridOf(*sheet->page).Scroll(0, 1);
    typeText("45");
    values.resize(120);
    sheet->rebuild();
    settle();
    EXPECT_EQ(gridOf(*sheet->page).GetViewStart().y, 1);
    typeText("6");
    pressKey(WXK_RETURN);
    EXPECT_EQ(values[2], 456);
}

TEST_F(ParameterSheetTest, OnlyChangedRowsArePainted) {
    PropertyGrid& grid = gridOf(*sheet->page);
    grid.ClearSelection(); // its editor is a window of its own
    int paintedHeight = 0;
    grid.Bind(wxEVT_PAINT, [&](wxPaintEvent& event) {
        paintedHeight += grid.GetUpdateRegion().GetBox().height;
        event.Skip();
    });
    const auto paints = [&] { return waitFor([&] { return paintedHeight > 0; }, 200); };
    // Lets the paints still on their way run out, until 200 ms pass without one; otherwise they
    // would be counted as paints of the rebuild.
    while (paints())
        paintedHeight = 0;
    const std::vector<std::string> before = screenLines(*sheet);

    sheet->rebuild();
    EXPECT_FALSE(paints());
    values[6] = 1;
    sheet->rebuild();
    EXPECT_TRUE(waitFor([&] { return paintedHeight > 0; }));
    // One row changed, so the painted height may be one row and 2 pixels at most.
    EXPECT_LE(paintedHeight, grid.GetRowHeight() + 2);

    // And nothing else on the screen has suffered.
    const std::vector<std::string> after = screenLines(*sheet);
    int changedLines = 0;
    for (std::size_t line = 0; line < before.size(); ++line)
        changedLines += before[line] != after[line];
    EXPECT_GT(changedLines, 0);
    EXPECT_LT(changedLines, grid.GetRowHeight());
}

TEST_F(ParameterSheetTest, KeysMoveEditAndTakeBack) {
    select("Parameter 0");
    pressKey(WXK_SPACE);
    EXPECT_EQ(values[0], 1);
    pressKey(WXK_DOWN);
    pressKey(WXK_DOWN);
    EXPECT_EQ(sheet->page->selectedRow(), "Parameter 2");
    typeText("9");
    pressKey(WXK_ESCAPE);
    EXPECT_EQ(values[2], 3);

    // Down stores and moves on: 9.95 goes to Parameter 2, 25 to Parameter 3, and the selection
    // ends on Parameter 4.
    for (const char* number : {"9.95", "25"}) {
        typeText(number);
        pressKey(WXK_DOWN);
    }
    EXPECT_EQ(values[2], 9.95);
    EXPECT_EQ(values[3], 25);
    EXPECT_EQ(sheet->page->selectedRow(), "Parameter 4");
}

TEST_F(ParameterSheetTest, AWordMeantForAnotherWindowChangesNothing) {
    const std::vector<double> before = values;
    for (const char* row : {"Parameter 0", "Parameter 2"}) { // a switch and a number
        select(row);
        // The space alone would toggle the switch and the 2 alone would be a fitting number, but
        // as parts of a word neither may count.
        typeText("fuel 2");
        pressKey(WXK_TAB);
        EXPECT_EQ(values, before) << row;
    }
}

TEST_F(ParameterSheetTest, BehindTheLastRowANumberGoesNowhere) {
    values.resize(4);
    sheet->rebuild();
    select("Parameter 3");
    // Each of the three keys stores the 5 and leaves the last row for nowhere. The 6 then finds no
    // row and brings up the notice, and Up leads back for the next round.
    for (const int key : {WXK_DOWN, WXK_DOWN, WXK_TAB}) {
        typeText("5");
        pressKey(key);
        EXPECT_EQ(values, (std::vector<double>{0, 1, 3, 5}));
        typeText("6");
        EXPECT_EQ(sheet->page->selectedRow(), "");
        EXPECT_EQ(findAll<NoticeLine>(*sheet->page).at(0)->text(), localizedText(Text::nothingIsSelected));
        pressKey(WXK_UP);
        EXPECT_EQ(sheet->page->selectedRow(), "Parameter 3");
    }
}

TEST_F(ParameterSheetTest, AQuestionAboutAValueGivesTheKeyboardBack) {
    auto* elsewhere = new wxTextCtrl(sheet, wxID_ANY);
    select("Parameter 2");
    typeText("12");
    // Stands for a question that takes the focus while the value is being stored. The 13 shows
    // that Tab still leads to the next row with the keyboard in it.
    gridOf(*sheet->page).Bind(wxEVT_PG_CHANGED, [&](wxPropertyGridEvent& event) {
        event.Skip();
        elsewhere->SetFocus();
    });
    pressKey(WXK_TAB);
    typeText("13");
    pressKey(WXK_TAB);
    EXPECT_EQ(values[2], 12);
    EXPECT_EQ(values[3], 13);
}

TEST_F(ParameterSheetTest, ReturnLeavesASwitchAsItIs) {
    select("Parameter 4");
    pressKey(WXK_RETURN);
    EXPECT_EQ(values[4], 0);
    pressKey(WXK_SPACE);
    EXPECT_EQ(values[4], 1);
}

TEST_F(ParameterSheetTest, APageThatGoesIsNotToldOfWhatWasTyped) {
    select("Parameter 2");
    typeText("12");
    PropertyGrid& grid = gridOf(*sheet->page);
    // Without text waiting in the editor the page would have nothing to report, and the test would
    // prove nothing.
    ASSERT_TRUE(waitFor([&] { return grid.typedText() == "12"; }));
    grid.Bind(wxEVT_PG_CHANGED, [](wxPropertyGridEvent&) { ADD_FAILURE() << "its rows are gone by now"; });
    delete sheet; // as after Cancel in a dialog
}

TEST_F(ParameterSheetTest, AnOpenListIsNotDisturbed) {
    select("Parameter 1");
    pressKey(WXK_RETURN);
    ASSERT_TRUE(gridOf(*sheet->page).isDroppedDown());
    // Both rebuilds come while the list is open. It must stay open and keep its highlight, so that
    // Down goes from 1 to 2 and Return stores 2.
    values.resize(20);
    sheet->rebuild();
    pressKey(WXK_DOWN);
    sheet->rebuild();
    pressKey(WXK_RETURN);
    EXPECT_EQ(values[1], 2);
    // The 20 rows left and the category make 21; the shorter page has taken effect once the list
    // is closed.
    EXPECT_EQ(sheet->page->GetBestSize().y, 21 * gridOf(*sheet->page).GetRowHeight());
}

TEST_F(ParameterSheetTest, TheFirstClickOpensAList) {
    PropertyGrid& grid = gridOf(*sheet->page);
    const wxRect row = grid.GetPropertyRect(grid.property(2), grid.property(2));
    clickAt(grid, {row.GetRight() - 40, row.y + row.height / 2});
    EXPECT_EQ(sheet->page->selectedRow(), "Parameter 1");
    EXPECT_TRUE(waitFor([&] { return grid.isDroppedDown(); }));
    pressKey(WXK_ESCAPE);
}

TEST_F(ParameterSheetTest, MenusGetTheirKeysBehindAChoiceByMouse) {
    auto* menu = new wxMenu;
    menu->Append(wxID_SAVE, "Store\tF2");
    auto* menuBar = new wxMenuBar;
    menuBar->Append(menu, "File");
    frame->SetMenuBar(menuBar);
    int stored = 0;
    frame->Bind(wxEVT_MENU, [&](wxCommandEvent&) { ++stored; });

    PropertyGrid& grid = gridOf(*sheet->page);
    const wxRect row = grid.GetPropertyRect(grid.property(2), grid.property(2));
    select("Parameter 1");
    // The second round starts from the value picked in the first, and F2 must reach the menu once
    // in each.
    for (int time = 1; time <= 2; ++time) {
        clickAt(*explorer, {20, 10});
        clickAt(*sheet, {60, 10});
        ASSERT_TRUE(waitFor([&] { return sheet->IsDescendant(wxWindow::FindFocus()); }));
        pressKey(WXK_DOWN, wxMOD_ALT);
        ASSERT_TRUE(waitFor([&] { return grid.isDroppedDown(); }));
        const double before = values[1];
        ASSERT_TRUE(waitFor([&] { // it takes no click in its first moment
            // The place of the click depends on the present value, because picking the same entry
            // again would change nothing and the wait would fail.
            clickAt(grid, {row.GetRight() - 60, row.GetBottom() + (before == 0 ? 30 : 10)});
            return values[1] != before;
        }));
        pressKey(WXK_F2);
        EXPECT_EQ(stored, time);
    }
}

TEST_F(ParameterSheetTest, KeysInAListOnlyMoveItsHighlight) {
    PropertyGrid& grid = gridOf(*sheet->page);
    select("Parameter 1");
    typeText("u");
    EXPECT_TRUE(grid.isDroppedDown());
    pressKey(WXK_ESCAPE);
    grid.edit(std::nullopt);
    for (const int key : {WXK_RIGHT, WXK_END, WXK_LEFT})
        pressKey(key);
    EXPECT_EQ(values[1], 1);

    // Each "a" moves the highlight to the next entry with that letter, from input 1 over 2 and 3
    // to 4. The value follows with Return.
    typeText("aaa");
    EXPECT_EQ(values[1], 1);
    pressKey(WXK_RETURN);
    EXPECT_EQ(values[1], 4);

    pressKey(WXK_DOWN, wxMOD_ALT);
    EXPECT_TRUE(grid.isDroppedDown());
    typeText("analog input 12");
    pressKey(WXK_TAB);
    EXPECT_EQ(values[1], 12);
    EXPECT_EQ(sheet->page->selectedRow(), "Parameter 2");

    select("Parameter 1");
    typeText("analog input 1"); // or 10 …
    // Inputs 10 to 19 begin with these words too, so Down leaves the list open. With the 3 just
    // one entry fits, and Down stores it and moves on.
    pressKey(WXK_DOWN);
    EXPECT_TRUE(grid.isDroppedDown());
    typeText("3");
    pressKey(WXK_DOWN);
    EXPECT_EQ(values[1], 13);
    EXPECT_EQ(sheet->page->selectedRow(), "Parameter 2");
}

TEST_F(ParameterSheetTest, TheArrowsAreClickedOrDragged) {
    select("Parameter 2");
    const wxWindow& arrows = *gridOf(*sheet->page).GetEditorControlSecondary();
    const int middle = arrows.GetClientSize().x - 8; // behind the unit
    moveMouseTo(arrows, {middle, 4});
    wxUIActionSimulator().MouseDown();
    // A drag of 60 pixels down takes the value from 3 to 1, that is 20 steps of 0.1 or 3 pixels
    // for a step.
    wxUIActionSimulator().MouseMove(arrows.ClientToScreen(wxPoint(middle, 4 + 60)));
    settle();
    EXPECT_EQ(values[2], 3) << "not before the button comes up";
    wxUIActionSimulator().MouseUp();
    EXPECT_TRUE(waitFor([&] { return values[2] == 1; })) << values[2];
    clickAt(arrows, {middle, 4});
    EXPECT_TRUE(waitFor([&] { return values[2] == 1.1; })) << values[2];
}

TEST_F(ParameterSheetTest, ANumberOutOfItsLimitsIsRefusedWithTheLimits) {
    select("Parameter 2");
    // Typing the 3 that is already stored changes no value, but it must still clear the notice as
    // the 200 does.
    for (const int fitting : {3, 200}) { // first the one that is there
        typeText("2000");
        pressKey(WXK_RETURN);
        EXPECT_EQ(values[2], 3);
        const NoticeLine& reason = *findAll<NoticeLine>(*sheet->page).at(0);
        EXPECT_EQ(reason.text(), L"0.00 … 1000.00 kPa");
        typeText(std::to_string(fitting).c_str());
        pressKey(WXK_RETURN);
        EXPECT_EQ(values[2], fitting);
        EXPECT_EQ(reason.text(), "");
    }
    UndoGuard undoGuard;
    const ProgramObject installed(undoGuard);
    typeText("2000");
    pressKey(WXK_DOWN);
    const NoticeLine& reason = *findAll<NoticeLine>(*sheet->page).at(0);
    EXPECT_TRUE(reason.IsShown()) << "it may not be read yet";
    typeText("7");
    pressKey(WXK_RETURN);
    EXPECT_EQ(values[3], 7);
    EXPECT_FALSE(reason.IsShown()) << "it would lie above the 7";
}

TEST_F(ParameterSheetTest, NothingIsEditedWhileThePageIsNotEditable) {
    // Space on a switch and typing into a number are separate ways to edit, so both are tried.
    sheet->page->setEditable(false);
    select("Parameter 0");
    pressKey(WXK_SPACE);
    select("Parameter 2");
    typeText("5");
    pressKey(WXK_RETURN);
    EXPECT_EQ(values[0], 0);
    EXPECT_EQ(values[2], 3);
}
