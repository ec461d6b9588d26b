/*
 * Converts changed copies of the two sample projects and compares raw values, table cells and
 * report lines with what the conversion rules promise. A test alters values or table data, imports
 * the copy and reads the two results that the import leaves in the fixture: the converted map and
 * the report. The next import replaces both, so they have to be checked before it. A refused
 * import leaves no map, only the report.
 */
#include "Application/tables/tableSnapshot.h"
#include "Application/userLogic/userFunctions.h"
#include "Foundation/texts/textNames.h"
#include "Project/import/oldProjects.h"

namespace {

using testing::Each;
using testing::ElementsAre;
using testing::HasSubstr;

class ConversionRules : public OldProjects {
protected:
    /// With none of the sample's own parametric outputs, and these values.
    bool importOutputs(const wxString& sample, Values values) {
        // The first generation has six of these outputs and the second eight. insert leaves a name
        // that is already there alone, so what the test gave wins over the 0: a po1VariableType1
        // passed in as 1 stays 1.
        for (int k = 1; k <= (sample == v1 ? 6 : 8); ++k)
            for (const char* setting : {"VariableType1", "VariableType2", "InvertOutput", "EnableCycling",
                                        "VariableHyst1", "VariableHyst2"})
                values.insert({wxString::Format("po%d%s", k, setting), 0});
        for (const char* name : {"po1Output", "po2Output", "po3Output", "po4Output", "po1VariableType3"})
            values.insert({name, 0});
        return importSample(sample, values);
    }
};

TEST_F(ConversionRules, SettingsComeOverAsTheirRulesSay) {
    // What belongs to a position moves with it. In the first case the firing order is 1, 3, 4, 2,
    // so the knock input 2 of event 2 goes to cylinder 3. In the first v1 case injCyl takes the
    // injector with that phase: phases 1, 3, 4, 2 put injector 2 on injCyl3 and injector 3 on
    // injCyl4. Trims follow as differences from 100, so the 105 of injector 2 becomes 5 in
    // fuelTrim3.
    const struct {
        const char* sample;
        // Scales and limits change too: gear ratios are divided by 4 (1600 becomes 400), their
        // tolerance by 10, and an integral limit of 150 is cut to -100 and 100. With
        // etcPosSeneorInvAin set the end positions change places, so 20 and 230 become tpsMin 230
        // and tpsMax 20.
        Values old, expected;
        Text note = {};
    } cases[] = {
        {v2,
         {{"ignitionEvent1", 10},
          {"ignitionEvent2", 11},
          {"ignitionEvent3", 10},
          {"ignitionEvent4", 11},
          {"knockSensorIgnEvent2", 2},
          {"knockSensorIgnEvent4", 1}},
         {{"firingOrder1", 1},
          {"firingOrder2", 3},
          {"firingOrder3", 4},
          {"firingOrder4", 2},
          {"ignOutputsMode", 1},
          {"ignCyl2", 2},
          {"ksInputCylinder3", 2},
          {"ksInputCylinder2", 1}}},
        {v2, {{"ignitionEvent1", 7}, {"ignitionEvent2", 7}}, {}, Text::v2KnockAssignmentUnknown},
        {v2,
         {{"boostEnabled", 1},
          {"boostControlType", 1},
          {"boostKi", 241},
          {"boostKd", 100},
          {"boostIntegralLimit", 150}},
         {{"boostKI", 16000},
          {"boostKD", 96},
          {"boostIntegralLimitMin", -100},
          {"boostIntegralLimitMax", 100}},
         Text::v2BoostPidLimited},
        {v2,
         {{"etcEnable", 1},
          {"etcPosSeneorInvAin", 1},
          {"etcPositionMin", 20},
          {"etcPositionMax", 230},
          {"dbwSpeedLimit", 50},
          {"idleValveType", 6},
          {"etcIdleRange", 4}},
         {{"tpsMin", 230},
          {"tpsMax", 20},
          {"dbwMode", 1},
          {"dbwThrottleSpeedLimit", 60},
          {"idleDBWTargetMax", 20}}},
        {v2,
         {{"gearDetectionType", 0},
          {"gearRatio1", 1600},
          {"gearRatio2", 2400},
          {"gearRatio3", 3200},
          {"gearRatio4", 4000},
          {"gearRatio5", 4800},
          {"gearRatio6", 5600},
          {"gearRatioTolerance", 20}},
         {{"gearDetectionType", 2}, {"gearRatio1", 400}, {"gearRatio6", 1400}, {"gearRatioTolerance", 2}}},
        {v2, {{"gearDetectionType", 1}}, {{"gearDetectionType", 0}, {"numGears", 7}}},
        {v2,
         {{"secTrigerType", 16}, {"cam2Type", 3}},
         {{"secTrigerPattern", 4}, {"camLongerFactor", 320}, {"cam2Pattern", 2}}},
        {v2,
         {{"primTrigerType", 15}, {"triggerAngle", 40}},
         {{"triggerAngle", 57}},
         Text::renixTriggerAngleRaised},
        {v1,
         {{"injector1Phase", 1},
          {"injector2Phase", 3},
          {"injector3Phase", 4},
          {"injector4Phase", 2},
          {"fuelTrim1", 100},
          {"fuelTrim2", 105},
          {"fuelTrim3", 95},
          {"fuelTrim4", 100}},
         {{"injCyl1", 1},
          {"injCyl2", 4},
          {"injCyl3", 2},
          {"injCyl4", 3},
          {"fuelTrim2", 0},
          {"fuelTrim3", 5},
          {"fuelTrim4", -5}}},
        {v1,
         {{"ignitionEvent1", 7}, {"ignitionEvent2", 8}, {"ignitionEvent3", 7}, {"ignitionEvent4", 8}},
         {{"ignCyl1", 1},
          {"ignCyl2", 3},
          {"ignCyl3", 2},
          {"ignCyl4", 4},
          {"ignOutputsMode", 1},
          {"firingOrder2", 2}}},
        {v1,
         {{"numCylinders", 3},
          {"ignitionEvent1", 1},
          {"ignitionEvent2", 2},
          {"ignitionEvent3", 3},
          {"injector1Phase", 1},
          {"injector2Phase", 2},
          {"injector3Phase", 3},
          {"injector4Phase", 0}},
         {{"injCyl4", 0}, {"ignCyl4", 0}, {"firingOrder4", 0}}},
        {v1,
         {{"oilPressureInput", 5}, {"fuelLevel", 27}},
         {{"oilPressureInput", 225}, {"fuelLevel", 202}},
         Text::v1CanAnalogRemapped},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.old.begin()->first.ToStdString());
        // expectValues reads through converted, which is null after a refusal, so the test has to
        // stop here.
        ASSERT_TRUE(importSample(each.sample, each.old)) << said();
        expectValues(each.expected);
        EXPECT_THAT(said(), says(each.note));
    }
}

TEST_F(ConversionRules, WhatHasNoExactFormAborts) {
    const struct {
        const char* sample;
        Text reason;
        Values old;
        // New table data in hexadecimal. 1E 3C 3C A0 is 30, 60, 60, 160; the repeated 60 is
        // refused because an axis has to rise with each step.
        std::map<wxString, wxString> cells = {};
    } cases[] = {
        {v2, Text::v2IgnitionEventInvalid, {{"ignitionEvent2", 16}}},
        {v2, Text::v2ProjectNotLoaded, {{"numCylinders", 9}}},
        {v2, Text::v2AxisNotIncreasing, {}, {{"mapBinsWarmup", "1E 3C 3C A0"}}},
        {v1,
         Text::v1MixedPairedEvents,
         {{"ignitionEvent1", 7}, {"ignitionEvent2", 8}, {"ignitionEvent3", 8}, {"ignitionEvent4", 7}}},
        {v1, Text::v1PrimaryTriggerUnsupported, {{"primTrigerType", 25}}},
        {v1, Text::v1Cam1Unsupported, {{"secTrigerType", 18}}},
        {v1, Text::v1InjectorsNotRepresentable, {{"injector1Phase", 2}, {"injector2Phase", 2}}},
        {v1, Text::v1AnalogInputUnsupported, {{"useBuiltInMap", 0}, {"mapAnalogIn", 26}}},
        {v1, Text::v1ValueNotRepresentable, {{"rpmLimit", 65000}}},
        {v1,
         Text::v3TableRangeExceeded,
         {{"fuelStrategy", 0}, {"wboFuelType", 3763}, {"enableSoftRevLimiter", 1}, {"revLimit", 65000}}},
        {v1,
         Text::v1AlphaNWithMapTargets,
         {{"fuelStrategy", 1}, {"fuelingType", 1}, {"alphaNUseMAPForAFR", 1}}},
    };
    for (const auto& each : cases) {
        EXPECT_FALSE(importSample(each.sample, each.old, each.cells));
        EXPECT_THAT(said(), says(each.reason));
        EXPECT_TRUE(beginsWithAbort());
    }
    // Even an unchanged sample is refused for firmware 3070; the message writes 3075 as 3.075.
    EXPECT_FALSE(importFile(samplePath(v1), 3070));
    EXPECT_THAT(said(), HasSubstr("3.075"));
}

TEST_F(ConversionRules, ATableThatTheFileLacksIsNamed) {
    // A missing table does not stop the import. Renaming the symbol hides it from the reader, and
    // since the whole name is compared, lambdaTable2 stays and must still come over.
    ASSERT_TRUE(importFile(changed(v2, [&](wxXmlNode& symbol) {
        if (symbol.GetAttribute("name") == "lambdaTable") setAttribute(symbol, "name", "none");
    })));
    EXPECT_THAT(said(), HasSubstr("Table lambdaTable is missing"));
    EXPECT_THAT(said(), HasSubstr("Table lambdaTable2 imported"));
}

TEST_F(ConversionRules, WhatWasOffDoesNotComeOverAsTodaysDefault) {
    ASSERT_TRUE(importSample(v2, {{"boostEnabled", 0},
                                  {"idleValveType", 0},
                                  {"tachoOutput", 0},
                                  {"enablePrimePulse", 0},
                                  {"enableMAPFilter", 0},
                                  {"enableSoftRevLimiter", 0},
                                  {"rpmLimit", 8800},
                                  {"shortTermEnable", 0},
                                  {"knockActionActive", 0}}));
    expectValues({{"boostControlType", 0},
                  {"boostOutput", 0},
                  {"idleValveType", 0},
                  {"idlePWMOutput", 0},
                  {"idleIgnEnable", 0},
                  {"tachoOutput", 0},
                  {"mapDigitalFilter", 0},
                  {"shortTermEnable", 0},
                  {"knockActionActive", 0}});
    // The off state has to reach the cells as well: the prime pulse row is 0 throughout, and
    // without a soft limiter the limiter row holds the plain rpmLimit.
    EXPECT_THAT(row("primePulseTable"), Each(0));
    EXPECT_THAT(row("revLimiterCLTTarget"), Each(8800));

    // Here an output number is left behind: idlePWMOutput is 4 although the valve type is 0, and
    // must still end as 0.
    ASSERT_TRUE(importSample(v1, {{"boostEnabled", 0},
                                  {"idleValveType", 0},
                                  {"idlePWMOutput", 4},
                                  {"enableSoftRevLimiter", 0},
                                  {"rpmLimit", 8800}}));
    expectValues({{"boostControlType", 0},
                  {"boostOutput", 0},
                  {"idleValveType", 0},
                  {"idlePWMOutput", 0},
                  {"idleIgnEnable", 0}});
    EXPECT_THAT(row("revLimiterCLTTarget"), Each(8800));
}

// A valve type that is not taken over ends as 0, and the outputs 4 and 5 are cleared with it;
// otherwise they would stay assigned to a valve that is gone.
TEST_F(ConversionRules, AnIdleValveThatDoesNotComeOverLeavesItsOutputs) {
    constexpr int cutsIgnition = 7;
    for (const char* sample : {v1, v2}) {
        ASSERT_TRUE(importSample(
            sample, {{"idleValveType", cutsIgnition}, {"idlePWMOutput", 4}, {"idlePWMOutput2", 5}}));
        expectValues({{"idleValveType", 0}, {"idlePWMOutput", 0}, {"idlePWMOutput2", 0}});
    }
}

TEST_F(ConversionRules, CurvesBecomeMapsAndLines) {
    const auto repeated = [](const char* cell, int count) {
        wxString cells;
        while (count--)
            cells << cell << ' ';
        return cells;
    };
    ASSERT_TRUE(
        importSample(v2, {{"aseDuration", 1024}, {"idleAfterstartAdd", 100}, {"enableMAPControlBoost", 2}},
                     {{"aseTbl", repeated("83", 16)},
                      {"warmupTbl", repeated("64", 16 * 4)},
                      {"targetBoostBins", "64 78 8C A0 B4 C8 E6 1F4"}}));
    // 0x83 is 131, so the enrichment starts at 31 above 100 and fades to nothing at 65; the
    // breakpoint 32, about halfway, gets 15. The later breakpoints go on in steps of 5 with 0 in
    // their cells, which keeps the axis rising.
    EXPECT_THAT(row("aseRuntimeBin"), ElementsAre(0, 32, 65, 70, 75, 80, 85, 90));
    EXPECT_THAT(row("aseTbl", 3), ElementsAre(31, 15, 0, 0, 0, 0, 0, 0));
    EXPECT_THAT(row("warmupTbl", 1), Each(0)) << "a flat area loses no count";
    EXPECT_THAT(row("idleAfterstartRPMincrease", 1), ElementsAre(100, 67, 33, 0));
    // The old bins are 100 to 500 in decimal, and each loses 100: 120 becomes 20 and 500 becomes
    // 400.
    EXPECT_THAT(row("targetMapBoostBins"), ElementsAre(0, 20, 40, 60, 80, 100, 130, 400));

    ASSERT_TRUE(importSample(v1,
                             {{"useBuiltInMap", 0},
                              {"mapAnalogIn", 4},
                              {"mapUseTable", 0},
                              {"mapOffset", -20},
                              {"mapRange", 400},
                              {"gearDetectionType", 1},
                              {"fuelStrategy", 0},
                              {"wboFuelType", 3763}},
                             {{"gearSensorCal", "A 28 46 64 82 A0 BE DC FA"},
                              {"veTable", repeated("320", 16 * 20)},
                              {"afrTable", repeated("76", 16 * 20)}}))
        << said();
    // The old line runs from -20 to 380 over 5 V. The new curve starts at 0, so its first voltage
    // moves to where the line crosses 0: 20 / 400 * 5 V = 0.25 V.
    EXPECT_NEAR(converted->getTable("map5VBins")->getCellValue(0, 0), 0.25, 0.01);
    EXPECT_THAT(row("mapSensorCal"), ElementsAre(0, 380));
    // Each old cell is the signal of a gear and each new one the lower end of its range: 0 first,
    // then the midpoints, such as (10 + 40) / 2 = 25 and (40 + 70) / 2 = 55.
    EXPECT_THAT(row("gearSensorCalLower"), ElementsAre(0, 25, 55, 85, 115, 145, 175, 205, 235));
    const float lambda = converted->getTable("lambdaTable")->getCellValue(3, 3);
    // 0x76 is 118, an air-fuel ratio of 11.8; divided by 14.7 it gives a lambda of about 0.80.
    EXPECT_NEAR(lambda, 11.8 / 14.7, 0.006);
    // 0x320 is 800, a VE of 80.0. The new cell holds that times lambda, about 64, so dividing by
    // the lambda actually stored must give 80 back.
    EXPECT_NEAR(converted->getTable("veTable")->getCellValue(5, 5) / lambda, 80, 0.1)
        << "the fuel stays the same";
}

// Compares the curves at each whole degree instead of cell by cell, because the old and the new
// table have their own breakpoints.
TEST_F(ConversionRules, WarmupFollowsTheOldCurveAndEndsWithIt) {
    // A curve has one cell for each of the 16 old breakpoints, and end is the first whose cell is
    // 0x64, which adds nothing: in the first curve the ninth cell, at 40.
    const struct {
        const char* cells;
        int end; ///< °C
    } curves[] = {
        {"B6 A0 8C 80 76 6E 68 66 64 64 64 64 64 64 64 64", 40},
        {"B6 AA 9E 93 89 80 78 72 6D 69 66 64 64 64 64 64", 70},
        {"B6 AA 9E 93 89 80 79 75 71 6E 6C 6A 68 66 64 64", 100},
        {"B6 AA 9E 93 89 80 79 75 71 6E 6C 6A 68 67 66 64", 120},
    };
    const auto surface = [](std::vector<int> breakpoints, std::vector<int> cells) {
        eTableSnapshot curve({breakpoints.begin(), breakpoints.end()}, {0});
        curve.cells.assign(cells.begin(), cells.end());
        return curve;
    };
    for (const auto& [cells, end] : curves) {
        ASSERT_TRUE(importSample(v1, {}, {{"warmupTbl", cells}, {"warmupTbl2", cells}}));
        std::vector<int> old;
        // Old cells count from 100 and new ones from 0: 0xB6 is 182 and becomes 82.
        for (const wxString& cell : wxSplit(cells, ' '))
            old.push_back(int(std::strtol(cell.utf8_str(), nullptr, 16)) - 100);
        const eTableSnapshot before =
            surface({-40, -30, -20, -10, 0, 10, 20, 30, 40, 50, 60, 70, 80, 90, 100, 120}, old);
        const eTableSnapshot now = surface(row("cltBinsWarmup"), row("warmupTbl", 3));
        // Below end a deviation of 1.5 is allowed; from end on both must be equal, so no
        // enrichment lingers on a warm engine. Running to 130 also covers the area past the last
        // old breakpoint, 120.
        for (int clt = -40; clt <= 130; ++clt)
            EXPECT_NEAR(now.snapshotLookup(clt, 0), before.snapshotLookup(clt, 0), clt < end ? 1.5 : 0)
                << clt;
    }
}

TEST_F(ConversionRules, AnOutputBecomesAFunctionOnChannelIds) {
    ASSERT_TRUE(importOutputs(v2, {{"po1Output", 5},
                                   {"po1LogicalOperator", 1},
                                   {"pwmTrigger", 4},
                                   {"po1VariableType1", 1},
                                   {"po1Operator1", 0},
                                   {"po1VariableValue1", 3000},
                                   {"po1VariableType2", 3},
                                   {"po1Operator2", 1},
                                   {"po1VariableValue2", 50}}));
    const auto bytes = converted->getTable("userFunctions")->bytes();
    EXPECT_THAT(bytes.first(13), ElementsAre(0x56, 0x32, 0x20, 0x50, 0x4F, 0x31, 0, 0, 5, 0, 0, 0, 2));
    EXPECT_THAT(bytes.subspan(156, 14),
                ElementsAre(0xB8, 0x0B, 15, 0, 0, 0x40, 6, 0xFE, 1, 17, 0, 0, 0x40, 4));
    EXPECT_THAT(said(), HasSubstr("V2 PO1 -> Fn 1.\n"));
    // pwmTrigger follows the output it stood on: the old 4 becomes 1 here, while the same 4 ends
    // as 0 where that output is refused.
    expectValues({{"pwmTrigger", 1}});
}

// An inverted output takes two functions: a spare one holds its conditions, and the output's own
// function refers to the channel of the spare one. Index 8 is the channel fn9, as channels count
// from one.
TEST_F(ConversionRules, AnInvertedOutputKeepsItsLogicInASpareFunction) {
    ASSERT_TRUE(importOutputs(v1, {{"po1Output", 5},
                                   {"po1InvertOutput", 1},
                                   {"po2InvertOutput", 1},
                                   {"po1LogicalOperator", 0},
                                   {"po1LogicalOperator2", 1},
                                   {"po1VariableType1", 1},
                                   {"po1VariableType2", 2},
                                   {"po1VariableType3", 4},
                                   {"po1Operator3", 1},
                                   {"po1VariableValue3", -20},
                                   {"po1VariableHyst3", 5}}));
    const eUserFunctions functions(*converted);
    EXPECT_EQ(functions.functionName(8), "V1 raw");
    EXPECT_EQ(functions.functionName(9), "") << "an unused output takes none";
    EXPECT_EQ(functions.function(0).firstOperator, 0) << "the pool is packed in the order of the functions";
    EXPECT_EQ(functions.operatorAt(0, 0).channel, channels.findChannel("fn9")->guid);
    // Three conditions take four operators here, in two groups that alternate. The lines below
    // read all four, so the count has to be right first.
    ASSERT_EQ(functions.operatorCount(8), 4);
    for (int i = 0; i < 4; ++i)
        EXPECT_EQ(functions.orGroupOf(8, i), i % 2);
    // Operator 3 comes from the third condition. Its limit of -20 is stored as -19: for whole
    // numbers, below -19 is the same as at most -20.
    const eUserOperatorRecord hysteresis = functions.operatorAt(8, 3);
    EXPECT_EQ(int{hysteresis.value}, -19);
    // The two delay fields serve as one number here, with the low ten bits in trueDelay. -20 + 5 =
    // -15, which in 17 bits is 0x20000 - 15 = 0x1FFF1.
    EXPECT_EQ(hysteresis.trueDelay | hysteresis.falseDelay << 10, 0x1FFF1) << "-15, and true below";
}

// Output 3 is refused for its cycling and output 1 for what it depends on; pwmTrigger then has
// nothing to follow and is switched off. None of them may leave an operator in the shared pool.
TEST_F(ConversionRules, RefusedOutputsTakeTheirDependentsAlong) {
    ASSERT_TRUE(importOutputs(v2, {{"po1Output", 5},
                                   {"po1VariableType1", 102},
                                   {"pwmTrigger", 4},
                                   {"po3Output", 6},
                                   {"po3VariableType1", 1},
                                   {"po3EnableCycling", 1},
                                   {"po5VariableType1", 51},
                                   {"po6VariableType1", 50}}));
    for (const char* line :
         {"output 1 was NOT imported: depends on", "output 3 was NOT imported: cycling",
          "output 5 was NOT imported", "output 6 was NOT imported", "pwmTrigger was disabled"})
        EXPECT_THAT(said(), HasSubstr(line));
    EXPECT_EQ(eUserFunctions(*converted).freeOperatorCount(), 32);
    expectValues({{"pwmTrigger", 0}});
}

} // namespace
