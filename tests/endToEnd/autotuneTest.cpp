/*
 * Lets the simulated engine drive on a veTable that was scaled down on purpose and checks what
 * autotune does with it, live and from the recorded log. The fixture puts the wrong table into map
 * and ECU and waits for a warm engine; the tests compare later table images with that one.
 * Proposals, frames and map are global, which is why the change of car has to clear the first two.
 */
#include "Application/autotune/autotuneRecord.h"
#include "Application/configTree/configTree.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/shell/commandTable.h"
#include "Foundation/texts/textNames.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/tables/cellEditor.h"
#include "support/endToEnd/connectedClient.h"
#include "support/endToEnd/linkQuestions.h"
#include "support/windows/controls.h"
#include "support/windows/keyboard.h"
#include "support/windows/tableWindows.h"

#include <wx/filefn.h>

#include <algorithm>

/// Both kinds of autotune as the user works them. How well they tune is tested without windows.
namespace {

class AutotuneTest : public ConnectedClient {
protected:
    AutotuneTest() : ConnectedClient({"--engine=drive"}) {
        // Scaling to 85 percent gives autotune something to correct. It is sent along so that the
        // ECU runs on it, and it leaves no undo step, so a test can expect a step count of zero.
        EXPECT_TRUE(editMap(map(), noUndoStep, [](EcuSender& sender) {
            map().scaleTable("veTable", 0.85F, 0);
            sender.sendTable(*map().getTable("veTable"));
        }));
        wrong = map().tablesImage;
        const eLogMapEntry& coolant = *liveLogMap().findChannel("CLT");
        EXPECT_TRUE(waitFor([&] { return coolant.valueIn(frameStore().newestFrame(), false) > 71; }));
    }

    static eMemoryMap& map() { return mainMemoryMap(); }
    static bool hasResults() {
        return std::ranges::any_of(autotuneRecord().proposals(), &CellProposal::hasData);
    }
    /// The warm engine has stayed long enough in a cell.
    static bool hasLearned() {
        // Evaluates the growing log again and again until a proposal has data or the wait runs
        // out.
        return waitFor(
            [] { return autotuneRecord().runFromLog(liveData(), map(), configTree()) && hasResults(); });
    }

    TestUser user;
    eMemoryMap::TablesImage wrong;
};

TEST_F(AutotuneTest, LiveItChangesTheEcusTableAndOutlivesACableLoss) {
    openTableWindow("veTable");
    settle();
    strikeKey(frame(), 'K');
    ASSERT_TRUE(waitFor([&] { return map().tablesImage != wrong; }));
    EXPECT_TRUE(ecuAgrees());

    ecu.setFault("hangup");
    ASSERT_TRUE(waitFor([] { return !communication().isConnected(); }));
    ASSERT_TRUE(connects());
    // Taken after the reconnection, so a later change shows that autotune went on without another
    // press of K.
    const eMemoryMap::TablesImage before = map().tablesImage;
    EXPECT_TRUE(waitFor([&] { return map().tablesImage != before; }));
}

TEST_F(AutotuneTest, TheResultsOfALogCanBeAppliedAndUndoneButNotEdited) {
    ASSERT_TRUE(hasLearned());
    // The handler has to be in place before the command runs, because the command opens the
    // settings as a dialog that waits for an answer.
    user.works([](wxDialog& settings) { press(settings, wxID_OK); });
    run(Command::autotune);
    settle();
    eChildFrame* window = frame().area().activeChild();
    ASSERT_TRUE(window);
    ASSERT_EQ(window->GetTitle(), "Autotune - PROPOSED VE");

    const int writes = ecu.count("wtb");
    // None of these keys may open the cell editor, send a table or leave an undo step while the
    // proposals are shown.
    strikeKey(frame(), WXK_RIGHT, wxMOD_CONTROL);
    strikeKey(frame(), 'A', wxMOD_CONTROL);
    for (const int key : std::initializer_list<int>{'=', 'K', 'E', '5', WXK_RETURN})
        strikeKey(frame(), key);
    EXPECT_FALSE(findAll<eTableTextCtrl>(*window).at(0)->IsShown());
    EXPECT_EQ(ecu.count("wtb"), writes);
    EXPECT_EQ(map().undo.stepCount(), 0);

    wxMilliSleep(800); // letters that follow each other at once are a word for another window
    strikeKey(frame(), 'S');
    EXPECT_NE(map().tablesImage, wrong);
    EXPECT_TRUE(ecuAgrees());
    run(Command::undo);
    EXPECT_EQ(map().tablesImage, wrong);
    EXPECT_TRUE(ecuAgrees());
}

TEST_F(AutotuneTest, AnotherCarGetsNeitherTheLogNorItsResults) {
    ASSERT_TRUE(hasLearned());
    user.works([](wxDialog& settings) { press(settings, wxID_OK); });
    run(Command::autotune);
    ASSERT_TRUE(hasResults());

    const int log = frameStore().generation();
    // After a hangup alone the ECU would come back by itself, so it is first told to stay away;
    // the other ECU then takes over its port.
    ecu.setFault("unplugged=1000000");
    ecu.setFault("hangup");
    ASSERT_TRUE(waitFor([] { return !communication().isConnected(); }));
    const SimulatedEcu other(
        {"--engine=idle", "--device-id=515253494D00000000000002", "--link=" + ecu.port().utf8_string()});
    answerLink(frame(), localizedText(Text::ok)); // to its name
    answerLink(frame(),
               localizedText(Text::loadDataFromEcu)); // though the table of the other car is only here
    ASSERT_TRUE(connects());
    EXPECT_FALSE(hasResults());
    EXPECT_NE(frameStore().generation(), log);
    // The log of the first car is not lost: it has to turn up in that car's own folder.
    const wxString logs = file("Test car/Logs");
    EXPECT_TRUE(waitFor([&] { return !wxFindFirstFile(logs + "/*.qornlog3").empty(); }));
}

} // namespace
