/*
 * Runs undo and redo in a started client and checks when the guard lets a step pass, swallows it
 * or wants consent first. The helpers make named undo steps on the main memory map; the tests then
 * run the undo command or question the guard directly, with rpmLimit showing which step was taken
 * back. Guard and map are reached through global accessors, so the order of edits, refusals and
 * consents inside a test matters.
 */
#include "UI/undo/undoGuard.h"

#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/shell/commandTable.h"
#include "Foundation/texts/textNames.h"
#include "UI/mainFrame/statusBar.h"
#include "support/windows/keyboard.h"
#include "support/windows/testClient.h"

#include <gtest/gtest.h>

namespace {

class UndoGuardTest : public testing::Test, protected TestClient {
protected:
    UndoGuardTest() { start(); }

    static eMemoryMap& map() { return mainMemoryMap(); }
    static int limit() { return map().getRawValueByName("rpmLimit"); }
    static void editLimit(int raw) {
        EXPECT_TRUE(editMap(map(), "Limit", [&](EcuSender&) { map().setRawValueByName("rpmLimit", raw); }));
    }
    static void editCell(int raw) {
        EXPECT_TRUE(
            editMap(map(), "Cell", [&](EcuSender&) { map().getTable("veTable")->setRawCell(0, 0, raw); }));
    }
};

TEST_F(UndoGuardTest, UndoNamesItsStepAndTakesNothingBackAfterARefusal) {
    editLimit(6400);
    editLimit(6500);
    run(Command::undo);
    EXPECT_EQ(limit(), 6400);
    EXPECT_EQ(frame().statusBar().said(), localizedText(Text::stepUndone, "Limit"));

    // The refusal swallows one undo, so the limit stays at 6400; the undo after it takes back the
    // edit that had set 6400.
    undoGuard().noteRefusal();
    run(Command::undo);
    EXPECT_EQ(limit(), 6400);
    run(Command::undo);
    EXPECT_NE(limit(), 6400);

    undoGuard().noteRefusal();
    editLimit(6600);
    run(Command::undo);
    EXPECT_NE(limit(), 6600) << "it is the newest entry that counts";
}

TEST_F(UndoGuardTest, OlderStepsAskByWhatTheyChange) {
    using enum UndoGuard::Way;
    const struct {
        const char* name;
        bool asksAtIdle, asksUnderLoad;
    } cases[] = {
        {"rpmLimit", true, true},  {"mapAnalogIn", true, true},   {"lockIgnition", true, true},
        {"cltTbl", true, true},    {"userFunctions", true, true}, {"idleVSSIncrease", false, true},
        {"veTable", false, false}, {"map5VBins", true, true},
    };
    for (const auto& [name, asksAtIdle, asksUnderLoad] : cases) {
        eMemoryMapTblEntry* const table = map().getTable(ifDefined(name));
        EXPECT_TRUE(editMap(map(), "Edit", [&](EcuSender&) {
            // Flipping the lowest bit gives a new value whatever the old one was: 6 becomes 7, 7
            // becomes 6.
            if (table)
                table->setRawCell(0, 0, table->getRawCell(0, 0) ^ 1);
            else
                map().setRawValueByName(name, map().getRawValueByName(name) ^ 1);
        }));
        // The undo at the end of the first round makes the edit the step that redo would take, so
        // both directions are judged on the same edit.
        for (const UndoGuard::Way way : {back, forth}) {
            undoGuard().fresh = std::chrono::minutes(1);
            EXPECT_FALSE(undoGuard().needsConsent(map(), way, true)) << "he has just changed it";
            // With no time of grace the edit counts as old at once, and the answer depends on what
            // it changed.
            undoGuard().fresh = std::chrono::seconds(0);
            EXPECT_EQ(undoGuard().needsConsent(map(), way, false), asksAtIdle) << name;
            EXPECT_EQ(undoGuard().needsConsent(map(), way, true), asksUnderLoad) << name;
            EXPECT_TRUE(way == back ? map().undo.undo() : map().undo.redo());
        }
    }
}

TEST_F(UndoGuardTest, AConsentHoldsUntilTheNextEdit) {
    editLimit(6400);
    editLimit(6500);
    editLimit(6600);
    undoGuard().fresh = std::chrono::seconds(0);
    undoGuard().agree(UndoGuard::Way::back);
    run(Command::undo);
    EXPECT_FALSE(undoGuard().needsConsent(map(), UndoGuard::Way::back, false));
    EXPECT_TRUE(undoGuard().needsConsent(map(), UndoGuard::Way::forth, false)) << "that was another question";
    // The cell edit goes back without consent, which leaves the edit to 6500 as the next step;
    // that one asks again because the new edit ended the consent.
    editCell(7);
    run(Command::undo);
    EXPECT_TRUE(undoGuard().needsConsent(map(), UndoGuard::Way::back, false));
}

TEST_F(UndoGuardTest, AHeldKeyTakesBackOneStep) {
    for (const int raw : {6400, 6500, 6600})
        editLimit(raw);
    for (const int after : {6500, 6400}) {
        // A stroke with a count of 5 moves the limit by one step, from 6600 to 6500; the next
        // stroke counts anew.
        strikeKey(frame(), 'Z', wxMOD_CONTROL, 5);
        settle();
        EXPECT_EQ(limit(), after);
    }
}

} // namespace
