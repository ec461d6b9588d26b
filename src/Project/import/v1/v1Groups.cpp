/*
 * Decides whether a first generation project can be converted, and runs its groups in order.
 * checkSourceProject comes first, and its limits let the groups count cylinders and compare
 * strategies without testing them again. The groups write into the new project and open their
 * sections in the report. Starting, idle, boost and the remaining settings are converted here, and
 * strategies that have to be set up by hand are only listed.
 */
#include "Project/import/v1/v1Groups.h"

#include "Foundation/texts/textNames.h"
#include "Project/import/commonSettings.h"

namespace {

/// The new axis has fewer points, and spends none of them where both curves have come to their end.
void convertWarmup(eProjectImporterV1& importer) {
    constexpr const char* curves[] = {"warmupTbl", "warmupTbl2"};
    const int pointCount = importer.sourceTable("cltBins").width;
    // How many points have to go: 14 old ones on an axis of 10 leave 4 to spare.
    const int spare = pointCount - importer.destTable("cltBinsWarmup").width;
    // A point may go only if both curves have the same raw value there as one point earlier, since
    // they share the axis.
    const auto isFlatBefore = [&](int point) {
        return std::ranges::all_of(curves, [&](const char* name) {
            const eMemoryMapTblEntry& curve = importer.sourceTable(name);
            return curve.getRawCell(point - 1, 0) == curve.getRawCell(point, 0);
        });
    };
    int leftOut = 0;
    // Goes backwards from the last point. A curve ending in 110, 100, 100, 100 loses two points
    // and keeps the first 100, where it levels off. The limit is tested first, so enough points
    // remain to fill the new axis.
    while (leftOut < spare && isFlatBefore(pointCount - 1 - leftOut))
        ++leftOut;
    importer.convertAxis("cltBinsWarmup", "cltBins", leftOut);
    for (const char* name : curves)
        importer.convertCurve({name, "cltBinsWarmup", "cltBins", -100});
}

void convertStartWarmup(eProjectImporterV1& importer) {
    importer.advanceProgress();
    importer.addSection(Text::v1StartingHeading);
    importer.copy({"crankingThreshold", "engineStallRevs", "crankingIgnAnlge"});
    // A prime pulse that was switched off is expressed as a table of zeros.
    if (importer.isOn("enablePrimePulse"))
        importer.convertCurve({"primePulseTable", "cltBinsCranking", "cltBins"});
    else
        importer.fillTableChecked("primePulseTable", 0);
    importer.convertCurve({"TPSScaleTbl", "tpsCrankingBins", "tpsBins", -100});
    convertWarmup(importer);
    importer.fillTableChecked("aseTbl", 0);
    importer.fillTableChecked("aseTbl2", 0);
    importer.addWarning(Text::v1AseLeftNeutral);
}

void convertIdle(eProjectImporterV1& importer) {
    importer.advanceProgress();
    importer.addSection(Text::importIdleHeading);
    const int type = importer.source("idleValveType");
    // These types keep their number. Others switch idle control off, and 0 does so without a
    // warning, as there was no valve to lose.
    const bool isValve = (type >= 1 && type <= 5) || type == 8;
    if (isValve) {
        importer.set("idleValveType", type);
        importer.remapOutputs({"idlePWMOutput", "idlePWMOutput2"});
    } else {
        switchIdleOff(importer);
        if (type != 0) importer.addWarning(Text::v1IdleLeftDisabled);
    }
    importer.copy({"idleFrequency", "idleStepperNumSteps", "idleReverse", "idleValveMinDC", "idleValveMaxDC",
                   "idleCoolantFanCorr", "idleACRPMIncrease", "idleOnIfTPSBelow", "idleOffIfTPSOver"});
    // One old setting now feeds two, "idleReverse" above and this one.
    importer.copy({{"idleInvertOutput", "idleReverse"}});
    importer.convertCurve({"idleRPM", "cltBins", "cltBins"});
    // The curve has another name in the old project, so the source is given too.
    importer.convertCurve(
        {.to = "idleActiveAirflow", .toAxis = "cltBins8", .fromAxis = "cltBins", .from = "idleDCREF"});
    importer.convertCurve(
        {.to = "idleArmedAirFlow", .toAxis = "idleRPMBins", .fromAxis = "rpmBins", .from = "idleRPMREF"});
    importer.fillTableChecked("idleCrankingDC", importer.source("idleCrankingDC"));
    importer.addWarning(Text::v1IdleTablesImported);
}

void disableBoost(eProjectImporterV1& importer) {
    importer.advanceProgress();
    switchBoostOff(importer);
    // Boost is off in the new project either way; the report mentions it only if the old one used
    // it.
    if (!importer.isOn("boostEnabled")) return;
    importer.addSection(Text::importBoostHeading);
    importer.addWarning(Text::v1BoostLeftDisabled);
}

void convertAdditional(eProjectImporterV1& importer) {
    importer.advanceProgress();
    importer.addSection(Text::v1AdditionalSettingsHeading);
    copyFailSafeAndDyno(importer);
    // The meaning is reversed: 0 if the old project used the speed sensor, 1 if not.
    importer.set("dynoVSSType", !importer.isOn("dynoUseVSS"));
    importer.addWarning(Text::v1ReviewCanAndDyno);
}

void reportManualStrategies(eProjectImporterV1& importer) {
    importer.addSection(Text::v1ManualStrategiesHeading);
    for (const char* name :
         {"stagedInjectionEnabled", "ffEnableFFSensor", "knockActionActive", "vvtCam1ControlType",
          "vvtCam2ControlType", "vtecOutput", "lcInput", "alsEnableInput", "ralEnable", "pitLimitEnabled",
          "flatShiftInput", "tcEnable", "etcOutput", "enableEGTCorrection", "tblSwitchInput"})
        if (importer.sourceMap().getRawValueByName(name) != 0)
            importer.addWarning(name + localizedText(Text::v1StrategyNotEnabledSuffix));
    importer.addWarning(Text::v1FeaturesNotImported);
}

} // namespace

void checkSourceProject(const eProjectImporterV1& importer) {
    // Both limits are inclusive, and the first value outside them ends the import with its own
    // refusal.
    const auto require = [&](const wxString& name, int least, int most, Text refusal) {
        if (const int value = importer.source(name); value < least || value > most) throwImportError(refusal);
    };
    constexpr int any = std::numeric_limits<int>::max();
    // Has to come before the loop below, which counts up to this value. The limit of 8 also fits
    // the array in assignInjectors.
    require("numCylinders", 2, 8, Text::v1CylinderCountUnsupported);
    require("fuelStrategy", 0, 2, Text::v1UnknownFuelingStrategy);
    require("engineDisplacement", 1, any, Text::v1DisplacementInvalid);
    require("injectorsSize", 1, any, Text::v1DisplacementInvalid);
    // A lower limit of -any leaves only the upper one in force.
    require("fuelingType", -any, 4, Text::v1UnknownFuelingType);
    require("sparkDistribution", -any, 2, Text::v1DliUnsupported);
    for (int event = 1; event <= importer.source("numCylinders"); ++event)
        require(numbered("ignitionEvent%d", event), -any, 14, Text::v1UnknownIgnitionEvent);
}

void convertProject(eProjectImporterV1& importer) {
    importer.addSection(Text::v1ConversionHeading);
    importer.addWarning(Text::v1CylinderLabelsNote);
    convertSensors(importer);
    // Before fueling, because compensateVe reads the axes that this writes.
    convertIgnition(importer);
    convertFueling(importer);
    convertStartWarmup(importer);
    convertIdle(importer);
    convertOutputsToFunctions(importer);
    convertAuxOutputs(importer);
    disableBoost(importer);
    convertAdditional(importer);
    reportManualStrategies(importer);
}
