#include "Application/memoryMap/undo.h"

#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/memoryMap/memoryMapWatcher.h"
#include "support/common/ecuRecorder.h"
#include "support/common/memoryMaps.h"

#include <gtest/gtest.h>

namespace {

struct WatcherRecorder : MemoryMapWatcher {
    void undoHistoryChanged() override { ++historyChanges; }
    void valuesChanged() override { ++restored; }
    void imagesReplaced() override {}
    void tableReplaced(const eMemoryMapTblEntry&) override {}
    int historyChanges = 0;
    int restored = 0;
};

class UndoTest : public testing::Test {
protected:
    UndoTest() {
        map->ecu = &ecu;
        map->watcher = &watcher;
    }

    void edit(const wxString& name, int position, std::uint8_t value) {
        undo.addOperation(name);
        map->tablesImage[position] = value;
    }

    std::unique_ptr<eMemoryMap> map = std::make_unique<eMemoryMap>();
    eUndo& undo = map->undo;
    EcuRecorder ecu;
    WatcherRecorder watcher;
};

using Writes = std::vector<wxString>;

} // namespace

TEST_F(UndoTest, SendsTheChangedBytesAndOneBehindThem) {
    undo.addOperation("edit");
    for (int i = 100; i <= 103; ++i)
        map->tablesImage[i] = 1;
    EXPECT_TRUE(undo.undo());
    EXPECT_EQ(map->tablesImage[101], 0);
    EXPECT_EQ(ecu.writes, Writes{"tables 100 5"});
    EXPECT_TRUE(undo.redo());
    EXPECT_EQ(map->tablesImage[101], 1);
    EXPECT_EQ(ecu.writes, (Writes{"tables 100 5", "tables 100 5"}));

    ecu.writes.clear();
    edit("last byte", eMemoryMap::tablesCapacity - 1, 1);
    EXPECT_TRUE(undo.undo());
    EXPECT_TRUE(undo.redo());
    EXPECT_EQ(ecu.writes, (Writes{"tables 16383 1", "tables 16383 1"}));
}

TEST_F(UndoTest, InitMasksOfChangedBitsFollowTheVariables) {
    ASSERT_TRUE(loadMap(*map,
                        "<variables><symbol name='a' storage='ubyte:1'/><symbol name='b' storage='ubyte:1'/>"
                        "<symbol name='c' storage='word'/></variables>"));
    map->addInitMask(*map->getVariable("a"), 4);
    map->addInitMask(*map->getVariable("b"), 8);
    undo.addOperation("b");
    map->setRawValueByName("b", 1);
    undo.addOperation("c");
    map->setRawValueByName("c", 0x100);

    EXPECT_TRUE(undo.undo());
    EXPECT_EQ(ecu.writes, Writes{"variables 1 2"});
    EXPECT_TRUE(undo.undo());
    EXPECT_EQ(ecu.writes, (Writes{"variables 1 2", "variables 2 2", "mask 8"}));
}

TEST_F(UndoTest, WalksTheHistoryBothWays) {
    edit("one", 0, 1);
    edit("two", 0, 2);
    edit("three", 0, 3);
    map->tablesImage[1] = 9; // after the last step was recorded

    EXPECT_TRUE(undo.undo());
    EXPECT_TRUE(undo.undo());
    EXPECT_EQ(map->tablesImage[0], 1);
    EXPECT_EQ(undo.position(), 1);
    EXPECT_TRUE(undo.redo());
    EXPECT_EQ(map->tablesImage[0], 2);
    EXPECT_TRUE(undo.redo());
    EXPECT_EQ(map->tablesImage[0], 3);
    EXPECT_EQ(map->tablesImage[1], 9);
    EXPECT_FALSE(undo.canRedo());

    EXPECT_TRUE(undo.undo());
    EXPECT_TRUE(undo.undo());
    edit("other", 0, 7);
    EXPECT_EQ(undo.stepCount(), 2);
    EXPECT_EQ(undo.stepName(1), "other");
    EXPECT_FALSE(undo.canRedo());
    EXPECT_EQ(watcher.restored, 6);
    EXPECT_EQ(watcher.historyChanges, 10);

    undo.clear();
    EXPECT_FALSE(undo.canUndo());
    EXPECT_TRUE(undo.undo());
    EXPECT_EQ(map->tablesImage[0], 7);
}

TEST_F(UndoTest, TellsWhenAConnectedEcuDoesNotTakeTheChange) {
    edit("one", 0, 1);
    ecu.refusals = 1;
    EXPECT_TRUE(undo.undo());
    EXPECT_EQ(ecu.writes, (Writes{"tables 0 2", "tables 0 2"})) << "a busy link is asked once more";
    ecu.refusals = 2;
    EXPECT_FALSE(undo.redo());
    EXPECT_EQ(map->tablesImage[0], 1);

    ecu.connected = false;
    ecu.writes.clear();
    EXPECT_TRUE(undo.undo());
    EXPECT_EQ(map->tablesImage[0], 0);
    EXPECT_TRUE(ecu.writes.empty());
}

TEST_F(UndoTest, AnEditIsAStepAWriteAndARefresh) {
    const auto change = [&](EcuSender& sender) {
        ++map->tablesImage[5];
        sender.sendTableBytes(5, 1);
    };
    EXPECT_TRUE(editMap(*map, "typed", change));
    ecu.refusals = 2;
    EXPECT_FALSE(editMap(*map, noUndoStep, change));
    EXPECT_EQ(watcher.restored, 2) << "also when the ECU did not take it";
    ASSERT_EQ(undo.stepCount(), 1);
    EXPECT_TRUE(undo.undo());
    EXPECT_EQ(map->tablesImage[5], 0);
}

TEST_F(UndoTest, AnOpenStepGathersEditsAndCanBeTakenBack) {
    const auto raise = [&](EcuSender&) { ++map->tablesImage[0]; };
    edit("earlier", 0, 1);
    OpenStep step(*map, "drag");
    EXPECT_TRUE(step.edit(raise));
    EXPECT_TRUE(step.edit(raise));
    EXPECT_EQ(undo.stepCount(), 2);

    EXPECT_TRUE(undo.undo()); // in the middle of the drag
    EXPECT_TRUE(step.edit(raise));
    EXPECT_EQ(undo.position(), 2) << "what follows does not pass as part of the earlier step";

    edit("preset", 0, 9);
    ecu.writes.clear();
    EXPECT_TRUE(step.takeBack());
    EXPECT_EQ(map->tablesImage[0], 1);
    EXPECT_EQ(ecu.writes, Writes{"tables 0 2"});
    EXPECT_EQ(undo.stepCount(), 1);

    OpenStep editor(*map, "editor");
    EXPECT_TRUE(editor.edit(raise));
    undo.clear();
    EXPECT_TRUE(editor.takeBack());
    EXPECT_EQ(map->tablesImage[0], 1) << "Cancel does not depend on the history";
}
