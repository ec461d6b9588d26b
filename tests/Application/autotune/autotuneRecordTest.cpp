/*
 * Checks how autotune turns a recorded log into proposals for the VE table, and how these are
 * applied. A test records frames with chosen channel values on the bench, runs the analysis over
 * the whole log and looks at the proposal of a cell, at the marks or at the reason noted for each
 * frame. Log, map and autotune are shared by the steps of a test: frames pile up until they are
 * cleared, and proposals stay until a run, a clear or a change of settings voids them.
 */
#include "Application/autotune/resultTable.h"
#include "Application/tables/tableSnapshot.h"
#include "tuningBench.h"

#include <random>

namespace {

class AutotuneRecordTest : public TuningBench {
protected:
    // The whole table starts at 50, which is 500 in the raw tenths that the proposals use.
    AutotuneRecordTest() { fill(50); }

    // Runs over all frames recorded so far and expects success, so tests of a refused log call
    // runFromLog themselves. A run that finds too few samples for a cell still succeeds.
    const CellProposal& analyse(TableCell cell = home) {
        EXPECT_TRUE(autotune.runFromLog(live, map, definition.tree));
        return autotune.proposals()[cell.x + cell.y * 16];
    }
    // The percentage says how far each cell moves from its present value to the proposed one.
    Result<void> apply(int percent) {
        return autotune.applyAutotune(model.allCells(), percent, map, definition.tree);
    }
    /// One digit for each frame.
    std::string reasons() {
        (void)autotune.runFromLog(live, map, definition.tree);
        // Reasons from 10 on continue in ASCII behind the 9: 10 is a colon, 11 a semicolon, 15 a
        // question mark. A 0 means that the frame counts.
        std::string digits;
        for (int i = 0; i < live.frames.storedFrameCount(); ++i)
            digits += char('0' + live.liveMap.findChannel("autoTuneRejectionReason")
                                     ->rawValueIn(live.frames.getLogFrame(i).bytes));
        return digits;
    }

    const Values lean{{"wboLambda", 1.25F}};
};

// The two later frames join the first three. Five samples at lambda 1.25 ask for 62.5 instead of
// 50; with the present value as a sixth they average 60.42, and a tenth of the present mixed in
// gives 59.375, stored as 594.
TEST_F(AutotuneRecordTest, ItTakesMoreThanThreeFramesOnACellToProposeAnything) {
    record(3, lean);
    EXPECT_EQ(analyse(), CellProposal{.proposedVe = 500});
    record(2, lean);
    EXPECT_EQ(analyse(), (CellProposal{.proposedVe = 594,
                                       .veDifference = 94,
                                       .measuredLambda = 1250,
                                       .lambdaDifference = -250,
                                       .sampleCount = 5}));
    // A single cell has data, so frames right on a breakpoint do not spill into the neighbours.
    EXPECT_EQ(std::ranges::count(autotune.marks().withoutData, false), 1);
}

// Of ten samples the highest and the lowest go, which leaves the eight at 1.2. MAP 65 lies halfway
// between two columns, so each of them counts half for home and half for the cell at {5, 10}.
TEST_F(AutotuneRecordTest, SamplesCountByTheirNearnessAndWithoutTheOuterTenths) {
    record(1, {{"wboLambda", 1.8F}});
    record(1, {{"wboLambda", 0.7F}});
    record(8, {{"wboLambda", 1.2F}, {"MAP", 65}});
    // Four samples' worth of 60 and the present 50 make 58; with a tenth of the present, 57.2.
    EXPECT_EQ(analyse(), (CellProposal{572, 72, 1200, -200, 8}));
    EXPECT_EQ(analyse({5, 10}).proposedVe, 572);
    EXPECT_FALSE(analyse({3, 10}).hasData());
}

// Each case drives under one state of the map, changes one setting and expects both the proposals
// and the log to be void, then valid again once the setting is back. Settings that depend on a
// feature are tried a second time with that feature off, where the same change must not matter.
TEST_F(AutotuneRecordTest, WhatWasDrivenUnderOtherFuelSettingsDoesNotCount) {
    using Settings = std::vector<std::pair<const char*, int>>;
    const struct {
        const char* setting;
        int change;         ///< of the raw value, or of all raw cells
        Settings feature{}; ///< without which it does nothing
    } cases[] = {
        {"engineDisplacement", 40},
        {"numCylinders", 1},
        {"injectorsSize", 10},
        {"fuelRailBasepressure", 10},
        {"fuelRailType", 1},
        {"wboFuelType", -1000},
        {"injOpeningTimeTbl", 40},
        {"injShortPulseCorr", 50},
        {"fuelingType", 2},
        {"iatTbl", 6},
        {"iatPullup", -1},
        {"chargeTempTbl", 10},
        {"useBuiltInMap", -1},
        {"builtInMAPOffset", 3},
        {"mapSensorCal", 5, {{"useBuiltInMap", 0}}},
        {"mapAnalogIn", 6, {{"useBuiltInMap", 0}}},
        {"enableBaro", -1},
        {"baroCorrection", 3},
        {"baroOption", 1},
        {"baroSensorCal", 5, {{"baroOption", 2}}},
        {"oxygenSensorType", -1},
        {"wboAFRAt0V", 40, {{"oxygenSensorType", 3}}},
        {"wboAFRAt5V", 40, {{"oxygenSensorType", 3}}},
        {"tablesSwitchVE", 1, {{"tablesSwitchInput", 1}}},
        {"secInjType", 1},
        {"secInjInjectorsSize", 50, {{"secInjType", 1}}},
        {"secInjNumInjectors", 1, {{"secInjType", 1}}},
        {"stagedInjectorsCal", 100, {{"secInjType", 1}}},
        {"flexFuelSensorSource", 1},
        {"flexFuelCorrection", 3, {{"flexFuelSensorSource", 1}}},
        {"flexFuelDefaultContent", 60, {{"flexFuelSensorSource", 1}}},
        {"flexFuelBlendTables", 1, {{"flexFuelSensorSource", 1}}},
        {"flexFuelBlend", 5, {{"flexFuelSensorSource", 1}, {"flexFuelBlendTables", 1}}},
        {"fuelIATCorr", 15},
        {"warmupTbl", 3},
    };
    // Tables get the amount added to all cells, other settings to their single value. Autotune has
    // to be told by followFuelSettings, or hasResults would still see the former proposals.
    const auto change = [&](const char* name, int by) {
        if (map.getTable(ifDefined(name)))
            map.scaleTable(name, 1, by);
        else
            map.setRawValueByName(name, map.getRawValueByName(name) + by);
        autotune.followFuelSettings(map);
    };
    // Writes the images directly and tells autotune nothing, so a new analysis has to follow
    // before results are looked at.
    const auto restore = [&](const MapImages& state) {
        std::ranges::copy(state.variables, map.variablesImage.begin());
        std::ranges::copy(state.tables, map.tablesImage.begin());
    };
    // The log is cleared first, so that its frames all stem from the present settings. Both lambda
    // and AFR are given because some cases switch to a sensor that is read through wboAFR.
    const auto driveAndAnalyse = [&] {
        live.frames.clearStoredFrames();
        record(5, {{"wboLambda", 1.25F}, {"wboAFR", 15}});
        return analyse().hasData();
    };
    const auto hasResults = [&] { return std::ranges::any_of(autotune.proposals(), &CellProposal::hasData); };
    const MapImages usual(map);
    for (const auto& [setting, by, feature] : cases) {
        SCOPED_TRACE(setting);
        for (const auto& [name, raw] : feature)
            map.setRawValueByName(name, raw);
        // Taken with the feature switched on, so that going back to it undoes the tested change
        // alone.
        const MapImages driven(map);
        EXPECT_TRUE(driveAndAnalyse());
        change(setting, by);
        EXPECT_FALSE(hasResults()) << "what was proposed under the former ones is void";
        EXPECT_EQ(autotune.runFromLog(live, map, definition.tree).error(),
                  "Autotune learns nothing from this log. Its frames do not count: Other fuel settings");
        restore(driven);
        EXPECT_TRUE(analyse().hasData()) << "they are as then";

        restore(usual);
        if (feature.empty()) continue;
        EXPECT_TRUE(driveAndAnalyse());
        change(setting, by);
        EXPECT_TRUE(hasResults() && analyse().hasData()) << "it is off";
        restore(usual);
    }
    // The same kinds of change as above, but small: 5 instead of 10 for the injectors, 2 instead
    // of 6 for iatTbl. They pile up, as nothing is restored in between, but each round records
    // anew under what it finds.
    for (const auto& [setting, by] :
         Settings{{"injectorsSize", 5}, {"iatTbl", 2}, {"injOpeningTimeTbl", 10}, {"fuelIATCorr", 1}}) {
        EXPECT_TRUE(driveAndAnalyse());
        change(setting, by);
        EXPECT_TRUE(hasResults() && analyse().hasData()) << setting << " hardly matters";
    }
    EXPECT_TRUE(driveAndAnalyse());
    // One cell is enough here, as the engine may well meet this temperature; the two hot cells
    // further down may differ.
    map.getTable("fuelIATCorr")->setRawCell(3, 0, 15); // 10 °C
    autotune.followFuelSettings(map);
    EXPECT_FALSE(hasResults()) << "engines breathe such air";
    restore(usual);

    EXPECT_TRUE(driveAndAnalyse());
    for (const int x : {8, 9}) // 80 and 100 °C
        map.getTable("fuelIATCorr")->setRawCell(x, 0, 15);
    for (int x = 0; x < 9; ++x)
        map.getTable("warmupTbl")->setRawCell(x, 0, 60);
    // This call also reports the direct cell changes above, since change ends with
    // followFuelSettings.
    change("warmupTbl2", 5);
    EXPECT_TRUE(hasResults() && analyse().hasData()) << "a warm engine does not read that";
}

// Takes the share of the air temperature out of the recorded scale. Such frames still count, and a
// change of fuelIATCorr no longer voids them, while one of the injectors does.
TEST_F(AutotuneRecordTest, LogsOfOlderProgramsKnowNothingOfTheAirsTemperature) {
    record(5, lean);
    eLogFrame frame = live.frames.getLogFrame(0);
    FuelScale scale = frame.fuelScale();
    // The numbers are logarithms, so a factor is taken out by subtraction.
    for (std::uint16_t& number : scale.numbers)
        number -= 9210; // two corrections by 0 %: 2000 · ln 100
    frame.setFuelScale(scale);
    live.frames.clearStoredFrames();
    // Five copies, because three frames would be too few for a proposal.
    for (int i = 0; i < 5; ++i)
        live.frames.record({&frame, 1});
    EXPECT_TRUE(analyse().hasData());
    map.scaleTable("fuelIATCorr", 1, 15);
    EXPECT_TRUE(analyse().hasData());
    map.setRawValueByName("injectorsSize", 300);
    EXPECT_FALSE(autotune.runFromLog(live, map, definition.tree));
}

TEST_F(AutotuneRecordTest, FramesOfUnknownSettingsCountUnlessTheyAreMarked) {
    record(5, lean);
    // Replaces the log by five copies of its first frame with an empty fuel scale and the given
    // reason. The frame has to be taken out before the log is cleared.
    const auto forget = [&](int mark) {
        eLogFrame frame = live.frames.getLogFrame(0);
        frame.setFuelScale({});
        live.frames.clearStoredFrames();
        for (int i = 0; i < 5; ++i)
            live.frames.record({&frame, 1});
        live.frames.annotate(*live.liveMap.findChannel("autoTuneRejectionReason"), 0, std::vector(5, mark));
    };
    forget(0);
    // Nothing in the frames can contradict the new injectors now, so they count; with the stored
    // mark for other fuel settings they do not.
    map.setRawValueByName("injectorsSize", 300);
    EXPECT_TRUE(analyse().hasData());
    forget(int(RejectionReason::otherFuelSettings));
    EXPECT_FALSE(autotune.runFromLog(live, map, definition.tree));
}

// The message names the most frequent reason, not the first: five cold frames outweigh three with
// a fuel cut.
TEST_F(AutotuneRecordTest, WhenNoFrameCountsTheUserLearnsWhatMostOfThemLack) {
    record(3, {{"fuelCut", 1}});
    record(5, {{"CLT", 60}});
    EXPECT_EQ(autotune.runFromLog(live, map, definition.tree).error(),
              "Autotune learns nothing from this log. Its frames do not count: Cold engine");
}

TEST_F(AutotuneRecordTest, TheOuterTenthsAreFoundAmongSamplesThatHardlyDiffer) {
    record(4, {{"wboLambda", 1.008F}});
    record(1, {{"wboLambda", 1.009F}});
    record(1, {{"wboLambda", 1}});
    record(4, {{"wboLambda", 1.008F}});
    EXPECT_EQ(analyse().measuredLambda, 1008);
}

// The halves cancel out only if all 100,000 frames count, which is more than 16 bits can number.
// The second half alone would ask for 55.
TEST_F(AutotuneRecordTest, AnHourInOneCellCountsWhole) {
    record(50'000, {{"wboLambda", 0.9F}});
    record(50'000, {{"wboLambda", 1.1F}});
    EXPECT_NEAR(analyse().proposedVe, 500, 1);
}

// The first digit is the reason of the odd frame, the other six tell how long the usual frames
// behind it are left out with a 4 while the mixture settles. Some frames have two faults and so
// fix which one is named: 6001 rpm alone gives 1, together with MAP 19 it gives 2.
TEST_F(AutotuneRecordTest, EveryFrameLearnsWhyItWasLeftOut) {
    // The limits themselves still count: 6000 rpm passes and 6001 does not. A throttle movement
    // costs two further frames with this delay, but five if it happens at 1000 rpm.
    autotune.limits = {.maxRpm = 6000, .maxTps = 90, .transientDelayMs = 150};
    const std::pair<Values, const char*> cases[] = {
        {{{"RPM", 499}}, "1000000"},
        {{{"RPM", 6000}, {"lambdaTarget", 0.4F}}, "0444444"}, // which the sensor shows for longer
        {{{"lambdaTarget", 0.39F}}, "1000000"},
        {{{"RPM", 6001}}, "1000000"},
        {{{"RPM", 6001}, {"MAP", 19}}, "2000000"},
        {{{"MAP", 19}, {"TPS", 91}}, "3000000"},
        {{{"overrunFuelCorrection", -5}, {"fuelCut", 1}}, "5444444"}, // as it does air
        {{{"fcProbability", 1}, {"sparkCutPercent", 1}}, "6444444"},
        {{{"sparkCutPercent", 1}, {"TPSRate", 3}}, "7440000"},
        {{{"TPSRate", -3}, {"RPM", 1000}}, "8444440"},
        {{{"accEnrich", 3}}, "8440000"},
        {{{"injDC", 100}}, ";440000"},          // 11
        {{{"fuelCorrNitrous", 10}}, "=440000"}, // 13
        {{{"CLT", 69}}, ">440000"},             // 14
        {{{"mapFailSafe", 1}}, "?440000"},      // 15
        {{{"nitrousActive", 1}}, "=440000"},
        {{{"secondaryInjDC", 100}}, ";440000"},
        {{{"cel", 0b100}}, "?440000"},       // IAT sensor
        {{{"cel", 0b1000'0000}}, "0000000"}, // knocking
        {{{"VE", 0}}, ":000000"},
        {{{"wboLambda", 1.9F}}, "9444444"},
        {{{"wboVS", 2.9F}}, "9444444"},
        {{{"wboStatus", 4}, {"wboRI", 0}}, "9444444"},
        {{{"wboRI", 0.5F}, {"fuelCut", 1}}, "9444444"},
        {{{"wboVS", 2.9F}, {"wboRI", 0}}, "0000000"},
    };
    for (const auto& [first, expected] : cases) {
        // Without this the settling time of the case before would reach into this one.
        live.frames.clearStoredFrames();
        record(1, first);
        record(6);
        EXPECT_EQ(reasons(), expected) << testing::PrintToString(first);
    }
}

TEST_F(AutotuneRecordTest, ALogWithoutVeTeachesNothing) {
    record(20, {{"VE", 0}}); // as a serial logger records it
    EXPECT_EQ(autotune.runFromLog(live, map, definition.tree).error(), localizedText(Text::autotuneNeedsVe));
}

// With a span from 10 to 20, a reading 0.1 from either end is refused, while one 0.5 from it
// counts.
TEST_F(AutotuneRecordTest, AControllersOutputTellsNothingAtItsEnds) {
    map.setRawValueByName("oxygenSensorType", 3); // 10 to 20
    for (const auto& [ratio, counts] :
         {std::pair(10.1F, false), {10.5F, true}, {19.5F, true}, {19.9F, false}}) {
        live.frames.clearStoredFrames();
        record(5, {{"wboAFR", ratio}});
        EXPECT_EQ(bool(autotune.runFromLog(live, map, definition.tree)), counts) << ratio;
    }
}

// The lost time leaves unknown what happened in it, so the first three frames behind the gap are
// left out as after a transient.
TEST_F(AutotuneRecordTest, BehindAGapTheMixtureSettlesAnew) {
    autotune.limits.transientDelayMs = 150;
    record(4, lean);
    lose(100);
    record(5, lean);
    EXPECT_EQ(reasons(), "000044400");
}

// Six frames belong to the other table and four more to the settling after the switch. The two
// that remain are too few for a proposal. Seen from table 2, the first six are the ones that
// count.
TEST_F(AutotuneRecordTest, FramesOfTheOtherTableTellNothingAboutThisOne) {
    autotune.limits.transientDelayMs = 100;
    map.setRawValueByName("tablesSwitchVE", 1);
    map.setRawValueByName("tablesSwitchTime", 2); // 0.2 s
    record(6, {{"wboLambda", 1.25F}, {"tablesSet", 1}});
    record(6);
    EXPECT_EQ(reasons(), "::::::444400");
    EXPECT_EQ(analyse(), CellProposal{.proposedVe = 500});
    autotune.veTableNumber = 2;
    EXPECT_TRUE(analyse().hasData());
}

// TPS 18 moves the samples to column 6, and the cell that MAP would have picked stays without
// data.
TEST_F(AutotuneRecordTest, UnderAlphaNTheThrottleIsTheLoad) {
    map.setRawValueByName("fuelingType", 1);
    record(5, {{"TPS", 18}});
    EXPECT_TRUE(analyse({6, 10}).hasData());
    EXPECT_FALSE(analyse().hasData());
}

TEST_F(AutotuneRecordTest, ApplyBlendsCellsWithDataInOneStepAndOneWrite) {
    record(5, lean);
    analyse();
    // The cells are changed by hand after the analysis, so that the blend has to start from what
    // the table holds now: halfway between 49.3 and the proposed 59.4 lies 543 in raw tenths,
    // while from 50 it would be 547. The cell at 0, 0 has no data and keeps its value.
    table.setCellValue(0, 0, 33);
    table.setCellValue(home.x, home.y, 49.3F);
    const auto before = map.tablesImage;
    EXPECT_TRUE(apply(50));
    EXPECT_EQ(table.getRawCell(home.x, home.y), 543);
    EXPECT_EQ(table.getRawCell(0, 0), 330);
    EXPECT_TRUE(autotune.marks().applied[home.x + 16 * home.y]);
    EXPECT_EQ(ecu.writes, std::vector{wxString::Format("tables %d 640", table.byteOffset)});
    EXPECT_EQ(map.undo.stepName(0), "Autotune VE table 1");
    EXPECT_TRUE(map.undo.undo());
    EXPECT_EQ(map.tablesImage, before);
}

// Drives at random points of an uneven surface, with the VE that the table itself yields there. As
// lambda is on target, any larger proposal would come from the way samples are spread over the
// cells.
TEST_F(AutotuneRecordTest, ALogOnTargetProposesNothingWhereverItWasDriven) {
    for (const int fuelingType : {0, 1}) {
        map.setRawValueByName("fuelingType", fuelingType);
        // The load axis changes with the fueling type, so the model has to follow before its axes
        // and breakpoints are read.
        model.refresh();
        // Steps of 7 between columns and jumps of 15 between rows give a slope nearly everywhere,
        // where a flat table would hide errors of interpolation.
        for (int y = 0; y < table.height; ++y)
            for (int x = 0; x < table.width; ++x)
                table.setCellValue(x, y, float(20 + 7 * x + (y % 2 ? 15 : 0)));
        const eTableSnapshot surface = takeSnapshot(table, axesOf(model.node(), map));
        live.frames.clearStoredFrames();
        // Default seeded, so each run of the test drives the same points.
        std::mt19937 random;
        const auto anywhereOn = [&](TableSide side) {
            const std::vector<double>& bins = model.breakpoints(side);
            // Keeps clear of low loads and speeds that would be refused, as MAP 19 and 499 rpm
            // are.
            return std::uniform_real_distribution(std::max(bins.front(), 20.), bins.back())(random);
        };
        for (int i = 0; i < 20'000; ++i) {
            const double load = anywhereOn(TableSide::x), speed = std::max(anywhereOn(TableSide::y), 600.);
            record(1, {{fuelingType ? "TPS" : "MAP", float(load)},
                       {"RPM", float(speed)},
                       {"VE", table.fromRaw(float(surface.snapshotLookup(load, speed)))}});
        }
        analyse();
        // Cells without data propose no change and would pass the check below unnoticed, so enough
        // of them must have data.
        EXPECT_GT(std::ranges::count(autotune.marks().withoutData, false), 150);
        // Half a percent of the cell is allowed, but at least one raw step: 3 for a proposal of
        // 600, 1 for one of 150.
        for (const CellProposal& proposal : autotune.proposals())
            EXPECT_LE(std::abs(proposal.veDifference), std::max(proposal.proposedVe / 200, 1));
    }
}

// Once the results are cleared, the result table shows the present value again instead of the
// former proposal.
TEST_F(AutotuneRecordTest, WithoutResultsNothingIsProposed) {
    record(5, lean);
    analyse();
    autotune.clear(); // another project
    const ResultTable results(model.node(), map, autotune);
    EXPECT_FLOAT_EQ(results.table.getCellValue(home.x, home.y), table.getCellValue(home.x, home.y));
}

// Fifty lean frames raise the cell from 50 to about 61, which should bring lambda down to about
// 1.02. A new log that still shows 1.25 at the new VE makes the run fail, but only once, so the
// user can go on.
TEST_F(AutotuneRecordTest, ALambdaThatIgnoresWhatWasAppliedEndsTheTuningOnce) {
    record(50, lean);
    analyse();
    ASSERT_TRUE(apply(100));
    // A repeated run over the old log must not be taken for a lack of effect, as its frames were
    // driven with the former VE.
    analyse(); // the same log says the same
    live.frames.clearStoredFrames();
    record(50, {{"wboLambda", 1.25F}, {"VE", model.getValue(home)}});
    EXPECT_FALSE(autotune.runFromLog(live, map, definition.tree));
    EXPECT_TRUE(autotune.runFromLog(live, map, definition.tree));
}

TEST_F(AutotuneRecordTest, AnUndoTakesTheMarksOfAppliedCellsBack) {
    record(5, lean);
    analyse();
    const auto isMarked = [&] {
        // The marks catch up with an undo or redo only here, so this has to come before they are
        // read.
        autotune.followTable(map);
        return autotune.marks().applied[home.x + 16 * home.y];
    };
    ASSERT_TRUE(apply(50));
    ASSERT_TRUE(map.undo.undo());
    EXPECT_FALSE(isMarked());
    ASSERT_TRUE(map.undo.redo());
    EXPECT_TRUE(isMarked());
}

TEST_F(AutotuneRecordTest, ResultsBelongToTheTableAndBreakpointsOfTheirRun) {
    // Puts a breakpoint of the second table right at the recorded speed, so the samples fall on
    // row 10 alone and row 11 stays without data.
    map.getTable("rpmBins2")->setRawCell(10, 0, 4200);
    map.setRawValueByName("tablesSwitchVE", 1);
    record(5, {{"wboLambda", 1.25F}, {"RPM", 4200}, {"tablesSet", 1}});
    autotune.veTableNumber = 2;
    const int proposed = analyse().proposedVe;
    EXPECT_FALSE(analyse({4, 11}).hasData());
    // Choosing another table without a new run does not redirect the results: they still go to
    // table 2, and table 1 keeps its 50.
    autotune.veTableNumber = 1; // and Cancel
    EXPECT_TRUE(apply(100));
    EXPECT_EQ(map.getTable("veTable2")->getRawCell(home.x, home.y), proposed);
    EXPECT_EQ(model.getValue(home), 50);

    // Another fueling type brings another load axis, to which the results do not belong. Apply
    // refuses, and no further undo step appears.
    map.setRawValueByName("fuelingType", 1);
    EXPECT_FALSE(apply(100));
    EXPECT_EQ(map.undo.stepCount(), 1);
}

// The failed run also drops the results of the one before. Apply then succeeds but has nothing to
// write, so the cell stays at 50.
TEST_F(AutotuneRecordTest, WithoutOneOfItsChannelsThereIsNoResult) {
    record(5, lean);
    analyse();
    dropChannel("shorTermTrim");
    EXPECT_FALSE(autotune.runFromLog(live, map, definition.tree));
    EXPECT_TRUE(apply(100));
    EXPECT_EQ(model.getValue(home), 50);
}

} // namespace
