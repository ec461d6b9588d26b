/*
 * Checks how variables of the memory map decide which axis tables a table uses, what these axes
 * measure, and when their breakpoints are replaced. The fixture holds a definition with its map
 * and tree; the tests set a variable and then ask for the axes of a node. Raw writes suffice for
 * the questions about axes, but the tests on breakpoints go through editMap, because undo and the
 * remembered breakpoints belong to an edit. A variable keeps its value until it is set again, so
 * the order of rows within a table matters.
 */
#include "Application/tables/axisRules.h"

#include "Application/memoryMap/mapEdit.h"
#include "Application/tables/axisUsers.h"
#include "Application/tables/windowClass.h"
#include "support/common/configTrees.h"
#include "support/common/foundation.h"

#include <gmock/gmock.h>

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

class AxisRules : public testing::Test {
protected:
    // Returns a reference into the definition's tree, valid as long as the fixture lives. A
    // missing table throws with its name, which ends the test instead of giving a null node.
    const eParamBlock& nodeOf(const char* table) const {
        for (const eParamBlock* node : definition.tree.collectTableNodes())
            if (node->variable == table) return *node;
        throw std::runtime_error(table);
    }
    wxString axisName(const char* table, TableSide side = TableSide::x) {
        const eMemoryMapTblEntry* axis = axesOf(nodeOf(table), definition.map).on(side);
        return axis ? axis->name : wxString("none");
    }

    // Declared before the definition, so it is built first and destroyed last.
    TestFoundation foundation;
    TestDefinition definition;
};

TEST_F(AxisRules, VariablesChooseTheAxisTable) {
    // The same value can mean different axes: with fuelingType 3 the VE table runs over TPS but
    // the ignition table over MAP. The engine speed side of the VE table does not react. For the
    // warmup table the load is on y, and a table may have no axis on a side at all.
    const struct {
        const char* table;
        TableSide side;
        const char* variable;
        int value;
        const char* axis;
    } cases[] = {
        {"veTable", TableSide::x, "fuelingType", 0, "mapBins"},
        {"veTable", TableSide::x, "fuelingType", 1, "tpsBins"},
        {"veTable", TableSide::x, "fuelingType", 3, "tpsBins"},
        {"veTable", TableSide::y, "fuelingType", 3, "rpmBins"},
        {"ignTable", TableSide::x, "fuelingType", 3, "mapBins"},
        {"ignTable", TableSide::x, "fuelingType", 2, "tpsBins"},
        {"lambdaTable", TableSide::x, "alphaNUseMAPForAFR", 0, "tpsBinsL8"},
        {"lambdaTable", TableSide::x, "alphaNUseMAPForAFR", 1, "mapBinsL8"},
        {"warmupTbl", TableSide::y, "fuelingType", 1, "tpsBinsWarmup"},
        {"dcBoostRef2", TableSide::x, "enableMAPControlBoost", 2, "targetBoostBins"},
        {"dcBoostRef2", TableSide::x, "enableMAPControlBoost", 3, "tpsBoostBins"},
        {"dbwCharacteristic1", TableSide::y, "dbwUseMAPAsYAxis", 1, "dbwMAPBins"},
        {"engineTorqueNm", TableSide::x, "dsgUseCombinedLoad", 0, "tpsBinsDSG"},
        {"engineTorqueNm", TableSide::x, "dsgUseCombinedLoad", 1, "dsgCombinedLoadBin"},
        {"nitrousS1Fuel", TableSide::y, "fuelingType", 0, "none"},
    };
    for (const auto& [table, side, variable, value, axis] : cases) {
        definition.map.setRawValueByName(variable, value);
        EXPECT_EQ(axisName(table, side), axis) << table << " with " << variable << " " << value;
    }
}

TEST_F(AxisRules, NodesCanNameTheirLoadAxes) {
    eParamBlock node(eTreeNodeKind::table);
    node.variable = "veTable";
    node.wndClass = "eTable3DWithLoad";
    node.wndParam1 = "mapBins8";
    // One parameter alone is not enough; the node's own axes replace the usual ones only when both
    // are given.
    EXPECT_EQ(axesOf(node, definition.map).x->name, "mapBins");
    node.wndParam2 = "tpsBins8";
    EXPECT_EQ(axesOf(node, definition.map).x->name, "mapBins8");
    definition.map.setRawValueByName("fuelingType", 1);
    // With both names given, fuelingType still picks between them: the first for MAP, the second
    // for TPS.
    EXPECT_EQ(axesOf(node, definition.map).x->name, "tpsBins8");
}

TEST_F(AxisRules, VariablesSayWhatAnAxisMeasures) {
    // Here it is the description and the limits of the axis that change. In the second
    // dsgCutReduction row fuelingType is still 1 from the row before, so the row also shows that
    // combined load takes precedence over TPS.
    const struct {
        const char* table;
        TableSide side;
        const char* variable;
        int value;
        const char* description;
        int max;
    } cases[] = {
        {"boostTarget1", TableSide::x, "boostXAxis", 1, "PPS", 100},
        {"accEnrichTbl", TableSide::y, "accEnrichType", 2, "MAP sensor rate", 2000},
        {"dbwCharacteristic1", TableSide::y, "dbwUseMAPAsYAxis", 2, "Prethrottle boost", 800},
        {"dbwCharacteristic1", TableSide::y, "dbwUseMAPAsYAxis", 0, "Engine RPM", 20000},
        {"dsgBlipLevel", TableSide::x, "dsgBlipUseRPM", 0, "RPM target error", 3000},
        {"dsgCutReduction", TableSide::y, "fuelingType", 1, "TPS", 200},
        {"dsgCutReduction", TableSide::y, "dsgUseCombinedLoad", 1, "Combined load", 200},
        {"customFuelCorrection2", TableSide::y, "fuelCustomCorrYAxisType2", 11, "Vehicle speed", 400},
        {"freqCustomTbl", TableSide::x, "freqTableAxis", 2, "CLT", 200},
        {"fuelTrimTbl3", TableSide::x, "fuelingType", 0, "MAP", 800},
        {"nitrousS1Fuel", TableSide::x, "nitrousS1Type", 2, "Engine RPM", 15000},
        {"nitrousS1Fuel", TableSide::x, "nitrousS1Type", 1, "DC", 100},
    };
    for (const auto& [table, side, variable, value, description, max] : cases) {
        definition.map.setRawValueByName(variable, value);
        // Applies the choice to the map's entries. It has to come after the variable is set and
        // before the axis is read.
        selectAxesFromVariables(nodeOf(table), definition.map);
        const eMemoryMapTblEntry* axis = axesOf(nodeOf(table), definition.map).on(side);
        EXPECT_EQ(axis->desc, description) << table << " with " << variable << " " << value;
        EXPECT_EQ(axis->max, max) << table << " with " << variable << " " << value;
    }
    // The type also sets the limits and the unit of the dose table itself. The reference points
    // into the map, so it shows the new values without another lookup.
    const eMemoryMapTblEntry& dose = *definition.map.getTable("nitrousS1Fuel");
    EXPECT_EQ(dose.min, -50);
    definition.map.setRawValueByName("nitrousS1Type", 3);
    selectAxesFromVariables(nodeOf("nitrousS1Fuel"), definition.map);
    EXPECT_EQ(dose.min, -2500);
    EXPECT_EQ(dose.unit(), "g/min");
}

TEST_F(AxisRules, AnAxisGetsNewBreakpointsOnlyWhereTheOldOnesAreUseless) {
    eMemoryMap& map = definition.map;
    // Works like an edit by the user: one undo step named after the variable, in which the new
    // value is also sent to the ECU.
    const auto change = [&](const wxString& variable, int value) {
        (void)editMap(map, variable, [&](EcuSender& ecu) {
            map.setRawValueByName(variable, value);
            ecu.sendVariable(*map.getVariable(variable));
        });
    };
    const auto cellsOf = [&](const wxString& name) {
        const eMemoryMapTblEntry& table = *map.getTable(name);
        std::vector<int> cells;
        for (int x = 0; x < table.width; ++x)
            cells.push_back(table.getRawCell(x, 0));
        return cells;
    };
    // 2500 is far beyond the 100 at which the axis for type 1 ends, so these breakpoints are
    // useless there. It also marks the list, which is looked for again below.
    map.getTable("nitrousS1Xaxis")->setRawCell(0, 0, 2500);
    const auto speeds = cellsOf("nitrousS1Xaxis");
    change("nitrousS1Type", 1);
    // Eight even steps from 0 to 100, rounded: 100 / 7 = 14.3 gives 14, 200 / 7 = 28.6 gives 29,
    // and so on.
    EXPECT_THAT(cellsOf("nitrousS1Xaxis"), ElementsAre(0, 14, 29, 43, 57, 71, 86, 100));
    change("nitrousS1Type", 0);
    // Going back restores the former breakpoints instead of computing new ones.
    EXPECT_EQ(cellsOf("nitrousS1Xaxis"), speeds);
    (void)map.undo.undo();
    // Undo takes back the variable and the cells in one step, so the breakpoints of type 1 return.
    EXPECT_THAT(cellsOf("nitrousS1Xaxis"), ElementsAre(0, 14, 29, 43, 57, 71, 86, 100));

    for (const auto& [variable, axis] : {std::pair("boostXAxis", "ppsBoostBins"),
                                         {"accEnrichType", "tpsRateBins"},
                                         {"fuelingType", "fuelTrimLoad"}}) {
        const auto bins = cellsOf(axis);
        const int former = map.getRawValueByName(variable);
        // The former value comes last, so each round leaves the map as it found it. These
        // breakpoints still serve under the other settings and must not be touched.
        for (const int value : {1, 2, former}) {
            change(variable, value);
            EXPECT_EQ(cellsOf(axis), bins) << axis << ": whoever tries a setting finds his own breakpoints";
        }
    }

    (void)replaceProject(map, ValuesHome::Origin::noFile(), [&] {
        map.setDefaults();
        map.setRawValueByName("nitrousS1Type", 1);
    });
    change("nitrousS1Type", 0);
    // Remembered breakpoints end with the project. Without that, the list marked with 2500 would
    // turn up in a project that never had it.
    EXPECT_NE(cellsOf("nitrousS1Xaxis"), speeds) << "which were another project's";
}

TEST_F(AxisRules, AnotherFuelingTypeAndBackLeavesEveryAxisAsItWas) {
    // Hides the fixture's definition, so the test works on a map of its own.
    TestDefinition definition;
    const auto choose = [&](int type) {
        EXPECT_TRUE(editMap(definition.map, "Fueling type", [&](EcuSender& ecu) {
            definition.map.setRawValueByName("fuelingType", type);
            ecu.sendVariable(*definition.map.getVariable("fuelingType"));
        }));
    };
    definition.map.getTable("fuelTrimLoad")->setRawCell(5, 0, 240);
    definition.map.getTable("dsgReductionLoadBins")->setRawCell(5, 0, 260);
    // A copy of the cells of all tables, so a change in any axis is noticed, not just in the two
    // set above.
    const auto before = definition.map.tablesImage;
    // Several rounds show that nothing drifts with repetition. The image is compared after each
    // change, so it must be the same under the other type too, not only after the return.
    for (int time = 0; time < 3; ++time) {
        for (const int type : {1, 0}) {
            choose(type);
            EXPECT_EQ(definition.map.tablesImage, before) << type << ", " << time;
        }
    }
}

TEST_F(AxisRules, RotarySwitchesComeOverThreeLines) {
    eParamBlock node(eTreeNodeKind::table);
    node.wndClass = "eRotarySwitchTable";
    // The parameter is either a number or the name of a variable that holds one. 9 is the ninth
    // switch itself, 12 the third on CAN and 20 the first on BT. A number without a switch gives
    // an empty name, while an unknown variable counts as 0 and gives zero.
    const std::pair<const char*, const char*> cases[] = {{"0", "zero"},
                                                         {"9", "rotarySwitch9"},
                                                         {"12", "rotarySwitchCAN3"},
                                                         {"20", "rotarySwitchBT1"},
                                                         {"30", ""},
                                                         {"tcAdjustInput", "rotarySwitch4"},
                                                         {"no such variable", "zero"}};
    // Makes the row with this variable's name resolve to number 4.
    definition.map.setRawValueByName("tcAdjustInput", 4);
    for (const auto& [parameter, channel] : cases) {
        node.wndParam1 = parameter;
        EXPECT_EQ(rotarySwitchChannel(node, definition.map), channel) << parameter;
    }
}

TEST_F(AxisRules, TablesTellAllAxesThatTheyCanHave) {
    // All candidates are listed whatever the variables say now, in contrast to axesOf, which
    // returns the current choice. The plain function covers the x side and the one for load the y
    // side.
    EXPECT_THAT(tableClassAxes(nodeOf("veTable"), definition.map), ElementsAre("mapBins", "tpsBins"));
    EXPECT_THAT(tableClassAxesForLoad(nodeOf("veTable"), definition.map), ElementsAre("rpmBins"));
    EXPECT_THAT(tableClassAxesForLoad(nodeOf("warmupTbl"), definition.map),
                ElementsAre("mapBinsWarmup", "tpsBinsWarmup"));
}

/// Whatever the user chooses, no table of a delivered definition comes to axes that do not fit it.
TEST_F(AxisRules, DeliveredTablesHaveFittingAxes) {
    for (const int version : {3070, 3075}) {
        // A definition of the given version takes the place of the fixture's, which serves here
        // only through its foundation.
        TestDefinition delivered(version);
        for (const eParamBlock* node : delivered.tree.collectTableNodes()) {
            const eMemoryMapTblEntry& table = *delivered.map.getTable(node->variable);
            EXPECT_TRUE(isKnownWindowClass(node->wndClass)) << node->wndClass;
            // An axis table holds its breakpoints in one row, so its width has to equal the
            // table's width for x and the table's height for y.
            for (const wxString& axis : tableClassAxes(*node, delivered.map))
                EXPECT_EQ(delivered.map.getTable(axis)->width, table.width) << table.name << " " << axis;
            for (const wxString& axis : tableClassAxesForLoad(*node, delivered.map))
                EXPECT_EQ(delivered.map.getTable(axis)->width, table.height) << table.name << " " << axis;
        }
    }
}

TEST_F(AxisRules, UsersOfAnAxisFollowTheVariables) {
    const auto users = [&](const char* axis) {
        return axisUserPaths(*definition.map.getTable(axis), definition.map, definition.tree);
    };
    // The path of an axis itself is the path of the table that uses it, followed by the axis
    // description.
    EXPECT_THAT(users("rpmBins2"), ElementsAre("Fueling / VE / VE table 2"));
    EXPECT_EQ(tablePath(*definition.map.getTable("rpmBins2"), definition.map, definition.tree),
              "Fueling / VE / VE table 2 / Engine RPM");
    // Other tables may share this axis, so the check is for one member and not for the whole list.
    EXPECT_THAT(users("mapBins"), Contains("Fueling / VE / VE table 1"));
    definition.map.setRawValueByName("fuelingType", 1);
    // fuelingType 1 moves the VE table to the TPS axis, so it must vanish from the users of the
    // MAP axis.
    EXPECT_THAT(users("mapBins"), Not(Contains("Fueling / VE / VE table 1")));
}

} // namespace
