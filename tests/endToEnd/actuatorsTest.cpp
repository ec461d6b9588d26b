/*
 * Runs throttle calibrations and output tests against a simulated ECU and breaks them off in
 * different ways, to check that the ECU comes to rest and gets its old values back. A test starts
 * a run, ticks until the ECU reports the wanted state, causes a fault and then looks at the ECU's
 * command counts, its memory and the questions put to the host. Map, link and connection come from
 * the shared fixture; replacing the connection alone stands for a client that ended and was
 * started again.
 */
#include "Application/configTree/configTree.h"
#include "Application/memoryMap/mapEdit.h"
#include "Core/actuators/outputTester.h"
#include "Core/actuators/throttleTuner.h"
#include "Core/link/ecuCommands.h"
#include "Core/link/makePermanent.h"
#include "Foundation/texts/textNames.h"
#include "support/endToEnd/linkTest.h"

namespace {

class Actuators : public LinkTest {
protected:
    void SetUp() override {
        start({"--engine=off"});
        ASSERT_TRUE(connect());
        enter("dbwMode", 1);
        map.home.copied(foundation.folder.write("copy.qorn3", ""));
    }

    void startTuner() {
        ASSERT_TRUE(tuner.check());
        ASSERT_TRUE(tuner.start(foundation.program.throttleAutotuneFile(), ThrottlePreset::standard));
    }
    // Changes the map and sends the variable inside one editMap call, so that both sides agree and
    // the change is one undo step named after the variable.
    void enter(const char* variable, int raw) {
        ASSERT_TRUE(editMap(map, variable, [&](EcuSender& sender) {
            map.setRawValueByName(variable, raw);
            sender.sendVariable(*map.getVariable(variable));
        }));
    }
    // Returns with a run that broke off once calToolState had reached the given value. The
    // comparison is >= because the state may move on between two ticks.
    void cutOffTuner(int calToolState, const std::string& fault) {
        startTuner();
        ASSERT_TRUE(tickUntil([&] { return map.getRawValueByName("calToolState") >= calToolState; }));
        ecu->setFault(fault);
        ASSERT_TRUE(tickUntil([&] { return !tuner.isRunning(); }));
    }
    bool outputTestRuns() {
        return live.liveMap.findChannel("outputTestActive")->rawValueIn(live.frames.newestFrame().bytes) != 0;
    }

    // C++ builds members in the order of their declaration: tree has to come before parts, which
    // names it, and parts before the tuner, which is built from it.
    const eConfigTreeStructure tree;
    const ActuatorParts parts{link, map, tree, live, recorder};
    ThrottleTuner tuner{parts, [] {}};
};

enum class Break { user, cable, endOfClient, engine };
// The parameter pairs the calToolState at which the run is broken off with the way it happens.
class BrokenOffTuner : public Actuators, public testing::WithParamInterface<std::tuple<int, Break>> {};

} // namespace

TEST_F(Actuators, AFinishedCalibrationIsOneStepWithoutOverrides) {
    for (const auto& [name, raw] : {std::pair("ppsFunction", 1),
                                    {"ppsInputMain", 7},
                                    {"ppsInputCheck", 6},
                                    {"tpsInputCheck", 5},
                                    {"idleValveType", 6},
                                    {"dbwDisableIfNoRPM", 1}})
        enter(name, raw);
    // Taken after the settings above and before the run, so it is the state to which a single undo
    // has to lead back.
    const eMemoryMap before(map);
    startTuner();
    ASSERT_TRUE(tickUntil([&] { return !tuner.isRunning(); }));
    ASSERT_TRUE(tuner.outcome()) << tuner.outcome().error();
    EXPECT_TRUE(tuner.log().EndsWith("FINISHED!"));
    EXPECT_EQ(map.getRawValueByName("tpsMin"), 27);
    EXPECT_GT(map.getRawValueByName("dbwOverLimpkP"), 0);
    for (const char* name : {"calToolState", "dbwOverrideDC", "dbwOverrideTarget", "dbwPIDTuning"})
        EXPECT_EQ(map.getRawValueByName(name), 0) << name;
    EXPECT_EQ(map.getRawValueByName("dbwDisableIfNoRPM"), 1);
    EXPECT_TRUE(sidesAreEqual());

    // One undo restores both images, which shows that the many values a calibration writes were
    // recorded as one step.
    ASSERT_TRUE(map.undo.undo());
    EXPECT_TRUE(map.variablesImage == before.variablesImage && map.tablesImage == before.tablesImage);
}

TEST_P(BrokenOffTuner, LeavesTheEcuAsItWas) {
    const auto [state, how] = GetParam();
    enter("dbwInvertMotor", 1); // which no running engine takes
    const eMemoryMap before(map);
    startTuner();
    ASSERT_TRUE(tickUntil([&, state = state] { return map.getRawValueByName("calToolState") >= state; }));
    if (how == Break::user) tuner.abort();
    if (how == Break::endOfClient)
        connection.emplace(ConnectionParts{link, map, live.liveMap, recorder, host}, ecu->port());
    if (how == Break::cable) ecu->setFault("hangup");
    if (how == Break::engine) ecu->setEngine("idle");
    ASSERT_TRUE(tickUntil([&] { return !tuner.isRunning(); }));
    // Stopping by the user counts as a good outcome; a lost cable, a replaced connection and a
    // started engine leave an error.
    EXPECT_EQ(bool(tuner.outcome()), how == Break::user);
    // The two steps are dbwMode from SetUp and dbwInvertMotor from above, so the broken-off run
    // has added none.
    EXPECT_EQ(map.undo.stepCount(), 2);

    ASSERT_TRUE(connect());
    // The images are read anew, so that the comparison is with what the ECU holds now and not with
    // what the client remembers of it.
    ASSERT_TRUE(link.receiveImages());
    EXPECT_TRUE(
        map.compareImages(map.ecuVariables, map.ecuTables, before.variablesImage, before.tablesImage));
    EXPECT_TRUE(host.questions.empty());
}

// Four phases with two kinds of break make eight runs.
INSTANTIATE_TEST_SUITE_P(InEachPhase, BrokenOffTuner,
                         testing::Combine(testing::Values(1, 2, 5, 12),
                                          testing::Values(Break::user, Break::cable)));
INSTANTIATE_TEST_SUITE_P(InOnePhase, BrokenOffTuner,
                         testing::Values(std::tuple(2, Break::endOfClient), std::tuple(5, Break::engine)));

TEST_F(Actuators, WhatOneEcuIsOwedNoOtherGets) {
    cutOffTuner(5, "hangup");
    start({"--engine=off", "--device-id=0000000000000000000000B2"});
    ASSERT_TRUE(connect());
    // The run on the first ECU left values to be put back, but under another device id none of
    // these commands may arrive.
    EXPECT_EQ(ecu->count("wvr") + ecu->count("wtb") + ecu->count("wim"), 0);
}

TEST_F(Actuators, AnEcuThatHoldsNothingOfTheRunMeanwhileIsOwedNothing) {
    enter("dbwOverLimpkD", 77);
    ASSERT_TRUE(makeMapsPermanent(link, map).stored);
    // This value is entered after 77 was made permanent, so the reset below brings the ECU back to
    // 77 while the map still holds 0x400. That difference leads to the question, and until it is
    // answered nothing may be written.
    enter("dbwOverLimpkD", 0x400);
    cutOffTuner(5, "hangup");
    ecu->setFault("reset=now"); // as if another computer had set it up
    const int writes = ecu->count("wtb") + ecu->count("wim");
    ASSERT_TRUE(tickUntil([&] { return host.questions.size() == 1; })) << "the user decides";
    EXPECT_EQ(ecu->count("wtb") + ecu->count("wim"), writes);
    EXPECT_EQ(map.getVariable("dbwOverLimpkD")->rawValueIn(ecu->memory().variables), 77);
}

TEST_F(Actuators, AStopIsRepeatedUntilItIsConfirmed) {
    OutputTester tester(parts, OutputTester::Kind::pulses);
    tester.start(OutputPulses{7, 2000, 500, 1000});
    ASSERT_TRUE(tickUntil([&] { return outputTestRuns(); }));
    ecu->setFault("mute=wcc");
    // Counted while wcc is muted: no stop can be confirmed, so the count has to go on rising even
    // after the hangup.
    const int commands = ecu->count("wcc");
    ecu->setFault("hangup");
    ASSERT_TRUE(tickUntil([&] { return ecu->count("wcc") >= commands + 6; }));
    EXPECT_FALSE(link.isConnected());
    ecu->setFault("mute=");
    ASSERT_TRUE(connect());
    EXPECT_TRUE(tickUntil([&] { return !outputTestRuns(); }));
}

TEST_F(Actuators, AnOutputTestWhoseClientIsGoneEndsBeforeTheUserIsAskedAnything) {
    // Started over the link without an OutputTester, so no object in the client is left that would
    // stop it.
    ASSERT_TRUE(startOutputTest(link, 7, 2000, 500, 1000));
    ASSERT_TRUE(tickUntil([&] { return outputTestRuns(); }));
    const int commands = ecu->count("wcc");
    connection.reset();
    replaceSafeProject(map, ValuesHome::Origin::defaults(), [this] { map.setDefaults(); });
    // Makes the tables differ from plain defaults, so that the new connection has something to ask
    // about.
    ++map.tablesImage[0];
    connection.emplace(ConnectionParts{link, map, live.liveMap, recorder, host}, ecu->port());
    ASSERT_TRUE(tickUntil([&] { return host.questions.size() == 1; }));
    // By the time the question is there, exactly one more command has gone out, the stop.
    EXPECT_EQ(ecu->count("wcc"), commands + 1);
    EXPECT_THAT(host.warnings, testing::ElementsAre(localizedText(Text::outputTestAbandoned)));
}

TEST_F(LinkTest, AnEcuOfAnyFirmwareComesToRestBeforeTheUserIsAskedAnything) {
    start({"--engine=off", "--firmware=3070"});
    ASSERT_TRUE(connect());
    ASSERT_TRUE(startOutputTest(link, 7, 2000, 500, 1000));
    // Copied while the definitions of 3070 are loaded. The ECU keeps that layout, so its memory
    // has to be read with this entry even after the host has gone over to 3075.
    const eMemoryMapEntry override = *map.getVariable("dbwOverrideDC");
    for (const char* name : {"calToolState", "dbwOverrideDC"}) {
        map.setRawValueByName(name, 1);
        ASSERT_TRUE(link.writeVariables(map.getVariable(name)->byteOffset, 1));
    }
    const int commands = ecu->count("wcc");
    ASSERT_TRUE(host.setFirmwareVersion(3075));
    bool isNamed = false;
    // Without a known device the connection has to ask, and whileAsked runs at that moment. The
    // checks stand inside it because they must hold before an answer is given, not merely at the
    // end.
    host.device.clear();
    host.whileAsked = [&] {
        isNamed = true;
        EXPECT_EQ(ecu->count("wcc"), commands + 1);
        EXPECT_EQ(override.rawValueIn(ecu->memory().variables), 0);
    };
    connection.emplace(ConnectionParts{link, map, live.liveMap, recorder, host}, ecu->port());
    ASSERT_TRUE(tickUntil([&] { return isNamed; }));
    EXPECT_THAT(host.warnings, testing::ElementsAre(localizedText(Text::outputTestAbandoned),
                                                    localizedText(Text::dbwCalibrationAbandoned)));
}

TEST_F(Actuators, AnOutputTestIsStoppedWhenTheLinkIsBackEvenUnderADialog) {
    OutputTester tester(parts, OutputTester::Kind::pulses);
    tester.start(OutputPulses{7, 2000, 500, 1000});
    ASSERT_TRUE(tickUntil([&] { return outputTestRuns(); }));
    const int commands = ecu->count("wcc");
    // Stands for an open dialog. The stop has to go out while this is still true, so it is awaited
    // before the flag is cleared.
    host.userBusy = true;
    ecu->setFault("hangup");
    ASSERT_TRUE(tickUntil([&] { return !link.isConnected(); }));
    EXPECT_TRUE(tickUntil([&] { return ecu->count("wcc") > commands; }));

    host.userBusy = false;
    ASSERT_TRUE(connect());
    EXPECT_TRUE(tickUntil([&] { return !outputTestRuns(); }));
}

TEST_F(LinkTest, AnEngineThatRunsStopsAnOutputTest) {
    start({"--engine=idle"});
    ASSERT_TRUE(connect());
    const eConfigTreeStructure tree;
    OutputTester tester({link, map, tree, live, recorder}, OutputTester::Kind::bleed);
    const int commands = ecu->count("wcc");
    tester.start(BleedCycles{});
    // One command starts the test and the second stops it, without any call from here.
    EXPECT_TRUE(tickUntil([&] { return ecu->count("wcc") == commands + 2; }));
}
