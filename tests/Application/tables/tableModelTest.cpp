/*
 * Checks the view of a table: which stored cell a view cell stands for, where the engine runs in
 * it and how values become fractions for colour and height. The fixture provides a small log
 * definition and tables with known cells. After a change of the setting or of an axis the tests
 * call refresh before they look again, and its result tells whether the view has turned. Locks are
 * checked against the same turning view.
 */
#include "Application/tables/tableModel.h"

#include "Application/autotune/cellLocks.h"
#include "shownTable.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;
using Row = std::vector<int>;

class TableModel : public testing::Test {
protected:
    void SetUp() override {
        const auto loaded =
            liveData.liveMap.parseXMLFile(foundation.folder.write("log.xml", R"(<log><frameData><variables>
            <symbol guid="0" name="zero" type="value" storage="ubyte"/>
            <symbol guid="1" name="MAP" type="value" storage="word"/>
            <symbol guid="2" name="RPM" type="value" storage="word"/></variables></frameData></log>)"));
        ASSERT_TRUE(loaded) << loaded.error();
    }

    // The offsets follow the symbols above: one byte for zero, then a word for MAP at 1 and one
    // for RPM at 3.
    static eLogFrame frame(int pressure, int speed) {
        eLogFrame frame;
        writeLittleEndian<std::uint16_t>(frame.bytes, 1, std::uint16_t(pressure));
        writeLittleEndian<std::uint16_t>(frame.bytes, 3, std::uint16_t(speed));
        return frame;
    }
    void record(const eLogFrame& newest) { liveData.frames.record({&newest, 1}); }

    TestFoundation foundation;
    // The defaults are hexadecimal: breakpoints 20, 40, 80 and 1000, 2000, cells 10 to 60 row by
    // row. The same veTable is opened with and without the window class, and the curve has that
    // class but a single row.
    TestDefinition definition{R"(<variables/><tables>
        <symbol name="mapBins" storage="word" width="3" bins="1" logdep="MAP" max="800" default="14 28 50"/>
        <symbol name="rpmBins" storage="word" width="2" bins="1" logdep="RPM" max="9000" default="3E8 7D0"/>
        <symbol name="veTable" storage="word" width="3" height="2" max="100" xBins="mapBins" yBins="rpmBins"
                defHex="1" default="A 14 1E 28 32 3C"/>
        <symbol name="curve" storage="word" width="3" max="100" xBins="mapBins" yBins="rpmBins"/></tables>)",
                              R"(<item name="i">
        <table name="VE" variable="veTable" wndClass="eTable3DWithLoad"/>
        <table name="plain" variable="veTable"/>
        <table name="curve" variable="curve" wndClass="eTable3DWithLoad"/></item>)"};
    LiveData liveData;
};

TEST_F(TableModel, LoadTablesTurnWhenTheUserWantsTheLoadUpwards) {
    ShownTable ve(definition, liveData, definition.page("i", "VE"));
    ShownTable plain(definition, liveData, definition.page("i", "plain"));
    ShownTable curve(definition, liveData, definition.page("i", "curve"));
    EXPECT_THAT(ve.rows(), ElementsAre(Row{10, 20, 30}, Row{40, 50, 60}));
    EXPECT_FALSE(ve.model.refresh());

    foundation.settings.loadOnYAxis = true;
    EXPECT_TRUE(ve.model.refresh());
    EXPECT_THAT(ve.rows(), ElementsAre(Row{10, 40}, Row{20, 50}, Row{30, 60}));
    EXPECT_EQ(ve.model.getValue({1, 2}), 60);
    EXPECT_EQ(ve.model.getBin(TableSide::y, 2), 80);
    // 1250 lies a quarter of the way from 1000 to 2000, and 60 half way from 40 to 80; speed is
    // now the x side.
    record(frame(60, 1250));
    EXPECT_EQ(ve.model.operatingPoint()->x, 0.25);
    EXPECT_EQ(ve.model.operatingPoint()->y, 1.5);
    // Without the window class nothing turns, nor does a table of one row.
    EXPECT_FALSE(plain.model.refresh());
    EXPECT_FALSE(curve.model.refresh());
}

TEST_F(TableModel, ShowsWhereTheEngineRuns) {
    ShownTable ve(definition, liveData, definition.page("i", "VE"));
    EXPECT_FALSE(ve.model.operatingPoint()) << "nothing was received yet";
    record(frame(20, 1000));
    // The newest frame counts, and 9999 stops at the last breakpoint, index 1.
    record(frame(60, 9999));
    EXPECT_EQ(ve.model.operatingPoint()->x, 1.5);
    EXPECT_EQ(ve.model.operatingPoint()->y, 1);
    EXPECT_EQ(ve.model.operatingPoint()->nearestCell(), (TableCell{2, 1}));
    // A cursor picks a recorded frame, here the first one, instead of the newest.
    liveData.cursorFrame = 0;
    EXPECT_EQ(ve.model.operatingPoint()->nearestCell(), (TableCell{0, 0}));
    liveData.history.add(frame(20, 1000));
    liveData.history.clear(); // the connection is lost
    EXPECT_TRUE(ve.model.operatingPoint()) << "the log is still there";
    liveData.cursorFrame = LiveData::noCursor;
    EXPECT_FALSE(ve.model.operatingPoint()) << "nobody knows where it runs now";

    ShownTable curve(definition, liveData, definition.page("i", "curve"));
    EXPECT_EQ(curve.model.operatingPoint(frame(40, 9999))->x, 1);
    EXPECT_EQ(curve.model.operatingPoint(frame(40, 9999))->y, 0);
    // Without a channel of that name there is nothing to place on the axis, so there is no point
    // at all.
    definition.map.getTable("mapBins")->logdep = "no such channel";
    curve.model.refresh();
    EXPECT_FALSE(curve.model.operatingPoint());
}

TEST_F(TableModel, ColoursAndHeightsRunFromTheSmallestToTheLargestValue) {
    ShownTable ve(definition, liveData, definition.page("i", "VE"));
    EXPECT_FLOAT_EQ(ve.model.getColourFraction({0, 0}), 0);
    EXPECT_FLOAT_EQ(ve.model.getColourFraction({2, 1}), 1);
    ve.model.autotuneView = true;
    EXPECT_FLOAT_EQ(ve.model.getColourFraction({2, 1}), 0.5);
    EXPECT_FLOAT_EQ(ve.model.getBinFraction(TableSide::x, 1), 1.F / 3);

    // Where all cells are equal nothing is divided by their range.
    ASSERT_TRUE(ve.edits.setValues(ve.model.allCells(), {CellOperation::set, 5}));
    // The axis loses its range as well: its middle breakpoint is then at 0 and not at 1/3.
    definition.map.getTable("mapBins")->setDefault();
    ve.model.refresh();
    EXPECT_EQ(ve.model.minValue(), 5);
    // The upper end is kept one above the lower one when they coincide, so the range is 1.
    EXPECT_EQ(ve.model.maxValue(), 6);
    EXPECT_EQ(ve.model.getValueFraction({1, 1}), 0);
    EXPECT_EQ(ve.model.getBinFraction(TableSide::x, 1), 0);
}

TEST_F(TableModel, LocksStayOnTheirCellsWhenTheTableTurns) {
    ShownTable ve(definition, liveData, definition.page("i", "VE"));
    ShownTable curve(definition, liveData, definition.page("i", "curve"));
    eRtaCellLocks locks;
    // Columns 3 to 9 do not exist and get no lock. One on the curve is not taken either.
    locks.setLocked(ve.model, {{2, 0}, {9, 0}}, true);
    locks.setLocked(curve.model, {{0, 0}, {0, 0}}, true);
    EXPECT_TRUE(locks.isLocked(ve.model, {2, 0}));
    EXPECT_FALSE(locks.isLocked(ve.model, {3, 0}));
    EXPECT_FALSE(locks.isLocked(ve.model, {0, 1}));
    EXPECT_FALSE(locks.isLocked(curve.model, {0, 0}));
    // Locking leaves the revision alone; further down unlocking raises it.
    EXPECT_EQ(locks.revision(), 0);

    foundation.settings.loadOnYAxis = true;
    ve.model.refresh();
    // The lock belongs to the stored cell {2, 0}, which the turned view shows at {0, 2}.
    EXPECT_TRUE(locks.isLocked(ve.model, {0, 2}));
    locks.setLocked(ve.model, ve.model.allCells(), false);
    EXPECT_FALSE(locks.isLocked(ve.model, {0, 2}));
    EXPECT_EQ(locks.revision(), 1);
}

} // namespace
