/*
 * Runs the simulated engine without real time and checks that it behaves plausibly and obeys the
 * settings. The first tests drive a fixed course and judge the recorded states, and one asks the
 * engine control directly for a table value. The last two put a whole car with a standing engine
 * together and read its live frames as a log reader would, by channel name.
 */
#include "Simulator/simulatedCar.h"

#include "Simulator/ecuMemory.h"
#include "support/common/configTrees.h"
#include "support/common/paths.h"

#include <gmock/gmock.h>

#include <algorithm>

namespace {

/// Pulling away, full throttle through the gears and lifting off, with the delivered settings or with a VE
/// table scaled by `fuel`.
std::vector<CarState> drive(float fuel = 1) {
    TestDefinition delivered;
    eMemoryMap settings(delivered.map);
    settings.scaleTable("veTable", fuel, 0);
    // The engine gets the delivered map beside the scaled settings, so a changed VE table alters
    // the fuel but not the air that the engine really takes in.
    EngineModel engine(delivered.map, settings, EngineMode::drive, 1);
    // The first seconds are left out of the record. What follows are 260 states, 0.1 s apart, or
    // 26 s of driving.
    engine.run(2.5);
    std::vector<CarState> states;
    for (int i = 0; i < 260; ++i) {
        engine.run(0.1);
        states.push_back(engine.car);
    }
    return states;
}

double meanLambda(const std::vector<CarState>& states) {
    double sum = 0;
    int count = 0;
    for (const CarState& car : states) {
        // Counts full throttle with a settled manifold pressure and nothing else. If no state
        // qualified, the result would be no number and every comparison with it would fail.
        if (car.throttle < 90 || std::abs(car.mapRate) > 20) continue;
        sum += car.lambda;
        ++count;
    }
    return sum / count;
}

} // namespace

TEST(EngineModel, ADriveGoesThroughIdleFullLoadAndOverrun) {
    const auto states = drive();
    const auto someTime = [&](const auto& condition) {
        // Ten states make one second in total, which need not be in one piece.
        return std::ranges::count_if(states, condition) >= 10;
    };
    EXPECT_TRUE(
        someTime([](const CarState& car) { return car.speed == 0 && car.rpm > 800 && car.rpm < 1250; }));
    EXPECT_TRUE(someTime([](const CarState& car) { return car.map > 130 && car.lambda < 0.9; }));
    EXPECT_TRUE(
        someTime([](const CarState& car) { return car.map < 30 && car.lambda > 1.8 && car.speed > 50; }));
    for (const CarState& car : states) {
        ASSERT_TRUE(car.rpm > 600 && car.rpm < 7300) << car.rpm;
        ASSERT_TRUE(car.clt > 60 && car.clt < 105) << car.clt;
        ASSERT_TRUE(car.speed < 220 && car.gear <= 6);
    }
}

TEST(EngineModel, TheMixtureFollowsTheVeTable) {
    const double delivered = meanLambda(drive());
    EXPECT_NEAR(delivered, 0.83, 0.03);
    // A table that is 10 % higher injects 10 % more fuel for the same air, so a lambda of 0.83
    // drops to about 0.75.
    EXPECT_NEAR(meanLambda(drive(1.1f)), delivered / 1.1, 0.02);
}

TEST(EngineModel, ReadsItsTablesOverTheAxesThatTheProjectChose) {
    TestDefinition delivered;
    eMemoryMap settings(delivered.map);
    eMemoryMapTblEntry& ignition = *settings.getTable("ignTable");
    // The left half of the load axis holds raw 20, which reads as 10 degrees, and the right half
    // raw 40, which reads as 20.
    for (int x = 0; x < ignition.width; ++x)
        for (int y = 0; y < ignition.height; ++y)
            ignition.setRawCell(x, y, x < ignition.width / 2 ? 20 : 40);
    for (const auto& [fuelingType, angle] : {std::pair{0, 20.0}, {1, 10.0}, {3, 20.0}}) {
        settings.setRawValueByName("fuelingType", fuelingType);
        EngineControl control(settings, &delivered.tree);
        // High pressure with a nearly closed throttle puts the two kinds of load in opposite
        // halves, so the angle tells which of them was used.
        control.update({.rpm = 3000, .map = 190, .throttle = 5}, 0.01);
        EXPECT_EQ(control.ignition.table, angle) << "fuelingType " << fuelingType;
    }
}

/// Its engine stands.
class SimulatedCarTest : public testing::Test {
protected:
    SimulatedCarTest() {
        // A constructor cannot use the ASSERT macros, since they return from the function.
        EXPECT_TRUE(car.install(3075));
        EXPECT_TRUE(map.parseXMLFile(options.xmlFolder + "/log/version3_075.xml"));
    }
    /// The sum of one channel over the next frames.
    int sumOf(const char* channel, int frames) {
        int sum = 0;
        for (int i = 0; i < frames; ++i)
            sum += map.findChannel(channel)->rawValueIn(car.liveFrame(i));
        return sum;
    }

    const SimulatorOptions options{.xmlFolder = sourceFolder() + "/data/XML", .engine = EngineMode::off};
    EcuMemory memory;
    SimulatedCar car{options, memory};
    eLogMap map;
};

TEST_F(SimulatedCarTest, AnOutputTestCanBeWatched) {
    car.testOutput({.output = 3, .cycles = 5, .onMilliseconds = 40, .offMilliseconds = 80});
    // One cycle lasts 120 ms. With a live frame every 40 ms each on-phase is seen once, and all
    // five are over after 15 of the 50 frames.
    EXPECT_EQ(sumOf("auxOutput3", 50), 5);
}

TEST_F(SimulatedCarTest, TheScopeWaitsForTheEngineToTurn) {
    car.startScope();
    EXPECT_EQ(sumOf("scopeNumReadPulses", 50), 0);
    EXPECT_EQ(car.scopeCapture().sampleCount(), 0);
}
