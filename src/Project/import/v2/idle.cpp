/*
 * Converts idle control and, apart from it, the electronic throttle. The valve type is settled
 * first, because the outputs and the throttle's idle range depend on it. Single numbers of the old
 * project often become whole tables here, and some of these are computed from an amount and a
 * duration. Both entry points return early when their feature is off, but only idle is then
 * switched off explicitly.
 */
#include "Foundation/texts/textNames.h"
#include "Project/import/commonSettings.h"
#include "Project/import/v2/v2Groups.h"
#include "Project/values/versionConversions.h"

namespace {

constexpr int throttleIdle = 6;

// Returns the type that the new project gets, and the caller should decide by it. Types 7 and 9,
// and those from 10 up, become 0 with a warning, and the others pass unchanged. The source keeps
// its old number.
int convertValveType(eProjectImporter& importer) {
    int type = importer.source("idleValveType");
    if (type == 7 || type == 9) {
        importer.addWarning(
            "Your idle control uses ignition / fuel cut. You need to set up cut in Idle Spark Fuel cut.\n");
        type = 0;
    } else if (type >= 10) {
        importer.addWarning("This idle valve type is not supported in V2 and V3!\n");
        type = 0;
    }
    importer.set("idleValveType", type);
    return type;
}

/// An amount and a duration become a table over run time, which falls from that amount to nothing.
void convertAfterStartIncrease(eProjectImporter& importer) {
    importer.addReport("Afterstart targer increase table created\n");
    const int amount = importer.source("idleAfterstartAdd");
    eMemoryMapTblEntry& increase = importer.destTable("idleAfterstartRPMincrease");
    // Kept as a float so that the division below is not a whole-number one, and at least 1 so that
    // a table with a single column does not divide by zero.
    const float lastColumn = std::max(increase.width - 1, 1);
    forEachCell(increase, [&](int x, int y) {
        // An amount of 300 over four columns gives 300, 200, 100 and 0, the same in each row. The
        // 0.5 rounds to the nearest whole number.
        increase.setRawCell(x, y, static_cast<int>(0.5f + amount * (1 - x / lastColumn)));
    });

    // The shortest duration of 4 still gives distinct points: 1, 2 and 4.
    const int duration = std::max(importer.source("idleAfterstartDuration"), 4);
    // Multiplying before dividing makes the last point exactly the duration: 10 gives 3, 6 and 10.
    // The first point keeps its value.
    for (int third = 1; third <= 3; ++third)
        importer.destTable("idleRPMIncreaseRuntimeBin").setRawCell(third, 0, third * duration / 3);
}

void convertAirflow(eProjectImporter& importer) {
    // The old idleDCREF goes into idleActiveAirflow. The new table named idleDCREF is filled from
    // that one further down.
    importer.copyTables({{"idleActiveAirflow", "idleDCREF"},
                         "cltBins8",
                         "idleTargetBins",
                         "idleDCVECorrection",
                         "idleDCVERPM",
                         "idleDCBin",
                         "idlePWMBattCorr",
                         "idleDSGTorqueLosesBin",
                         {"idleDSGTorqueCorr", -100}});
    importer.convertTableWithAxes(
        {"Idle armed airflow", "idleRPMREF", "rpmBins", "idleArmedAirFlow", "idleRPMBins"});
    // Tables that share their axes with those: their defaults would no longer fit.
    copyCells(importer.destMap(), "idleActiveAirflow", "idleDCREF");
    // This has to follow the conversion of idleArmedAirFlow, whose finished cells it takes.
    copyCells(importer.destMap(), "idleArmedAirFlow", "idleInactiveAirFlow");
}

void convertThrottleRange(eProjectImporter& importer) {
    importer.addReport("DBW min / max calculated \n");
    importer.set("idleDBWTargetMin", 10);
    // One old range sets both the upper target and the blend point, at five times its number: 10
    // becomes 50 for each.
    importer.copy({{"idleDBWTargetMax", "etcIdleRange", 5}, {"idleDBWBlendPoint", "etcIdleRange", 5}});
    // The table takes the blend point as it was stored, so this has to come after the copy above.
    importer.fillTable("idleDBWBlendPointTbl", importer.destVariable("idleDBWBlendPoint").getRawValue());
}

} // namespace

void convertIdle(eProjectImporter& importer) {
    importer.advanceProgress();
    importer.addSection(Text::importIdleHeading);
    if (!importer.isOn("idleValveType")) {
        switchIdleOff(importer);
        return importer.addReport("Idle are not used in V2 project\n");
    }
    importer.addReport("Import idle settings\n");
    const int type = convertValveType(importer);
    // The source is asked again, since the returned type is 0 for the cut types 7 and 9 as well,
    // and those do not belong here. The import goes on afterwards.
    if (importer.source("idleValveType") >= 10) switchIdleOff(importer);
    // With a type of 0 both outputs are released, so that idle control holds no pin that it does
    // not use.
    for (const char* output : {"idlePWMOutput", "idlePWMOutput2"})
        importer.set(output, type ? importer.source(output) : 0);
    importer.copy({"idleKeepSteperPowerdOverMAPValue", "idleFrequency", "idleStepperNumSteps", "idleReverse",
                   "idleValveMinDC", "idleValveMaxDC", "idleCoolantFanCorr", "idleACRPMIncrease"});
    // The old idleReverse has already been copied under its own name and sets idleInvertOutput
    // too. The two throttle thresholds become ten times their number: 3 becomes 30.
    importer.copy({{"idleInvertOutput", "idleReverse"},
                   {"idleOnIfTPSBelow", "idleOnIfTPSBelow", 10},
                   {"idleOffIfTPSOver", "idleOffIfTPSOver", 10},
                   {"idleIncreaseTargetAboveVSS", "idleIncreaseAboveVSS"}});
    // One duty for cranking becomes a table with that number in all its cells.
    importer.fillTable("idleCrankingDC", importer.source("idleCrankingDC"));
    importer.warnOf(
        {{"idleCorrAnalogIn", "Idle corr. analog input feature is not supported in V3!\n"},
         {"idleUseAsSecondaryThrottle", "Use as secondary throttle option is not supported in V3\n"}});
    importer.copyTables({"idleRPM", "cltBins"});
    convertAfterStartIncrease(importer);
    if (importer.isOn("idleEnableVirtualTarget"))
        importer.copy({{"idleRAMPDownOffset", "idleVirtualTargetMax"},
                       {"idleRAMPDownDecayRate", "idleVirtualTargetRamp"}});
    convertAirflow(importer);
    // Only this type moves the throttle itself, so the others leave the throttle's idle range
    // alone.
    if (type == throttleIdle) convertThrottleRange(importer);
    importer.addWarning("Idle ignition settings are set to V3 default. Set up PID and review target ignition "
                        "angle tables.\n");
    importer.addWarning("Set up Idle airflow PID.\n");
}

void convertDbw(eProjectImporter& importer) {
    // Without an electronic throttle not even the section appears in the report.
    if (!importer.isOn("etcEnable")) return;
    importer.advanceProgress();
    importer.addSection("DBW");
    const bool hasThrottleBodies = importer.isOn("etcBMWITB");
    importer.set("dbwMode", hasThrottleBodies ? 3 : 1);
    // The output for the throttle bodies is copied only in the mode that uses it.
    if (hasThrottleBodies) importer.copy({{"dbwBMWITBOutput", "etcBMWITBOutput"}});
    importer.copy({{"dbwFreqency", "etcFreqency"},
                   {"dbwUseMAPAsYAxis", "etcUseMAPForCharacteristic"},
                   "dbwInvertMotor",
                   "dbwDisableIfNoRPM",
                   "enableDBWCANControl",
                   "dbwCANControlID"});
    // The new number is 1.2 times the old one, rounded to the nearest: 33 gives 39.6 and is stored
    // as 40.
    importer.set("dbwThrottleSpeedLimit", static_cast<int>(importer.source("dbwSpeedLimit") * 1.2f + 0.5f));

    // Both characteristics come from the same old axes and go over the same new ones. The second
    // axis is engine speed even if the project reads them over MAP, which is why the warning below
    // is needed.
    const auto characteristic = [&](const char* label, const char* from, const char* to) {
        importer.convertTableScaled(
            {label, {from, "tpsBins", "etcOpeningRPMBins"}, {to, "dbwPPSBins", "dbwRPMBins"}, 0, 2});
    };
    characteristic("DBW Characterisic 1", "etcOpening", "dbwCharacteristic1");
    characteristic("DBW Characterisic 2", "etcOpening2", "dbwCharacteristic2");
    importer.warnOf(
        {{"etcUseMAPForCharacteristic", "The DBW characteristics were imported over RPM, but this project "
                                        "reads them over MAP. Please check them.\n"}});
    importer.addWarning("Run the DBW calibration tool to finish throttle calibration.\n");
}
