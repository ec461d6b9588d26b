/*
 * Follows edits of a memory map through its undo history and on to the ECU. A step is recorded
 * before the bytes change; undo and redo then exchange the values, send the bytes that differ, let
 * the init masks follow and tell the watcher. On top of this come editMap, which ties step, write
 * and refresh together, OpenStep, which gathers several edits in one step, and the replacement of
 * a whole project. The recorders in the fixture count the watcher's calls and keep each write as
 * text, such as "tables 100 5" for start and length.
 */
#include "Application/memoryMap/undo.h"

#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/memoryMap/memoryMapWatcher.h"
#include "support/common/ecuRecorder.h"
#include "support/common/foundation.h"
#include "support/common/memoryMaps.h"

#include <gtest/gtest.h>

#include <array>

namespace {

struct WatcherRecorder : MemoryMapWatcher {
    void undoHistoryChanged() override { ++historyChanges; }
    void valuesChanged() override { ++restored; }
    int historyChanges = 0;
    int restored = 0;
};

class UndoTest : public testing::Test {
protected:
    UndoTest() {
        map->ecu = &ecu;
        map->watcher = &watcher;
    }

    // The step comes first because it has to hold the state before the change. The byte goes
    // straight into the image, so the edit itself sends nothing; the writes a test sees come from
    // undo and redo.
    void edit(const wxString& name, int position, std::uint8_t value) {
        undo.addOperation(name);
        map->tablesImage[position] = value;
    }

    std::unique_ptr<eMemoryMap> map = std::make_unique<eMemoryMap>();
    // Bound to the history inside the map, so map has to be declared before it and must not be
    // replaced during a test.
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
    // Four bytes differ, 100 to 103, and one more goes along, so the length is 5. At the last
    // byte, 16383, there is none behind it and the length stays 1.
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
    // c lies before the bit fields with its low byte first, so 0x100 changes byte 1. It has no
    // mask. a and b share byte 2, yet undoing b sends its mask 8 alone, without the 4 of a, and
    // sends it after the bytes.
    EXPECT_EQ(ecu.writes, Writes{"variables 1 2"});
    EXPECT_TRUE(undo.undo());
    EXPECT_EQ(ecu.writes, (Writes{"variables 1 2", "variables 2 2", "mask 8"}));
}

TEST_F(UndoTest, AnEcuWithAnotherTriggerStartsAnewAsAWhole) {
    ASSERT_TRUE(loadMap(*map, "<variables><symbol name='primTrigerType' storage='ubyte'/>"
                              "<symbol name='dwell' storage='ubyte'/></variables>"));
    map->addInitMask(*map->getVariable("primTrigerType"), 1);
    map->addInitMask(*map->getVariable("dwell"), 2);
    map->setRawValueByName("dwell", 5);
    EXPECT_TRUE(repairEcuImages(*map, ecu));
    EXPECT_EQ(ecu.writes, (Writes{"variables 1 2", "mask 2"}));
    map->setRawValueByName("primTrigerType", 5);
    EXPECT_TRUE(repairEcuImages(*map, ecu));
    // A changed primTrigerType does not send just its own mask 1 but one with all 16 bits set.
    EXPECT_EQ(ecu.writes.back(), "mask 65535");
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
    // The 9 was written after the last step was recorded. It returns because undo keeps the state
    // it leaves for the redo.
    EXPECT_EQ(map->tablesImage[1], 9);
    EXPECT_FALSE(undo.canRedo());

    EXPECT_TRUE(undo.undo());
    EXPECT_TRUE(undo.undo());
    edit("other", 0, 7);
    // The new edit dropped "two" and "three", which had been undone, so "one" and "other" are
    // left.
    EXPECT_EQ(undo.stepCount(), 2);
    EXPECT_EQ(undo.stepName(1), "other");
    EXPECT_FALSE(undo.canRedo());
    // Four undos and two redos restored values. Together with the four recorded edits that makes
    // 10 changes of the history.
    EXPECT_EQ(watcher.restored, 6);
    EXPECT_EQ(watcher.historyChanges, 10);

    undo.clear();
    EXPECT_FALSE(undo.canUndo());
    // With nothing to undo the call leaves the values alone and still returns true.
    EXPECT_TRUE(undo.undo());
    EXPECT_EQ(map->tablesImage[0], 7);
}

TEST_F(UndoTest, TellsWhenAConnectedEcuDoesNotTakeTheChange) {
    edit("one", 0, 1);
    ecu.refusals = 1;
    EXPECT_TRUE(undo.undo());
    EXPECT_EQ(ecu.writes, (Writes{"tables 0 2", "tables 0 2"})) << "a busy link is asked once more";
    // Now the repeated write is refused as well. The map keeps the redone value all the same, so
    // the return value is what tells of the failure.
    ecu.refusals = 2;
    EXPECT_FALSE(undo.redo());
    EXPECT_EQ(map->tablesImage[0], 1);

    // Without a connection there is nobody to send to, which does not count as a failure.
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

TEST_F(UndoTest, ProgramsInTablesHaveInitMasksToo) {
    ASSERT_TRUE(loadMap(*map, "<tables><symbol name='curve' storage='ubyte' width='4'/>"
                              "<symbol name='userFunctions' storage='ubyte' width='4'/>"
                              "<symbol name='userCANStream' storage='ubyte' width='4'/></tables>"));
    edit("curve", 0, 1);
    edit("function", 5, 1);
    edit("message", 9, 1);
    ecu.writes.clear();
    while (undo.canUndo())
        EXPECT_TRUE(undo.undo());
    // From the last edit to the first: byte 9 lies in userCANStream and brings mask 1024, byte 5
    // lies in userFunctions and brings 16384, and byte 0 lies in curve and brings none.
    EXPECT_EQ(ecu.writes, (Writes{"tables 9 2", "mask 1024", "tables 5 2", "mask 16384", "tables 0 2"}));
}

TEST_F(UndoTest, WhatChangesWithoutAStepStays) {
    ASSERT_TRUE(loadMap(*map, "<variables><symbol name='a' storage='ubyte:3' default='7'/>"
                              "<symbol name='b' storage='ubyte:3'/></variables>"
                              "<tables><symbol name='curve' storage='word' width='3' default='255' "
                              "max='65535'/></tables>"));
    eMemoryMapTblEntry& curve = *map->getTable("curve");
    // Makes one edit of a cell. An edit with noUndoStep, which tests as false, also changes b, the
    // neighbour of a in the same byte, to 0x102 % 8 = 2 or 0x103 % 8 = 3.
    const auto set = [&](const UndoStep& step, int column, int raw) {
        EXPECT_TRUE(editMap(*map, step, [&](EcuSender&) {
            curve.setRawCell(column, 0, raw);
            if (!step) map->setRawValueByName("b", raw % 8);
        }));
    };
    const auto cells = [&] {
        return std::array{curve.getRawCell(0, 0), curve.getRawCell(1, 0), curve.getRawCell(2, 0),
                          map->getRawValueByName("a"), map->getRawValueByName("b")};
    };
    using Cells = std::array<int, 5>;

    set("typed", 0, 1);
    EXPECT_TRUE(editMap(*map, "ticked", [&](EcuSender&) { map->setRawValueByName("a", 0); }));
    set("typed", 1, 0x100);
    set(noUndoStep, 1, 0x102); // only one byte of the cell
    EXPECT_TRUE(undo.undo());
    // Undoing byte by byte would mix two values: the low byte kept at 02 and the high byte back at
    // the 00 of 255, together 0x002. The cell is treated as a unit and stays at 0x102.
    EXPECT_EQ(cells(), (Cells{1, 0x102, 255, 0, 2})) << "a cell keeps the newest value whole";
    set(noUndoStep, 2, 0x103);
    EXPECT_TRUE(undo.undo());
    EXPECT_TRUE(undo.undo());
    // a is back at 7 while b, in the same byte, keeps its 3. Bit fields are told apart just as
    // cells are.
    EXPECT_EQ(cells(), (Cells{255, 0x102, 0x103, 7, 3}));
    while (undo.canRedo())
        EXPECT_TRUE(undo.redo());
    // Redo follows the same rule: the middle cell does not return to the 0x100 of its step.
    EXPECT_EQ(cells(), (Cells{1, 0x102, 0x103, 0, 3}));
}

TEST_F(UndoTest, AnOpenStepGathersEditsAndCanBeTakenBack) {
    const auto raise = [&](EcuSender&) { ++map->tablesImage[0]; };
    edit("earlier", 0, 1);
    OpenStep step(*map, "drag");
    EXPECT_TRUE(step.edit(raise));
    // On its own an edit with noUndoStep would outlast the undo. Made inside an open step it
    // belongs to that step and goes back with it.
    EXPECT_TRUE(step.edit([&](EcuSender&) { (void)editMap(*map, noUndoStep, raise); }));
    EXPECT_EQ(undo.stepCount(), 2);

    EXPECT_TRUE(undo.undo()); // in the middle of the drag
    EXPECT_EQ(map->tablesImage[0], 1) << "an edit within the step is part of it";
    // The step of the drag has been undone, so this edit has to record a new one.
    EXPECT_TRUE(step.edit(raise));
    EXPECT_EQ(undo.position(), 2) << "what follows does not pass as part of the earlier step";

    edit("preset", 0, 9);
    ecu.writes.clear();
    // Goes from 9 straight to the 1 before the drag, in a single write, and removes the later
    // "preset" step along with its own.
    EXPECT_TRUE(step.takeBack());
    EXPECT_EQ(map->tablesImage[0], 1);
    EXPECT_EQ(ecu.writes, Writes{"tables 0 2"});
    EXPECT_EQ(undo.stepCount(), 1);
}

TEST_F(UndoTest, TakingBackTouchesNothingElse) {
    const auto raise = [&](EcuSender&) { ++map->tablesImage[0]; };
    edit("one", 0, 1);
    edit("two", 0, 2);
    EXPECT_TRUE(undo.undo());
    // Opening a step records nothing; the first edit does. Recording at once would drop "two",
    // which is still waiting to be redone.
    OpenStep untouched(*map, "editor");
    EXPECT_TRUE(untouched.takeBack());
    EXPECT_TRUE(undo.redo());
    EXPECT_EQ(map->tablesImage[0], 2) << "what was undone before the editor opened can still be redone";

    OpenStep undone(*map, "editor");
    EXPECT_TRUE(undone.edit(raise));
    EXPECT_TRUE(undo.undo());
    EXPECT_TRUE(undo.undo());
    EXPECT_TRUE(undone.takeBack());
    EXPECT_EQ(map->tablesImage[0], 1) << "the step was undone already";
    EXPECT_TRUE(undo.redo());
    EXPECT_EQ(map->tablesImage[0], 2);
    // The redo above brought back "two". The step that was taken back has left the redo side as
    // well.
    EXPECT_FALSE(undo.canRedo());

    OpenStep replaced(*map, "editor");
    EXPECT_TRUE(replaced.edit(raise));
    (void)replaceProject(*map, ValuesHome::Origin::noFile(), [&] { map->tablesImage[0] = 7; });
    EXPECT_TRUE(replaced.takeBack());
    EXPECT_EQ(map->tablesImage[0], 7) << "another project has come";
}

TEST_F(UndoTest, AnImportedProjectGoesAndTheFormerOneIsBackWithItsFile) {
    const TestFoundation foundation;
    const wxString rain = foundation.folder.write("rain.xml.qorn3", "");
    edit("edit", 0, 1);
    map->home.savedAs(rain);
    const auto import = [&](EcuSender&) { map->tablesImage[0] = 7; };
    ASSERT_TRUE(replaceProjectInStep(*map, ValuesHome::Origin::noFile(), "import", import));
    // Runs twice because after a redo the same step must be ready for undo again, with the values
    // and the home of the project.
    for (int times = 0; times < 2; ++times) {
        EXPECT_FALSE(map->home.isOwnFile(rain));
        EXPECT_TRUE(undo.undo());
        EXPECT_EQ(map->tablesImage[0], 1);
        EXPECT_TRUE(map->home.isOwnFile(rain));
        EXPECT_TRUE(map->home.isInFile());
        EXPECT_TRUE(undo.redo());
        EXPECT_EQ(map->tablesImage[0], 7);
    }
    // The file now holds the imported values, so after the undo the former project is no longer
    // what the file contains.
    map->home.copied(rain); // saved over it
    EXPECT_TRUE(undo.undo());
    EXPECT_FALSE(map->home.isInFile());
    EXPECT_TRUE(undo.undo()) << "the steps before are still there";
}
