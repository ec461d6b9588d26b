/*
 * Checks that an axis gets its description, log channel, limits, unit and storage from the source
 * chosen for it, be it by number through getAxisTypeNames or by the variables of the map. The
 * map's table entries are changed in place, so a reference taken once shows each later choice. The
 * later tests guard what such a change could spoil: the default cells, the range that a file may
 * bring back and the highest raw number that a cell stores.
 */
#include "Application/tables/axisSources.h"

#include "Application/memoryMap/mapEdit.h"
#include "Application/tables/axisRules.h"
#include "support/common/configTrees.h"
#include "support/common/foundation.h"
#include "support/common/memoryMaps.h"

#include <gtest/gtest.h>

namespace {

TEST(AxisSources, DescribeTheAxisThatTheUserPicked) {
    struct Case {
        int type;
        const char* description;
        const char* channel;
        int max;
    };
    const Case cases[] = {{0, "MAP", "MAP", 800},
                          {49, "as before", "before", 7},
                          {4, "Analog Input #1", "analogIn1", 255},
                          {21, "CAN Analog #8", "CANain8", 255},
                          {63, "Rotary switch CAN #4", "rotarySwitchCAN4", 9},
                          {110, "CAN Analog #12", "CANain12", 255},
                          {125, "Fuel pressure error", "fuellPressureError", 2000},
                          {126, "as before", "before", 7}};
    // The entry starts with values that no listed source gives, so types 49 and 126 show that an
    // unknown number leaves all three alone.
    for (const Case& one : cases) {
        eMemoryMapTblEntry axis;
        axis.desc = "as before";
        axis.logdep = "before";
        axis.max = 7;
        getAxisTypeNames(axis, one.type);
        EXPECT_EQ(axis.desc, one.description);
        EXPECT_EQ(axis.logdep, one.channel);
        EXPECT_EQ(axis.max, one.max);
    }
}

TEST(AxisSources, FuelTrimFollowsItsVariables) {
    const TestFoundation foundation;
    TestDefinition definition;
    eMemoryMap& map = definition.map;
    const eMemoryMapTblEntry& load = *map.getTable("fuelTrimLoad");
    const eMemoryMapTblEntry& speed = *map.getTable("fuelTrimRPM");
    map.setRawValueByName("fuelingType", 1);
    selectFuelTrimAxes(map);
    EXPECT_EQ(load.desc + " " + speed.desc, "TPS RPM");

    map.setRawValueByName("fuelTrimCustomAxes", 1);
    map.setRawValueByName("fuelTrimXAxisType", 2);
    map.setRawValueByName("fuelTrimYAxisType", 11);
    selectFuelTrimAxes(map);
    EXPECT_EQ(load.desc + " " + speed.desc, "CLT Vehicle speed");
    EXPECT_EQ(load.unit(), wxString::FromUTF8("°C"));
    EXPECT_EQ(load.storage(), Storage::sword) << "temperatures can be negative";
    EXPECT_EQ(speed.storage(), Storage::word);

    // No axis selection is called here: replacing the values has to bring the axes in line by
    // itself, including the storage that the temperature had made signed.
    EXPECT_TRUE(replaceProject(map, ValuesHome::Origin::defaults(), [&] { map.setDefaults(); }));
    EXPECT_EQ(load.desc, "MAP") << "whoever replaces the values";
    EXPECT_EQ(load.storage(), Storage::word);
}

/// Shows every table while all variables hold this number: so every choice of an axis comes up.
void showAllTables(TestDefinition& definition, int choice) {
    // All variables come first, because the axes are then selected from them.
    for (eMemoryMapEntry& variable : definition.map.variables())
        variable.setRawValue(choice);
    for (const eParamBlock* node : definition.tree.collectTableNodes())
        selectAxesFromVariables(*node, definition.map);
}

TEST(AxisSources, DefaultsAndFilesDoNotDependOnWhatWasShown) {
    const TestFoundation foundation;
    TestDefinition definition;
    eMemoryMap& map = definition.map;
    const auto defaults = map.tablesImage;
    std::set<wxString> cutByFiles;
    for (const int choice : {0, 1, 2, 3, 24, 120}) {
        showAllTables(definition, choice);
        // Copied before FileLimits is constructed, so that the entries as shown can be compared
        // with the map's own ones while it lives.
        std::vector<eMemoryMapTblEntry> shown(map.tables().begin(), map.tables().end());
        {
            const FileLimits limits(map);
            for (const eMemoryMapTblEntry& table : shown) {
                const eMemoryMapTblEntry& loading = *map.getTable(table.name);
                if (table.min < loading.min || table.max > loading.max) cutByFiles.insert(table.name);
                // The lower limit need not go below 0: with a defined minimum of -40 a limit of 0
                // passes, with 5 it may be 5 at most.
                EXPECT_LE(loading.min, std::max(table.definedLimits.min, 0)) << table.name;
                EXPECT_GE(loading.max, table.definedLimits.max) << table.name;
            }
        }
        map.setDefaults();
        EXPECT_TRUE(map.tablesImage == defaults) << "after choice " << choice;
    }
    EXPECT_EQ(cutByFiles, std::set<wxString>()) << "what the user can enter, a file brings back";
}

TEST(AxisSources, EndWhereTheStorageDoes) {
    constexpr int engineRuntime = 120;
    const TestFoundation foundation;
    eMemoryMap map;
    loadDelivered(map);
    eMemoryMapTblEntry& axis = *map.getTable("customFXBins8");
    getAxisTypeNames(axis, engineRuntime);
    // 40000 would fit an unsigned word, but this source makes the cell signed, so it stops at
    // 32767.
    axis.setRawCell(7, 0, 40000);
    EXPECT_EQ(axis.getRawCell(7, 0), 32767);
}

} // namespace
