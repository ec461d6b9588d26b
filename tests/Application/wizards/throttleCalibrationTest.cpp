/*
 * Runs the throttle calibration against a simulated throttle and checks what it leaves in the
 * memory map. Both work on the same map: the calibration writes its orders there, the model moves
 * by them, and nextFrame carries the model's answer back as a live frame. A test mounts a build,
 * runs to the end or to a chosen state, and may then force channels or pause before it runs on.
 * Mounting again replaces model and calibration but keeps the map, so settings and results carry
 * over within a test.
 */
#include "Application/wizards/throttleCalibration.h"

#include "Application/liveData/logFrame.h"
#include "Application/liveData/logMap.h"
#include "Application/memoryMap/mapEdit.h"
#include "Foundation/texts/textNames.h"
#include "Simulator/throttleModel.h"
#include "support/common/configTrees.h"
#include "support/common/foundation.h"
#include "support/common/memoryMaps.h"

#include <gmock/gmock.h>

#include <map>

using testing::HasSubstr;

namespace {

// Takes sensor readings in counts, 51 to the volt, so that a case can be compared with the raw
// values found: 40 is 0.78 V, 220 is 4.31 V.
ThrottleBuild withReadings(int closed, int rest, int open, bool motorReversed = false) {
    return {closed / 51.0, rest / 51.0, open / 51.0, motorReversed};
}

/// The calibration and the simulated throttle on one map, without a link between them.
class ThrottleOnBench : public testing::Test {
protected:
    // EXPECT and not ASSERT, because ASSERT returns from the function and a constructor does not
    // allow that.
    ThrottleOnBench() {
        loadDelivered(map);
        EXPECT_TRUE(liveMap.parseXMLFile(foundation.program.liveDefinition(3075)));
        map.setRawValueByName("dbwMode", 1);
    }

    // Clears the forced channels too, so a test has to set them after this call. A changed
    // positionChannel stays.
    void mount(const ThrottleBuild& build, ThrottlePreset preset = ThrottlePreset::standard) {
        throttle.emplace(map, build);
        calibration.emplace(map, preset);
        forced.clear();
    }

    // One step of 40 ms. The throttle moves first, by what the map ordered in the step before, so
    // the calibration sees the effect of its last orders.
    Result<void> nextFrame() {
        throttle->update(0, 0.04);
        std::map<wxString, double> values = forced;
        // insert leaves keys that exist alone, so a forced channel wins over what the model
        // reports.
        values.insert({{"tpsStatusMain", 1},
                       {positionChannel, throttle->voltage()},
                       {"dbwPIDTu", throttle->swing().milliseconds},
                       {"dbwPIDAmplitude", throttle->swing().percent}});
        eLogFrame frame;
        for (const auto& [name, value] : values) {
            // A copy of the channel, so that pointing it at this frame leaves the live map's own
            // entry as it was.
            eMemoryMapEntry channel = *liveMap.findChannel(name);
            channel.setImage(frame.bytes);
            channel.setValue(static_cast<float>(value));
        }
        Result<void> outcome;
        (void)editMap(map, noUndoStep, [&](EcuSender& ecu) {
            ThrottleBench bench(map, ecu, liveMap, frame);
            calibration->advance(bench);
            outcome = bench.result();
        });
        return outcome;
    }

    /// To the end, or until the ECU is told this state. Returns the failure's text.
    wxString run(int state = -1) {
        // 3000 frames are 120 simulated seconds, which bounds a calibration that hangs. An empty
        // text means either finished or state reached.
        for (int frames = 0; frames < 3000; ++frames) {
            if (const auto outcome = nextFrame(); !outcome) return outcome.error();
            if (calibration->isFinished() || raw("calToolState") == state) return {};
        }
        return "no end";
    }

    /// How far the controller lets the throttle stray in the second second after a new target.
    double strayFrom(float target) {
        // Only the model runs here. The calibration gets no more frames, so the throttle is held
        // by the values it left in the map.
        map.setRawValueByName("dbwOverrideTarget", 1);
        map.getVariable("dbwOverridedTarget")->setValue(target);
        throttle->update(0, 1);
        double farthest = 0;
        // 200 steps of 5 ms make up the second that is measured; the one before it is for
        // settling.
        for (int i = 0; i < 200; ++i) {
            throttle->update(0, 0.005);
            farthest = std::max(farthest, std::abs(throttle->percent() - target));
        }
        return farthest;
    }

    int raw(const char* name) const { return map.getRawValueByName(name); }

    TestFoundation foundation;
    eMemoryMap map;
    eLogMap liveMap;
    std::optional<ThrottleModel> throttle;
    std::optional<ThrottleCalibration> calibration;
    const char* positionChannel = "tpsVoltage";
    std::map<wxString, double> forced; ///< channels that show this, whatever the throttle does
};

} // namespace

TEST_F(ThrottleOnBench, FindsStopsRestAndDirectionAndGainsThatHold) {
    const struct {
        ThrottleBuild build;
        // In the order tpsMin, tpsMax, dbwLimpPosVoltage, dbwInvertMotor. The limits lie inside
        // the stops, by 1 count when closed and 5 when open: 40 and 220 give 41 and 215. The rest
        // position is in quarter counts: 60 gives 240. A rest at the closed stop is taken at the
        // limit instead, so 40 gives 4 * 41 = 164.
        std::tuple<int, int, int, int> found;
    } cases[] = {
        {withReadings(40, 60, 220), {41, 215, 240, 0}},
        {withReadings(40, 60, 220, true), {41, 215, 240, 1}},
        {withReadings(220, 200, 40), {219, 45, 800, 0}},
        {withReadings(220, 200, 40, true), {219, 45, 800, 1}},
        {withReadings(40, 40, 220), {41, 215, 164, 0}},
    };
    for (const auto& [build, found] : cases) {
        mount(build);
        ASSERT_EQ(run(), "") << calibration->log();
        SCOPED_TRACE(calibration->log().ToStdString());
        EXPECT_EQ(std::tuple(raw("tpsMin"), raw("tpsMax"), raw("dbwLimpPosVoltage"), raw("dbwInvertMotor")),
                  found);
        // With the rest at 60 between 41 and 215, it lies near 11 percent, so target 4 is held
        // from below the rest position and the others from above.
        for (const float target : {60, 90, 20, 4})
            EXPECT_LT(strayFrom(target), 0.5) << target;
    }
    // Counterproof on the last case's map: with six times the gain the throttle has to stray, or
    // the limit of 0.5 above would prove nothing.
    map.setRawValueByName("dbwOverLimpkP", 6 * raw("dbwOverLimpkP"));
    EXPECT_GT(strayFrom(60), 1) << "the simulated throttle tells good gains from bad ones";
}

TEST_F(ThrottleOnBench, IndividualThrottlesHaveNoLimpPosition) {
    mount(withReadings(40, 40, 220), ThrottlePreset::bmwS54);
    ASSERT_EQ(run(), "") << calibration->log();
    EXPECT_THAT(calibration->log().ToStdString(), HasSubstr("without limp home position"));
    // This preset stays further from the stops than the standard one: 2 counts from 40 and 15 from
    // 220.
    EXPECT_EQ(std::tuple(raw("tpsMin"), raw("tpsMax"), raw("dbwOverLimpFrictionFactor"), raw("dbwMinDC")),
              std::tuple(42, 205, 0, -50));
}

TEST_F(ThrottleOnBench, ThrottlesOnASingleOutputGetFixedSpringDuties) {
    map.setRawValueByName("dbwMode", 3);
    mount(withReadings(40, 40, 220), ThrottlePreset::bmwS54);
    ASSERT_EQ(run(), "") << calibration->log();
    EXPECT_EQ(std::tuple(raw("dbwMinDC"), map.getTable("springDCRef")->getRawCell(3, 0)),
              std::tuple(-100, -80));
}

TEST_F(ThrottleOnBench, ASensorOnAnAnalogInputIsReadThereAndMustNotBeFiltered) {
    map.setRawValueByName("tpsInputMain", 6);
    map.setRawValueByName("an2DigitalFilter", 1);
    EXPECT_EQ(checkThrottleSettings(map, {}).error(), localizedText(Text::dbwDisableInputFilter, 2));

    // The model's voltage now arrives on this channel and nothing fills tpsVoltage, so the limits
    // are found only if the calibration follows tpsInputMain.
    positionChannel = "analogIn2";
    mount(withReadings(40, 60, 220));
    ASSERT_EQ(run(), "") << calibration->log();
    EXPECT_EQ(std::tuple(raw("tpsMin"), raw("tpsMax")), std::tuple(41, 215));
}

TEST_F(ThrottleOnBench, WhatGoesWrongIsNamed) {
    const std::tuple<int, const char*, double, Text> cases[] = {
        {1, "ppsStatusCheck", 2, Text::dbwPedalCheckError},
        {1, "tpsStatusCheck", 3, Text::dbwThrottleCheckShortTo5V},
        {2, "tpsStatusMain", 0, Text::dbwThrottleMainUnassigned},
        {1, "tpsVoltage", 1, Text::dbwThrottleDoesNotMove},
        {3, "tpsVoltage", 1, Text::dbwThrottleStuckAtLimp},
        {5, "tpsVoltage", 2, Text::dbwThrottleDoesNotSweep},
        {6, "tpsVoltage", 4.5, Text::dbwNoReturnToLimpMinus},
        {10, "tpsVoltage", 0.5, Text::dbwNoReturnToLimpPlus},
        {12, "dbwPIDAmplitude", 0, Text::dbwThrottleDoesNotMove},
        {6, "RPM", 200, Text::engineMustNotRun},
    };
    // The state decides what a fault is called: the same tpsVoltage held at 1 V does not move in
    // state 1, but is stuck at limp in state 3. So the run first goes undisturbed to the state,
    // and only then is the channel forced.
    for (const auto& [state, channel, value, text] : cases) {
        mount({});
        ASSERT_EQ(run(state), "");
        forced[channel] = value;
        EXPECT_EQ(run(), localizedText(text)) << channel << " from state " << state;
    }
}

TEST_F(ThrottleOnBench, APauseRestsTheMotorAndSpoilsNothing) {
    mount({});
    ASSERT_EQ(run(), "");
    // Friction from a run without a pause, the measure for the interrupted ones below.
    const int friction = raw("dbwOverLimpFrictionFactor");
    for (const int state : {2, 6, 12}) {
        mount({});
        ASSERT_EQ(run(state), "");
        calibration->setPaused(true);
        // Two simulated seconds, in which frames keep coming and must not count towards a
        // measurement.
        for (int i = 0; i < 50; ++i)
            ASSERT_TRUE(nextFrame());
        EXPECT_EQ(raw("dbwOverridedDC") + raw("dbwPIDTuning"), 0);
        calibration->setPaused(false);
        ASSERT_EQ(run(), "");
        EXPECT_EQ(raw("dbwOverLimpFrictionFactor"), friction) << state;
    }
}

TEST_F(ThrottleOnBench, WhatKeepsACalibratedThrottleFromItsWorkIsNamed) {
    const TestDefinition definition;
    const auto obstacles = [&] { return calibration->obstacles(map, definition.tree).utf8_string(); };
    mount(withReadings(40, 60, 220));
    ASSERT_EQ(run(), "") << calibration->log();
    EXPECT_THAT(obstacles(), HasSubstr("Pedal position/Function: Pedal of the electronic throttle"));
    EXPECT_THAT(obstacles(), HasSubstr("Actuator type: Electronic throttle (DBW)"));

    // The settings that the first half reported as obstacles, and the inputs. They stay in the map
    // through the next mount.
    for (const auto& [name, raw] : {std::pair("ppsFunction", 1),
                                    {"ppsInputMain", 7},
                                    {"ppsInputCheck", 5},
                                    {"tpsInputCheck", 6},
                                    {"idleValveType", 6}})
        map.setRawValueByName(name, raw);
    mount(withReadings(40, 60, 220));
    // The check signal stands still while the main one moves. 4.5 V falls between two counts, and
    // 230 / 51 is the 4.51 V in the text below.
    forced["tpsCheckVoltage"] = 4.5;
    ASSERT_EQ(run(), "") << calibration->log();
    // The whole text is compared, so this also shows that the earlier obstacles are gone.
    EXPECT_EQ(obstacles(), "- Sensors and inputs/Throttle and pedal/Throttle position/"
                           "Check signal, open throttle: 0.51 V → 4.51 V\n");
}
