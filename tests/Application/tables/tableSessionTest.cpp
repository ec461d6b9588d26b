/*
 * Runs 500 random steps of edit, undo and redo on a table and a curve and repeats each edit on a
 * plain sheet of numbers. edit() changes both sides, and moveColumns() does the sheet's part of
 * the breakpoint moves. After each step shown() reads the program back, which must equal the sheet
 * kept for the current undo position, and the bytes that the ECU received must equal the program's
 * image. The seed is fixed, so runs of one build draw the same steps.
 */
#include "Application/memoryMap/ecuWriter.h"
#include "Application/tables/tableClipboard.h"
#include "shownTable.h"
#include "support/common/plainSheet.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>

namespace {

/// An ECU that knows nothing but what it is sent.
struct EcuMemory : EcuWriter {
    explicit EcuMemory(const eMemoryMap& source) : map(source), tables(source.tablesImage) {}

    bool runsProject() const override { return true; }
    bool writeVariables(int, int) override { return true; }
    bool writeInitMask(std::uint32_t) override { return true; }
    // Copies just the range it is told of, so bytes that were changed but not announced stay old
    // here and fail the comparison with the image.
    bool writeTables(int offset, int count) override {
        std::copy_n(map.tablesImage.begin() + offset, count, tables.begin() + offset);
        return true;
    }

    const eMemoryMap& map;
    eMemoryMap::TablesImage tables;
};

/// A table of 6 columns and 5 rows, and a curve over the same columns.
PlainSheet startSheet() {
    // These must stay equal to the defaults in define(): 14 28 3C are 20, 40 and 60 in hex, and
    // 190 in the curve is 400.
    return {.x = {20, 40, 60, 80, 100, 120},
            .y = {1000, 2000, 2500, 4000, 5000},
            .cells{5, PlainSheet::Numbers(6)},
            .curve = {0, 100, 150, 400, 300, 50},
            .highest = 4095};
}

/// The same session with the load to the right and with the load upwards, where the table lies in memory
/// column by column. What the user sees is the same.
class TableSession : public testing::TestWithParam<bool> {
protected:
    // Turned, mapBins gets the 5 rows, rpmBins the 6 columns, and the table is 5 wide and 6 high.
    // The curve takes rpmBins then, so it stays over the columns.
    static TestDefinition define(bool isTurned) {
        const char* columns = R"(width="6" default="14 28 3C 50 64 78")";
        const char* rows = R"(width="5" default="3E8 7D0 9C4 FA0 1388")";
        return TestDefinition(
            wxString::Format(R"(<variables/><tables>
                <symbol name="mapBins" storage="word" bins="1" max="9000" %s/>
                <symbol name="rpmBins" storage="word" bins="1" max="9000" %s/>
                <symbol name="table" storage="%s" width="%d" height="%d" max="4095" yBins="rpmBins"/>
                <symbol name="curve" storage="word" width="6" max="4095" xBins="%s" defHex="1"
                        default="0 64 96 190 12C 32"/></tables>)",
                             isTurned ? rows : columns, isTurned ? columns : rows, isTurned ? "word" : "u12",
                             isTurned ? 5 : 6, isTurned ? 6 : 5, isTurned ? "rpmBins" : "mapBins"),
            R"(<item name="Sensors and inputs"><table name="table" variable="table" wndClass="eTable3DWithLoad"/>
               <table name="curve" variable="curve"/></item>)");
    }

    void SetUp() override {
        foundation.settings.loadOnYAxis = GetParam();
        table.model.refresh();
        definition.map.ecu = &ecu;
    }

    PlainSheet shown() const {
        PlainSheet sheet = startSheet();
        for (int x = 0; x < 6; ++x) {
            sheet.x[x] = table.model.getBin(TableSide::x, x);
            sheet.curve[x] = definition.map.getTable("curve")->getRawCell(x, 0);
            for (int y = 0; y < 5; ++y)
                sheet.cells[y][x] = table.model.getValue({x, y});
        }
        return sheet;
    }

    int pick(int lowest, int highest) { return std::uniform_int_distribution(lowest, highest)(random); }
    TableCell pickCell() { return {pick(0, 5), pick(0, 4)}; }

    /// However many breakpoints are moved in a row, the table and the curve each fit the surface that was
    /// there before.
    void moveColumns(PlainSheet& sheet, const PlainSheet::Numbers& newX) {
        if (sheet.x == newX) return;
        const PlainSheet before = sheet;
        // While a sheet still holds what the last move left, the next move starts from the first
        // sheet again. Moving a column from 40 to 50 and then to 45 fits the surface from 40 to
        // 45, so the stop at 50 leaves no trace. Table and curve keep separate memories: setting a
        // cell starts a new row of moves for the table only.
        const auto fit = [&](auto PlainSheet::*cells, Fitted& memory) {
            if (memory.fitted.x != before.x || memory.fitted.*cells != before.*cells) memory.first = before;
            memory.fitted = memory.first;
            memory.fitted.moveColumns(newX);
            sheet.x = memory.fitted.x;
            sheet.*cells = memory.fitted.*cells;
        };
        fit(&PlainSheet::cells, m_table);
        fit(&PlainSheet::curve, m_curve);
    }

    /// One edit by chance, in the program and on the sheet.
    Result<void> edit(PlainSheet& sheet);

    TestFoundation foundation;
    TestDefinition definition = define(GetParam());
    LiveData liveData;
    ShownTable table{definition, liveData, definition.page("Sensors and inputs", "table")};
    EcuMemory ecu{definition.map};
    std::mt19937 random{2024};
    struct Fitted {
        PlainSheet first, fitted;
    };
    Fitted m_table, m_curve;
};

Result<void> TableSession::edit(PlainSheet& sheet) {
    const CellRange cells = CellRange::between(pickCell(), pickCell());
    const int number = pick(1, 900);
    switch (pick(0, 9)) {
    case 0:
        sheet.set(cells, number);
        return table.edits.setValues(cells, {CellOperation::set, double(number)});
    case 1:
        sheet.multiply(cells, 1.5);
        return table.edits.setValues(cells, {CellOperation::percent, 150});
    case 2:
        sheet.step(cells, -number);
        return table.edits.modifySelection(cells, -number);
    case 3:
        sheet.interpolateHorizontal(cells);
        return table.edits.interpolateHorizontal(cells);
    case 4:
        sheet.interpolateVertical(cells);
        return table.edits.interpolateVertical(cells);
    case 5:
        sheet.equalize(cells);
        return table.edits.equalizeSelection(cells);
    case 6:
        sheet.copy({cells.first, cells.first}, cells.last);
        return table.edits.copyValue(cells.first, cells.last);
    case 7: {
        const TableCell corner = {0, 4};
        // The corner is in the last row, so a copied range of several rows runs over the lower
        // edge, and both sides must treat that alike.
        sheet.copy(cells, corner);
        CellSelection selection;
        selection.setTableSize(6, 5);
        selection.moveTo(corner);
        return table.edits.pasteCells(selection, cellsAsText(table.model, cells));
    }
    case 8: {
        PlainSheet::Numbers moved = sheet.x;
        const int column = pick(1, 4);
        // The program gets the bare number and has to limit it itself. With neighbours at 20 and
        // 60, 900 ends at 59. Columns are whole numbers and rise by at least 1, so the lower limit
        // cannot pass the upper one: columns 0, 1, 2 leave just 1.
        moved[column] = std::clamp<double>(number, moved[column - 1] + 1, moved[column + 1] - 1);
        moveColumns(sheet, moved);
        return table.edits.setBreakpoint(TableSide::x, column, number);
    }
    default:
        // The program is told just the two ends and must space the rest evenly: 100 gives 0, 100,
        // 200 up to 500.
        moveColumns(sheet, {0, 1. * number, 2. * number, 3. * number, 4. * number, 5. * number});
        return table.edits.setBins(TableSide::x, {0, 5. * number});
    }
}

TEST_P(TableSession, TableEcuAndPlainSheetAgree) {
    eUndo& undo = definition.map.undo;
    // history[n] is the sheet at undo position n.
    std::vector<PlainSheet> history = {shown()};
    ASSERT_EQ(history.front(), startSheet());
    for (int i = 0; i < 500; ++i) {
        const int chance = pick(0, 9);
        if (chance < 2 && undo.canUndo()) {
            ASSERT_TRUE(undo.undo());
        } else if (chance < 4 && undo.canRedo()) {
            ASSERT_TRUE(undo.redo());
        } else {
            const int before = undo.position();
            PlainSheet sheet = history[undo.position()];
            // A refused edit may have changed this copy, which is then dropped because the
            // position stays.
            const bool isTaken = bool(edit(sheet));
            ASSERT_TRUE(isTaken || undo.position() == before);
            if (undo.position() > before) {
                // An edit after an undo drops the steps ahead: at the new position 3, sheets 0 to
                // 2 stay and the new one becomes number 3.
                history.resize(undo.position());
                history.push_back(sheet);
            }
        }
        table.model.refresh();
        ASSERT_EQ(shown(), history[undo.position()]) << "edit " << i;
        ASSERT_EQ(ecu.tables, definition.map.tablesImage) << "edit " << i;
    }
    EXPECT_GT(undo.stepCount(), 50);
}

INSTANTIATE_TEST_SUITE_P(Load, TableSession, testing::Bool(),
                         [](const auto& load) { return load.param ? "Upwards" : "ToTheRight"; });

} // namespace
