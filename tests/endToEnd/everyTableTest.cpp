/*
 * Opens a window for each table of the configuration tree, strikes one key in it and checks that
 * the first cell of the table changed, or stayed if the table is read-only. The ECU is compared
 * once, after the last table.
 */
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/settings/appSettings.h"
#include "UI/desktops/tabbedView.h"
#include "support/endToEnd/connectedClient.h"
#include "support/windows/keyboard.h"
#include "support/windows/tableWindows.h"

namespace {

/// Each edition once, each system of units once.
class EveryTableTest : public testing::WithParamInterface<Edition>, public ConnectedClient {
protected:
    EveryTableTest()
        : ConnectedClient(
              {"--engine=off", GetParam() == Edition::vetrano ? "--edition=vetrano" : "--edition=nerox"},
              {.edition = GetParam()}) {}
};

TEST_P(EveryTableTest, OpensAndAnEditInItReachesTheEcu) {
    frame().desktopBar().selectTab(7);
    // Ties the units to the edition, so two runs cover both settings.
    appSettings().setValue(Option::usedUnits, isVetrano());
    appSettings().tablesApperance = 1; // without the 3D graph
    eMemoryMap& map = mainMemoryMap();
    for (const eParamBlock* node : configTree().collectTableNodes()) {
        const WindowSubject subject{.kind = eChildKind::table, .node = node};
        windowOpener().bringToFront(subject);
        ASSERT_TRUE(windowOpener().find(subject)) << node->name;
        settle();
        const eMemoryMapTblEntry& table = *map.getTable(node->variable);
        const int before = table.getRawCell(0, 0);
        // A cell at its upper limit could not rise. With max 255 and offset 0, a raw 254 gets '='
        // and a raw 255 gets '-'.
        strikeKey(frame(), before < table.max + table.offset ? '=' : '-');
        // Works both ways: a read-only table must keep its value, and a writable one must not.
        EXPECT_EQ(table.getRawCell(0, 0) == before, table.isReadOnly) << node->name;
        windowOpener().putAway(subject);
    }
    EXPECT_TRUE(ecuAgrees());
}

INSTANTIATE_TEST_SUITE_P(Editions, EveryTableTest, testing::Values(Edition::nerox, Edition::vetrano));

} // namespace
