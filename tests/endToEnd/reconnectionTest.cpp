#include "Application/configTree/configTree.h"
#include "Application/memoryMap/mapEdit.h"
#include "Core/link/makePermanent.h"
#include "Foundation/texts/textNames.h"
#include "support/common/memoryMaps.h"
#include "support/endToEnd/linkTest.h"

#include <thread>

/// What the PC holds and the ECU's flash does not is never replaced without a question.
namespace {

class ReconnectionTest : public LinkTest {
protected:
    ReconnectionTest() { host.choice = ImageChoice::project; }

    eMemoryMapTblEntry& table() { return *map.getTable("veTable"); }
    int cell() { return table().getRawCell(0, 0); }
    void enter(int raw) {
        (void)editMap(map, "Set", [&](EcuSender& sender) {
            table().setRawCell(0, 0, raw);
            sender.sendTable(table());
        });
    }
    void pullCable() {
        ecu->setFault("hangup");
        ASSERT_TRUE(tickUntil([this] { return !link.line(); }));
    }
};

TEST_F(ReconnectionTest, AProjectThatEqualsTheEcuStaysAsItIs) {
    start();
    ASSERT_TRUE(connect());
    enter(901);
    map.projectTitle = "Track day";
    ASSERT_TRUE(reconnectAfter("hangup"));
    EXPECT_EQ(host.questions, 0);
    EXPECT_EQ(map.projectTitle, "Track day");
    EXPECT_TRUE(map.undo.canUndo());
    EXPECT_FALSE(map.compareImageWithBackup());
    EXPECT_EQ(table().compareCellWithEcu(0, 0), 1);

    ASSERT_TRUE(reconnectAfter("reset=now"));
    EXPECT_EQ(host.questions, 1);
    EXPECT_EQ(cell(), 901);
}

TEST_F(ReconnectionTest, WhatWasUndoneWithoutTheCableDoesNotComeBack) {
    start();
    ASSERT_TRUE(connect());
    const int good = cell();
    enter(901);
    pullCable();
    EXPECT_TRUE(map.undo.undo());
    ASSERT_TRUE(connect());
    EXPECT_EQ(host.questions, 1);
    EXPECT_EQ(cell(), good);
}

TEST_F(ReconnectionTest, AnUnfinishedUploadIsRemembered) {
    start();
    ASSERT_TRUE(connect());
    replaceProject(map, [this] { std::ranges::fill(std::span(map.tablesImage).first(map.tablesSize()), 1); });
    ecu->setFault("hangup=wtb");
    EXPECT_FALSE(link.writeImages());
    ASSERT_TRUE(tickUntil([this] { return host.questions == 1 && link.isConnected(); }));
    EXPECT_EQ(map.tablesImage[map.tablesSize() - 1], 1);
    EXPECT_TRUE(sidesAreEqual());
}

TEST_F(ReconnectionTest, AProjectForARunningEngineRestartsOnlyWhatItChanges) {
    eConfigTreeStructure tree; // knows the init masks
    ASSERT_TRUE(tree.parseXMLFile(deliveredDefinition(3075), map));
    start({"--engine=idle"});
    ASSERT_TRUE(connect());
    pullCable();
    enter(901);
    ASSERT_TRUE(connect());
    EXPECT_TRUE(sidesAreEqual());
    EXPECT_EQ(ecu->count("wvr") + ecu->count("wim"), 0) << "restarts trigger, ignition and injection";

    pullCable();
    map.setRawValueByName("numTeeth", 36);
    ASSERT_TRUE(connect());
    EXPECT_TRUE(sidesAreEqual());
    EXPECT_EQ(ecu->count("wim"), 1);
}

TEST_F(ReconnectionTest, NamesAreWorkToo) {
    map.userNames.setUserName(0, "Pump");
    EXPECT_FALSE(map.compareImageWithBackup()) << "a new project and a restart ask by this";
    start();
    ASSERT_TRUE(connect());
    EXPECT_EQ(host.questions, 1);
    EXPECT_EQ(map.userNames.getUserName(0), "Pump");

    ASSERT_TRUE(reconnectAfter("hangup"));
    EXPECT_EQ(host.questions, 1) << "they wait for being made permanent in the same ECU";
    ASSERT_TRUE(makeMapsPermanent(link, map).stored);
    ASSERT_TRUE(reconnectAfter("hangup"));
    EXPECT_EQ(map.userNames.getUserName(0), "Pump");
    EXPECT_TRUE(map.compareImageWithBackup());
}

TEST_F(ReconnectionTest, WhatAnEcuHadOnlyInItsRamOutlivesItsReset) {
    start();
    ASSERT_TRUE(connect());
    enter(901);
    map.setDefaults(); // as after a restart of the client
    map.setProjectOpen(false);
    ASSERT_TRUE(reconnectAfter("hangup"));
    ASSERT_EQ(host.questions, 0);
    EXPECT_FALSE(map.compareImageWithBackup()) << "a new project asks before it replaces them";
    ASSERT_TRUE(reconnectAfter("reset=now"));
    EXPECT_EQ(cell(), 901);
    ASSERT_TRUE(makeMapsPermanent(link, map).stored);
    EXPECT_TRUE(map.compareImageWithBackup());
}

TEST_F(ReconnectionTest, CancelCostsNothingAndTheHintSaysWhatHelps) {
    enter(901);
    host.choice = ImageChoice::neither;
    start({"--firmware=3070"});
    ASSERT_TRUE(tickUntil([this] { return host.questions == 1; }));
    EXPECT_EQ(connection->portProblem(), localizedText(Text::ecuLeftAloneAfterRefusal));
    EXPECT_EQ(cell(), 901);
    EXPECT_TRUE(map.undo.undo());
    EXPECT_TRUE(map.compareImageWithBackup());

    ecu->setFault("refuse=gvr");
    ecu->setFault("hangup");
    EXPECT_TRUE(tickUntil(
        [this] { return connection->portProblem() == localizedText(Text::ecuLeftAloneAfterFailures); },
        20000));
}

TEST_F(ReconnectionTest, APortThatIsLeftAloneIsTriedAgainHoweverShortlyItWasUnplugged) {
    enter(901);
    host.choice = ImageChoice::neither;
    start();
    ASSERT_TRUE(tickUntil([this] { return host.questions == 1; }));
    tickFor(2000);
    ASSERT_EQ(host.questions, 1);

    ecu->setFault("unplugged=50");
    ecu->setFault("hangup");
    std::this_thread::sleep_for(std::chrono::milliseconds(500)); // no tick sees the port gone
    EXPECT_TRUE(tickUntil([this] { return host.questions == 2; }));
}

TEST_F(ReconnectionTest, AConvertedTriggerAngleIsToldWhenItReachesTheEcu) {
    map.setRawValueByName("primTrigerType", 20);
    map.setRawValueByName("triggerAngle", 57);
    start({"--firmware=3070"});
    ASSERT_TRUE(connect());
    EXPECT_EQ(map.getRawValueByName("triggerAngle"), 40);
    connection.reset();
    start();
    ASSERT_TRUE(connect());
    EXPECT_EQ(map.getRawValueByName("triggerAngle"), 57);
    EXPECT_THAT(host.warnings, testing::ElementsAre(localizedText(Text::renixTriggerAngleLowered),
                                                    localizedText(Text::renixTriggerAngleRaised)));
}

} // namespace
