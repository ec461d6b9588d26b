/*
 * Drives the VE table's grid through keys, mouse and log frames, and checks cells, breakpoints,
 * notices and focus. Each test starts with a focused grid whose cells are all raw 500, which is
 * shown as 50, so a typed 60 becomes 600. Input goes to the main frame or through the window
 * system, and the outcome is read from the memory map rather than from the grid. Frames given to
 * drive() stand for a running engine that the selection can follow.
 */
#include "UI/tables/tableGrid.h"
#include "Application/autotune/cellLocks.h"
#include "Application/configTree/configTree.h"
#include "Application/configTree/windowSubject.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/shell/commandTable.h"
#include "Foundation/texts/textNames.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/explorer/windowOpener.h"
#include "UI/framework/noticeLine.h"
#include "UI/framework/popupMenu.h"
#include "UI/mainFrame/statusBar.h"
#include "UI/settings/settingsChoice.h"
#include "UI/tables/binsWizard.h"
#include "UI/tables/editedTable.h"
#include "UI/tables/gridGeometry.h"
#include "support/windows/controls.h"
#include "support/windows/keyboard.h"
#include "support/windows/testClient.h"

#include <gtest/gtest.h>
#include <wx/progdlg.h>
#include <wx/propgrid/propgrid.h>

/// The VE table in its window, worked with real keys and a real mouse.
namespace {

class TableGridTest : public testing::Test, protected TestClient, protected TableWindow {
protected:
    // The order matters: opening the window gives its grid the keyboard, and only after settling
    // do the active child and the focus name the right objects.
    TableGridTest() {
        start();
        windowOpener().bringToFront({.kind = eChildKind::table, .node = &node()});
        settle();
        window = frame().area().activeChild();
        grid = dynamic_cast<eTable3D*>(wxWindow::FindFocus());
        fill(500);
    }

    static const eParamBlock& node() { return *configTree().findParamBlock("Fueling", "VE table 1"); }
    static eMemoryMapTblEntry& table() { return *mainMemoryMap().getTable("veTable"); }
    static int cell(int x, int y) { return table().getRawCell(x, y); }
    // Writes the cells directly, not as an edit made in the grid.
    static void fill(int raw) {
        for (int y = 0; y < table().height; ++y)
            for (int x = 0; x < table().width; ++x)
                table().setRawCell(x, y, raw);
    }
    static std::vector<int> breakpoints() {
        const eMemoryMapTblEntry& axis = *mainMemoryMap().getTable("mapBins");
        std::vector<int> raws;
        for (int i = 0; i < axis.width; ++i)
            raws.push_back(axis.getRawCell(i, 0));
        return raws;
    }

    // This member hides the free function that presses a dialog's button, which is why the tests
    // call that one as ::press.
    void press(int key, int modifiers = 0) { strikeKey(frame(), key, modifiers); }
    // The closing Return enters the text. A test that wants the number left half typed uses
    // press() or typeText().
    void type(const char* text) {
        for (; *text; ++text)
            press(*text);
        press(WXK_RETURN);
    }
    // Computes the layout anew from the grid's present size. Besides cells it takes breakpoints: y
    // = -1 is the row below the cells, and x = width the column to the right of them. Row 0 is the
    // lowest, so Up leads to a larger y.
    wxPoint middleOf(TableCell cell) const {
        const wxRect place = GridGeometry(grid->GetClientSize(), {0, 0}, table().width, table().height,
                                          AxesPlace::rightAndBottom)
                                 .cellRect(cell);
        return grid->ClientToScreen(place.GetPosition() + place.GetSize() / 2);
    }

    /// The engine runs there, and the window has seen it.
    void drive(float pressure, float speed) {
        eLogFrame frame;
        for (const auto& [name, value] : {std::pair("MAP", pressure), std::pair("RPM", speed)}) {
            // The entry is a copy, so pointing it at the bytes of this frame leaves the shared
            // channel map alone.
            eLogMapEntry channel = *liveLogMap().findChannel(name);
            channel.setImage(frame.bytes);
            channel.setValue(value);
        }
        frameStore().record({&frame, 1});
        liveData().history.add(frame);
        // The frame has arrived when the grid has been painted after it, so the wait is for a
        // paint event. Skip() lets the grid's own handler run as well. The handler refers to
        // locals of this call and has to be unbound before they go.
        bool isPainted = false;
        const auto note = [&](wxPaintEvent& event) {
            event.Skip();
            isPainted = true;
        };
        grid->Bind(wxEVT_PAINT, note);
        grid->Refresh();
        EXPECT_TRUE(waitFor([&] { return isPainted; }));
        grid->Unbind(wxEVT_PAINT, note);
    }

    void tableChanged() override {}
    // Edits that a test makes through an EditedTable report here, and a refused one fails the
    // test.
    void tableEdited(const Result<void>& outcome) override { EXPECT_TRUE(outcome); }

    eChildFrame* window;
    eTable3D* grid;
    wxUIActionSimulator mouse;
};

TEST_F(TableGridTest, TypedTextsChangeTheSelection) {
    struct Case {
        const char* text;
        int raw;
    };
    // Right and then Shift+Left select the cells 1 and 0, with the selection beginning at 1.
    press(WXK_RIGHT);
    press(WXK_LEFT, wxMOD_SHIFT);
    // Starting from 50: 110% gives 55, 3- takes 3 off, 2* doubles and 4/ leaves a quarter, 12.5 or
    // raw 125. The unreadable 7x changes nothing and has to be last, because its notice is checked
    // after the loop.
    for (const Case& row :
         {Case{"110%", 550}, {"3-", 470}, {"2*", 1000}, {"4/", 125}, {"1.5", 15}, {"7x", 500}}) {
        fill(500);
        type(row.text);
        EXPECT_EQ(cell(0, 0), row.raw) << row.text;
        EXPECT_EQ(cell(1, 0), row.raw) << row.text;
        EXPECT_EQ(cell(2, 0), 500) << row.text;
    }
    EXPECT_EQ(window->notice(), localizedText(Text::numberUnreadable));
    // Escape works in stages. The first one drops the refused text and its notice, the second
    // reduces the selection.
    press(WXK_ESCAPE);
    EXPECT_EQ(window->notice(), "");
    press(WXK_ESCAPE); // of the two cells the one where the selection began stays selected
    press(WXK_RETURN); // the present value is selected, so that typing replaces it
    clickAt(*grid, grid->ScreenToClient(middleOf({1, 0})));
    type("60");
    EXPECT_EQ(cell(1, 0), 600);
    EXPECT_EQ(cell(0, 0), 500);
    press(WXK_RETURN);
    press(WXK_LEFT);
    clickAt(*grid, grid->ScreenToClient(middleOf({1, 0})));
    // Home goes to the start of the number 60 and not to the first column, so the 1 makes it 160,
    // which is raw 1600.
    press(WXK_HOME);
    type("1");
    EXPECT_EQ(cell(1, 0), 1600) << "within the number";
    press(WXK_LEFT);
    type("60");
    // Escape discards the begun 7 and gives the keyboard back to the grid, while the 60 entered
    // before remains.
    press('7');
    press(WXK_ESCAPE);
    EXPECT_EQ(cell(0, 0), 600);
    EXPECT_EQ(wxWindow::FindFocus(), grid);
}

TEST_F(TableGridTest, TypedNumbersAreTheOnesThatWereMeant) {
    fill(500);
    // Down enters the 7 in row 1 and moves to row 0, where the 8 lands.
    press(WXK_UP);
    press('7');
    press(WXK_DOWN);
    type("8");
    EXPECT_EQ(cell(0, 1), 70) << "a column is filled as in any sheet";
    EXPECT_EQ(cell(0, 0), 80);

    type("99999999");
    EXPECT_EQ(cell(0, 0), 80) << "no cell can hold it";
    press(WXK_ESCAPE);

    // This table takes no -5. The text must be refused as a whole, since a cell of 50 or one
    // lowered by a step would both be wrong.
    press('-');
    type("5");
    press(WXK_ESCAPE);
    EXPECT_EQ(cell(0, 0), 80) << "neither a 5 nor a step";
    const int before = cell(2, 0);
    wxUIActionSimulator().MouseMove(middleOf({2, -1}));
    doubleClick();
    type("47");
    type("48");
    EXPECT_EQ(breakpoints()[2], 48) << "the next number goes to the breakpoint, too";
    press(WXK_DOWN);
    type("58");
    EXPECT_EQ(breakpoints()[3], 58) << "and the one after an arrow to the next";
    EXPECT_EQ(cell(2, 0), before);

    // A trim table can hold negative numbers, so here a minus may be a sign as well as a step.
    const eParamBlock& trims = *configTree().findParamBlock("Fueling", "Fuel trim cylinder 1");
    windowOpener().bringToFront({.kind = eChildKind::table, .node = &trims});
    settle();
    // Returns the shown value, not the raw one, of the first cell after the given keys and a 5.
    const auto typedAfter = [&](const char* keys) {
        for (const char* key = keys; *key; ++key)
            press(*key);
        type("5");
        return mainMemoryMap().getTable(trims.variable)->getCellValue(0, 0);
    };
    EXPECT_EQ(typedAfter("-"), -5) << "the minus also steps cells down";
    // Two quick minuses are two steps, and the 5 behind them has no sign.
    EXPECT_EQ(typedAfter("--"), 5);
    press(WXK_NUMPAD_SUBTRACT);
    EXPECT_EQ(typedAfter(""), -5);
    press('-');
    // After this pause the first minus no longer belongs to what follows. Without it the two would
    // count as a pair, as above, and give 5.
    wxMilliSleep(1600);
    EXPECT_EQ(typedAfter("-"), -5) << "the one before was a step";
}

TEST_F(TableGridTest, KeysArriveAsTheWindowSystemSendsThem) {
    struct Case {
        int key, modifiers, raw;
    };
    // The plain key changes the cell by 5, with Shift by 20 and with Alt by 1. The keypad's keys
    // act like the plain ones.
    for (const Case& row : {Case{'=', 0, 505},
                            {'=', wxMOD_SHIFT, 520},
                            {'=', wxMOD_ALT, 501},
                            {'-', 0, 495},
                            {'-', wxMOD_SHIFT, 480},
                            {'-', wxMOD_ALT, 499},
                            {WXK_NUMPAD_SUBTRACT, 0, 495},
                            {WXK_NUMPAD_ADD, 0, 505}}) {
        fill(500);
        mouse.Char(row.key, row.modifiers);
        settle();
        EXPECT_EQ(cell(0, 0), row.raw) << char(row.key) << " " << row.modifiers;
    }
}

TEST_F(TableGridTest, WhatIsTypedGoesToTheCellUnderTheEditor) {
    // typeText() and pressKey() reach whatever window has the keyboard, so the frame must be
    // active first.
    ASSERT_TRUE(waitFor([&] { return frame().IsActive(); }));
    typeText(".5");
    pressKey(WXK_TAB);
    EXPECT_EQ(cell(0, 0), 5);
    typeText("7");
    // The shortcut belongs to the editor as long as the 7 is being typed. If it reached the table,
    // it would take back the .5 and cell 0 would be 500 again.
    pressKey('Z', wxMOD_CONTROL);
    EXPECT_EQ(cell(0, 0), 5);

    // A chooser that returns null stands for a menu closed without a choice. The right click still
    // selects its cell, and no real menu blocks the test.
    const MenuChooser shown =
        std::exchange(menuChooser(), [](wxWindow&, const MenuRows&) { return nullptr; });
    clickAt(*grid, grid->ScreenToClient(middleOf({4, 4})), wxMOUSE_BTN_RIGHT);
    menuChooser() = shown;
    // The first digit opens the editor, which has to lie over the cell that was right-clicked and
    // not over the one selected before.
    typeText("9");
    EXPECT_TRUE(wxWindow::FindFocus()->GetScreenRect().Contains(middleOf({4, 4})));
    pressKey(WXK_RETURN);
    EXPECT_EQ(cell(4, 4), 90);
}

TEST_F(TableGridTest, HalfANumberOutlastsADialog) {
    ASSERT_TRUE(waitFor([&] { return frame().IsActive(); }));
    typeText("7");
    TestUser user;
    user.works([&](wxDialog& dialog) {
        EXPECT_TRUE(waitFor([&] { return dialog.IsActive(); }));
        settle();
        ::press(dialog, wxID_CANCEL);
    });
    run(Command::projectComment);
    // The begun 7 has to survive each kind of window that takes the keyboard away: an ordinary
    // dialog, and progress windows without and with a button to abort. The progress window is
    // destroyed at the end of each round, so the frame can become active again.
    for (const int button : {0, wxPD_CAN_ABORT}) { // which has the keyboard
        wxProgressDialog progress("", "Connecting", 2, &frame(), wxPD_APP_MODAL | button);
        EXPECT_TRUE(waitFor([&] { return progress.IsActive(); }));
        settle();
    }
    EXPECT_TRUE(waitFor([&] { return frame().IsActive(); }));
    // The 0 is appended to the 7, so 70 is entered. A lost 7 would leave 0, and an early entry
    // would show up as well.
    typeText("0");
    pressKey(WXK_RETURN);
    EXPECT_EQ(cell(0, 0), 700);
}

TEST_F(TableGridTest, NumbersOfOtherUnitsAreForgotten) {
    press('C', wxMOD_CONTROL);
    // The clipboard holds 500 by now and a 7 is about to be typed. A cell of 321 differs from
    // both, so any of the two that outlived the change of units would be noticed.
    table().setRawCell(0, 0, 321);
    typeText("7");
    TestUser user;
    user.works([&](wxDialog& dialog) {
        dynamic_cast<SettingsChoice&>(*dialog.FindWindow("general.Units")).SetSelection(1);
        ::press(dialog, wxID_OK);
    });
    run(Command::generalOptions);
    ASSERT_TRUE(appSettings().imperialUnits());
    EXPECT_TRUE(waitFor([&] { return frame().IsActive(); }));
    pressKey(WXK_RETURN);
    press('V', wxMOD_CONTROL);
    EXPECT_EQ(cell(0, 0), 321);
}

TEST_F(TableGridTest, AWordMeantForAnotherWindowChangesNothing) {
    ASSERT_TRUE(waitFor([&] { return frame().IsActive(); }));
    table().setRawCell(0, 0, 321);
    for (const char* word : {"golf 2", "anti-lag"}) {
        typeText(word);
        // The pause comes before the checks, so that a change that is made with a delay is caught
        // too.
        wxMilliSleep(700);
        EXPECT_EQ(cell(0, 0), 321) << word;
        EXPECT_EQ(cell(0, 1), 500) << word;
    }
    // A single letter does run its command, unlike the letters of a word. R directly behind it
    // must leave the result as it is.
    press('E');
    const int equalized = cell(0, 0);
    press('R');
    EXPECT_NE(equalized, 321);
    EXPECT_EQ(cell(0, 0), equalized) << "a slip takes nothing back";
}

TEST_F(TableGridTest, AHeldKeyIsUndoneAtOnce) {
    press('=');
    // One stroke with five repeats adds 5 * 5 = 25, from 505 to 530. The first undo takes all five
    // back together, and the separate stroke before them needs its own.
    strikeKey(frame(), '=', 0, 5);
    EXPECT_EQ(cell(0, 0), 530);
    run(Command::undo);
    EXPECT_EQ(cell(0, 0), 505);
    run(Command::undo);
    EXPECT_EQ(cell(0, 0), 500);
}

TEST_F(TableGridTest, AllSelectedCellsTakeANumber) {
    const TableCell last{table().width - 1, table().height - 1};
    for (const auto& [number, raw] : {std::pair("60", 600), {"70", 700}}) {
        press('A', wxMOD_CONTROL);
        // In the second round the cells are copied first. The number typed after that must still
        // go to the whole selection. The two opposite corners stand for all cells.
        if (raw == 700) press('C', wxMOD_CONTROL);
        type(number);
        EXPECT_EQ(cell(0, 0), raw);
        EXPECT_EQ(cell(last.x, last.y), raw);
    }
}

TEST_F(TableGridTest, ControlAndArrowsCopyToTheNeighbour) {
    table().setRawCell(0, 0, 321);
    // The selection moves along with the copy: the second key copies from cell (1, 0) upwards, so
    // (1, 1) gets the value and (0, 1) keeps its 500.
    press(WXK_RIGHT, wxMOD_CONTROL);
    press(WXK_UP, wxMOD_CONTROL);
    EXPECT_EQ(cell(1, 0), 321);
    EXPECT_EQ(cell(1, 1), 321);
    EXPECT_EQ(cell(0, 1), 500);
}

TEST_F(TableGridTest, KeysLeadToEveryCellAndBreakpoint) {
    struct Key {
        int code = 0;
        int modifiers = 0;
        int repeats = 1;
    };
    const TableCell last{table().width - 1, table().height - 1};
    // Each way starts at the lower left cell. Alt and an arrow lead to the breakpoints on that
    // side, y = -1 or x = last.x + 1, and Escape leads back to the cell left behind. Tab at the
    // end of row 1 continues at the start of row 0, but at the end of row 0 it has nowhere to go
    // and stays. Arrows stop at the border, as the 40 strokes to the right show.
    const struct {
        std::vector<Key> keys;
        TableCell place;
    } ways[] = {
        {{{WXK_DOWN}}, {0, 0}},
        {{{WXK_UP}, {WXK_DOWN, wxMOD_ALT}}, {0, -1}},
        {{{WXK_DOWN, wxMOD_ALT}, {WXK_RIGHT}}, {1, -1}},
        {{{WXK_DOWN, wxMOD_ALT}, {WXK_TAB}}, {1, -1}},
        {{{WXK_DOWN, wxMOD_ALT}, {WXK_END}}, {last.x, -1}},
        {{{WXK_DOWN, wxMOD_ALT}, {WXK_RIGHT}, {WXK_UP}}, {1, 0}},
        {{{WXK_UP}, {WXK_DOWN, wxMOD_ALT}, {WXK_ESCAPE}}, {0, 1}},
        {{{WXK_LEFT, wxMOD_ALT}}, {0, 0}}, // they are drawn on the other side
        {{{WXK_RIGHT, wxMOD_ALT}, {WXK_UP}}, {last.x + 1, 1}},
        {{{WXK_RIGHT, wxMOD_ALT}, {WXK_UP}, {WXK_LEFT}}, {last.x, 1}},
        {{{WXK_RIGHT, 0, 40}}, {last.x, 0}},
        {{{WXK_UP}, {WXK_END}, {WXK_TAB}}, {0, 0}},
        {{{WXK_UP}, {WXK_END}, {WXK_TAB}, {WXK_TAB, wxMOD_SHIFT}}, {last.x, 1}},
        {{{WXK_END}, {WXK_TAB}}, {last.x, 0}},
        {{{WXK_HOME, wxMOD_CONTROL}}, {0, last.y}},
        {{{WXK_PAGEUP}, {WXK_END, wxMOD_CONTROL}}, {last.x, 0}},
        {{{WXK_PAGEUP}, {WXK_PAGEDOWN}}, {0, 0}},
    };
    for (const auto& [keys, place] : ways) {
        // Home and Page Down bring the selection back to (0, 0), so that no way depends on the one
        // before.
        press(WXK_HOME);
        press(WXK_PAGEDOWN);
        for (const Key& key : keys)
            strikeKey(frame(), key.code, key.modifiers, key.repeats);
        // The selection cannot be read directly. Return opens the editor over it, and the editor's
        // rectangle tells where it is.
        press(WXK_RETURN);
        EXPECT_TRUE(wxWindow::FindFocus()->GetScreenRect().Contains(middleOf(place)))
            << place.x << " " << place.y;
        press(WXK_ESCAPE);
    }

    press(WXK_HOME);
    press(WXK_END, wxMOD_SHIFT);
    type("70");
    EXPECT_EQ(cell(0, 0), 700);
    EXPECT_EQ(cell(last.x, 0), 700);
    EXPECT_EQ(cell(0, 1), 500);
}

TEST_F(TableGridTest, BehindTheLastNumberTheNextOneReplacesNothing) {
    const TableCell last{table().width - 1, table().height - 1};
    press(WXK_UP);
    press(WXK_END);
    press('6');
    press(WXK_TAB);
    type("5");
    EXPECT_EQ(cell(last.x, 1), 60);
    EXPECT_EQ(cell(0, 0), 50) << "the next row";

    press(WXK_END);
    // The first stroke enters the 70 and runs off the last cell, the second must not bring the
    // selection back. The 8 then has no target, so the cell stays at 70. Escape makes the cell
    // selectable for the next round.
    for (const int key : {WXK_RIGHT, WXK_DOWN, WXK_TAB}) {
        press('7');
        press(key);
        press(key);
        type("8");
        EXPECT_EQ(window->notice(), localizedText(Text::nothingIsSelected));
        EXPECT_EQ(cell(last.x, 0), 70) << key;
        press(WXK_ESCAPE);
    }
    press('7');
    press(WXK_RIGHT);
    // Up leads back in from behind the last cell, to the row above.
    press(WXK_UP);
    type("9");
    EXPECT_EQ(cell(last.x, 1), 90);

    press(WXK_DOWN, wxMOD_ALT);
    const int highest = breakpoints().back();
    for (const char* digit = "255"; *digit; ++digit)
        press(*digit);
    press(WXK_RIGHT);
    press(WXK_RIGHT);
    // The same rule for breakpoints. An axis can reach 260, as the test of the bins wizard shows,
    // so 257 is not refused for its size.
    type("257");
    EXPECT_NE(highest, 255);
    EXPECT_EQ(breakpoints().back(), 255);
}

TEST_F(TableGridTest, AReasonStandsUntilTheNextKeyOrClick) {
    const std::function<void()> acts[] = {[this] { press(WXK_UP); },
                                          [this] {
                                              clickAt(*grid, grid->ScreenToClient(middleOf({2, 2})));
                                          }};
    for (const auto& act : acts) {
        // A copied text that is no number makes the paste fail with a notice that quotes it.
        copyText("x");
        press('V', wxMOD_CONTROL);
        EXPECT_TRUE(window->notice().Contains("'x'")) << window->notice();
        act();
        EXPECT_EQ(window->notice(), "");
        // Text and line are separate: the key or click empties the notice at once, while the line
        // stays on the screen until a number has been entered.
        const NoticeLine& reason = *findAll<NoticeLine>(*window).at(0);
        EXPECT_TRUE(reason.IsShown()) << "it may not be read yet";
        type("5");
        EXPECT_FALSE(reason.IsShown()) << "the 5 is in the table";
    }
}

TEST_F(TableGridTest, ACopiedTableIsFittedToTheBreakpointsOfAnother) {
    eMemoryMapTblEntry &speeds = *mainMemoryMap().getTable("rpmBins2"),
                       &other = *mainMemoryMap().getTable("veTable2");
    for (int y = 0; y < table().height; ++y) {
        const int speed = mainMemoryMap().getTable("rpmBins")->getRawCell(y, 0);
        // The other table's speeds are each 100 lower, and each cell is a tenth of its row's
        // speed. The fitted values can then be foretold: where the source has 200 at 2000, the row
        // at 1900 must get 190. A plain copy would give 200.
        speeds.setRawCell(y, 0, speed - 100);
        for (int x = 0; x < table().width; ++x)
            table().setRawCell(x, y, speed / 10);
    }
    press('A', wxMOD_CONTROL);
    press('C', wxMOD_CONTROL);
    const eParamBlock& page = *configTree().findParamBlock("Fueling", "VE table 2");
    windowOpener().bringToFront({.kind = eChildKind::table, .node = &page});
    settle();
    press('V', wxMOD_CONTROL);
    EXPECT_EQ(frame().statusBar().said(), localizedText(Text::pastedCellsWereFitted));
    // Row 0 is left out because its speed lies below the lowest one of the source, where there are
    // no two rows to interpolate between.
    for (int y = 1; y < other.height; ++y)
        EXPECT_EQ(other.getRawCell(3, y), speeds.getRawCell(y, 0) / 10) << y;
}

TEST_F(TableGridTest, ALetterThatRunsACommandIsNotSilent) {
    table().setRawCell(0, 0, 100);
    press('E');
    EXPECT_NE(cell(0, 0), 100);
    EXPECT_EQ(frame().statusBar().said(), "E: Equalize selection");
    run(Command::undo);
    EXPECT_EQ(cell(0, 0), 100);

    // The event is built by hand and its key code is 0. It must not be taken for a letter with a
    // command, and the cell must not end up locked.
    wxKeyEvent letterBeyondLatin(wxEVT_KEY_DOWN); // has no code
    grid->HandleWindowEvent(letterBeyondLatin);
    EXPECT_FALSE(cellLocks().isLocked(EditedTable(node(), table(), *this).model, {0, 0}));
}

TEST_F(TableGridTest, TheMouseSelectsCellsColumnsAndRows) {
    mouse.MouseDragDrop(middleOf({1, 1}), middleOf({3, 2}));
    settle();
    type("70");
    EXPECT_EQ(cell(1, 1), 700);
    EXPECT_EQ(cell(3, 2), 700);
    EXPECT_EQ(cell(4, 2), 500);

    // The drag runs only 4 pixels, but from one cell into the next. Only the cell where it began
    // may change: 650 and the untouched 500.
    const wxPoint border = (middleOf({8, 9}) + middleOf({9, 9})) / 2;
    mouse.MouseDragDrop(border - wxPoint(2, 0), border + wxPoint(2, 0));
    settle();
    type("65");
    EXPECT_EQ(cell(8, 9) + cell(9, 9), 650 + 500) << "a click that slips means one cell";

    // The first click selects column 5 and the second row 7, and each adds 30. Their crossing is
    // in both and gets 500 + 300 + 300 = 1100.
    for (const TableCell header : {TableCell{5, -1}, {table().width, 7}}) {
        mouse.MouseMove(middleOf(header));
        mouse.MouseClick();
        settle();
        type("30+");
    }
    EXPECT_EQ(cell(5, 0), 800);
    EXPECT_EQ(cell(5, 19), 800);
    EXPECT_EQ(cell(0, 7), 800);
    EXPECT_EQ(cell(5, 7), 1100);
    EXPECT_EQ(cell(0, 8), 500);
    mouse.MouseMove(middleOf({5, -1}));
    mouse.MouseClick();
    settle();
    const std::vector<int> before = breakpoints();
    // A plain number behind a click on a breakpoint could go to two places, so it is refused with
    // a question. An amount to add, as above, is accepted and goes to the cells.
    type("75");
    EXPECT_EQ(breakpoints(), before) << "it may have been meant for the cells";
    EXPECT_EQ(cell(5, 0), 800) << "or for the breakpoint";
    EXPECT_EQ(window->notice(), localizedText(Text::whichValueIsMeant));
    press(WXK_ESCAPE);

    mouse.MouseDragDrop(middleOf({7, -1}), middleOf({9, -1}));
    settle();
    type("90"); // the hand may have slipped: nobody knows whether a breakpoint was meant
    EXPECT_EQ(cell(8, 19), 500);
    // The dragged columns are still selected after the refusal, so the amount reaches all three:
    // 500 + 400 = 900.
    type("40+");
    for (const int x : {7, 8, 9})
        EXPECT_EQ(cell(x, 19), 900) << x;
    EXPECT_NE(cell(10, 0), 900);
}

TEST_F(TableGridTest, ADoubleClickEditsABreakpoint) {
    const std::vector<int> before = breakpoints();
    // Makes the lowest row a straight line, ten times the breakpoint. A moved breakpoint then has
    // only one fitting value: 43 needs 430.
    for (int x = 0; x < table().width; ++x)
        table().setRawCell(x, 0, 10 * before[x]);
    mouse.MouseMove(middleOf({2, -1}));
    doubleClick();
    // The axis is shared, and the editor's tip names the other table that the change will affect.
    EXPECT_TRUE(wxWindow::FindFocus()->GetToolTipText().Contains("VE table 2"));
    press('A', wxMOD_CONTROL); // the text, not the table
    type("43");
    std::vector<int> expected = before;
    expected[2] = 43;
    EXPECT_EQ(breakpoints(), expected);
    EXPECT_EQ(cell(2, 0), 430) << "the surface stays";
    EXPECT_TRUE(frame().statusBar().said().StartsWith("Cells were fitted")) << frame().statusBar().said();
    // Clears the message, so that the last check can tell whether it was given a second time.
    frame().statusBar().say("");

    mouse.MouseMove(middleOf({2, -1}));
    doubleClick();
    press('4');
    // Clicking elsewhere enters the text like Return does. The allowed 31 to 49 lie strictly
    // between the neighbours, so a 4 is refused.
    mouse.MouseMove(middleOf({0, 0}));
    mouse.MouseClick();
    settle();
    EXPECT_EQ(breakpoints(), expected) << "it lies beyond the neighbour";
    EXPECT_TRUE(window->notice().Contains(L"31 … 49 kPa")) << window->notice();
    type("60");
    EXPECT_EQ(cell(0, 0), 600) << "the refused text keeps no keyboard";

    mouse.MouseMove(middleOf({2, -1}));
    doubleClick();
    press('4');
    press('4');
    // With an editor open, a single click on the next breakpoint enters the 44 and goes on editing
    // there. Without one, such a click selects the column.
    mouse.MouseMove(middleOf({3, -1}));
    mouse.MouseClick();
    settle();
    type("52");
    expected[2] = 44;
    expected[3] = 52;
    EXPECT_EQ(breakpoints(), expected) << "the next one is meant, not its column";
    EXPECT_EQ(frame().statusBar().said(), "") << "once is enough: it covers the warning lamps";
}

// Cell (2, 2) is where 40 and 1000 lead, and (8, 10) belongs to 100 and 4000. The engine moves
// between the two digits, yet the 70 must arrive whole in the first cell. Once it is entered, the
// selection catches up and the next step lands in the second.
TEST_F(TableGridTest, ATypedValueStaysWhereTheEngineWasWhenItBegan) {
    drive(40, 1000);
    press('F');
    drive(40, 1000);
    press('7');
    drive(100, 4000);
    press('0');
    press(WXK_RETURN);
    EXPECT_EQ(cell(2, 2), 700);
    press('=');
    EXPECT_EQ(cell(8, 10), 505);
}

TEST_F(TableGridTest, TheSelectionFollowsTheEngineBetweenEditsUntilAClick) {
    press('F');
    drive(40, 1000);
    press('=');
    drive(100, 4000);
    // No time has passed since the last step, so this one goes to the same cell although the
    // engine has moved on: 500 + 5 + 5 = 510.
    press('=');
    EXPECT_EQ(cell(2, 2), 510) << "quick steps stay together";
    EXPECT_EQ(cell(8, 10), 500);

    // Longer than the time for which steps hold the selection, so following resumes with the next
    // frame.
    wxMilliSleep(1600);
    // Moving the cursor in the log to an old frame must not pull the selection away from the live
    // engine.
    liveData().cursorFrame = 0; // the log graph's, which is for looking
    drive(100, 4000);
    press('=');
    EXPECT_EQ(cell(8, 10), 505);
    // The live data is shared, and a cursor left behind would affect whatever runs next.
    liveData().cursorFrame = LiveData::noCursor;

    wxUIActionSimulator().MouseMove(middleOf({4, 4}));
    mouse.MouseClick();
    drive(40, 1000);
    type("60");
    EXPECT_EQ(cell(4, 4), 600);
}

TEST_F(TableGridTest, AnArrowEndsFollowingTheEngine) {
    press('F');
    drive(40, 1000);
    // Right leads from (2, 2) to (3, 2), and the selection then stays there although the engine
    // moves away.
    press(WXK_RIGHT);
    drive(100, 4000);
    type("61");
    EXPECT_EQ(cell(3, 2), 610);
}

TEST_F(TableGridTest, AMenuIsForTheCellsThatWereSelectedWhenItOpened) {
    table().setRawCell(0, 0, 700);
    press('C', wxMOD_CONTROL);
    press('F');
    drive(40, 1000);
    // This chooser lets the engine run on while the menu is open and only then picks the paste
    // row. The address it returns points into the given rows.
    const MenuChooser shown = std::exchange(menuChooser(), [this](wxWindow&, const MenuRows& rows) {
        drive(100, 4000);
        return &*std::ranges::find(rows, localizedText(Text::menuPasteCells), &MenuRow::label);
    });
    clickAt(*grid, grid->ScreenToClient(middleOf({3, 3})), wxMOUSE_BTN_RIGHT);
    EXPECT_EQ(cell(3, 3), 700);
    EXPECT_EQ(cell(8, 10), 500);
    drive(100, 4000); // the selection follows the engine on
    // The keyboard's menu has no click to set the cell, so it pastes where the engine has led the
    // selection. The replaced chooser is still in place here.
    press(WXK_MENU);
    menuChooser() = shown;
    EXPECT_EQ(cell(8, 10), 700);
}

TEST_F(TableGridTest, WithoutAnEcuTheEnginesMarksFollowTheLog) {
    int paintings = 0;
    const auto count = [&](wxPaintEvent& event) {
        event.Skip();
        ++paintings;
    };
    grid->Bind(wxEVT_PAINT, count);
    const auto isPaintedAfter = [&](const std::function<void()>& change) {
        // Paintings still pending from earlier are let through before the count is reset, so only
        // those after the change are counted.
        settle();
        paintings = 0;
        change();
        return waitFor([&] { return paintings > 0; });
    };
    EXPECT_TRUE(isPaintedAfter([] { frameStore().record(std::vector<eLogFrame>(2)); }));
    EXPECT_TRUE(isPaintedAfter([] {
        // The log holds two frames before and after, so comparing the number of frames alone would
        // miss that they are new ones.
        frameStore().clearStoredFrames();
        frameStore().record(std::vector<eLogFrame>(2));
    }));
    grid->Unbind(wxEVT_PAINT, count);
}

TEST_F(TableGridTest, TheBinsWizardSpreadsBreakpoints) {
    TestUser user;
    // The first visit presses OK without choosing a spacing, which must leave the axis as it was.
    user.works([](wxDialog& dialog) { ::press(dialog, wxID_OK); });
    EditedTable edited(node(), table(), *this);
    const std::vector<int> before = breakpoints();
    showBinsWizard(&frame(), edited, TableSide::x);
    EXPECT_EQ(breakpoints(), before) << "nothing was chosen";

    user.works([](wxDialog& dialog) {
        auto& rows = *findAll<wxPropertyGrid>(dialog).at(0);
        rows.ChangePropertyValue(rows.GetPropertyByLabel("Interpolation type"),
                                 static_cast<long>(BinSpacing::linear));
        ::press(dialog, wxID_OK);
    });
    showBinsWizard(&frame(), edited, TableSide::x);
    const std::vector<int> bins = breakpoints();
    // Linear spacing from 20 to 260 in equal steps of 16: the second breakpoint is 20 + 16 = 36,
    // and the last follows after 15 steps.
    EXPECT_EQ(bins.front(), 20);
    EXPECT_EQ(bins[1], 36);
    EXPECT_EQ(bins.back(), 260);
}

TEST_F(TableGridTest, TheUsersOfTheAxesAreListedOnceAndTheTableAmongThem) {
    // The labels are gathered while the dialog is open, because its rows are gone once it has
    // closed.
    std::vector<wxString> lines;
    TestUser user;
    user.works([&](wxDialog& dialog) {
        for (auto row = findAll<wxPropertyGrid>(dialog).at(0)->GetIterator(wxPG_ITERATE_ALL); !row.AtEnd();
             ++row)
            lines.push_back((*row)->GetLabel());
        ::press(dialog, wxID_OK);
    });
    showAxisUsage(&frame(), EditedTable(node(), table(), *this));
    for (const char* path : {"Fueling / VE / VE table 1", "Fueling / VE / VE table 2"})
        EXPECT_EQ(std::ranges::count(lines, wxString(path)), 1) << path;
}

TEST_F(TableGridTest, ViewsAreRememberedByNumber) {
    const int width = window->GetSize().x;
    for (const int view : {3, 1, 2, 0}) {
        eChildState wanted, shown;
        wanted[0] = view;
        wanted[1] = 120;
        window->setState(wanted);
        window->getState(shown);
        EXPECT_EQ(shown[0], view);
        // The second word is kept for the views 2 and 3. For 0 and 1 no particular value is
        // expected of it.
        EXPECT_TRUE(view < 2 || shown[1] == 120) << view;
        EXPECT_EQ(grid->IsShown(), view != 1);
    }
    eChildState broken;
    // A number that stands for no view must still leave a usable window with the grid visible. Its
    // width must not have changed over all the switching.
    broken[0] = 7;
    window->setState(broken);
    EXPECT_TRUE(grid->IsShown());
    EXPECT_EQ(window->GetSize().x, width);
}

TEST_F(TableGridTest, AWindowThatMayNotEditOnlyShows) {
    // Neither a typed number nor a step may reach the table. The same number is typed again after
    // enabling, which shows that the window itself was holding it back.
    window->setEnabled(false);
    type("70");
    press('=');
    EXPECT_EQ(cell(0, 0), 500);
    window->setEnabled(true);
    type("70");
    EXPECT_EQ(cell(0, 0), 700);
}

} // namespace
