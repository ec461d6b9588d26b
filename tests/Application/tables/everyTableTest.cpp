#include "Application/tables/axisUsers.h"
#include "shownTable.h"

#include <gtest/gtest.h>

namespace {

/// A definition in which no table is flat, so that each of its cells shows where it comes from.
struct RoughTables : TestDefinition {
    RoughTables() {
        for (const eParamBlock* node : tree.collectTableNodes()) {
            selectAxesFromVariables(*node, map);
            eMemoryMapTblEntry& table = *map.getTable(node->variable);
            const float lowest = table.getMinValue(), room = table.getMaxValue() - lowest;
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
            axes += rough.map.tablesImage != before.tablesImage;
            ASSERT_TRUE(table.edits.setBreakpoint(side, last, meant));
            EXPECT_EQ(rough.map.tablesImage, before.tablesImage) << table.model.node().variable;
            rough.map.tablesImage = before.tablesImage;
        }
    });
    EXPECT_GT(axes, 100);
}

} // namespace
