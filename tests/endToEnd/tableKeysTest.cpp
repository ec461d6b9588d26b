/*
 * Types random edits into a table window and repeats each one on a PlainSheet, then compares the
 * two after every step and the ECU's images at the end. edit() does one edit on both sides. The
 * test keeps one sheet for each undo position, so that undo and redo are checked against earlier
 * sheets. The member cursor mirrors the cursor of the window; a key that moves one without the
 * other would send all later edits to wrong cells.
 */
#include "Application/configTree/configTree.h"
#include "Application/configTree/windowSubject.h"
#include "Foundation/texts/textNames.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/explorer/windowOpener.h"
#include "support/common/plainSheet.h"
#include "support/endToEnd/simulatedEcu.h"
#include "support/windows/keyboard.h"
#include "support/windows/testClient.h"

#include <gtest/gtest.h>

#include <random>

/// A session at the keyboard: the table in its window, the running ECU, and a plain sheet on which the same
/// is done by hand.
namespace {

class TableKeysTest : public testing::Test, protected TestClient {
protected:
    TableKeysTest() {
        start(ecu.port());
        EXPECT_TRUE(waitFor([] { return communication().isConnected(); }));
        const auto nodes = configTree().collectTableNodes();
        const auto node = std::ranges::find(nodes, table().name, &eParamBlock::variable);
        windowOpener().bringToFront({.kind = eChildKind::table, .node = *node});
        // Gives the cells values that differ along both axes: cell (2, 3) gets 20 + 21 = 41.
        for (int y = 0; y < table().height; ++y)
            for (int x = 0; x < table().width; ++x)
                table().setRawCell(x, y, 10 * x + 7 * y);
        // setRawCell changes the project alone, so the table is sent before the first edit;
        // otherwise the final comparison would start from unequal sides.
        EXPECT_TRUE(communication().writeTables(table().byteOffset, table().getByteSize()));
        settle();
    }

    // %5g keeps six significant digits, so tiny rounding differences do not count, and a failed
    // comparison prints the whole table. The axes are left out.
    static wxString textOf(const PlainSheet& sheet) {
        wxString text;
        for (const auto& row : sheet.cells) {
            for (const double cell : row)
                text += wxString::Format("%5g", cell);
            text += "\n";
        }
        return text;
    }

    static eMemoryMapTblEntry& table() { return *mainMemoryMap().getTable("crankingFuelTbl"); }

    static PlainSheet shown() {
        PlainSheet sheet{.highest = 1000};
        for (int x = 0; x < table().width; ++x)
            sheet.x.push_back(mainMemoryMap().getTable(table().xBins)->getCellValue(x, 0));
        for (int y = 0; y < table().height; ++y) {
            sheet.y.push_back(mainMemoryMap().getTable(table().yBins)->getCellValue(y, 0));
            sheet.cells.emplace_back();
            for (int x = 0; x < table().width; ++x)
                sheet.cells.back().push_back(table().getRawCell(x, y));
        }
        return sheet;
    }

    int pick(int lowest, int highest) { return std::uniform_int_distribution(lowest, highest)(random); }
    TableCell pickCell() { return {pick(0, table().width - 1), pick(0, table().height - 1)}; }

    void press(int key, int modifiers = 0) { strikeKey(frame(), key, modifiers); }
    // Presses one arrow key per cell, first along x and then along y, where Up raises y. From (0,
    // 0) to (2, 1) that is Right, Right, Up. If the cursor is there already, no key is pressed.
    void moveTo(TableCell cell, int modifiers = 0) {
        for (; cursor.x != cell.x; cursor.x += cursor.x < cell.x ? 1 : -1)
            press(cursor.x < cell.x ? WXK_RIGHT : WXK_LEFT, modifiers);
        for (; cursor.y != cell.y; cursor.y += cursor.y < cell.y ? 1 : -1)
            press(cursor.y < cell.y ? WXK_UP : WXK_DOWN, modifiers);
    }
    void enter(const wxString& text) {
        for (const wxUniChar letter : text)
            press(letter);
        press(WXK_RETURN);
        press(WXK_ESCAPE); // a refused text stays
    }
    void edit(PlainSheet& sheet);

    SimulatedEcu ecu;
    TableCell cursor;
    std::mt19937 random{1781};
};

void TableKeysTest::edit(PlainSheet& sheet) {
    const TableCell from = pickCell(), to = pickCell();
    const CellRange cells = CellRange::between(from, to);
    const int number = pick(1, 900);
    // One step aside and back: there the selection begins anew.
    moveTo({from.x == 0 ? 1 : from.x - 1, from.y});
    moveTo(from);
    moveTo(to, wxMOD_SHIFT);
    cursor = from; // the other end has moved
    switch (pick(0, 8)) {
    case 0:
        sheet.set(cells, number);
        return enter(wxString::Format("%d", number));
    case 1:
        sheet.multiply(cells, 1.5);
        return enter("150%");
    case 2:
        sheet.add(cells, -number);
        // A trailing minus subtracts: "120-" takes 120 from each cell, and the sheet adds -120.
        return enter(wxString::Format("%d-", number));
    case 3:
        sheet.step(cells, table().step);
        return press('=');
    case 4:
        sheet.step(cells, -table().stepCoarse);
        return press('_'); // by Shift and -
    case 5:
        sheet.interpolateHorizontal(cells);
        return press('H', wxMOD_CONTROL);
    case 6:
        sheet.interpolateVertical(cells);
        return press('L', wxMOD_CONTROL);
    case 7:
        sheet.equalize(cells);
        return press('E');
    default: {
        // Copies while the selection still stands, since the moves below give it up.
        press('C', wxMOD_CONTROL);
        const TableCell corner = pickCell();
        // moveTo() presses nothing when the cursor is already at the corner, so the step aside
        // makes sure that the old selection goes.
        moveTo({corner.x == 0 ? 1 : corner.x - 1, corner.y});
        moveTo(corner);
        if (cells == sheet.all()) cursor = {0, cells.last.y}; // it covers the table, wherever it is pasted
        sheet.copy(cells, cursor);
        return press('V', wxMOD_CONTROL);
    }
    }
}

TEST_F(TableKeysTest, TableEcuAndPlainSheetAgree) {
    eUndo& undo = mainMemoryMap().undo;
    // Steps may exist before the test begins. history[k] is the table at undo position first + k:
    // with first = 3, position 5 belongs to history[2].
    const int first = undo.position();
    std::vector<PlainSheet> history = {shown()};
    for (int i = 0; i < 500; ++i) {
        const int chance = pick(0, 9);
        // Never undoes past first, for which no sheet exists. A draw that cannot undo falls
        // through to redo, and then to an edit.
        if (chance < 2 && undo.position() > first) {
            press('Z', wxMOD_CONTROL);
        } else if (chance < 4 && undo.canRedo()) {
            press('Y', wxMOD_CONTROL);
        } else {
            const int before = undo.position();
            PlainSheet sheet = history[before - first];
            edit(sheet);
            // An edit that changes nothing adds no undo step, and its sheet is dropped.
            if (undo.position() > before) {
                // A new edit ends what could be redone. With 5 sheets and an edit made at index 2,
                // three stay and the new one becomes index 3.
                history.resize(before - first + 1);
                history.push_back(sheet);
            }
        }
        ASSERT_EQ(textOf(shown()), textOf(history.at(undo.position() - first))) << "edit " << i;
    }
    EXPECT_GT(undo.stepCount(), 50);
    // Reads the images from the ECU anew, so that the comparison rests on what it really holds.
    EXPECT_TRUE(communication().receiveImages());
    EXPECT_FALSE(mainMemoryMap().differsFromEcuImage());
}

TEST_F(TableKeysTest, TheUserHearsWhenTheEcuDidNotTakeAnEdit) {
    const auto notice = [&] { return frame().area().activeChild()->notice(); };
    ecu.setFault("refuse=wtb");
    press('=');
    EXPECT_EQ(notice(), localizedText(Text::ecuDidNotConfirm));
    // Cell (0, 0) was filled with 0, so a single step up leaves exactly the step.
    EXPECT_EQ(table().getRawCell(0, 0), table().step) << "the edit stays in the project";
    ecu.setFault("refuse=");
    press('=');
    // The next edit that the ECU takes clears the notice.
    EXPECT_EQ(notice(), "");
}

} // namespace
