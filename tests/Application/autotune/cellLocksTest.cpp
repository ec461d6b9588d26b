/*
 * Locks one cell of a VE table, moves the load axis under it and checks that the lock keeps to its
 * operating point, not to its column number. It then passes the locks through a folder for one
 * car, where each new lock object plays a restart of the program.
 */
#include "Application/autotune/cellLocks.h"

#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/tableModel.h"
#include "support/common/configTrees.h"
#include "support/common/foundation.h"

#include <gtest/gtest.h>

TEST(CellLocks, StayAtTheirPointOfTheEngineAndWithTheirCar) {
    const TestFoundation foundation;
    TestDefinition definition;
    eMemoryMap& map = definition.map;
    eMemoryMapTblEntry& axis = *map.getTable("mapBins");
    LiveData live;
    eTable3DCfg ve(definition.page("Fueling", "VE table 1"), *map.getTable("veTable"), map, live);
    using Cells = std::vector<TableCell>;

    eRtaCellLocks locks;
    const TableCell at60kPa{4, 3};
    ASSERT_EQ(axis.getRawCell(4, 0), 60);
    locks.setLocked(ve, {at60kPa, at60kPa}, true);
    const int before = axis.getRawCell(3, 0);
    axis.setRawCell(4, 0, 68);
    axis.setRawCell(3, 0, 58);
    ve.refresh();
    // The lock was set at 60. Column 3 now holds 58, which is 2 away, and column 4 holds 68, which
    // is 8 away, so the lock shows up in column 3.
    EXPECT_EQ(locks.lockedCells(ve), (Cells{{3, 3}}));
    axis.setRawCell(3, 0, before);
    axis.setRawCell(4, 0, 60);
    ve.refresh();
    EXPECT_EQ(locks.lockedCells(ve), (Cells{at60kPa}));

    const wxString folder = foundation.folder.path();
    map.home.movedTo({.identity = "1", .name = "Golf"}, nullptr);
    EXPECT_TRUE(locks.followCar(map.home, folder));
    eRtaCellLocks afterRestart;
    EXPECT_TRUE(afterRestart.followCar(map.home, folder));
    EXPECT_EQ(afterRestart.lockedCells(ve), (Cells{at60kPa}));
    afterRestart.setLocked(ve, ve.allCells(), false);
    // The emptied set must reach the folder too, or `later` would still find the cell that `locks`
    // left there.
    EXPECT_TRUE(afterRestart.followCar(map.home, folder));
    eRtaCellLocks later;
    EXPECT_TRUE(later.followCar(map.home, folder));
    EXPECT_EQ(later.lockedCells(ve), Cells());
}
