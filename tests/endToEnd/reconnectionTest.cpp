/*
 * Runs the connection logic against a simulated ECU and checks whose values win when the line
 * drops, the ECU resets or another car is plugged in. The tests play the user through host:
 * host.choice is the standing answer, an empty one leaves a question open, and questions, warnings
 * and reminders pile up there to be counted. Map, link and connection are shared fixture state, so
 * a test starts an ECU, connects, edits through enter and then breaks the line, in that order.
 * Waiting is done by ticking until a condition holds.
 */
#include "Application/liveData/engineState.h"
#include "Application/memoryMap/mapEdit.h"
#include "Core/link/ecuLine.h"
#include "Core/link/makePermanent.h"
#include "Core/link/upgradeBackup.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/projectFile.h"
#include "Project/files/quickSaves.h"
#include "support/endToEnd/linkTest.h"

#include <wx/dir.h>
#include <wx/filename.h>

/// What the PC holds and the ECU's flash does not is never replaced without a question.
namespace {

// The standing answer is sendOpen, so a test whose question has to stay open must reset
// host.choice before that question comes up.
class ReconnectionTest : public LinkTest {
protected:
    ReconnectionTest() { host.choice = ValuesChoice::sendOpen; }

    eMemoryMapTblEntry& table() { return *map.getTable("veTable"); }
    int cell() { return table().getRawCell(0, 0); }
    // Changes the cell and hands the table to the sender within one edit, so that a single undo
    // takes both back. The result is dropped because tests call this with the cable out as well,
    // where the value is to stay in the map.
    void enter(int raw) {
        (void)editMap(map, "Set", [&](EcuSender& sender) {
            table().setRawCell(0, 0, raw);
            sender.sendTable(table());
        });
    }
    /// As after a restart of the client.
    void forgetAll() {
        // The origin is replaced together with the values, so the map counts as defaults and not
        // as somebody's work.
        replaceSafeProject(map, ValuesHome::Origin::defaults(), [this] { map.setDefaults(); });
    }
    void pullCable() {
        // The wait matters: an edit made before the link has given up its line could still be
        // meant for this ECU.
        ecu->setFault("hangup");
        ASSERT_TRUE(tickUntil([this] { return !link.line(); }));
    }
    /// Beside the Golf's last edit, which no car has: the user leaves the question open.
    void comeToCivic(const SimulatedEcu& civic) {
        start();
        ASSERT_TRUE(connect());
        pullCable();
        // Entered after the line is gone, so the map holds 901 and the Golf's ECU does not.
        enter(901);
        host.device = "Civic";
        // Has to be empty before the new connection exists, or sendOpen would answer the question
        // at once.
        host.choice.reset();
        // Replaces the old connection by one on the Civic's port. Link and map live on, and the
        // unsent 901 with them.
        connection.emplace(ConnectionParts{link, map, live.liveMap, recorder, host}, civic.port());
        ASSERT_TRUE(isAsked(1));
    }
    // Counts since the list was last cleared, superseded questions included. A test therefore
    // passes 1, 2, 3 as it goes on, not the number of questions open now.
    bool isAsked(std::size_t times) {
        return tickUntil([&] { return host.questions.size() == times; });
    }
};

TEST_F(ReconnectionTest, ACableLossCostsNothingAndNobodyIsAsked) {
    start({"--engine=drive"});
    ASSERT_TRUE(connect());
    enter(901);
    map.home.savedAs("Track day");
    host.userBusy = true; // he is typing all the while
    // Two rounds, because the first reconnection must leave a state from which the second goes
    // unasked too: 902 is typed without the line and sent on return, then the same happens with
    // 903.
    for (const int edited : {902, 903}) {
        pullCable();
        enter(edited);
        ASSERT_TRUE(connect());
        EXPECT_EQ(cell(), edited);
        EXPECT_TRUE(sidesAreEqual());
    }
    EXPECT_TRUE(host.questions.empty());
    EXPECT_EQ(ecu->count("gvr"), 3) << "at the first connection, and for this test";
    EXPECT_EQ(ecu->count("wim"), 0) << "restarts trigger, ignition and injection";
    EXPECT_EQ(map.home.file(), "Track day");
    EXPECT_TRUE(map.undo.canUndo());
    // Equal sides do not make the map safe: 903 was entered after savedAs and has not been made
    // permanent.
    EXPECT_FALSE(map.home.isSafe());
}

TEST_F(ReconnectionTest, WhatWasUndoneWithoutTheCableDoesNotComeBack) {
    start();
    ASSERT_TRUE(connect());
    const int good = cell();
    enter(901);
    pullCable();
    // The ECU still has 901 in its RAM while the map is back at the value in good. On return the
    // older value must win, and 901 must not be read back as if it were news.
    EXPECT_TRUE(map.undo.undo());
    ASSERT_TRUE(connect());
    EXPECT_TRUE(host.questions.empty());
    EXPECT_EQ(cell(), good);
    EXPECT_TRUE(sidesAreEqual());
}

TEST_F(ReconnectionTest, ARestartAsksOnlyForWhatTheFlashLacks) {
    start();
    ASSERT_TRUE(connect());
    enter(901);
    // From here on 901 is in the flash, so the reset that follows loses nothing and there is
    // nothing to ask.
    ASSERT_TRUE(makeMapsPermanent(link, map).stored);
    ASSERT_TRUE(reconnectAfter("reset=now"));
    EXPECT_TRUE(host.questions.empty());
    EXPECT_EQ(cell(), 901);

    // This one stays out of the flash. After the reset the ECU is back at 901, one cell differs,
    // and the question offers to send 1 change.
    enter(902);
    ASSERT_TRUE(reconnectAfter("reset=now"));
    ASSERT_EQ(host.questions.size(), 1u);
    EXPECT_EQ(host.questions[0].answers[0], localizedText(Text::sendChangesAgain, 1));
    EXPECT_THAT(host.questions[0].text.utf8_string(), testing::HasSubstr("VE table 1"));
    EXPECT_EQ(cell(), 902);
    EXPECT_TRUE(sidesAreEqual());

    // The 902 sent just now was in RAM alone, so this reset loses it again. This time the user
    // takes the ECU's side: 901 comes back, and the replaced map has to leave a copy behind.
    host.choice = ValuesChoice::loadFromEcu;
    ASSERT_TRUE(reconnectAfter("reset=now"));
    EXPECT_EQ(host.questions.size(), 2u);
    EXPECT_EQ(cell(), 901);
    wxArrayString copies;
    EXPECT_GE(wxDir::GetAllFiles(documentPaths().quickSaveFolder(), &copies), 1u);
}

TEST_F(ReconnectionTest, WhatTheFlashLacksIsMarkedAgainWhenTheEcuIsBack) {
    start();
    ASSERT_TRUE(connect());
    enter(901);
    pullCable();
    EXPECT_FALSE(makeMapsPermanent(link, map).stored);
    // Without a line the cell shows no difference, although the flash lacks 901. The mark has to
    // return with the connection, as the 1 below shows.
    EXPECT_EQ(table().compareCellWithEcu(0, 0), 0);
    EXPECT_FALSE(map.areChecksumsCurrent()) << "the next client would take them for permanent";
    ASSERT_TRUE(connect());
    EXPECT_EQ(table().compareCellWithEcu(0, 0), 1);
    EXPECT_TRUE(map.home.isMissingInFlash());
}

TEST_F(ReconnectionTest, ANewEcuCostsNoMapThatOnlyABrokenOneHeld) {
    for (const bool hasPassword : {false, true}) {
        SCOPED_TRACE(hasPassword);
        host.device = "Golf"; // as the new ECU will be called
        host.choice = ValuesChoice::loadFromEcu;
        if (hasPassword) host.passwords.push("secret");
        start(hasPassword ? std::vector<std::string>{"--password=secret"} : std::vector<std::string>());
        ASSERT_TRUE(connect());
        // The bool adds 0 or 1, so the rounds enter 901 and 902, and the second cannot pass on a
        // value left by the first.
        enter(901 + hasPassword);
        ASSERT_TRUE(makeMapsPermanent(link, map).stored);

        host.device.clear();
        host.questions.clear();
        // The other device id is what makes this a new ECU; the broken one and its flash are gone
        // from here on.
        start({"--device-id=515253494D00000000000002"});
        ASSERT_TRUE(connect());
        ASSERT_EQ(host.questions.size(), 2u) << "the first one is for its name";
        const wxString loss =
            localizedText(Text::noCopyBehindPassword, "Golf", host.questions.back().answers[1]);
        // The warning that no copy is made has to appear with a password and must be absent
        // without one.
        EXPECT_EQ(host.questions.back().text.Contains(loss), hasPassword);
        wxArrayString copies;
        // Expected to be 1 in both rounds: the map that lay behind a password does not raise the
        // count to 2.
        EXPECT_EQ(wxDir::GetAllFiles(documentPaths().quickSaveFolder(), &copies), 1u);
    }
}

TEST_F(ReconnectionTest, WhatCannotBeCopiedIsNotReplaced) {
    // Kept so that each round can put it back, since the map outlives the round.
    const auto keepCopy = map.home.keepCopy;
    for (const ValuesChoice choice : {ValuesChoice::sendOpen, ValuesChoice::loadFromEcu}) {
        // The old connection goes first, so that it does not react while the map is reset and
        // changed below.
        connection.reset();
        forgetAll();
        table().setRawCell(0, 0, 901);
        map.home.keepCopy = [](eMemoryMap&) -> Result<void> { return Failure{"The disk is full"}; };
        host.choice = choice;
        host.warnings.clear();
        start();
        ASSERT_TRUE(tickUntil([this] { return !host.warnings.empty(); }));
        EXPECT_FALSE(link.isConnected());
        // Either answer replaces the values of one side. As the copy fails, neither may go ahead:
        // the map keeps 901, and no table write reaches the ECU.
        EXPECT_EQ(cell(), 901);
        EXPECT_EQ(ecu->count("wtb"), 0);
        map.home.keepCopy = keepCopy;
        ASSERT_TRUE(connect()) << "he is asked again";
    }
}

TEST_F(ReconnectionTest, OnlyAnAnswerThatIsCarriedOutEndsTheQuestion) {
    SimulatedEcu civic({"--engine=drive", "--device-id=515253494D00000000000002"});
    comeToCivic(civic);
    map.home.savedAs(foundation.folder.write("Golf.qorn3", "")); // without a question the Civic's would come
    // Live data arrives although the question is still open, so the load is known before any
    // answer is given.
    ASSERT_TRUE(tickUntil([this] { return isEngineLoaded(live); }));
    host.choice = ValuesChoice::sendOpen;
    ASSERT_TRUE(tickUntil([this] { return !host.warnings.empty(); }));
    // Emptied as soon as the warning is there, otherwise the same sendOpen would answer the
    // repeated question as well.
    host.choice.reset();
    EXPECT_TRUE(isAsked(2)) << "under load it takes no project";

    // Watching is an answer that can be carried out under load, so it ends the question. It takes
    // askAgain to bring up the third one.
    host.choice = ValuesChoice::onlyWatch;
    ASSERT_TRUE(tickUntil([this] { return connection->watching() == Text::watchesByChoice; }));
    host.choice.reset();
    EXPECT_TRUE(connection->askAgain());
    EXPECT_TRUE(isAsked(3));
    EXPECT_EQ(cell(), 901);

    // At idle the same sendOpen that was refused before goes through, and 901 reaches the Civic.
    civic.setEngine("idle");
    host.choice = ValuesChoice::sendOpen;
    ASSERT_TRUE(tickUntil([this] { return link.isConnected(); }));
    EXPECT_EQ(cell(), 901);
}

TEST_F(ReconnectionTest, AnUndoneImportTakesItsQuestionAndTheAnswerAlong) {
    const SimulatedEcu civic({"--engine=idle", "--device-id=515253494D00000000000002"});
    comeToCivic(civic);
    // The import replaces the open values while the first question is pending, so a second one is
    // put for the imported values.
    ASSERT_TRUE(replaceProjectInStep(map, ValuesHome::Origin::noFile(), "Import",
                                     [this](EcuSender&) { table().setRawCell(1, 1, 333); }));
    ASSERT_TRUE(isAsked(2));
    host.userBusy = true; // with these keys
    EXPECT_TRUE(map.undo.undo());
    ASSERT_TRUE(isAsked(3));
    // Undo brings back the Golf's values, so the whole question must equal the first, and after
    // redo the fourth must equal the second. Text or answers left from the other values would show
    // here.
    EXPECT_EQ(host.questions[2], host.questions[0]);
    EXPECT_TRUE(map.undo.redo());
    ASSERT_TRUE(isAsked(4));
    EXPECT_EQ(host.questions[3], host.questions[1]);

    // While the user is busy the answer is accepted but waits, as the reason for watching tells.
    // The undo below comes before it is carried out and makes it void, hence a fifth question.
    host.choice = ValuesChoice::loadFromEcu;
    ASSERT_TRUE(tickUntil([this] { return connection->watching() == Text::watchesWhileUserIsBusy; }));
    host.choice.reset();
    EXPECT_TRUE(map.undo.undo());
    host.userBusy = false;
    EXPECT_TRUE(isAsked(5)) << "the answer was not meant for the Golf's";
    EXPECT_EQ(cell(), 901);
}

TEST_F(ReconnectionTest, UntouchedDefaultsAreOfferedToNoCar) {
    start();
    ASSERT_TRUE(connect());
    enter(901);
    pullCable();
    forgetAll();
    // The 5 is the one edit on top of the defaults and thus the reason for the question. Undoing
    // it leaves nothing to offer, so the question is withdrawn.
    enter(5);
    host.choice.reset();
    ASSERT_TRUE(isAsked(1));
    host.userBusy = true;
    EXPECT_TRUE(map.undo.undo());
    EXPECT_TRUE(tickUntil([this] { return connection->watching() == Text::watchesByChoice; }));
    EXPECT_EQ(host.withdrawn, 1);
    host.userBusy = false;
    // Leaves time for a connection that must not come about by itself.
    tickFor(200);
    EXPECT_FALSE(link.isConnected()) << "the next edit would go there";
    // After this request the car's values may replace the defaults without a question: 901 comes
    // in, and the count stays at 1.
    EXPECT_TRUE(connection->askAgain());
    ASSERT_TRUE(connect());
    EXPECT_EQ(cell(), 901);
    EXPECT_EQ(host.questions.size(), 1u);
}

TEST_F(ReconnectionTest, WhatWasEditedBesideAnotherCarReachesNoneUnasked) {
    start();
    ASSERT_TRUE(connect());
    enter(901);
    pullCable();

    const SimulatedEcu other({"--engine=idle", "--device-id=515253494D00000000000002"});
    const auto plugInto = [this](const SimulatedEcu& next) {
        connection.emplace(ConnectionParts{link, map, live.liveMap, recorder, host}, next.port());
    };
    host.device = "Civic";
    host.choice.reset();
    plugInto(other);
    ASSERT_TRUE(tickUntil([this] { return host.questions.size() == 1; }));
    // Typed while the Civic is the car in sight, so the Golf has not seen 902.
    enter(902);

    host.device = "Golf";
    // The Golf's own ECU is back, yet it has to be asked about as well, because the last edit was
    // made beside another car.
    plugInto(*ecu);
    ASSERT_TRUE(tickUntil([this] { return host.questions.size() == 2; }));
    EXPECT_FALSE(link.isConnected());
    EXPECT_TRUE(host.questions.back().text.Contains("Golf"));
    host.choice = ValuesChoice::loadFromEcu;
    ASSERT_TRUE(connect());
    EXPECT_EQ(cell(), 901) << "the Golf has run on, and got nothing";
}

TEST_F(ReconnectionTest, WhatACarWillLackIsToldWhenAnotherOneTakesItsPlace) {
    start();
    ASSERT_TRUE(connect());
    enter(901);
    const wxString file = foundation.folder.write("Golf.qorn3", "");
    // As the map now counts as saved in a file, the Polo's values may take its place without a
    // question.
    map.home.savedAs(file);
    pullCable();
    const SimulatedEcu other({"--device-id=515253494D00000000000002"});
    host.device = "Polo";
    connection.emplace(ConnectionParts{link, map, live.liveMap, recorder, host}, other.port());
    ASSERT_TRUE(connect());
    EXPECT_TRUE(host.questions.empty());
    EXPECT_NE(cell(), 901);
    // A reminder takes the place of the question: the Golf runs on 901 but has it in RAM alone, so
    // it will start without that 1 change. The text names the file to look in.
    EXPECT_THAT(host.reminders, testing::ElementsAre(localizedText(Text::carStartsWithoutChanges, "Golf", 1,
                                                                   documentPaths().nameWithCar(file))));
}

TEST_F(ReconnectionTest, TheQuestionCountsWhatOnlyACarWithAPasswordHas) {
    host.passwords.push("secret");
    start({"--password=secret"});
    ASSERT_TRUE(connect());
    enter(901);
    pullCable();
    const SimulatedEcu other({"--device-id=515253494D00000000000002"});
    host.device = "Polo";
    host.choice = ValuesChoice::loadFromEcu;
    connection.emplace(ConnectionParts{link, map, live.liveMap, recorder, host}, other.port());
    ASSERT_TRUE(connect());
    // The last question is the one about the Polo; the first connection may have put others before
    // it.
    const LinkQuestion& question = host.questions.back();
    EXPECT_THAT(question.text.utf8_string(),
                testing::EndsWith(localizedText(Text::changesWouldBeLost, "Golf", question.answers[1], 1)));
}

TEST_F(ReconnectionTest, WhatWasOpenAtTheLastExitIsToldOnceWhenTheCarHasLostIt) {
    start();
    ASSERT_TRUE(connect());
    enter(901);
    const auto left = writeQuickSaveCopy(map, CopyReason::exit);
    ASSERT_TRUE(left);
    // The first round has no reset, so the RAM still holds 901 and there are 0 reminders. The
    // second loses it and brings 1. The third loses nothing new, and the count stays at 1, as the
    // comparison yields 0 or 1.
    for (const char* fault : {"refuse=", "reset=now", "reset=now"}) {
        pullCable();
        forgetAll();
        ecu->setFault(fault);
        ASSERT_TRUE(connect());
        EXPECT_EQ(host.reminders.size(), fault == std::string("reset=now"));
    }
    EXPECT_TRUE(host.reminders.back().Contains("Golf/QuickSave/" + wxFileNameFromPath(*left)));
    EXPECT_TRUE(host.questions.empty());
}

TEST_F(ReconnectionTest, WhoConnectsWithoutTheRestOfAnUpgradeHearsWhereHisMapIs) {
    documentPaths().setDeviceName(host.device);
    ensureFolder(documentPaths().deviceFolder());
    // The backup has to lie in the device's folder before the ECU connects, hence the name and the
    // folder are set by hand.
    ASSERT_TRUE(writeProjectFile(map, upgradeBackupFile(), false));
    host.choice = ValuesChoice(1); // the second answer
    start({"--engine=off"});
    ASSERT_TRUE(connect());
    wxArrayString copies;
    ASSERT_EQ(wxDir::GetAllFiles(documentPaths().quickSaveFolder(), &copies), 1u);
    EXPECT_THAT(host.reminders,
                testing::ElementsAre(localizedText(Text::upgradeLeftDefaults, "Golf",
                                                   "Golf/QuickSave/" + wxFileNameFromPath(copies[0]))));
}

TEST_F(ReconnectionTest, TheQuestionCountsWhatIsEditedMeanwhile) {
    start();
    ASSERT_TRUE(connect());
    enter(901);
    host.choice.reset();
    ecu->setFault("reset=now");
    ASSERT_TRUE(tickUntil([this] { return host.questions.size() == 1; }));
    (void)editMap(map, "Set", [&](EcuSender&) { table().setRawCell(1, 1, 903); });
    // Nobody has answered; the edit alone has the open question put anew. The cell with 901, lost
    // in the reset, and the new one with 903 make 2.
    ASSERT_TRUE(tickUntil([this] { return host.questions.size() == 2; }));
    EXPECT_EQ(host.questions[1].answers[0], localizedText(Text::sendChangesAgain, 2));
}

TEST_F(ReconnectionTest, UnderLoadACarOnlyGetsBackWhatItRanOn) {
    // Holds the answer back until live data shows the load, so that it is really given under load.
    const auto answerUnderLoad = [this] {
        ASSERT_TRUE(tickUntil([this] { return !host.questions.empty() && isEngineLoaded(live); }));
        host.choice = ValuesChoice::sendOpen;
    };
    // Both faults strike at a table write, so the edit of two tables below is cut off while it is
    // being sent.
    for (const char* fault : {"hangup=wtb", "resetbefore=wtb"}) {
        SCOPED_TRACE(fault);
        start({"--engine=drive"});
        ASSERT_TRUE(connect());
        enter(901);
        host.questions.clear();
        host.choice.reset();
        ecu->setFault(fault);
        (void)editMap(map, "Breakpoint", [&](EcuSender& sender) {
            for (const char* name : {"veTable2", "ignTable"}) {
                map.getTable(name)->setRawCell(0, 0, 90);
                sender.sendTable(*map.getTable(name));
            }
        });
        answerUnderLoad();
        ASSERT_TRUE(connect());
        EXPECT_TRUE(host.questions[0].text.StartsWith(localizedText(Text::carHasOtherValues, "Golf")));
        // Sending under load is accepted here, since the map carries on from what this car was
        // running on.
        EXPECT_TRUE(host.warnings.empty());
        EXPECT_TRUE(sidesAreEqual());
    }

    // In these two cases the map does not follow from what the engine runs on, so sendOpen must be
    // refused until the engine idles.
    const std::function<void()> foreign[] = {
        [this] { // a second laptop has left a map there, which nobody has made permanent
            // A copy is changed and sent, so the open map does not learn of the 777.
            eMemoryMap theirs(map);
            theirs.getTable("veTable")->setRawCell(0, 0, 777);
            ASSERT_TRUE(link.request("wtb", eWireFormat::encodeRange(theirs.tablesImage, table().byteOffset,
                                                                     table().getByteSize())));
            pullCable();
        },
        [this] { // settings that were meant for another car
            pullCable();
            map.setRawValueByName("rpmLimit", map.getRawValueByName("rpmLimit") + 100);
            map.home.lostTrack();
        }};
    for (const auto& leave : foreign) {
        host.choice.reset();
        leave();
        host.questions.clear();
        host.warnings.clear();
        answerUnderLoad();
        // Waits for either outcome, so a connection wrongly made under load shows as a missing
        // warning and not as a timeout.
        ASSERT_TRUE(tickUntil([this] { return !host.warnings.empty() || link.isConnected(); }));
        EXPECT_THAT(host.warnings, testing::ElementsAre(localizedText(Text::idleOrStopEngine)));
        ecu->setEngine("idle");
        ASSERT_TRUE(connect());
        EXPECT_TRUE(sidesAreEqual());
        // The next round needs the load again.
        ecu->setEngine("drive");
    }
}

TEST_F(ReconnectionTest, AnUnfinishedUploadIsRemembered) {
    start();
    ASSERT_TRUE(connect());
    (void)replaceProject(map, ValuesHome::Origin::noFile(), [this] {
        std::ranges::fill(std::span(map.tablesImage).first(map.tablesSize()), 1);
    });
    ecu->setFault("hangup=wtb");
    EXPECT_FALSE(link.writeImages());
    ASSERT_TRUE(tickUntil([this] { return host.questions.size() == 1 && link.isConnected(); }));
    // Still 1 if the open map was sent again, and not replaced by what the broken upload had left
    // in the ECU.
    EXPECT_EQ(map.tablesImage[map.tablesSize() - 1], 1);
    EXPECT_TRUE(sidesAreEqual());
}

TEST_F(ReconnectionTest, NamesAreWorkToo) {
    map.userNames.setUserName(0, "Pump");
    EXPECT_FALSE(map.home.isSafe()) << "a new project and a restart ask by this";
    start();
    ASSERT_TRUE(connect());
    EXPECT_EQ(host.questions.size(), 1u);
    EXPECT_EQ(map.userNames.getUserName(0), "Pump");

    ASSERT_TRUE(reconnectAfter("hangup"));
    EXPECT_EQ(host.questions.size(), 1u) << "they wait for being made permanent in the same ECU";
    // Makes the name safe too, so the next cable loss neither drops it nor leaves the map marked
    // as unsaved work.
    ASSERT_TRUE(makeMapsPermanent(link, map).stored);
    ASSERT_TRUE(reconnectAfter("hangup"));
    EXPECT_EQ(map.userNames.getUserName(0), "Pump");
    EXPECT_TRUE(map.home.isSafe());
}

TEST_F(ReconnectionTest, WhatAnEcuHadOnlyInItsRamOutlivesItsReset) {
    start();
    ASSERT_TRUE(connect());
    enter(901);
    pullCable();
    forgetAll();
    // The PC has forgotten 901 but the ECU's RAM has not. It is read from there unasked, as
    // untouched defaults are no loss.
    ASSERT_TRUE(connect());
    ASSERT_TRUE(host.questions.empty());
    EXPECT_FALSE(map.home.isSafe()) << "a new project asks before it replaces them";
    // Now the map is the one place that still has 901, and the standing sendOpen brings it back to
    // the ECU.
    ASSERT_TRUE(reconnectAfter("reset=now"));
    EXPECT_EQ(cell(), 901);
    ASSERT_TRUE(makeMapsPermanent(link, map).stored);
    EXPECT_TRUE(map.home.isSafe());
}

TEST_F(ReconnectionTest, AConvertedTriggerAngleIsToldWhenItReachesTheEcu) {
    map.setRawValueByName("primTrigerType", 20);
    map.setRawValueByName("triggerAngle", 57);
    start({"--firmware=3070", "--engine=off"}); // a running one takes no other trigger
    ASSERT_TRUE(connect());
    // The older firmware takes the angle 17 lower, 57 - 17 = 40. The next ECU, started without
    // that option, gets 40 + 17 = 57 again.
    EXPECT_EQ(map.getRawValueByName("triggerAngle"), 40);
    connection.reset();
    start({"--engine=off"});
    ASSERT_TRUE(connect());
    EXPECT_EQ(map.getRawValueByName("triggerAngle"), 57);
    // Each conversion is told once, in the order of the two connections.
    EXPECT_THAT(host.warnings, testing::ElementsAre(localizedText(Text::renixTriggerAngleLowered),
                                                    localizedText(Text::renixTriggerAngleRaised)));
}

} // namespace
