/*
 * Runs the client's connection against a simulated ECU and checks whose values win, what the user
 * is asked and what goes on meanwhile. A test prepares the map and the host's answers, calls
 * start() with the ECU's switches and then drives the connection by ticks, through connect() or
 * tickUntil(). Live frames may flow long before the link counts as connected, which needs the
 * values of both sides to be settled. Where a test starts a second ECU, it resets the old
 * connection first. Faults armed on the running ECU cut, mute or garble the line, to show what
 * survives a reconnect.
 */
#include "Application/memoryMap/mapEdit.h"
#include "Core/link/ecuCommands.h"
#include "Foundation/texts/textNames.h"
#include "Simulator/pseudoTerminal.h"
#include "support/common/paths.h"
#include "support/endToEnd/linkTest.h"

#include <wx/filename.h>

#include <thread>

using namespace std::chrono_literals;

namespace {

class ConnectionTest : public LinkTest {};

} // namespace

TEST_F(ConnectionTest, TheEcusValuesComeInWithoutAQuestion) {
    start();
    ASSERT_TRUE(connect());
    EXPECT_TRUE(map.home.isInFlash());
    EXPECT_EQ(link.firmware().version, 3075);
    EXPECT_FALSE(map.userNames.dirtyPages.any());

    // The map now counts as a saved project and no longer as the ECU's flash. Equal values must be
    // enough to connect without a question.
    map.home.savedAs("A project that equals them");
    ASSERT_TRUE(resetEcu(link));
    // The loss has to be seen first, so that the connect() below means a new connection.
    ASSERT_TRUE(tickUntil([this] { return !link.isConnected(); }));
    ASSERT_TRUE(connect());
    EXPECT_TRUE(host.questions.empty());
}

TEST_F(ConnectionTest, WhoHasAnotherProjectOpenDecides) {
    for (const ValuesChoice choice :
         {ValuesChoice::onlyWatch, ValuesChoice::sendOpen, ValuesChoice::loadFromEcu}) {
        SCOPED_TRACE(static_cast<int>(choice));
        // Each pass starts from the defaults again, because the one before may have left its own
        // values in the map.
        replaceSafeProject(map, ValuesHome::Origin::defaults(), [this] { map.setDefaults(); });
        // XOR with 0xFF turns every bit, so the byte is sure to differ from the default: 0x64
        // would become 0x9B.
        map.tablesImage[500] ^= 0xFF;
        const auto projectValue = map.tablesImage[500];
        // Without a choice the question stays open, which gives the checks below time to look at
        // the undecided state.
        host.choice.reset();
        host.questions.clear();
        start();
        ASSERT_TRUE(tickUntil([this] { return !host.questions.empty(); }));
        const int recorded = live.frames.recordedFrameCount();
        EXPECT_TRUE(tickUntil([&] { return live.frames.recordedFrameCount() > recorded + 5; }))
            << "gauges and alarms go on behind the question";
        EXPECT_EQ(connection->watching(), Text::watchesUntilAnswer);
        EXPECT_EQ(ecu->count("wtb"), 0);

        host.choice = choice;
        // Two ways out are needed: with onlyWatch the link does not connect, and waiting for
        // isConnected() alone would run into the timeout.
        ASSERT_TRUE(tickUntil(
            [this] { return link.isConnected() || connection->watching() == Text::watchesByChoice; }));
        EXPECT_EQ(link.isConnected(), choice != ValuesChoice::onlyWatch);
        // The outcomes by choice: onlyWatch keeps the project byte and leaves the sides different,
        // sendOpen keeps it and makes them equal, loadFromEcu replaces it and makes them equal.
        EXPECT_EQ(map.tablesImage[500] == projectValue, choice != ValuesChoice::loadFromEcu);
        EXPECT_EQ(sidesAreEqual(), link.isConnected());
        EXPECT_EQ(host.questions.size(), 1u);
        connection.reset();
    }
}

TEST_F(ConnectionTest, AQuestionGoesWithItsEcuAndComesBackWithIt) {
    map.tablesImage[500] ^= 1;
    start();
    ASSERT_TRUE(tickUntil([this] { return host.questions.size() == 1; }));
    ecu->setFault("hangup");
    // The list keeps the withdrawn question, so the one asked after the ECU's return is the second
    // entry.
    ASSERT_TRUE(tickUntil([this] { return host.questions.size() == 2; }));
    EXPECT_EQ(host.withdrawn, 1);
    host.choice = ValuesChoice::sendOpen;
    ASSERT_TRUE(connect());
    EXPECT_TRUE(sidesAreEqual());
}

TEST_F(ConnectionTest, AProjectOpenedBehindTheQuestionIsAskedAbout) {
    map.tablesImage[500] ^= 1;
    start();
    ASSERT_TRUE(tickUntil([this] { return host.questions.size() == 1; }));
    (void)replaceProject(map, ValuesHome::Origin::fromFile("/maps/Track day.qorn3", 3075), [this] {
        // The project differs from the ECU in a value that the question has to name.
        map.setRawValueByName("injectorsSize", map.getRawValueByName("injectorsSize") + 200);
    });
    ASSERT_TRUE(tickUntil([this] { return host.questions.size() == 2; }));
    // The map holds the raised flow, so the ECU's own is flow - 200. The text must name the change
    // as the ECU would see it, from its value to the project's.
    const int flow = map.getRawValueByName("injectorsSize");
    for (const wxString& part :
         {wxString("Track day.qorn3"), localizedText(Text::injectorFlowWouldChange, flow - 200, flow)})
        EXPECT_THAT(host.questions.back().text.utf8_string(), testing::HasSubstr(part.utf8_string()));
    replaceSafeProject(map, ValuesHome::Origin::defaults(), [this] { map.setDefaults(); });
    EXPECT_TRUE(tickUntil([this] { return connection->watching() == Text::watchesByChoice; }))
        << "the ECU has the same, and would get what is entered next";
}

TEST_F(ConnectionTest, AnOpenProjectSurvivesAnEcuOfAnotherVersion) {
    // The value is looked up by name at each call, since the map changes its firmware version
    // during the test.
    const auto displacement = [this] { return map.getRawValueByName("engineDisplacement"); };
    map.setRawValueByName("engineDisplacement", 1781);
    map.setRawValueByName("protFuelEnable", 1); // which 3.070 lacks
    start({"--firmware=3070"});
    ASSERT_TRUE(tickUntil([this] { return host.questions.size() == 1; }));
    // The setting switched on above would be lost in 3.070, so the question must name it before
    // anybody decides.
    EXPECT_THAT(host.questions[0].text.utf8_string(), testing::HasSubstr("Engine protection/Fuel pressure"));
    ASSERT_TRUE(tickUntil([this] { return live.frames.recordedFrameCount() > 5; }));
    EXPECT_EQ(map.firmwareVersion(), 3075) << "nobody has decided yet";
    EXPECT_EQ(displacement(), 1781);

    host.choice = ValuesChoice::sendOpen;
    ASSERT_TRUE(connect());
    // Sending converts the project to the ECU's version, not the other way round. What both
    // versions know, such as the displacement, has to come through unchanged.
    EXPECT_EQ(map.firmwareVersion(), 3070);
    EXPECT_EQ(displacement(), 1781);
    EXPECT_TRUE(sidesAreEqual());
}

TEST_F(ConnectionTest, TheNextCarsValuesTakeThePlaceOfTheFirstOnesWhenTheseAreSafe) {
    start({"--firmware=3070", "--device-id=000000000000000000000011"});
    ASSERT_TRUE(connect());
    connection.reset();
    host.device = "Civic";
    start({"--device-id=000000000000000000000022"});
    ASSERT_TRUE(connect());
    // The map held just what the first car has in its flash, so nothing is lost when the second
    // car's values replace it.
    EXPECT_TRUE(host.questions.empty());
    EXPECT_EQ(map.home.car().name, "Civic");
    EXPECT_TRUE(map.home.isInFlash());
}

TEST_F(ConnectionTest, EcusThatTheClientCannotServeAreLeftAsTheyAre) {
    // The ECU knows versions that the client has no definitions for.
    for (const char* kind : {"project", "log"}) {
        // Copies of the 3.075 definitions under other version numbers let the ECU pose as 3.050
        // and 3.076, while the client keeps its own set.
        wxFileName::Mkdir(foundation.folder.path(kind));
        for (const char* version : {"3_050", "3_076"})
            wxCopyFile(wxString::Format("%s/data/XML/%s/version3_075.xml", sourceFolder(), kind),
                       foundation.folder.path(wxString::Format("%s/version%s.xml", kind, version)));
    }
    const std::string definitions = ("--xml=" + foundation.folder.path()).utf8_string();
    // Each case pairs the ECU's switches with the one message that they must lead to, be it a
    // question or a warning.
    const std::pair<std::vector<std::string>, wxString> cases[] = {
        {{"--edition=vetrano"}, localizedText(Text::restartsForVetrano)},
        {{"--bootloader"}, localizedText(Text::askFinishUpgrade)},
        {{definitions, "--firmware=3076"}, localizedText(Text::ecuNeedsNewerClient, 3, 76)},
        {{definitions, "--firmware=3050"}, localizedText(Text::askUpgradeOldFirmware, "3.050")},
    };
    for (const auto& [switches, message] : cases) {
        host.questions.clear();
        host.warnings.clear();
        start(switches);
        ASSERT_TRUE(tickUntil([this] { return !host.questions.empty() || !host.warnings.empty(); }));
        // Just one of the two lists is filled here, so the message is taken from whichever has an
        // entry.
        EXPECT_EQ(host.questions.empty() ? host.warnings[0] : host.questions[0].text, message);
        // More ticks give a repeated or second message time to appear; the sum below would then
        // exceed 1.
        tickFor(1500);
        EXPECT_EQ(host.questions.size() + host.warnings.size(), 1u);
        EXPECT_FALSE(link.isConnected());
        connection.reset();
    }
    EXPECT_EQ(map.firmwareVersion(), 3075);
}

TEST_F(ConnectionTest, WhoeverSpeaksAnotherLanguageIsOnlyAskedWhoHeIs) {
    /// Sends some bytes after each of the first `answers` questions.
    struct Device {
        PseudoTerminal port{wxString()};
        int answers;
        std::string heard{};
        // Optional because the port must be open before its name can be passed on. Declared behind
        // the port, the connection is also destroyed before it.
        std::optional<Connection> connection{};
    };
    // A hundred answers are more than it will be asked for, so this device talks back each time.
    Device foreign{.answers = 100};
    Device switchedOn{.answers = 1}; // an ECU whose line is noisy until it has power
    const auto run = [&](Device& device) {
        device.connection->tick();
        const auto bytes = device.port.read();
        device.heard.append(bytes.begin(), bytes.end());
        // An empty read stops the condition before the decrement, so an answer is used up only
        // when something was heard.
        if (!bytes.empty() && device.answers-- > 0) device.port.write(std::vector<std::uint8_t>{'E', '\r'});
    };
    for (Device* device : {&foreign, &switchedOn}) {
        ASSERT_TRUE(device->port.open());
        // Each device has a port and a Connection of its own, while link, map and host are shared
        // by both.
        device->connection.emplace(ConnectionParts{link, map, live.liveMap, recorder, host},
                                   device->port.portName());
    }
    // Five times "gfv". A device that goes on answering nonsense hears these 15 characters and no
    // more; the one that falls silent after its first answer is asked at least twice again, 21
    // characters in all.
    const std::string everyQuestion = "gfvgfvgfvgfvgfv";
    constexpr auto step = 10ms;
    // The loop ends with the seventh question to switchedOn, or after 10 s. The foreign device is
    // served just as long, so its shorter text means that the client gave up on it.
    for (auto waited = 0ms; waited < 10s && switchedOn.heard != everyQuestion + "gfvgfv"; waited += step) {
        run(foreign);
        run(switchedOn);
        std::this_thread::sleep_for(step);
    }
    EXPECT_EQ(switchedOn.heard, everyQuestion + "gfvgfv");
    EXPECT_EQ(foreign.heard, everyQuestion);
    EXPECT_FALSE(foreign.connection->problem().empty());
}

TEST_F(ConnectionTest, WhereAnEcuHasAnsweredInterferenceIsWaitedFor) {
    start();
    ASSERT_TRUE(connect());
    const int before = ecu->count("gfv");
    ecu->setFault("flip=3");
    // At least seven more questions have to arrive. The foreign device above is dropped after
    // five, but this port has already proved to have an ECU behind it.
    EXPECT_TRUE(tickUntil([&] { return ecu->count("gfv") > before + 6; }, 30000)) << "twice all questions";
    ecu->setFault("flip=0");
    EXPECT_TRUE(connect());
}

TEST_F(ConnectionTest, AnEcuThatFallsSilentWhileItIsReadCostsNothing) {
    map.tablesImage[500] ^= 0xFF;
    const auto project = map.tablesImage;
    host.choice = ValuesChoice::sendOpen;
    start({"--fault=mute=gtb"});
    // More than two requests mean that the silent read was started over and not given up after its
    // first failure.
    ASSERT_TRUE(tickUntil([this] { return ecu->count("gtb") > 2; })) << "it is tried for ever";
    EXPECT_FALSE(link.isConnected());
    // A read that broke off must not leave a part of its tables in the project.
    EXPECT_EQ(map.tablesImage, project);
    ecu->setFault("mute=");
    ASSERT_TRUE(connect());
    EXPECT_EQ(map.tablesImage, project);
}

TEST_F(ConnectionTest, NothingIsReplacedUnderTheUsersHands) {
    host.userBusy = true;
    start();
    ASSERT_TRUE(tickUntil([this] { return connection->watching() == Text::watchesWhileUserIsBusy; }));
    EXPECT_TRUE(tickUntil([this] { return live.frames.recordedFrameCount() > 5; }));
    EXPECT_FALSE(link.isConnected());
    host.userBusy = false;
    EXPECT_TRUE(connect());

    host.userBusy = true;
    // The count of value reads is taken before the line is cut. If it stays the same, the ECU was
    // recognised and its values were not fetched again, so there is nothing for which the busy
    // user must be waited for.
    const int reads = ecu->count("gvr");
    ASSERT_TRUE(reconnectAfter("hangup")) << "his own ECU replaces nothing";
    EXPECT_EQ(ecu->count("gvr"), reads);
}

TEST_F(ConnectionTest, ALockedEcuOpensWithItsPasswordOnly) {
    // A wrong password must lead to another request, and the second entry then opens the ECU.
    host.passwords = std::queue<wxString>({"wrong", "secret"});
    start({"--password=secret"});
    ASSERT_TRUE(connect());
    EXPECT_FALSE(link.isLocked());
    EXPECT_TRUE(sidesAreEqual());
    connection.reset();

    // Three wrong entries use up the attempts, so the right one in fourth place stays in the
    // queue. The link then falls back to logging mode, and "upw" was sent three times.
    host.passwords = std::queue<wxString>({"a", "b", "c", "secret"});
    start({"--password=secret"});
    ASSERT_TRUE(connect());
    EXPECT_TRUE(link.isLoggingMode());
    EXPECT_EQ(ecu->count("upw"), 3);
    EXPECT_EQ(ecu->count("gvr"), 0);
    // The client itself turns the write down: the count below shows that no "wtb" reached the ECU.
    EXPECT_FALSE(link.writeTables(0, 1));
    EXPECT_EQ(ecu->count("wtb"), 0);
    EXPECT_TRUE(sendClock(link));
    EXPECT_TRUE(tickUntil([this] { return live.frames.storedFrameCount() > 5; }))
        << "live data come all the same";
}

TEST_F(ConnectionTest, ALockedEcuOfAnotherFirmwareLeavesTheProjectAlone) {
    // Edits the way the user does, through editMap and its sender, so that each edit can be undone
    // and would go to the ECU if the link let it.
    const auto edit = [this](int displacement) {
        return editMap(map, "Edit", [&](EcuSender& sender) {
            map.setRawValueByName("engineDisplacement", displacement);
            sender.sendVariable(*map.getVariable("engineDisplacement"));
        });
    };
    EXPECT_TRUE(edit(1781));
    const auto tables = map.tablesImage;
    start({"--password=secret", "--firmware=3070"});
    // No password is queued, so the connection ends up in logging mode.
    ASSERT_TRUE(connect());
    ASSERT_TRUE(link.isLoggingMode());
    EXPECT_EQ(map.firmwareVersion(), 3075);
    // The live map follows the ECU's 3.070 although the project map stays at 3.075; the two
    // versions must be kept apart.
    EXPECT_EQ(live.liveMap.findChannelIndex("CANain9"), noChannel) << "the frames are those of 3.070";
    EXPECT_TRUE(edit(1998)) << "the project has nothing to do with this ECU";
    EXPECT_EQ(ecu->count("wvr"), 0);

    ecu->setFault("hangup");
    // In logging mode the whole line has to be gone before the checks, which then show that
    // detaching does not touch the project or its undo steps either.
    ASSERT_TRUE(tickUntil([this] { return !link.line(); }));
    EXPECT_EQ(map.firmwareVersion(), 3075);
    EXPECT_EQ(map.tablesImage, tables);
    EXPECT_TRUE(map.undo.canUndo());

    host.passwords.push("secret");
    host.choice = ValuesChoice::sendOpen;
    ASSERT_TRUE(connect());
    EXPECT_EQ(map.firmwareVersion(), 3070);
    // The value from the second edit, made while the ECU was locked, is the one that counts when
    // the project is finally sent.
    EXPECT_EQ(map.getRawValueByName("engineDisplacement"), 1998);
    EXPECT_TRUE(sidesAreEqual());
}

TEST_F(ConnectionTest, AnEcuIsFoundAgainAfterItWasUnplugged) {
    start();
    ASSERT_TRUE(connect());
    ASSERT_TRUE(tickUntil([this] { return live.frames.recordedFrameCount() > 5; }));
    ecu->setFault("hangup");
    ASSERT_TRUE(tickUntil([this] { return !link.isConnected(); }));
    const int recorded = live.frames.recordedFrameCount();
    EXPECT_GT(recorded, 5);
    ASSERT_TRUE(connect());
    // The count goes on from where it stood at the loss; frames from before are not thrown away.
    EXPECT_TRUE(tickUntil([&] { return live.frames.recordedFrameCount() > recorded; }));
}

TEST_F(ConnectionTest, APausedConnectionWritesNothingButFollowsTheEngine) {
    start();
    ASSERT_TRUE(connect());
    tickFor(200);
    const int recorded = live.frames.recordedFrameCount();
    {
        // The pause lasts as long as this object, so the closing brace is what lets the link
        // connect again.
        const eCommunication::Pause pause(link);
        EXPECT_TRUE(tickUntil([&] { return live.frames.recordedFrameCount() > recorded + 5; }))
            << "gauges and alarms go on behind a dialog";
        ecu->setFault("hangup");
        EXPECT_TRUE(tickUntil([&] { return !link.isConnected(); }))
            << "nobody trusts gauges that stand still";
        // Seeing the engine again does not need the full connection, which has to wait for the end
        // of the pause.
        EXPECT_TRUE(tickUntil([&] { return link.isEngineInSight(); })) << "a driver presses no OK";
        tickFor(1000);
        EXPECT_FALSE(link.isConnected());
    }
    EXPECT_TRUE(connect());
}

TEST_F(ConnectionTest, FramesWaitWhileALogIsReadOrWritten) {
    start();
    ASSERT_TRUE(connect());
    tickFor(200);
    const int recorded = live.frames.recordedFrameCount();
    {
        // This kind of pause holds the frames back too, in contrast to the plain one in the test
        // above.
        const eCommunication::Pause pause(link, eCommunication::Pause::For::log);
        tickFor(3000);
        EXPECT_EQ(live.frames.recordedFrameCount(), recorded);
        EXPECT_TRUE(link.writeTables(0, 1)) << "requests still work";
    }
    tickFor(100);
    // Three seconds without recorded frames must not be taken for a lost ECU.
    EXPECT_TRUE(link.isConnected());
    // 70 new frames within 100 ms would be 700 a second, so they have to come from the backlog of
    // the pause.
    EXPECT_GE(live.frames.recordedFrameCount(), recorded + 70) << "the frames of the pause are kept";
}
