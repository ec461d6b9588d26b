/*
 * Closes the loop between a simulated engine and autotune: the engine runs on the map as it
 * stands, its channels become frames, and what the tuner writes to the map acts on the frames that
 * follow. Tests drive freely or hold one cell after the other, tune live or from the stored
 * frames, and then compare the table with the engine's true VE. A snapshot of the table tells
 * which cells have been touched.
 */
#include "Simulator/engineModel.h"
#include "Simulator/liveChannels.h"
#include "Simulator/throttleModel.h"
#include "tuningBench.h"

#include <cmath>

/// Autotune has to find the simulated engine's true VE, from a table that is 15 % too low.
namespace {

class TuningDriveTest : public TuningBench {
protected:
    TuningDriveTest() {
        map.scaleTable("veTable", 0.85F, 0);
        // Taken after the scaling, so it is the baseline for telling tuned cells from untouched
        // ones.
        wrong = map.tablesImage;
        engine.car.clt = 85;
    }

    void drive(int seconds) {
        const FuelScale scale = fuelScaleOf(map);
        for (int i = 0; i < seconds * logFrameRate; ++i) {
            engine.run(1.0 / logFrameRate);
            channels.write({engine, throttle, ++stamp}, 0, 1);
            eLogFrame frame;
            std::ranges::copy(channels.data(), frame.bytes.begin());
            frame.setFuelScale(scale);
            live.frames.record({&frame, 1});
            live.history.add(frame);
            // In a helper, a failed assertion leaves just the helper; the test body goes on.
            ASSERT_FALSE(tuner.realTimeAutotuneStep().stop);
            // A frame lasts 1 / logFrameRate seconds, shared out over the surrounding cells by
            // weight. A cell that stays at 0 must not have been changed.
            for (const auto& [cell, weight] : cellsAround(*model.operatingPoint(frame)))
                secondsIn[cell.y][cell.x] += weight / logFrameRate;
        }
    }

    /// As on a dyno: the engine is held right on one cell after the other, for five seconds each.
    void holdEachOf(const CellRange& cells) {
        for (int y = cells.first.y; y <= cells.last.y; ++y)
            for (int x = cells.first.x; x <= cells.last.x; ++x)
                for (int step = 0; step < 25; ++step) {
                    // 25 steps of a fifth of a second make the five seconds. VE and lambda are
                    // worked out anew for each step, so the engine answers to what the tuner has
                    // just written: an error of -0.15 gives lambda 1 / 0.85, about 1.18, and it
                    // nears 1 as the cell rises.
                    record(logFrameRate / 5, {{"MAP", model.getBin(TableSide::x, x)},
                                              {"RPM", model.getBin(TableSide::y, y)},
                                              {"VE", table.getCellValue(x, y)},
                                              {"wboLambda", float(1 / (1 + errorOf({x, y})))}});
                    ASSERT_FALSE(tuner.realTimeAutotuneStep().stop);
                }
    }
    void expectTunedOnly(const CellRange& cells) {
        for (int y = 0; y < table.height; ++y)
            for (int x = 0; x < table.width; ++x)
                if (cells.covers({{x, y}, {x, y}}))
                    EXPECT_NEAR(errorOf({x, y}), 0, 0.03) << x << " " << y;
                else
                    EXPECT_TRUE(isUntouched({x, y})) << x << " " << y;
    }

    float valueOf(const char* channel, int frame) const {
        return live.liveMap.findChannel(channel)->valueIn(live.frames.getLogFrame(frame), false);
    }
    /// The engine burns fuel, and was in the same cell a second ago.
    bool holdsItsCell(int frame) const {
        const auto cellIn = [&](int i) {
            return model.operatingPoint(live.frames.getLogFrame(i))->nearestCell();
        };
        // The frame number is checked first, because in the first second of the log there is no
        // frame a second earlier to look up.
        return frame >= logFrameRate && cellIn(frame) == cellIn(frame - logFrameRate) &&
               valueOf("overrunStatus", frame) == 0;
    }

    double errorAt(double load, double speed) const {
        // Negative where the table is too low: 0.85 of the true VE gives -0.15.
        return Calibration(map).table("veTable", load, speed) / engine.trueVe(load, speed) - 1;
    }
    double errorOf(TableCell cell) const {
        return errorAt(model.getBin(TableSide::x, cell.x), model.getBin(TableSide::y, cell.y));
    }
    bool isUntouched(TableCell cell) const {
        // The snapshot is addressed by cell number, row after row with 16 columns.
        return table.getRawCell(cell.x, cell.y) == table.rawValueIn(wrong, cell.x + 16 * cell.y);
    }

    /// A cell that the engine only brushes moves only a part of the way, and one operating point cannot tell
    /// its four cells apart. So what counts is the value that the ECU looks up where the engine runs
    /// steadily.
    void expectTuned() {
        double sum = 0;
        int count = 0;
        for (int i = 0; i < live.frames.storedFrameCount(); ++i) {
            if (!holdsItsCell(i)) continue;
            sum += std::abs(errorAt(valueOf("MAP", i), valueOf("RPM", i)));
            ++count;
        }
        // Without a single steady frame this is 0 / 0, which is not a number, so the check fails
        // instead of passing on no evidence.
        EXPECT_LT(sum / count, 0.03);
        for (const TableCell underFullLoad : {TableCell{11, 13}, {10, 14}})
            EXPECT_NEAR(errorOf(underFullLoad), 0, 0.03);
        for (int y = 0; y < table.height; ++y)
            for (int x = 0; x < table.width; ++x) {
                EXPECT_TRUE(secondsIn[y][x] > 0 || isUntouched({x, y})) << x << " " << y;
                // Has no lower limit, because a cell that was only brushed may still be nearly as
                // low as at the start. What it rules out is a cell pushed too high.
                EXPECT_LT(errorOf({x, y}), 0.12) << x << " " << y;
            }
    }

    static constexpr CellRange lowLoad{{0, 1}, {5, 6}}; ///< where the table is steepest

    // Copied before the constructor body scales the table, so the engine keeps the right VE while
    // `map` is being tuned. It has to stand above `engine`, which is built from it.
    const eMemoryMap built{map};
    EngineModel engine{built, map, EngineMode::drive, 1};
    ThrottleModel throttle{map};
    LiveChannels channels{live.liveMap, map};
    eMemoryMap::TablesImage wrong;
    double secondsIn[20][16] = {};
    int stamp = 0;
};

TEST_F(TuningDriveTest, LiveInFiveMinutes) {
    const TableCell locked{6, 8};
    locks.setLocked(model, {locked, locked}, true);
    drive(12);
    tuner.toggleRealTimeAutotune();
    drive(288);
    expectTuned();
    EXPECT_TRUE(isUntouched(locked));
}

TEST_F(TuningDriveTest, LiveInQuickStepsItBlamesNoHealthySensor) {
    foundation.settings.setValue(Option::realTimeAutotuneAlgorithm, 0);
    foundation.settings.setValue(Option::realTimeAutotuneDelay, 200);
    foundation.settings.setValue(Option::realTimeKpower, 100);
    // Comes on top of the first scaling: 0.85 * 0.94 is about 0.80, so the table starts 20 % too
    // low.
    map.scaleTable("veTable", 0.94F, 0);
    drive(12);
    tuner.toggleRealTimeAutotune();
    // The check is the one inside `drive`: the tuner must not stop at any frame.
    drive(100);
}

TEST_F(TuningDriveTest, FromTheLogsOfTwoDrives) {
    for (int i = 0; i < 2; ++i) {
        // The second round has to judge the table as the first one left it. Older frames would
        // bring the former error back in.
        live.frames.clearStoredFrames();
        drive(120);
        ASSERT_TRUE(autotune.runFromLog(live, map, definition.tree));
        ASSERT_TRUE(autotune.applyAutotune(model.allCells(), 100, map, definition.tree));
    }
    expectTuned();
}

TEST_F(TuningDriveTest, ARightTableStaysRightWhateverItIsShown) {
    for (int y = 0; y < table.height; ++y)
        for (int x = 0; x < table.width; ++x)
            table.setCellValue(
                x, y, float(engine.trueVe(model.getBin(TableSide::x, x), model.getBin(TableSide::y, y))));
    // Taken from the filled table, so it holds the raw values as stored, after rounding.
    const auto right = map.tablesImage;
    const auto expectRight = [&] {
        for (int i = 0; i < table.cellCount(); ++i) {
            const double ratio = double(table.rawValueIn(map.tablesImage, i)) / table.rawValueIn(right, i);
            EXPECT_NEAR(ratio, 1, 0.02) << i % table.width << " " << i / table.width;
        }
    };
    for (const int passingCorrection : {0, 15}) {
        live.frames.clearStoredFrames();
        drive(120);
        // With 15, half of the log is driven under a correction that is gone again when the log is
        // evaluated, and autotune must not move it into the VE table. With 0, both halves are
        // alike.
        map.scaleTable("fuelIATCorr", 1, passingCorrection);
        drive(120);
        map.scaleTable("fuelIATCorr", 1, -passingCorrection);
        ASSERT_TRUE(autotune.runFromLog(live, map, definition.tree));
        ASSERT_TRUE(autotune.applyAutotune(model.allCells(), 100, map, definition.tree));
    }
    expectRight();
    // Live tuning starts from the exact values again, without the small changes that the log runs
    // were allowed.
    map.tablesImage = right;
    tuner.toggleRealTimeAutotune();
    drive(240);
    expectRight();
}

TEST_F(TuningDriveTest, LiveEveryCellThatIsHeldComesWithinThreePercent) {
    tuner.toggleRealTimeAutotune();
    // 6 columns by 6 rows at five seconds each, so three minutes in all.
    holdEachOf(lowLoad);
    expectTunedOnly(lowLoad);
}

TEST_F(TuningDriveTest, FromLogsEveryCellThatIsHeldComesWithinThreePercent) {
    for (int i = 0; i < 2; ++i) {
        live.frames.clearStoredFrames();
        holdEachOf(lowLoad);
        ASSERT_TRUE(autotune.runFromLog(live, map, definition.tree));
        ASSERT_TRUE(autotune.applyAutotune(model.allCells(), 100, map, definition.tree));
    }
    expectTunedOnly(lowLoad);
}

} // namespace
