#include "Application/memoryMap/mapEdit.h"
#include "Core/link/ecuCommands.h"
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
    EXPECT_EQ(host.questions, 0);
    EXPECT_TRUE(map.compareImageWithBackup());
    EXPECT_EQ(link.firmware().version, 3075);
    EXPECT_FALSE(map.userNames.dirtyPages.any());

    map.projectTitle = "A project that equals them";
    ASSERT_TRUE(resetEcu(link));
    ASSERT_TRUE(tickUntil([this] { return !link.isConnected(); }));
    ASSERT_TRUE(connect());
    EXPECT_EQ(host.questions, 0);
}

TEST_F(ConnectionTest, WhoHasAnotherProjectOpenDecides) {
    for (const ImageChoice choice : {ImageChoice::neither, ImageChoice::project, ImageChoice::ecu}) {
        SCOPED_TRACE(static_cast<int>(choice));
        map.setDefaults();
        map.tablesImage[500] ^= 0xFF;
        map.updateChecksums();
        const auto projectValue = map.tablesImage[500];
        const auto variables = map.variablesImage;
        host.choice = choice;
        host.questions = 0;
        host.whileAsked = [this, from = live.frames.recordedFrameCount()] {
            EXPECT_TRUE(tickUntil([&] { return live.frames.recordedFrameCount() > from + 5; }))
                << "gauges and alarms go on behind the question";
        };
        start();
        ASSERT_TRUE(tickUntil([this] { return host.questions > 0; }));
        EXPECT_EQ(link.isConnected(), choice != ImageChoice::neither);
        EXPECT_EQ(map.tablesImage[500] == projectValue, choice != ImageChoice::ecu);
        EXPECT_EQ(sidesAreEqual(), link.isConnected());
        if (choice == ImageChoice::neither) {
            EXPECT_EQ(map.variablesImage, variables);
            tickFor(1500);
            EXPECT_EQ(host.questions, 1) << "a port that was declined is left alone";
        }
        connection.reset();
    }
}

TEST_F(ConnectionTest, AQuestionGoesWithItsEcuAndComesBackWithIt) {
    map.tablesImage[500] ^= 1;
    map.setProjectOpen(true);
    host.choice = ImageChoice::project;
    host.whileAsked = [this] {
        if (host.questions > 1) return;
        ecu->setFault("hangup");
        EXPECT_TRUE(tickUntil([&] { return host.droppedQuestions > 0; }));
    };
    start();
    ASSERT_TRUE(connect());
    EXPECT_EQ(host.questions, 2);
    EXPECT_TRUE(sidesAreEqual());
}

TEST_F(ConnectionTest, AnOpenProjectSurvivesAnEcuOfAnotherVersion) {
    const auto displacement = [this] { return map.getRawValueByName("engineDisplacement"); };
    map.setRawValueByName("engineDisplacement", 1781);
    map.setRawValueByName("protFuelEnable", 1); // which 3.070 lacks
    host.choice = ImageChoice::neither;
    start({"--firmware=3070"});
    ASSERT_TRUE(tickUntil([this] { return host.questions == 1; }));
    ASSERT_EQ(host.warnings.size(), 1u) << "before anything is written";
    EXPECT_THAT(host.warnings[0].ToStdString(), testing::HasSubstr("protFuelEnable"));
    EXPECT_EQ(map.firmwareVersion(), 3075) << "the user kept what he had";
    EXPECT_EQ(displacement(), 1781);
    connection.reset();

    host.choice = ImageChoice::project;
    start({"--firmware=3070"});
    ASSERT_TRUE(connect());
    EXPECT_EQ(map.firmwareVersion(), 3070);
    EXPECT_EQ(displacement(), 1781);
    EXPECT_TRUE(sidesAreEqual());
}

TEST_F(ConnectionTest, EcusThatTheClientCannotServeAreRefused) {
    // The ECU knows versions that the client has no definitions for.
    for (const char* kind : {"project", "log"}) {
        wxFileName::Mkdir(foundation.folder.path(kind));
        for (const char* version : {"3_050", "3_076"})
            wxCopyFile(wxString::Format("%s/data/XML/%s/version3_075.xml", sourceFolder(), kind),
                       foundation.folder.path(wxString::Format("%s/version%s.xml", kind, version)));
    }
    const std::string definitions = ("--xml=" + foundation.folder.path()).utf8_string();

    const std::pair<std::vector<std::string>, Refusal> cases[] = {
        {{"--edition=vetrano"}, Refusal::otherEdition},
        {{"--bootloader"}, Refusal::unfinishedUpgrade},
        {{definitions, "--firmware=3076"}, Refusal::newerThanClient},
        {{definitions, "--firmware=3050"}, Refusal::noDefinitions},
    };
    for (const auto& [switches, reason] : cases) {
        host.refusal.reset();
        start(switches);
        ASSERT_TRUE(tickUntil([this] { return host.refusal.has_value(); }));
        EXPECT_EQ(host.refusal, reason);
        EXPECT_EQ(link.line(), nullptr);
        EXPECT_EQ(ecu->count("gvr"), 0);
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
        std::optional<Connection> connection{};
    };
    Device foreign{.answers = 100};
    Device switchedOn{.answers = 1}; // an ECU whose line is noisy until it has power
    const auto run = [&](Device& device) {
        device.connection->tick();
        const auto bytes = device.port.read();
        device.heard.append(bytes.begin(), bytes.end());
        if (!bytes.empty() && device.answers-- > 0) device.port.write(std::vector<std::uint8_t>{'E', '\r'});
    };
    for (Device* device : {&foreign, &switchedOn}) {
        ASSERT_TRUE(device->port.open());
        device->connection.emplace(ConnectionParts{link, map, live.liveMap, recorder, host},
                                   device->port.portName());
    }
    const std::string everyQuestion = "gfvgfvgfvgfvgfv";
    constexpr auto step = 10ms;
    for (auto waited = 0ms; waited < 10s && switchedOn.heard != everyQuestion + "gfvgfv"; waited += step) {
        run(foreign);
        run(switchedOn);
        std::this_thread::sleep_for(step);
    }
    EXPECT_EQ(switchedOn.heard, everyQuestion + "gfvgfv");
    EXPECT_EQ(foreign.heard, everyQuestion);
    EXPECT_FALSE(foreign.connection->portProblem().empty());
}

TEST_F(ConnectionTest, AnEcuThatFallsSilentWhileItIsReadCostsNothing) {
    map.tablesImage[500] ^= 0xFF;
    const auto project = map.tablesImage;
    start({"--fault=mute=gtb"});
    ASSERT_TRUE(tickUntil([this] { return ecu->count("gtb") > 0; }));
    EXPECT_FALSE(link.isConnected());
    EXPECT_EQ(map.tablesImage, project);
    EXPECT_EQ(live.frames.recordedFrameCount(), 0) << "nobody has begun a log";
    ecu->setFault("mute=");
    host.choice = ImageChoice::project;
    ASSERT_TRUE(connect());
    EXPECT_EQ(map.tablesImage, project);
}

TEST_F(ConnectionTest, ADialogOfTheUserIsNotInterrupted) {
    host.userBusy = true;
    start();
    tickFor(1000);
    EXPECT_FALSE(link.isConnected());
    EXPECT_GE(ecu->count("gfv"), 1);
    EXPECT_EQ(ecu->count("gvr"), 0);
    host.userBusy = false;
    EXPECT_TRUE(connect());
    EXPECT_EQ(link.state(), LinkState::connected);

    host.userBusy = true;
    const int recorded = live.frames.recordedFrameCount(), reads = ecu->count("gvr");
    ecu->setFault("hangup");
    ASSERT_TRUE(tickUntil([&] { return !link.line(); }));
    EXPECT_TRUE(tickUntil([&] { return live.frames.recordedFrameCount() > recorded + 50; }))
        << "a driver sees his engine again, whatever box is up";
    EXPECT_EQ(link.state(), LinkState::logging);
    EXPECT_EQ(ecu->count("gvr"), reads);
    host.userBusy = false;
    EXPECT_TRUE(tickUntil([&] { return link.state() == LinkState::connected; }));
}

TEST_F(ConnectionTest, ALockedEcuOpensWithItsPasswordOnly) {
    host.passwords = {"wrong", "secret"};
    start({"--password=secret"});
    ASSERT_TRUE(connect());
    EXPECT_FALSE(link.isLocked());
    EXPECT_TRUE(sidesAreEqual());
    connection.reset();

    host.passwords = {"a", "b", "c", "secret"};
    start({"--password=secret"});
    ASSERT_TRUE(connect());
    EXPECT_TRUE(link.isLoggingMode());
    EXPECT_EQ(ecu->count("upw"), 3);
    EXPECT_EQ(ecu->count("gvr"), 0);
    EXPECT_FALSE(link.writeTables(0, 1));
    EXPECT_EQ(ecu->count("wtb"), 0);
    EXPECT_TRUE(sendClock(link));
    EXPECT_TRUE(tickUntil([this] { return live.frames.storedFrameCount() > 5; }))
        << "live data come all the same";
}

TEST_F(ConnectionTest, ALockedEcuOfAnotherFirmwareLeavesTheProjectAlone) {
    const auto edit = [this](int displacement) {
        return editMap(map, "Edit", [&](EcuSender& sender) {
            map.setRawValueByName("engineDisplacement", displacement);
            sender.sendVariable(*map.getVariable("engineDisplacement"));
        });
    };
    EXPECT_TRUE(edit(1781));
    const auto tables = map.tablesImage;
    start({"--password=secret", "--firmware=3070"});
    ASSERT_TRUE(connect());
    ASSERT_TRUE(link.isLoggingMode());
    EXPECT_EQ(map.firmwareVersion(), 3075);
    EXPECT_EQ(live.liveMap.findChannelIndex("CANain9"), noChannel) << "the frames are those of 3.070";
    EXPECT_TRUE(edit(1998)) << "the project has nothing to do with this ECU";
    EXPECT_EQ(ecu->count("wvr"), 0);

    ecu->setFault("hangup");
    ASSERT_TRUE(tickUntil([this] { return !link.line(); }));
    EXPECT_EQ(map.firmwareVersion(), 3075);
    EXPECT_EQ(map.tablesImage, tables);
    EXPECT_TRUE(map.undo.canUndo());

    host.passwords = {"secret"};
    host.choice = ImageChoice::project;
    ASSERT_TRUE(connect());
    EXPECT_EQ(host.questions, 1) << "it is open now";
    EXPECT_EQ(map.firmwareVersion(), 3070);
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
    EXPECT_TRUE(tickUntil([&] { return live.frames.recordedFrameCount() > recorded; }));
}

TEST_F(ConnectionTest, APausedConnectionWritesNothingButFollowsTheEngine) {
    start();
    ASSERT_TRUE(connect());
    tickFor(200);
    const int recorded = live.frames.recordedFrameCount();
    {
        const eCommunication::Pause pause(link);
        EXPECT_TRUE(tickUntil([&] { return live.frames.recordedFrameCount() > recorded + 5; }))
            << "gauges and alarms go on behind a dialog";
        ecu->setFault("hangup");
        EXPECT_TRUE(tickUntil([&] { return !link.isConnected(); }))
            << "nobody trusts gauges that stand still";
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
        const eCommunication::Pause pause(link, eCommunication::Pause::For::log);
        tickFor(3000);
        EXPECT_EQ(live.frames.recordedFrameCount(), recorded);
        EXPECT_TRUE(link.writeTables(0, 1)) << "requests still work";
    }
    tickFor(100);
    EXPECT_TRUE(link.isConnected());
    EXPECT_GE(live.frames.recordedFrameCount(), recorded + 70) << "the frames of the pause are kept";
}
