/*
 * Checks how torque and power are calculated from logged engine speed and vehicle speed. Most
 * tests take an even pull whose result can be worked out by hand, then disturb it with gaps, slip
 * or gear changes. Two more cover the step before that, in which log frames become samples with a
 * time. The last one joins both steps: it logs a simulated car and compares the rows with the
 * torque the simulated engine had.
 */
#include "Application/dyno/dynoRows.h"

#include "Application/liveData/liveData.h"
#include "Simulator/engineModel.h"
#include "Simulator/liveChannels.h"
#include "Simulator/throttleModel.h"
#include "steadyPull.h"
#include "support/common/foundation.h"
#include "support/common/memoryMaps.h"
#include "support/common/paths.h"

using testing::ElementsAre;
using testing::FloatNear;

TEST(Dyno, TorqueFollowsFromMassAndAcceleration) {
    DynoVehicle car = plainCar;
    car.rollingResistance = 0;
    const DynoRows result = DynoRows::of(steadyPull(), car);
    // The rows lie 100 rpm apart, from 2100 to 5900, which makes 39.
    ASSERT_EQ(result.rows.size(), 39u);
    EXPECT_EQ(result.rows.front().rpm, 2100) << "before the first fit stands no torque";
    for (const eDynoSample& row : result.rows)
        EXPECT_NEAR(row.torque, 190.99, 0.01) << row.rpm;
    // 60 kW at 3000 rpm is the 190.99 Nm above: 60000 divided by 314.16 radians per second.
    EXPECT_NEAR(result.rowAtRpm(3000)->power, 60, 0.01);
    EXPECT_NEAR(result.rowAtRpm(2550)->time, 2.8, 0.001);

    car = plainCar;
    car.coefOfDrag = 0.5f;
    car.frontalArea = 2;
    car.driveTrainEff = 0.8f;
    // The terms are acceleration, air drag at 30 m/s (half of 1.225 × 0.5 × 2) and rolling
    // resistance. Dividing by 800 turns watts into kilowatts and takes the efficiency of 0.8 into
    // account.
    const double force = 2000 + 0.6125 * 30 * 30 + 117.68;
    EXPECT_NEAR(DynoRows::of(steadyPull(), car).rowAtRpm(3000)->power, force * 30 / 800, 0.05);
}

TEST(Dyno, SeveralPullsGiveTheirMedian) {
    std::vector<eDynoSample> samples;
    // The pulls are given out of order, so the middle one in time is not the median. Their start
    // times follow from 500 samples in 20 seconds, which keeps the pulls from overlapping. The
    // result is that of the pull with 200; a mean would be pushed up by the 800.
    for (const float rise : {100.f, 800.f, 200.f})
        std::ranges::copy(steadyPull(rise, 20.f * static_cast<float>(samples.size()) / 500),
                          back_inserter(samples));
    EXPECT_NEAR(DynoRows::of(samples, plainCar).rowAtRpm(3000)->torque, 202.2, 0.1);
}

TEST(Dyno, AGapInTheLogStaysAGap) {
    std::vector<eDynoSample> samples = steadyPull();
    std::erase_if(samples, [](const eDynoSample& sample) { return sample.rpm > 3960 && sample.rpm < 4040; });
    const DynoRows result = DynoRows::of(samples, plainCar);
    EXPECT_TRUE(result.rowAtRpm(3900) && result.rowAtRpm(4100));
    // Between two rows a value is interpolated, which needs both neighbours. With the row at 4000
    // absent, 3901 to 4099 give nothing, while 3900 and 4100 are rows themselves.
    for (const int rpm : {1999, 3901, 4000, 4099, 5901})
        EXPECT_FALSE(result.rowAtRpm(rpm)) << rpm;
    EXPECT_EQ(result.findPeak(&eDynoSample::power, 1000, 4050).rpm, 3900);
    // Power rises with the engine speed, so the peak is at the end of the range, here interpolated
    // between 4100 and 4200.
    EXPECT_EQ(result.findPeak(&eDynoSample::power, 1000, 4150).rpm, 4150);
    for (const int maxRpm : {5850, 9000})
        EXPECT_EQ(result.findPeak(&eDynoSample::power, 1000, maxRpm).rpm, 5800) << "not the last row";
    // No row lies in this range; the peak is then 0 instead of an error.
    EXPECT_EQ(result.findPeak(&eDynoSample::power, 6000, 9000).value, 0);
}

TEST(Dyno, NoPullOrNoCarGivesNoRows) {
    EXPECT_TRUE(DynoRows::of({}, plainCar).rows.empty());
    EXPECT_TRUE(DynoRows::of(steadyPull(0), plainCar).rows.empty());
    EXPECT_TRUE(DynoRows::of(steadyPull(-50), plainCar).rows.empty());
    EXPECT_TRUE(DynoRows::of(steadyPull(), {}).rows.empty());
}

TEST(Dyno, ChangingDownIsNoPullButACarWithoutASensorHasOne) {
    // Engine speed rises while the car gets slower, which is what changing down looks like. A
    // speed of 0 throughout means there is no sensor, and the rule does not apply.
    std::vector<eDynoSample> samples = steadyPull();
    for (eDynoSample& sample : samples)
        sample.vssSpeed = 30 - sample.time;
    EXPECT_TRUE(DynoRows::of(samples, plainCar).rows.empty());
    for (eDynoSample& sample : samples)
        sample.vssSpeed = 0;
    EXPECT_FALSE(DynoRows::of(samples, plainCar).rows.empty());
}

TEST(Dyno, SlipMakesTheSensorsSpeedUnreliable) {
    DynoVehicle bySensor = plainCar;
    bySensor.speedFromRpm = false;
    std::vector<eDynoSample> samples = steadyPull();
    // One sample is enough to decide: a deviation of 24 percent passes, 26 percent does not. With
    // the speed taken from the engine, the same samples raise no mismatch.
    samples[100].vssSpeed *= 1.24f;
    EXPECT_FALSE(DynoRows::of(samples, bySensor).speedRpmMismatch);
    samples[200].vssSpeed *= 1.26f;
    EXPECT_TRUE(DynoRows::of(samples, bySensor).speedRpmMismatch);
    EXPECT_FALSE(DynoRows::of(samples, plainCar).speedRpmMismatch);
}

TEST(Dyno, SpeedFromTheEngineDoubtsAGearChangeAndAnotherGear) {
    const auto doubts = [](std::vector<eDynoSample> samples, float sensorShare) {
        for (eDynoSample& sample : samples)
            sample.vssSpeed *= sensorShare;
        return DynoRows::of(samples, plainCar).isGearDoubtful;
    };
    // The first pull lasts 20 seconds and the second starts after the pause. Half a second looks
    // like a gear change within one run; ten seconds separate two pulls.
    const auto twoPulls = [](float pause) {
        std::vector<eDynoSample> samples = steadyPull();
        std::ranges::copy(steadyPull(200, 20 + pause), back_inserter(samples));
        return samples;
    };
    EXPECT_FALSE(doubts(steadyPull(), 0.95f));
    EXPECT_TRUE(doubts(steadyPull(), 0.8f));
    EXPECT_TRUE(doubts(twoPulls(0.5f), 0)) << "no sensor is needed";
    EXPECT_FALSE(doubts(twoPulls(10), 0));

    // The jumps are at the outer samples, down from 6000 before the pull and down to 1000 after
    // it. No second pull adjoins them, so they raise no doubt.
    std::vector<eDynoSample> fromShiftToClutch = steadyPull();
    fromShiftToClutch.front().rpm = 6000;
    fromShiftToClutch.back().rpm = 1000;
    EXPECT_FALSE(doubts(fromShiftToClutch, 0));
}

TEST(DynoSamples, TimeFollowsTheFrameStamps) {
    TestFoundation foundation;
    LiveData live;
    // Without a log definition the channel cannot be found, and the caller gets an error text
    // instead of samples.
    EXPECT_EQ(collectDynoSamples(live, 0, 4).error(), "Channel 'frameStamp' not found");
    ASSERT_TRUE(live.liveMap.parseXMLFile(foundation.folder.write("log.xml", R"(<log><frameData><variables>
        <symbol guid="0" name="frameStamp" type="value" storage="ubyte"/>
        <symbol guid="1" name="RPM" type="value" storage="ubyte" logFreqMult="2"/>
        </variables></frameData></log>)")));
    for (const std::uint8_t stamp : {9, 250, 252, 252, 3, 4})
        live.frames.record(std::array{eLogFrame{{stamp, 10, 20}}});
    // This frame has the next stamp but comes 20 seconds later, longer than one round of the
    // stamps.
    eLogFrame late{{5, 10, 20}};
    late.setTimeOfDay(20);
    live.frames.record({&late, 1});

    const auto at = [](float time) { return testing::Field(&eDynoSample::time, FloatNear(time, 1e-6f)); };
    // The ends may come in either order, and the later one is excluded: frames 1 to 4 are read. A
    // step is 0.04 s, the repeated 252 gives no sample of its own, and from 252 to 3 it is 7 steps
    // across the wrap at 256, which gives 0.08 + 0.28 = 0.36.
    const auto samples = collectDynoSamples(live, 5, 1);
    EXPECT_THAT(*samples, ElementsAre(at(0), at(0.08f), at(0.36f)));
    // The two RPM values of a frame, 10 and 20, are averaged.
    EXPECT_EQ(samples->front().rpm, 15);
    // One round of 256 stamps takes 10.24 s. The time of day shows that two rounds passed unseen:
    // 0.04 + 2 × 10.24 = 20.52.
    EXPECT_NEAR(collectDynoSamples(live, 5, 7)->back().time, 20.52, 0.01) << "more than stamps can count";
}

TEST(DynoSamples, APullOfTheSimulatedCarShowsItsEnginesTorque) {
    constexpr int gear = 4;
    TestFoundation foundation;
    eMemoryMap map;
    loadDelivered(map);
    map.scaleTable("boostTarget1", 1.6F, 0); // a pull that is strong enough for many rows
    map.setRawValueByName("fuelCutAbovePressure", 220);
    LiveData live;
    ASSERT_TRUE(live.liveMap.parseXMLFile(sourceFolder() + "/data/XML/log/version3_075.xml"));
    eLogMap ecuChannels = live.liveMap;
    LiveChannels channels(ecuChannels, map);
    EngineModel engine(map, map, EngineMode::drive, 1);
    const ThrottleModel throttle(map);

    std::vector<CarState> pull;
    for (int stamp = 0, onFullThrottle = 0; stamp < 25 * logFrameRate; ++stamp) {
        // Two steps of 0.02 s fill one frame, as RPM and others may be logged more than once per
        // frame. The stamp wraps at 256 like the byte that holds it.
        for (const int sample : {0, 1}) {
            engine.run(0.02);
            channels.write({engine, throttle, stamp % 256}, sample, 2);
        }
        // Counts frames in a row and starts again at 0 once the gear or the throttle is off. The
        // first 14 are skipped.
        onFullThrottle = engine.car.gear == gear && engine.car.throttle > 95 ? onFullThrottle + 1 : 0;
        if (onFullThrottle < 15) continue; // the boost has yet to come
        // The car's state and its log frame are kept for the same moments, so both describe the
        // same pull.
        pull.push_back(engine.car);
        eLogFrame frame;
        std::ranges::copy(channels.data(), frame.bytes.begin());
        live.frames.record({&frame, 1});
    }

    // No two combustions are alike, so the engine's own values are means too.
    const auto meanAround = [&](double rpm, double CarState::*value) {
        double sum = 0, count = 0;
        for (const CarState& state : pull) {
            if (std::abs(state.rpm - rpm) > 150) continue;
            sum += state.*value;
            ++count;
        }
        return sum / count;
    };
    DynoVehicle car = DynoVehicle::of(map);
    car.driveTrainEff = 0.9f;
    car.speedAt3000 = 3 * map.getVariableValue(wxString::Format("gearRatio%d", gear));
    // The units setting and the source of the speed must not change the torque, so the four
    // combinations are held to the same values.
    for (const auto& [imperial, speedFromRpm] : {std::pair{0, true}, {0, false}, {1, true}, {1, false}}) {
        foundation.settings.setValue(Option::usedUnits, imperial);
        car.speedFromRpm = speedFromRpm;
        const DynoRows result = DynoRows::of(*collectDynoSamples(live, 0, eFrameStore::maxFrames), car);
        // Asserted so that the loop over the rows cannot pass by having hardly anything to check.
        ASSERT_GE(result.rows.size(), 10u);
        EXPECT_FALSE(result.isGearDoubtful);
        for (const eDynoSample& row : result.rows) {
            const double torque = meanAround(row.rpm, &CarState::torque);
            EXPECT_NEAR(row.torque, torque, 0.05 * torque) << row.rpm << " rpm";
            EXPECT_NEAR(row.iat, meanAround(row.rpm, &CarState::iat), 2);
        }
        // Lets the selection end at one frame after another. A row that a shorter selection gives
        // must already be close to that of the full pull, so the end of a selection may not
        // distort its last rows.
        for (int end = 50; end < live.frames.recordedFrameCount(); ++end)
            for (const eDynoSample& row : DynoRows::of(*collectDynoSamples(live, 0, end), car).rows)
                EXPECT_NEAR(row.torque, result.rowAtRpm(row.rpm)->torque, 0.04 * row.torque)
                    << row.rpm << " rpm, of a selection that ends early";
    }
}
