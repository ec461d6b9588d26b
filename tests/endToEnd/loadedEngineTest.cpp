/*
 * Edits the map, undoes, redoes and opens files while the simulated engine runs, and checks which
 * changes are refused, which need a question and which go through. The constructor waits until the
 * engine turns, and tests that need load wait for isLoaded() as well. A refusal has to leave map,
 * undo history and ECU memory as they were, while an accepted change has to reach the ECU. Answers
 * are queued on `user` before the call that brings up the dialogs.
 */
#include "Application/configTree/configTree.h"
#include "Application/liveData/engineState.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/shell/commandTable.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/partialProject.h"
#include "Project/files/projectFile.h"
#include "UI/commands/projectCommands.h"
#include "UI/mainFrame/statusBar.h"
#include "UI/projects/selectedData.h"
#include "UI/undo/undoGuard.h"
#include "support/endToEnd/connectedClient.h"
#include "support/windows/controls.h"

#include <gmock/gmock.h>

namespace {

/// What a running engine takes, and when.
class LoadedEngine : public ConnectedClient {
protected:
    // The first live data may still show a stopped engine, and then an edit would not meet the
    // refusals tested here.
    LoadedEngine() : ConnectedClient({"--engine=drive"}) {
        EXPECT_TRUE(waitFor([] { return !isEngineStopped(liveData()); })) << "it has to start first";
    }

    // Judges by the newest recorded values, so after a change of the engine it has to be waited
    // for.
    static bool isLoaded() { return isEngineLoaded(liveLogMap(), liveData().history.ago(0)); }

    // Makes one undo step named "Edit" and sends it. A refusal comes back as the error text,
    // without a dialog.
    Result<void> set(const char* variable, int raw) {
        return editMap(map, "Edit", [&](EcuSender& ecu) {
            map.setRawValueByName(variable, raw);
            ecu.sendVariable(*map.getVariable(variable));
        });
    }

    eMemoryMap& map = mainMemoryMap();
    TestUser user;
};

} // namespace

TEST_F(LoadedEngine, KeepsItsFiringOrderWhoeverWritesIt) {
    const wxString refusal = localizedText(Text::turnOffEngineFirst);
    const auto before = ecu.memory();
    // The ECU runs with 3 here, so 4 would be a real change. The same holds for the edits below:
    // they have to fail by their effect on a turning engine.
    EXPECT_EQ(set("firingOrder2", 4).error(), refusal);
    EXPECT_EQ(map.getRawValueByName("firingOrder2"), 3) << "nothing is kept for later";
    EXPECT_EQ(set("cam2Pattern", 1).error(), refusal);
    EXPECT_EQ(set("secInjType", 1).error(), refusal) << "its injectors may have no output yet";
    EXPECT_EQ(set("ignInvertPhase", 1).error(), refusal) << "it stands below the trigger angle";
    EXPECT_EQ(set("dbwInvertMotor", 1).error(), refusal);
    EXPECT_EQ(set("fuelingType", 1).error(), refusal) << "its VE tables would lie over the throttle";
    EXPECT_FALSE(map.undo.canUndo());
    EXPECT_EQ(ecu.memory(), before);
    EXPECT_TRUE(set("triggerAngle", 66)) << "what is tuned is free";

    // An edit from a time without ECU, now undone.
    const auto link = std::exchange(map.ecu, nullptr);
    EXPECT_TRUE(set("numCylinders", 5));
    EXPECT_TRUE(set("numCylinders", 4));
    map.ecu = link;
    // The steps are younger than this minute, so undo asks nothing about their age and the refusal
    // is the one message expected below.
    undoGuard().fresh = std::chrono::minutes(1);
    user.answers(wxOK);
    run(Command::undo);
    EXPECT_THAT(user.messages(), testing::ElementsAre(refusal));
    EXPECT_NE(frame().statusBar().said(), localizedText(Text::stepUndone, "Edit"));
    EXPECT_EQ(map.getRawValueByName("numCylinders"), 4);
    // One step from the trigger angle and two from the cylinders.
    EXPECT_EQ(map.undo.position(), 3) << "after a refusal nothing is taken back";
    EXPECT_TRUE(ecuAgrees());
}

TEST_F(LoadedEngine, CountsAsOneWhileItsLiveFramesAreLate) {
    const wxString path = folder.path("other.qorn3");
    eMemoryMap other(map);
    other.setRawValueByName("rpmLimit", 6500);
    ASSERT_TRUE(writeProjectFile(other, path, false));
    const auto before = ecu.memory();
    // The frames stop just before the edit, so the refusal has to rest on what was last known of
    // the engine.
    ecu.setFault("silence=5000");
    EXPECT_EQ(set("numCylinders", 5).error(), localizedText(Text::turnOffEngineFirst));
    user.answers(wxOK);
    EXPECT_FALSE(openProjectFile(frame(), path));
    // A whole project is refused with another text than a single setting.
    EXPECT_THAT(user.messages(), testing::ElementsAre(localizedText(Text::idleOrStopEngine)));
    EXPECT_EQ(ecu.memory(), before);
}

TEST_F(LoadedEngine, GetsNoOlderSettingBackUnasked) {
    // With zero no step counts as fresh, which is what brings up the question.
    undoGuard().fresh = std::chrono::seconds(0);
    ASSERT_TRUE(set("lockIgnition", 1));
    // Called on the history itself and not through the menu, so that the redo is the one command
    // that asks.
    ASSERT_TRUE(map.undo.undo());
    user.answers(wxNO);
    run(Command::redo);
    EXPECT_THAT(user.messages(), testing::ElementsAre(localizedText(Text::askRedoSettings, "Edit")));
    EXPECT_EQ(map.getRawValueByName("lockIgnition"), 0);
}

TEST_F(LoadedEngine, TakesAnotherMapAtIdle) {
    const wxString path = folder.path("other.qorn3");
    eMemoryMap other(map);
    other.setRawValueByName("rpmLimit", 6500);
    ASSERT_TRUE(writeProjectFile(other, path, false));
    // The constructor waits for a turning engine only, and at idle the project would not be
    // refused.
    ASSERT_TRUE(waitFor(isLoaded));
    user.answers(wxOK); // the refusal, before anything is asked
    EXPECT_FALSE(openProjectFile(frame(), path));
    EXPECT_EQ(user.messages().back(), localizedText(Text::idleOrStopEngine));
    EXPECT_NE(map.getRawValueByName("rpmLimit"), 6500);
    ecu.setEngine("idle");
    // The ECU's new state arrives with later frames; opening the file at once could still meet the
    // refusal.
    ASSERT_TRUE(waitFor([] { return !isLoaded(); }));
    user.answers(wxYES); // the ECU gets it
    EXPECT_TRUE(openProjectFile(frame(), path));
    EXPECT_TRUE(ecuAgrees());

    const int flow = map.getRawValueByName("injectorsSize");
    // The open map has taken over the 6500 by now, so the injector size is the one difference
    // left. The second question has to name the old and the new flow.
    other.setRawValueByName("injectorsSize", flow + 10);
    ASSERT_TRUE(writeProjectFile(other, path, false));
    user.answers(wxYES);
    user.answers(wxYES); // which names both
    EXPECT_TRUE(openProjectFile(frame(), path));
    EXPECT_TRUE(
        user.messages().back().Contains(localizedText(Text::injectorFlowWouldChange, flow, flow + 10)));
    EXPECT_TRUE(ecuAgrees());

    // This output is refused even at idle. The message adds the place of the setting in the tree,
    // so that the user can find it.
    other.setRawValueByName("ignCyl1", 2);
    ASSERT_TRUE(writeProjectFile(other, path, false));
    user.answers(wxOK); // the refusal
    EXPECT_FALSE(openProjectFile(frame(), path));
    EXPECT_TRUE(user.messages().back().StartsWith(localizedText(Text::turnOffEngineFirst)));
    EXPECT_TRUE(user.messages().back().EndsWith("\nIgnition/Coils/Ignition outputs"));
    EXPECT_EQ(map.getRawValueByName("ignCyl1"), 1);
}

TEST_F(LoadedEngine, TakesTablesOutOfAFileButNoSettings) {
    const wxString path = folder.path("other.qorn3part");
    const auto tables = configTree().collectTableNodes();
    eMemoryMap other(map);
    other.setRawValueByName("coolantFanActTemp", 77);
    other.getTable("veTable")->setRawCell(0, 0, 777);
    ASSERT_TRUE(
        writePartialProjectFile(other, {.variables = {"coolantFanActTemp"}, .tables = {"veTable"}}, path));
    ASSERT_TRUE(waitFor(isLoaded));
    const auto before = ecu.memory();
    // The order is that of the dialogs: the selection is confirmed, the refusal is acknowledged,
    // and the selection that comes up again is cancelled.
    user.works([](wxDialog& selection) { press(selection, wxID_OK); });
    user.answers(wxOK);
    user.works([](wxDialog& selection) { press(selection, wxID_CANCEL); });
    importSelectedDataFile(&frame(), path, configTree().findParamBlock("Outputs", "Coolant fan"));
    EXPECT_THAT(user.messages(), testing::ElementsAre(localizedText(Text::idleOrStopEngine)));
    EXPECT_EQ(ecu.memory(), before);

    user.works([](wxDialog& selection) { press(selection, wxID_OK); });
    // Same file and same load as before; the block passed in is what differs. The result of find
    // is dereferenced unchecked, so the table has to be among the nodes.
    importSelectedDataFile(&frame(), path, *std::ranges::find(tables, "veTable", &eParamBlock::variable));
    EXPECT_EQ(map.getTable("veTable")->getRawCell(0, 0), 777);
    EXPECT_TRUE(ecuAgrees());
}
