/*
 * Drives the edits on tables and checks three results: the cells, the bytes sent to the ECU and
 * the undo steps. The fixture joins one map, its page tree and an EcuRecorder, so an edit made
 * through one ShownTable shows in another one over the same axis. Moving a breakpoint refits the
 * tables over it, and undo has to bring breakpoints and cells back together, also when a tuner has
 * changed cells in between through editMap with noUndoStep. An entry or paste that cannot be taken
 * as a whole returns an error and leaves the cells alone.
 */
#include "Application/tables/tableOperations.h"

#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/axisUsers.h"
#include "Application/tables/tableClipboard.h"
#include "Application/tables/tableSnapshot.h"
#include "Foundation/texts/textNames.h"
#include "shownTable.h"
#include "support/common/decimalComma.h"
#include "support/common/ecuRecorder.h"
#include "support/common/memoryMaps.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Row = std::vector<int>;

/// Tables that begin at byte 100, over uneven axes.
constexpr const char* tables = R"(<variables/><tables>
    <symbol name="filler" storage="ubyte" width="100"/>
    <symbol name="words" storage="word" width="8" height="8" max="9999"/>
    <symbol name="xBins" storage="word" width="3" bins="1" max="9000" default="3E8 7D0 FA0"/>
    <symbol name="yBins" storage="word" width="3" bins="1" max="9000" default="0 A 1E"/>
    <symbol name="tenths" storage="word" width="3" height="3" divider="10" max="5000" xBins="xBins" yBins="yBins"/>
    <symbol name="fixed" storage="word" width="3" height="3" isReadOnly="1"/>
    <symbol name="curveBins" storage="word" width="3" bins="1" max="300" default="0 64 C8"/>
    <symbol name="curve" storage="word" width="3" max="99" xBins="curveBins" defHex="1" default="0 A 14"/>
    <symbol name="other" storage="word" width="3" height="2" max="99" yBins="yBins" xBins="curveBins"/>
    <symbol name="turned" storage="word" width="2" height="3" max="99" xBins="xBins" yBins="curveBins" defHex="1"
            default="0 0 A A 14 14"/></tables>)";
// The curve is on the page of the sensors, and turned, over the same curveBins, is not; the tests
// expect only the curve to continue its slope at a new end.
constexpr const char* pages = R"(<item name="Sensors and inputs"><table name="curve" variable="curve"/></item>
    <item name="i"><table name="words" variable="words"/><table name="tenths" variable="tenths"/>
    <table name="fixed" variable="fixed"/><table name="other" variable="other"/>
    <table name="turned" variable="turned"/></item>)";

class TableEdits : public testing::Test {
protected:
    void SetUp() override { definition.map.ecu = &ecu; }

    ShownTable show(const char* table) {
        return {definition, liveData, *findTableNode(table, definition.tree)};
    }
    wxString lastStep() const {
        const eUndo& undo = definition.map.undo;
        return undo.stepCount() ? undo.stepName(undo.stepCount() - 1) : wxString();
    }

    TestFoundation foundation;
    TestDefinition definition{tables, pages};
    LiveData liveData;
    EcuRecorder ecu;
};

TEST_F(TableEdits, InterpolationFollowsTheBreakpoints) {
    ShownTable table = show("tenths");
    const auto fillCorners = [&] {
        definition.map.getTable("tenths")->setDefault();
        for (const auto& [cell, value] :
             {std::pair(TableCell{0, 0}, 10), {{2, 0}, 40}, {{0, 2}, 70}, {{2, 2}, 100}})
            table.model.setValue(cell, float(value));
    };
    fillCorners();
    // The columns lie at 1000, 2000 and 4000, so the middle one is a third of the way and 10 to 40
    // gives 20, raw 200. By plain column count it would be 25.
    EXPECT_TRUE(table.edits.interpolateHorizontal({{0, 0}, {2, 0}}));
    EXPECT_THAT(table.rows(), ElementsAre(Row{100, 200, 400}, Row{0, 0, 0}, Row{700, 0, 1000}));
    EXPECT_EQ(lastStep(), "Interpolate tenths");
    fillCorners();
    EXPECT_TRUE(table.edits.interpolateVertical({{0, 0}, {0, 2}}));
    EXPECT_THAT(table.rows(), ElementsAre(Row{100, 0, 400}, Row{300, 0, 0}, Row{700, 0, 1000}));
    fillCorners();
    // All cells follow from the four corners: the middle row has 30 at the left and 60 at the
    // right, and a third of the way between them is 40.
    EXPECT_TRUE(table.edits.interpolateDiagonal({{0, 0}, {2, 2}}));
    EXPECT_THAT(table.rows(), ElementsAre(Row{100, 200, 400}, Row{300, 400, 600}, Row{700, 800, 1000}));

    EXPECT_TRUE(table.edits.interpolateVertical({{0, 1}, {2, 2}}));
    EXPECT_EQ(definition.map.undo.stepCount(), 3) << "there is nothing between two neighbours";
}

TEST_F(TableEdits, AnEntryChangesAllCellsOrNone) {
    ShownTable table = show("tenths");
    CellSelection selection;
    selection.setTableSize(3, 3);
    selection.moveTo({1, 0}, true);
    const CellRange two = selection.cells();
    // Each entry starts again from 50 and 480. One that readEntry refuses counts as well, and then
    // the cells must be unchanged.
    const auto enter = [&](const char* text) {
        table.model.setValue({0, 0}, 50);
        table.model.setValue({1, 0}, 480);
        const auto entry = table.edits.readEntry(selection, text);
        EXPECT_TRUE(!entry || table.edits.setValues(two, *entry));
        return table.rows()[0];
    };
    EXPECT_THAT(enter("20+"), ElementsAre(700, 5000, 0));
    EXPECT_THAT(enter("21+"), ElementsAre(500, 4800, 0)) << "the second one cannot take it";
    EXPECT_THAT(enter("-5%"), ElementsAre(475, 4560, 0));
    EXPECT_THAT(enter("mbl"), ElementsAre(500, 4800, 0)) << "it has no lambda targets";
    // setValues checks the maximum of 500 by itself, also for an entry that did not come through
    // readEntry.
    EXPECT_FALSE(table.edits.setValues(two, {CellOperation::set, 501}));
    EXPECT_EQ(lastStep(), "Set value(s) in tenths");
}

TEST_F(TableEdits, VeCellsMultiplyByTheLambdaTargetOfTheirOperatingPoint) {
    TestDefinition delivered;
    ShownTable ve(delivered, liveData, delivered.page("Fueling", "VE table 1"));
    ShownTable lambda(delivered, liveData, delivered.page("Fueling", "Lambda target 1"));
    ASSERT_TRUE(ve.edits.setValues(ve.model.allCells(), {CellOperation::set, 50}));
    ASSERT_TRUE(lambda.edits.setValues(lambda.model.allCells(), {CellOperation::set, 1}));
    const TableCell fullLoad = lambda.model.allCells().last;
    // Only the column of the highest load gets 0.8, so one end of a VE row stays at 50 × 1 and the
    // other becomes 50 × 0.8 = 40.
    ASSERT_TRUE(lambda.edits.setValues({{fullLoad.x, 0}, fullLoad}, {CellOperation::set, 0.8}));

    constexpr CellEntry byLambda{CellOperation::multiplyByLambda};
    const auto multiply = [&] { return ve.edits.setValues(ve.model.allCells(), byLambda); };
    ASSERT_TRUE(multiply());
    EXPECT_EQ(ve.model.getValue({0, 7}), 50);
    EXPECT_EQ(ve.model.getValue(ve.model.allCells().last), 40);

    // The VE table now has the throttle as its load while the lambda targets stay with the
    // pressure, so the cells find no targets and none changes.
    delivered.map.setRawValueByName("fuelingType", 1);
    delivered.map.setRawValueByName("alphaNUseMAPForAFR", 1);
    EXPECT_FALSE(multiply()) << "throttle positions are no pressures";
    EXPECT_EQ(ve.model.getValue(ve.model.allCells().last), 40);
}

TEST_F(TableEdits, SendsFromTheFirstToTheLastCell) {
    const CellEntry one{CellOperation::set, 1};
    EXPECT_TRUE(show("words").edits.setValues({{1, 0}, {2, 1}}, one));
    // Cell {1, 0} begins 2 bytes after 100 and {2, 1}, the eleventh, ends 22 bytes after it: 20
    // bytes in one write, including the cells between.
    EXPECT_THAT(ecu.writes, ElementsAre("tables 102 20"));

    TestDefinition packed(R"(<variables/><tables><symbol name="filler" storage="ubyte" width="100"/>
        <symbol name="t" storage="u12" width="8" height="8"/></tables>)",
                          R"(<item name="i"><table name="t" variable="t"/></item>)");
    packed.map.ecu = &ecu;
    ecu.writes.clear();
    EXPECT_TRUE(ShownTable(packed, liveData, packed.page("i", "t")).edits.setValues({{1, 0}, {2, 1}}, one));
    // With 12 bits per cell the second one begins within byte 1 and the eleventh ends within byte
    // 16. Both bytes are shared with a neighbour and go out whole, which makes 16.
    EXPECT_THAT(ecu.writes, ElementsAre("tables 101 16"));
}

TEST_F(TableEdits, TellWhenTheEcuKeepsOtherValues) {
    ShownTable table = show("words");
    ecu.refusals = 1;
    EXPECT_TRUE(table.edits.modifySelection({{0, 0}, {0, 0}}, 5)) << "a second try went through";
    // Two refusals use up both tries. The cell has had 5 added twice by now, and the edit is kept
    // although it returns an error.
    ecu.refusals = 2;
    EXPECT_FALSE(table.edits.modifySelection({{0, 0}, {0, 0}}, 5));
    EXPECT_EQ(table.model.getValue({0, 0}), 10) << "the edit stands all the same";
    // More than two tries for each of the four tables that a change of curveBins sends.
    ecu.refusals = 9;
    EXPECT_FALSE(show("curve").edits.setBreakpoint(TableSide::x, 1, 150));
    ecu.connected = false;
    EXPECT_TRUE(table.edits.modifySelection({{0, 0}, {0, 0}}, 5));
}

TEST_F(TableEdits, StayInsideTheTableAndOutOfReadOnlyOnes) {
    ShownTable table = show("words");
    // Cut down to the one cell {7, 0}: byte 100 + 7 × 2 = 114, length 2.
    EXPECT_TRUE(table.edits.modifySelection({{7, -1}, {8, 0}}, 5));
    EXPECT_THAT(ecu.writes, ElementsAre("tables 114 2"));
    // A target wholly outside the table, or a read-only table, is no error but also no step, so
    // only the first edit counts.
    EXPECT_TRUE(table.edits.modifySelection({{-3, -3}, {-1, -1}}, 5));
    EXPECT_TRUE(table.edits.copyValue({7, 0}, {8, 0}));
    EXPECT_TRUE(show("fixed").edits.modifySelection({{0, 0}, {2, 2}}, 5));
    EXPECT_EQ(definition.map.undo.stepCount(), 1);
}

TEST_F(TableEdits, AutomodifyLiftsWhatIsAboveTheSelection) {
    ShownTable table = show("tenths");
    table.edits.automodifyAbove = true;
    table.model.setValue({1, 2}, 90);
    // The rows above rise to at least the new 50; the 90 in row 2 stays.
    EXPECT_TRUE(table.edits.setValues({{0, 0}, {1, 0}}, {CellOperation::set, 50}));
    EXPECT_THAT(table.rows(), ElementsAre(Row{500, 500, 0}, Row{500, 500, 0}, Row{500, 900, 0}));
    EXPECT_THAT(ecu.writes, ElementsAre(wxString::Format("tables %d 18", table.model.table().byteOffset)));

    foundation.settings.loadOnYAxis = true;
    // The number is in raw steps, so 900 becomes 905. With this setting the lift goes along the
    // row to {2, 2}, though the table itself is not turned.
    EXPECT_TRUE(table.edits.modifySelection({{1, 2}, {1, 2}}, 5));
    EXPECT_THAT(table.rows(), ElementsAre(Row{500, 500, 0}, Row{500, 500, 0}, Row{500, 905, 905}));
}

TEST_F(TableEdits, EqualizingMovesHalfwayToTheNeighbours) {
    ShownTable table = show("words");
    table.model.setValue({1, 0}, 30);
    table.model.setValue({1, 1}, 60);
    // Each cell goes half way to the mean of the cells around it. The first has 30, 0 and 60, mean
    // 30, and goes from 0 to 15; the second has one 60 among five, mean 12, and goes from 30 to
    // 21.
    EXPECT_TRUE(table.edits.equalizeSelection({{0, 0}, {1, 0}}));
    EXPECT_THAT(table.rows()[0], ElementsAre(15, 21, 0, 0, 0, 0, 0, 0)) << "from the values before";
}

TEST_F(TableEdits, CopiedCellsPasteBackAsTheyWere) {
    ShownTable table = show("tenths");
    for (int i = 0; i < 4; ++i)
        table.model.setValue({i % 2, i / 2}, 123.4F + 100 * float(i));
    const wxString text = cellsAsText(table.model, {{0, 0}, {1, 1}});
    EXPECT_EQ(text, "323.4\t423.4\r\n123.4\t223.4\r\n");

    CellSelection selection;
    selection.setTableSize(3, 3);
    // A single cell takes the block as its upper left corner, so the first line of the text lands
    // in row 2 and the second in row 1.
    selection.moveTo({1, 2});
    EXPECT_TRUE(table.edits.pasteCells(selection, text));
    EXPECT_THAT(table.rows(), ElementsAre(Row{1234, 2234, 0}, Row{3234, 1234, 2234}, Row{0, 3234, 4234}));
    EXPECT_EQ(selection.cells(), (CellRange{{1, 1}, {2, 2}}));
    EXPECT_EQ(lastStep(), "Paste cells in tenths");

    EXPECT_FALSE(table.edits.readEntry(selection, "9")) << "it may be meant for one cell";
    EXPECT_TRUE(table.edits.readEntry(selection, "9+"));

    selection.moveTo({2, 1});
    selection.moveTo({0, 2}, true);
    EXPECT_TRUE(table.edits.pasteCells(selection, "1\t2\t3\n"));
    EXPECT_THAT(table.rows(), ElementsAre(testing::_, Row{10, 20, 30}, Row{10, 20, 30}))
        << "as often as it fits";

    const auto before = table.rows();
    // The copy has the size of the table, so it starts at the table's corner and not at the
    // cursor, where it would not fit.
    selection.moveTo({1, 1});
    EXPECT_TRUE(table.edits.pasteCells(selection, cellsAsText(table.model, table.model.allCells())));
    EXPECT_EQ(table.rows(), before) << "a whole table covers the table";
}

TEST_F(TableEdits, ASystemWithADecimalCommaGetsItInCopiedCells) {
    const DecimalComma system(foundation.folder);
    ShownTable table = show("tenths");
    table.model.setValue({0, 0}, 432.5);
    const wxString text = cellsAsText(table.model, {{0, 0}, {1, 0}});
    EXPECT_EQ(text, "432,5\t0,0\r\n");
    CellSelection selection;
    selection.setTableSize(3, 3);
    selection.moveTo({1, 2});
    EXPECT_TRUE(table.edits.pasteCells(selection, text));
    EXPECT_EQ(table.model.getValue({1, 2}), 432.5);
}

TEST_F(TableEdits, CopiedCellsAreInTheUnitsOfTheScreen) {
    definition.map.getTable("words")->setUnit("kPa");
    // Imperial units: 100 kPa are copied as 14.5, and 14.5 psi are 99.97 kPa, which the cell
    // rounds back to 100.
    foundation.settings.setValue(Option::usedUnits, 1);
    ShownTable table = show("words");
    table.model.setValue({0, 0}, 100);
    const wxString text = cellsAsText(table.model, {{0, 0}, {0, 0}});
    EXPECT_EQ(text, "14.5\r\n");
    CellSelection selection;
    selection.setTableSize(8, 8);
    selection.moveTo({5, 5});
    EXPECT_TRUE(table.edits.pasteCells(selection, text));
    EXPECT_EQ(table.model.getValue({5, 5}), 100);
}

TEST_F(TableEdits, ABlockIsPastedAsAWholeOrNotAtAll) {
    const std::vector<Row> refused(3, Row{5, 5, 5});
    // The first line of a text goes to the highest row, the last Row here. A tab at the end of
    // each line adds no column, and a decimal comma is read. Refused are uneven lines, a gap,
    // letters, a block larger than the table, 501 above the maximum of 500 and an empty text.
    const struct {
        const char* text;
        std::vector<Row> expected;
    } cases[] = {
        {"1\t2\t3\n4\t5\t6\n", {{5, 5, 5}, {40, 50, 60}, {10, 20, 30}}},
        {"1\t\r\n2\t\r\n", {{5, 5, 5}, {20, 5, 5}, {10, 5, 5}}},
        {"1,5", {{5, 5, 5}, {5, 5, 5}, {15, 5, 5}}},
        {"1\t2\t3\n4", refused},
        {"1\n\n3", refused},
        {"1\tabc\t3", refused},
        {"1\t2\t3\t4", refused},
        {"1\n2\n3\n4", refused},
        {"1\t501", refused},
        {"", refused},
    };
    ShownTable table = show("tenths");
    for (const auto& [text, expected] : cases) {
        ASSERT_TRUE(table.edits.setValues(table.model.allCells(), {CellOperation::set, 0.5}));
        CellSelection selection;
        selection.setTableSize(3, 3);
        selection.moveTo({0, 2});
        const auto pasted = table.edits.pasteCells(selection, text);
        EXPECT_EQ(bool(pasted), expected != refused) << text;
        EXPECT_TRUE(pasted || pasted.error() != localizedText(Text::numberUnreadable)) << "nothing is typed";
        EXPECT_EQ(table.rows(), expected) << text;
    }
}

TEST_F(TableEdits, MovedBreakpointsKeepTheSurfaces) {
    ShownTable curve = show("curve");
    ShownTable turned = show("turned");
    // Between 10 at 100 and 20 at 200 the line has 15 at 150, and turned follows along its y side.
    EXPECT_TRUE(curve.edits.setBreakpoint(TableSide::x, 1, 150));
    EXPECT_EQ(lastStep(), "Modify breakpoint of curve");
    EXPECT_THAT(curve.rows(), ElementsAre(Row{0, 15, 20}));
    EXPECT_THAT(turned.rows(), ElementsAre(Row{0, 0}, Row{15, 15}, Row{20, 20}));
    const auto wholeTable = [&](const char* name) {
        const eMemoryMapTblEntry& table = *definition.map.getTable(name);
        return wxString::Format("tables %d %d", table.byteOffset, table.getByteSize());
    };
    // The axis goes first, then the tables over it, also other, whose cells are all 0 and do not
    // change.
    EXPECT_THAT(ecu.writes, ElementsAre(wholeTable("curveBins"), wholeTable("curve"), wholeTable("other"),
                                        wholeTable("turned")));

    // The cases build on each other, and a breakpoint stays one raw step off its neighbours: from
    // 0, 150, 200 the entry 250 stops at 199, then -5 at 1, then 90 at 0 and 0 at 2.
    for (const auto& [index, value, stored] : {std::tuple(1, 250, 199), {1, -5, 1}, {0, 90, 0}, {2, 0, 2}}) {
        EXPECT_TRUE(curve.edits.setBreakpoint(TableSide::x, index, value));
        EXPECT_EQ(curve.model.getBin(TableSide::x, index), stored) << value;
    }
}

TEST_F(TableEdits, ANewEndContinuesTheSlopeOfASensorWithinTheLimits) {
    ShownTable curve = show("curve"); // 0, 10, 20 at 0, 100, 200
    // The slope of 0.1 from 100 to 200 gives 30 at 300; turned keeps its last value instead.
    EXPECT_TRUE(curve.edits.setBreakpoint(TableSide::x, 2, 300));
    EXPECT_THAT(curve.rows(), ElementsAre(Row{0, 10, 30})) << "still 20 at 200";
    EXPECT_THAT(show("turned").rows(), ElementsAre(Row{0, 0}, Row{10, 10}, Row{20, 20})) << "no sensor";
    curve.model.setValue({2, 0}, 90);
    EXPECT_TRUE(curve.edits.setBins(TableSide::x, {0, 200}));
    EXPECT_THAT(curve.rows(), ElementsAre(Row{0, 10, 50}));
    curve.model.setValue({2, 0}, 90);
    // The slope of 0.8 would give 170, but the table ends at 99.
    EXPECT_TRUE(curve.edits.setBreakpoint(TableSide::x, 2, 300));
    EXPECT_THAT(curve.rows(), ElementsAre(Row{0, 10, 99}));
}

TEST_F(TableEdits, AFarNewEndKeepsTheFormerOneAndIsNoWildGuess) {
    ShownTable curve = show("curve");
    EXPECT_TRUE(curve.edits.setBreakpoint(TableSide::x, 1, 180));
    curve.model.setValue({1, 0}, 10); // 0, 10, 20 at 0, 180, 200
    // The last slope, 10 over 20 units, would reach 70 at 300. The inner breakpoint gives way from
    // 180 to 200, so the former end keeps its 20.
    EXPECT_TRUE(curve.edits.setBreakpoint(TableSide::x, 2, 300));
    EXPECT_EQ(curve.model.getBin(TableSide::x, 1), 200);
    EXPECT_THAT(curve.rows(), ElementsAre(Row{0, 20, 32})) << "2 × 20 - 8.3, not 70";
}

TEST(TableSnapshot, WithMoreLoadOnlyWhatTheEngineSurvives) {
    eTableSnapshot table({60, 80, 100}, {1000, 2000, 3000});
    table.continuesSlope = true;
    table.cells = {30, 28, 26, 28, 28, 35, 30, 28, 12};
    // A true bound is an upper one and a false bound a lower one, drawn from the last cell with a
    // slope per unit of load. At 100 beyond the end, -0.1 allows at most 16, 25 and 2, and the
    // third row comes to -4 by itself. With {false, 0} no row ends below its last cell: 26 and 12
    // stay, and only the rising row grows, to 42.
    for (const auto& [bound, expected] :
         {std::pair(eTableSnapshot::Bound{true, -0.1}, Row{16, 25, -4}), {{false, 0}, {26, 42, 12}}}) {
        table.withMoreLoad = bound;
        Row beyond;
        for (const double speed : table.yBreakpoints)
            beyond.push_back(int(table.snapshotLookup(200, speed)));
        EXPECT_EQ(beyond, expected);
    }
}

TEST_F(TableEdits, DefaultsAreFittedToTheBreakpointsThatAreThere) {
    ShownTable curve = show("curve");
    EXPECT_TRUE(curve.edits.setBreakpoint(TableSide::x, 1, 150));
    EXPECT_TRUE(curve.edits.setValues(curve.model.allCells(), {CellOperation::set, 7}));
    // The defaults 0, 10, 20 belong to 0, 100, 200 and are read at the breakpoints in place, so
    // 150 gets 15; the axis is not reset.
    EXPECT_TRUE(curve.edits.restoreDefaults());
    EXPECT_THAT(curve.rows(), ElementsAre(Row{0, 15, 20}));
    EXPECT_EQ(curve.model.getBin(TableSide::x, 1), 150);
}

TEST_F(TableEdits, AnyEditOfAnAxisKeepsTheSurfacesOverIt) {
    eMemoryMap& map = definition.map;
    eMemoryMapTblEntry &axis = *map.getTable("curveBins"), &curve = *map.getTable("curve");
    // This edit brings the axis and the cells of the curve, so these are taken as they are. It
    // does not set turned, which is fitted: 10 at 100 makes 5 at 50. One undo takes back both.
    ASSERT_TRUE(editMap(map, "Preset", [&](EcuSender& sender) {
        axis.setRawCell(1, 0, 50);
        sender.sendTable(axis);
        for (int x = 0; x < 3; ++x)
            curve.setRawCell(x, 0, x);
        sender.sendTable(curve);
    }));
    EXPECT_THAT(show("curve").rows(), ElementsAre(Row{0, 1, 2})) << "it came with its breakpoints";
    EXPECT_THAT(show("turned").rows(), ElementsAre(Row{0, 0}, Row{5, 5}, Row{20, 20}));
    EXPECT_TRUE(map.undo.undo());
    EXPECT_THAT(show("turned").rows(), ElementsAre(Row{0, 0}, Row{10, 10}, Row{20, 20}));
}

TEST_F(TableEdits, ATunedCellStaysWhereItWasMeasuredWhenItsBreakpointGoesBack) {
    ShownTable curve = show("curve");
    const auto tune = [&](int raw) {
        EXPECT_TRUE(editMap(definition.map, noUndoStep,
                            [&](EcuSender&) { definition.map.getTable("curve")->setRawCell(1, 0, raw); }));
    };
    EXPECT_TRUE(curve.edits.setBreakpoint(TableSide::x, 1, 160));
    EXPECT_THAT(curve.rows(), ElementsAre(Row{0, 16, 20}));
    for (const int raw : {24, 32})
        tune(raw);
    // The tuner's edits have no step of their own, so this takes back the breakpoint. The tuned 32
    // at 160 is read at 100: 32 × 100 / 160 = 20, not the former 10.
    EXPECT_TRUE(definition.map.undo.undo());
    EXPECT_EQ(curve.model.getBin(TableSide::x, 1), 100);
    EXPECT_THAT(curve.rows(), ElementsAre(Row{0, 20, 20}));
    EXPECT_TRUE(definition.map.undo.redo());
    EXPECT_THAT(curve.rows(), ElementsAre(Row{0, 32, 20}));
}

TEST_F(TableEdits, ATunersFindingStaysWithItsLoadWhenOtherBreakpointsComeBack) {
    eMemoryMapTblEntry &axis = *definition.map.getTable("curveBins"),
                       &curve = *definition.map.getTable("curve");
    // After the import the last cell is at 100, where the restored axis has its middle one,
    // formerly 10. Tuning away from 10, up to 25, is kept there. Going from 0 to 3 or from 30 to
    // 20 only moved towards 10, so 10 comes back. The cell at 200 lay beyond the imported axis and
    // is 20 again.
    const struct {
        Row imported, tuned, restored;
    } cases[] = {
        {{0, 5, 10}, {0, 5, 25}, {0, 25, 20}}, // there was no boost to run in
        {{0, 0, 0}, {0, 0, 3}, {0, 10, 20}},   // a mistake is no finding
        {{0, 5, 30}, {0, 5, 20}, {0, 10, 20}},
    };
    for (const auto& [imported, tuned, restored] : cases) {
        ASSERT_TRUE(editMap(definition.map, "Import", [&](EcuSender& sender) {
            axis.setFirstRow(Row{0, 50, 100});
            curve.setFirstRow(imported);
            sender.sendTable(axis);
            sender.sendTable(curve);
        }));
        ASSERT_TRUE(editMap(definition.map, noUndoStep, [&](EcuSender&) { curve.setFirstRow(tuned); }));
        ASSERT_TRUE(definition.map.undo.undo());
        EXPECT_THAT(axis.firstRow(), ElementsAre(0, 100, 200));
        EXPECT_EQ(curve.firstRow(), restored);
        curve.setFirstRow(Row{0, 10, 20});
    }
}

TEST_F(TableEdits, UndoTakesAnEditBackAlsoWhereATunerHasHardlyTouchedIt) {
    ShownTable curve = show("curve"); // 0, 10, 20
    EXPECT_TRUE(curve.edits.setValues(curve.model.allCells(), {CellOperation::set, 5}));
    eMemoryMapTblEntry& table = *definition.map.getTable("curve");
    const auto tune = [&](int x, int change) {
        EXPECT_TRUE(editMap(definition.map, noUndoStep,
                            [&](EcuSender&) { table.setRawCell(x, 0, table.getRawCell(x, 0) + change); }));
    };
    tune(2, 1);
    for (int step = 0; step < 7; ++step)
        tune(1, 1);
    for (const int step : {-1, 1})
        tune(0, step);
    EXPECT_THAT(curve.rows(), ElementsAre(Row{5, 12, 6}));
    // The middle cell, 7 steps from the edit's 5, keeps its 12, while the last one, moved by a
    // single step, returns to 20. The first ends at 1, one above its former 0, although its two
    // steps cancel out.
    EXPECT_TRUE(definition.map.undo.undo());
    EXPECT_THAT(curve.rows(), ElementsAre(Row{1, 12, 20}));
}

TEST_F(TableEdits, ABreakpointChangesAloneOnAnAxisThatHasGotOtherLimits) {
    ShownTable curve = show("curve");
    curve.model.axis(TableSide::x)->max = 50; // its breakpoints are 0, 100 and 200
    // The breakpoints 100 and 200 are above the new limit of 50 but are not pulled down when
    // another one moves. The last one cannot become 40, since it has to stay above 100, so that
    // edit changes nothing.
    EXPECT_TRUE(curve.edits.setBreakpoint(TableSide::x, 0, 10));
    EXPECT_FALSE(curve.edits.setBreakpoint(TableSide::x, 2, 40));
    EXPECT_EQ(curve.model.getBin(TableSide::x, 1), 100);
    EXPECT_EQ(curve.model.getBin(TableSide::x, 2), 200);
    EXPECT_THAT(curve.rows(), ElementsAre(Row{1, 10, 20}));
}

TEST_F(TableEdits, BinsWizardSpreadsBreakpoints) {
    TestDefinition wizard(
        R"(<variables/><tables><symbol name="bins" storage="ubyte" width="5" bins="1" max="200"
        default="1 2 3 4 5"/><symbol name="t" storage="word" width="5" xBins="bins"/></tables>)",
        R"(<item name="i"><table name="t" variable="t"/></item>)");
    ShownTable table(wizard, liveData, wizard.page("i", "t"));
    const auto bins = [&] {
        Row raws;
        for (int i = 0; i < 5; ++i)
            raws.push_back(int(table.model.getBin(TableSide::x, i)));
        return raws;
    };
    EXPECT_TRUE(table.edits.setBins(TableSide::x, {0, 100, BinSpacing::linear}));
    EXPECT_THAT(bins(), ElementsAre(0, 25, 50, 75, 100));
    // Both exponential spacings crowd the low end, this one more: its results fit a power of about
    // 1.6, with 100 × 0.5 ^ 1.6 = 33 in the middle.
    EXPECT_TRUE(table.edits.setBins(TableSide::x, {0, 100, BinSpacing::exponential2}));
    EXPECT_THAT(bins(), ElementsAre(0, 11, 33, 63, 100));
    EXPECT_TRUE(table.edits.setBins(TableSide::x, {0, 100, BinSpacing::exponential1}));
    EXPECT_THAT(bins(), ElementsAre(0, 14, 38, 67, 100));
    EXPECT_EQ(wizard.map.undo.stepName(2), "Modify breakpoints by wizard of t");

    // Too close for whole numbers, once rounded; no range; beyond the axis.
    for (const AxisBins& refused : {AxisBins{1.9, 4.1}, AxisBins{10, 10}, AxisBins{190, 900}}) {
        // 1.9 to 4.1 becomes 2 to 4, three whole numbers for five breakpoints, and 900 is above
        // the maximum of 200.
        const auto result = table.edits.setBins(TableSide::x, refused);
        ASSERT_FALSE(result);
        EXPECT_EQ(result.error(), localizedText(Text::binsNotGenerated));
    }
    EXPECT_THAT(bins(), ElementsAre(0, 14, 38, 67, 100));
    EXPECT_EQ(wizard.map.undo.stepCount(), 3);
}

} // namespace
