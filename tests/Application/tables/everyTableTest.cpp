/*
 * Runs breakpoint edits, pastes and resets over the tables of the definition and compares the raw
 * cells afterwards. RoughTables fills the cells unevenly, so a wrongly fitted one shows, and
 * forEachTable opens the writable tables one after another on the same map. Since a moved
 * breakpoint refits cells and axes are shared between tables, one visit can change what another
 * table holds; several tests therefore compare or restore the whole tablesImage and not just the
 * open table.
 */
#include "Application/memoryMap/mapEdit.h"
#include "Application/tables/axisUsers.h"
#include "Application/tables/tableClipboard.h"
#include "shownTable.h"
#include "support/common/ecuRecorder.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <set>

namespace {

/// A definition in which no table is flat, so that each of its cells shows where it comes from.
struct RoughTables : TestDefinition {
    RoughTables() {
        for (const eParamBlock* node : tree.collectTableNodes()) {
            selectAxesFromVariables(*node, map);
            eMemoryMapTblEntry& table = *map.getTable(node->variable);
            const float lowest = table.getMinValue(), room = table.getMaxValue() - lowest;
            // The factor runs from 3/18 to 14/18, which keeps the cells off both limits and leaves
            // room to fit them. Neighbours differ: along a row it goes 3, 10, 5 eighteenths.
            for (int y = 0; y < table.height; ++y)
                for (int x = 0; x < table.width; ++x)
                    table.setCellValue(x, y, lowest + room * float((7 * x + 5 * y) % 12 + 3) / 18);
        }
    }
    template <typename Visit>
    void forEachTable(LiveData& liveData, const Visit& visit) {
        for (const eParamBlock* node : tree.collectTableNodes())
            if (!map.getTable(node->variable)->isReadOnly) visit(ShownTable(*this, liveData, *node));
    }
};

class EveryTable : public testing::Test {
protected:
    TestFoundation foundation;
    LiveData liveData;
    RoughTables rough;
};

TEST_F(EveryTable, HasItsCellsBackWithAMistypedBreakpoint) {
    const eMemoryMap before(rough.map);
    int axes = 0;
    rough.forEachTable(liveData, [&](ShownTable table) {
        for (const TableSide side : {TableSide::x, TableSide::y}) {
            if (!table.model.axis(side)) continue;
            const int last = table.model.axis(side)->width - 1;
            const auto at = [&](int index) { return table.model.getBin(side, index); };
            const double meant = at(last), mistyped = (at(last - 1) + at(last)) / 2;
            ASSERT_TRUE(table.edits.setBreakpoint(side, last, mistyped));
            // Counts only moves that changed a byte; the sum at the end shows that the test did
            // not pass by doing nothing.
            axes += rough.map.tablesImage != before.tablesImage;
            ASSERT_TRUE(table.edits.setBreakpoint(side, last, meant));
            EXPECT_EQ(rough.map.tablesImage, before.tablesImage) << table.model.node().variable;
            // After a mismatch the next axis still starts from intact cells.
            rough.map.tablesImage = before.tablesImage;
        }
    });
    EXPECT_GT(axes, 100);
}

TEST_F(EveryTable, HasThemBackAlsoWhenTheCellsOfAnotherOneChangeMeanwhile) {
    const auto show = [&](const char* name) {
        return ShownTable(rough, liveData, *findTableNode(name, rough.tree));
    };
    ShownTable ignition = show("ignTable"), fuel = show("veTable");
    const int last = ignition.model.axis(TableSide::x)->width - 1;
    const double meant = ignition.model.getBin(TableSide::x, last);
    const auto before = ignition.rows();
    ASSERT_TRUE(fuel.edits.setBreakpoint(TableSide::x, last, meant - 5));
    EXPECT_NE(ignition.rows(), before);
    // An edit of the fuel cells must not cost the ignition cells what they had before the shared
    // axis moved.
    fuel.model.setValue({0, 0}, fuel.model.getValue({0, 0}) + 1);
    ASSERT_TRUE(fuel.edits.setBreakpoint(TableSide::x, last, meant));
    EXPECT_EQ(ignition.rows(), before);
}

TEST_F(EveryTable, HasNoCellsOfTheThrottleBackOverThePressure) {
    // Gives the last raw cell of the last row, the one at the highest breakpoint.
    const auto setBins = [&](double highest) {
        ShownTable table(rough, liveData, *findTableNode("lcIgnRetard", rough.tree));
        EXPECT_TRUE(table.edits.setBins(TableSide::x, {0, highest}));
        return table.rows().back().back();
    };
    const int atFullThrottle = setBins(100), atHalf = setBins(50);
    ASSERT_NE(atHalf, atFullThrottle);
    // From here the axis means pressure. Widened again as throttle it could bring the cell of 100
    // back; as pressure it has to keep the cell of 50.
    EXPECT_TRUE(editMap(rough.map, "X axis of the tables",
                        [&](EcuSender&) { rough.map.setRawValueByName("lcLoadAxisType", 1); }));
    EXPECT_EQ(setBins(300), atHalf) << "what the engine has beyond 50 kPa";
}

TEST_F(EveryTable, HasBothPointsAsTheyWereTypedWhenItIsTheLineOfASensor) {
    EcuRecorder ecu;
    rough.map.ecu = &ecu;
    const TestDefinition delivered;
    int lines = 0;
    rough.forEachTable(liveData, [&](ShownTable table) {
        if (!table.model.table().isSensorLine()) return;
        ++lines;
        const auto typed = table.rows();
        for (const int point : {0, 1})
            ASSERT_TRUE(table.edits.setBreakpoint(TableSide::x, point, point ? 4.5 : 0.5));
        EXPECT_EQ(table.rows(), typed);
        // Only the writes of restoreDefaults count below: for a sensor line it sends axis and
        // cells, both whole and both with the delivered values.
        ecu.writes.clear();
        ASSERT_TRUE(table.edits.restoreDefaults());
        for (const eMemoryMapTblEntry* each : {table.model.axis(TableSide::x), &table.model.table()}) {
            EXPECT_EQ(each->firstRow(), delivered.map.getTable(each->name)->firstRow()) << each->name;
            EXPECT_THAT(ecu.writes, testing::Contains(wxString::Format("tables %d %d", each->byteOffset,
                                                                       each->getByteSize())));
        }
    });
    EXPECT_EQ(lines, 10);
}

/// Spreads the breakpoints of all axes to where the engine has not been yet.
void widenAxes(TestDefinition& definition, LiveData& liveData) {
    std::set<wxString> done;
    for (const eParamBlock* node : definition.tree.collectTableNodes()) {
        ShownTable table(definition, liveData, *node);
        for (const TableSide side : {TableSide::x, TableSide::y}) {
            const eMemoryMapTblEntry* const axis = table.model.axis(side);
            const bool follows = !table.model.table().isSensorLine();
            // A shared axis is widened once, or it would grow by 30 % with each table over it. The
            // insertion comes last, so a sensor line does not mark its axis as done.
            if (!axis || !follows || !done.insert(axis->name).second) continue;
            const AxisBins present = AxisBins::of(*axis);
            // For 0 to 100 this gives 130, or the limit of the axis if that is lower.
            const double further = present.highest + 0.3 * (present.highest - present.lowest);
            (void)table.edits.setBins(side,
                                      {present.lowest, std::min<double>(further, axis->getMaxDisplay())});
        }
    }
}

TEST_F(EveryTable, IsFittedAlikeWhetherItIsCopiedOrItsBreakpointsMove) {
    // The donor keeps the narrower axes with the same rough cells, so pasting from it has to
    // repeat the fitting that widenAxes caused in rough.
    RoughTables donor;
    widenAxes(rough, liveData);
    int fitted = 0;
    rough.forEachTable(liveData, [&](ShownTable table) {
        const wxString& name = table.model.node().variable;
        const CopiedTable copied = CopiedTable::of(ShownTable(donor, liveData, table.model.node()).model);
        if (!copied.hasToBeFitted(table.model)) return;
        ++fitted;
        const auto expected = rough.map.tablesImage;
        // Wiped first, so the expected bytes can only come from the paste.
        table.model.table().setDefault();
        CellSelection selection;
        selection.setTableSize(table.model.getColumnCount(), table.model.getRowCount());
        selection.selectAll();
        ASSERT_TRUE(table.edits.pasteCells(selection, copied.text, &copied)) << name;
        EXPECT_EQ(rough.map.tablesImage, expected) << name;
    });
    EXPECT_GT(fitted, 100);

    TestDefinition delivered;
    widenAxes(delivered, liveData);
    // Here the cells are defaults already fitted to wider axes, and restoring defaults must arrive
    // at the same bytes without touching the axes.
    const auto expected = delivered.map.tablesImage;
    for (const eParamBlock* node : delivered.tree.collectTableNodes()) {
        ASSERT_TRUE(ShownTable(delivered, liveData, *node).edits.restoreDefaults());
        EXPECT_EQ(delivered.map.tablesImage, expected) << node->variable;
        delivered.map.tablesImage = expected;
    }
}

} // namespace
