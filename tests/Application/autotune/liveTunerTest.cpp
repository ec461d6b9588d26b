/*
 * Feeds the live tuner with made-up frames and checks when it changes a cell, by how much, and
 * when it waits or stops. A test starts in the cell `home` at VE 50 with on-target frames behind
 * it, and `run` then adds one frame and asks the tuner once, over and over. The frame counts carry
 * the meaning: 15 lean frames bring the first change, and a gap, a disturbance or a change of cell
 * makes the wait longer.
 */
#include "Application/memoryMap/mapEdit.h"
#include "Foundation/texts/textNames.h"
#include "tuningBench.h"

namespace {

class LiveTunerTest : public TuningBench {
protected:
    LiveTunerTest() { begin(); }

    // Can be called again inside a test for a fresh start. Locks and settings survive it.
    void begin() {
        fill(50);
        ecu.writes.clear();
        live.frames.clearStoredFrames();
        // Puts the engine in `home` before the tuner starts. Without this settled stretch the 15
        // lean frames would not be enough, as after a spell in another cell.
        record(30);
        // Stopping first means that the toggle switches the tuner on, whether or not it was
        // running.
        tuner.stopRealTimeAutotune();
        tuner.toggleRealTimeAutotune();
    }

    /// The tuner looks after every frame. Gives the last step.
    LiveTuner::Step run(int frames, Values changes = {}) {
        LiveTuner::Step step;
        for (int i = 0; i < frames && !step.stop; ++i) {
            // Each frame reports the cell's current value as the VE in use, so a change by the
            // tuner shows from the next frame on.
            changes["VE"] = model.getValue(home);
            record(1, changes);
            step = tuner.realTimeAutotuneStep();
        }
        return step;
    }

    const Values lean{{"wboLambda", 1.1F}};
};

TEST_F(LiveTunerTest, ALeanCellIsRaisedHalfwayOncePerDelay) {
    run(14, lean);
    EXPECT_EQ(model.getValue(home), 50);
    run(1, lean);
    // Lambda 1.1 at target 1 asks for 10 % more fuel, 50 to 55, and half of that way is 52.5.
    EXPECT_EQ(model.getValue(home), 52.5);
    EXPECT_EQ(tuner.status(home), LiveTuner::CellStatus::offTarget);
    run(14, lean);
    // Still a single write, of 2 bytes. Row 10, column 4 in rows of 16 is cell 164, so it starts
    // 328 bytes into the table.
    EXPECT_EQ(ecu.writes, std::vector{wxString::Format("tables %d 2", table.byteOffset + 2 * (10 * 16 + 4))});
    EXPECT_EQ(map.undo.stepCount(), 0);
}

TEST_F(LiveTunerTest, NeighboursShareACorrectionUnlessLockedOrTheNearestAloneIsWanted) {
    const Values between{{"wboLambda", 1.16F}, {"MAP", 65}, {"RPM", 4125}};
    const auto square = [&] {
        return std::vector{model.getValue({4, 10}), model.getValue({5, 10}), model.getValue({4, 11}),
                           model.getValue({5, 11})};
    };
    locks.setLocked(model, {home, home}, true);
    run(15, between);
    // 16 % of 50 is 8, so a halfway step is 4. The changes of 1.5 and 0.5 are 3/8 and 1/8 of it,
    // as for a point halfway between the columns and a quarter of the way between the rows. The
    // share of the locked cell is not handed to its neighbours.
    EXPECT_EQ(square(), (std::vector<float>{50, 51.5, 50.5, 50.5}));

    begin();
    foundation.settings.setValue(Option::realTimeAutotuneAlgorithm, 0);
    run(15, between);
    EXPECT_EQ(square(), (std::vector<float>{50, 54, 50, 50}));
}

TEST_F(LiveTunerTest, TheClosedLoopsTrimMovesIntoTheTableOnlyWhileTheLoopWorks) {
    map.setRawValueByName("shortTermEnable", 1);
    run(20, lean);
    EXPECT_EQ(model.getValue(home), 50);
    run(1, {{"shorTermTrim", -4}, {"fuelCorrEGO", 1}});
    // A trim of -4 % would take 50 to 48, and half of that way is 49.
    EXPECT_EQ(model.getValue(home), 49);
    EXPECT_EQ(tuner.status(home), LiveTuner::CellStatus::nearTarget);
}

TEST_F(LiveTunerTest, ADisturbanceMeansNoChangeUntilItsExhaustGasIsGone) {
    for (const Values::value_type& disturbance : Values{{"overrunStatus", 3},
                                                        {"accEnrich", -3},
                                                        {"fuelCut", 1},
                                                        {"sparkCutPercent", 1},
                                                        {"fcProbability", 1},
                                                        {"injDC", 100},
                                                        {"TPSRate", 3},
                                                        {"mapFailSafe", 1},
                                                        {"wboStatus", 4},
                                                        {"wboVS", 2.95F},
                                                        {"wboRI", 1.5F}}) {
        begin();
        run(9, lean);
        run(1, {disturbance});
        // Undisturbed, 15 lean frames would do. Behind the disturbed frame it takes 21.
        run(20, lean);
        EXPECT_TRUE(ecu.writes.empty()) << disturbance.first;
        run(1, lean);
        EXPECT_EQ(ecu.writes.size(), 1u) << disturbance.first;
    }
}

TEST_F(LiveTunerTest, ACellIsNotBlamedForTheExhaustGasOfTheOneBefore) {
    run(20, {{"MAP", 100}});
    run(15, lean);
    EXPECT_TRUE(ecu.writes.empty());
    run(15, lean);
    EXPECT_EQ(model.getValue(home), 52.5);
}

TEST_F(LiveTunerTest, AValueIsNotBlamedForTheExhaustGasOfTheOneBefore) {
    run(14, lean);
    ASSERT_TRUE(editMap(map, "Edit table", [&](EcuSender& sender) {
        model.setValue(home, 55);
        sender.sendTable(table);
    }));
    // The mixture still comes from the old value of 50, so correcting 55 by it would count the
    // same error twice.
    run(14, lean);
    EXPECT_EQ(model.getValue(home), 55);
    run(15);
    EXPECT_EQ(model.getValue(home), 55);
}

TEST_F(LiveTunerTest, BehindAGapItWatchesAnewAndSaysSoWhenGapsGoOn) {
    run(14, lean);
    lose(100);
    // The jump in the stamp makes the 14 earlier lean frames worthless: 29 new ones are needed
    // instead of one more.
    run(28, lean);
    EXPECT_TRUE(ecu.writes.empty());
    EXPECT_EQ(tuner.obstacle(), "");
    run(1, lean);
    EXPECT_EQ(ecu.writes.size(), 1u);

    for (int i = 0; i < 7; ++i) {
        lose(1);
        // Ten frames between two losses fall short of those 29, so no change can come about, and
        // after seven rounds the tuner says why.
        run(10, lean);
    }
    EXPECT_EQ(tuner.obstacle(), localizedText(Text::liveAutotuneLacksFrames));
    run(30, lean);
    EXPECT_EQ(tuner.obstacle(), "");
    EXPECT_EQ(ecu.writes.size(), 2u);
}

TEST_F(LiveTunerTest, ATableThatTheEcuDoesNotUseAloneStaysAsItIs) {
    map.setRawValueByName("tablesSwitchVE", 1);
    run(70, {{"wboLambda", 1.1F}, {"tablesSet", 1}});
    EXPECT_TRUE(ecu.writes.empty());
    EXPECT_EQ(tuner.obstacle(), localizedText(Text::liveAutotuneOnOtherTable));
    run(28, lean); // the ECU blends the tables, and then the exhaust gas is on its way
    EXPECT_TRUE(ecu.writes.empty());
    run(1, lean);
    EXPECT_EQ(ecu.writes.size(), 1u);
    EXPECT_EQ(tuner.obstacle(), "");
}

TEST_F(LiveTunerTest, AMissingChannelMeansNoChange) {
    map.setRawValueByName("tablesSwitchVE", 1);
    record(1, lean);
    eLogFrame frame = live.history.ago(0);
    // A copy taken before channels are dropped, so the stamp can still be written when
    // `frameStamp` itself is gone from the definition.
    eLogMapEntry stamp = *live.liveMap.findChannel("frameStamp");
    stamp.bindTo(frame);
    for (const char* name :
         {"overrunStatus", "fuelCut", "wboRI", "CLT", "lambdaTarget", "MAP", "tablesSet", "frameStamp"}) {
        dropChannel(name);
        live.history.clear();
        for (int i = 0; i < 60; ++i) {
            stamp.setRawValue(i);
            live.history.add(frame);
            tuner.realTimeAutotuneStep();
        }
        EXPECT_TRUE(ecu.writes.empty()) << name;
        EXPECT_TRUE(tuner.isActive());
    }
}

TEST_F(LiveTunerTest, StopsWithoutLinkSpeedOrWarmth) {
    EXPECT_EQ(run(15, {{"wboLambda", 1.1F}, {"RPM", 599}}).stop, Text::liveAutotuneNeedsRpm);
    EXPECT_FALSE(run(15, lean).stop);
    // The stop has switched the tuner off, so it needs a toggle before each further case.
    tuner.toggleRealTimeAutotune();
    const Values killed{{"RPM", 0}, {"wboVS", 2.95F}, {"fuelCut", 1}};
    EXPECT_EQ(run(15, killed).stop, Text::liveAutotuneNeedsRpm) << "whatever the sensor says";
    tuner.toggleRealTimeAutotune();
    EXPECT_EQ(run(15, {{"wboLambda", 1.1F}, {"CLT", 69}}).stop, Text::liveAutotuneNeedsWarmEngine);
    tuner.toggleRealTimeAutotune();
    run(12, lean);
    ecu.connected = false;
    EXPECT_FALSE(run(1, lean).stop) << "the cable is out for a moment";
    EXPECT_EQ(model.getValue(home), 50);
    ecu.connected = true;
    EXPECT_FALSE(run(1, lean).stop);
    map.home.movedTo({}, nullptr);
    EXPECT_EQ(run(1, lean).stop, Text::liveAutotuneNeedsConnection) << "it has started anew";
}

TEST_F(LiveTunerTest, ItNamesWhatItWaitsFor) {
    run(70, {{"wboLambda", 1.1F}, {"wboStatus", 2}});
    EXPECT_EQ(tuner.obstacle(), "Real time autotune is waiting: Sensor not ready");
    map.setRawValueByName("shortTermEnable", 1);
    run(80, {{"wboLambda", 1.1F}, {"closedLoopStatus", 4}});
    EXPECT_EQ(tuner.obstacle(), "Real time autotune is waiting: Closed loop status: RPM");
}

TEST_F(LiveTunerTest, StopsWhenLambdaDoesNotFollow) {
    EXPECT_EQ(run(300, {{"wboLambda", 0.85F}}).stop, Text::autotuneLambdaDoesNotFollow);
    // Lambda stays at 0.85 whatever the table holds. Halfway steps would go 50, 46.25, 42.8, 39.6,
    // so the tuner has to give up before a third one.
    EXPECT_GT(model.getValue(home), 42);
}

TEST_F(LiveTunerTest, ACellLocksAfterTwoSecondsOnTargetAtOnePoint) {
    run(25);
    // One frame at another load starts the count anew. The 25 + 49 frames around it are more than
    // the 49 + 15 that lock the cell in the end, yet they do not lock it.
    run(1, {{"MAP", 62}}); // between two steps
    run(49);
    EXPECT_EQ(tuner.status(home), LiveTuner::CellStatus::onTarget);
    EXPECT_FALSE(locks.isLocked(model, home));
    run(15);
    EXPECT_TRUE(locks.isLocked(model, home));

    locks.setLocked(model, {home, home}, false);
    run(50);
    EXPECT_FALSE(locks.isLocked(model, home));
}

TEST_F(LiveTunerTest, OtherValuesEndTheLocksOfTheTunerAndNotTheUsers) {
    constexpr TableCell users{0, 0};
    locks.setLocked(model, {users, users}, true);
    locks.lockTuned(model, home);
    run(15, {{"wboLambda", 1.1F}, {"MAP", 65}});
    EXPECT_TRUE(locks.isLocked(model, home)) << "the tuner itself has changed them";
    // A change from outside the tuner ends its lock even though the changed cell is far from
    // `home`.
    table.setRawCell(9, 9, 1);
    run(1);
    EXPECT_FALSE(locks.isLocked(model, home));
    EXPECT_TRUE(locks.isLocked(model, users));
}

} // namespace
