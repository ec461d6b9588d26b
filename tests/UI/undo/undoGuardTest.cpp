#include "UI/undo/undoGuard.h"

#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/shell/commandTable.h"
#include "Foundation/texts/textNames.h"
#include "UI/mainFrame/statusBar.h"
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
    EXPECT_FALSE(undoGuard().isOlderSetting(map())) << "he has just changed it";
    undoGuard().fresh = std::chrono::seconds(0);
    EXPECT_TRUE(undoGuard().isOlderSetting(map()));
    undoGuard().agree();
    run(Command::undo);
    EXPECT_FALSE(undoGuard().isOlderSetting(map()));
    editCell(7);
    EXPECT_FALSE(undoGuard().isOlderSetting(map())) << "cells are tuned while the engine runs";
    run(Command::undo);
    EXPECT_TRUE(undoGuard().isOlderSetting(map()));
}

} // namespace
