#include "UI/undo/undoGuard.h"

#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/shell/commandTable.h"
#include "Foundation/texts/textNames.h"
#include "UI/mainFrame/statusBar.h"
#include "support/windows/keyboard.h"
#include "support/windows/testClient.h"

#include <gtest/gtest.h>
#include <wx/utils.h>

namespace {

class UndoGuardTest : public testing::Test, protected TestClient {
protected:
    UndoGuardTest() { start(); }

    static eMemoryMap& map() { return mainMemoryMap(); }
    static int limit() { return map().getRawValueByName("rpmLimit"); }
    static void edit(const char* step, const char* setting, int raw) {
        EXPECT_TRUE(editMap(map(), step, [&](EcuSender&) { map().setRawValueByName(setting, raw); }));
    }
    static void editLimit(int raw) { edit("Limit", "rpmLimit", raw); }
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

TEST_F(UndoGuardTest, OnlyOlderSettingsNeedTheUsersConsentAndOnce) {
    editLimit(6400);
    editLimit(6500);
    EXPECT_FALSE(undoGuard().needsConsent(map())) << "he has just changed it";
    undoGuard().fresh = std::chrono::seconds(0);
    EXPECT_TRUE(undoGuard().needsConsent(map()));
    undoGuard().agree();
    run(Command::undo);
    EXPECT_FALSE(undoGuard().needsConsent(map()));
    editCell(7);
    EXPECT_FALSE(undoGuard().needsConsent(map())) << "cells are tuned while the engine runs";
    run(Command::undo);
    EXPECT_TRUE(undoGuard().needsConsent(map()));
    edit("Idle target", "idleVSSIncrease", 50);
    EXPECT_FALSE(undoGuard().needsConsent(map())) << "neither throttle nor output nor protection";
}

TEST_F(UndoGuardTest, APageIsFreshUntilSomeTimeAfterItsLastEdit) {
    using namespace std::chrono;
    edit("Change value of Rev limiter 1/RPM limit", "rpmLimit", 6400);
    wxMilliSleep(500);
    const auto lastEdit = steady_clock::now();
    edit("Change value of Rev limiter 1/Hysteresis", "rpmLimit", 6500);
    run(Command::undo);
    undoGuard().fresh = duration_cast<milliseconds>(steady_clock::now() - lastEdit) + 400ms;
    EXPECT_FALSE(undoGuard().needsConsent(map()));
    undoGuard().fresh = 0ms;
    EXPECT_TRUE(undoGuard().needsConsent(map()));
}

TEST_F(UndoGuardTest, AHeldKeyTakesBackOneStep) {
    for (const int raw : {6400, 6500, 6600})
        editLimit(raw);
    for (const int after : {6500, 6400}) {
        strikeKey(frame(), 'Z', wxMOD_CONTROL, 5);
        settle();
        EXPECT_EQ(limit(), after);
    }
}

} // namespace
