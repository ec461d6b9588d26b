/*
 * Checks how a selection grows from the cell where it began, is clipped to the table and tells
 * whether a single typed number may fill it.
 */
#include "Application/tables/cellRange.h"

#include <gtest/gtest.h>

TEST(CellSelection, GrowsFromWhereItBegan) {
    CellSelection selection;
    selection.setTableSize(4, 3);
    selection.moveTo({2, 1});
    // With true the cursor stays as the fixed corner: {2, 1} and {0, 9} span columns 0 to 2 and
    // rows 1 to 2.
    selection.moveTo({1, 1}, true);
    selection.moveTo({0, 9}, true);
    EXPECT_EQ(selection.cursor(), (TableCell{2, 1}));
    EXPECT_EQ(selection.cells(), (CellRange{{0, 1}, {2, 2}})) << "it never leaves the table";
    selection.moveTo({3, 0}, true);
    EXPECT_EQ(selection.cells(), (CellRange{{2, 0}, {3, 1}}));

    selection.selectColumn(1);
    EXPECT_EQ(selection.cells(), (CellRange{{1, 0}, {1, 2}}));
    EXPECT_FALSE(selection.takesNumber());
    selection.moveTo({2, 2}, true);
    EXPECT_EQ(selection.cells(), (CellRange{{1, 0}, {2, 2}}));
    EXPECT_TRUE(selection.takesNumber());
    selection.selectAll();
    EXPECT_TRUE(selection.takesNumber());
    selection.select({{1, 0}, {2, 1}});
    EXPECT_TRUE(selection.takesNumber()) << "as by a click on a curve between two points";
    selection.selectRow(2);
    EXPECT_EQ(selection.cells(), (CellRange{{0, 2}, {3, 2}}));

    selection.select({{-5, -5}, {-1, -1}});
    EXPECT_EQ(selection.cells(), (CellRange{{0, 2}, {3, 2}})) << "there is nothing to select";
    // The selected row 2 no longer exists, so the selection moves to the last one, row 1.
    selection.setTableSize(3, 2);
    EXPECT_EQ(selection.cells(), (CellRange{{0, 1}, {2, 1}}));
}
