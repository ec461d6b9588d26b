/*
 * Converts boost control: the feedback controller, the outputs, the duty reference and the two
 * target maps. A project without boost only has it switched off, and nothing else is converted.
 * Pressures lose 100 on their way, both as target values and as the axis of the duty reference.
 */
#include "Foundation/texts/textNames.h"
#include "Project/import/commonSettings.h"
#include "Project/import/v2/v2Groups.h"

namespace {

/// Pressures were absolute, and count from the atmosphere now.
constexpr int atmosphere = 100;

/// The old controller ran every 120 ms.
void convertBoostPid(eProjectImporter& importer) {
    constexpr int highestGain = 16000;
    const bool isOn = importer.isOn("boostControlType");
    const auto setGain = [&](const char* name, int gain) {
        // With the feedback off all three gains become 0, whatever the old project held.
        importer.set(name, isOn ? std::clamp(gain, 0, highestGain) : 0);
    };
    const auto percent = [&](const char* name) { return std::clamp(importer.source(name), 0, 100); };
    // Adding 1 before the division by 3 rounds to the nearest whole number: 10 gives 2001 / 3 =
    // 667. The result is kept unclamped for the warning below.
    const int integralGain = (importer.source("boostKi") * 200 + 1) / 3;

    importer.set("boostPIDEnable", isOn);
    setGain("boostKP", importer.source("boostKp") * 16);
    setGain("boostKI", integralGain);
    // Adding half the divisor rounds to the nearest: 10 gives 252 / 25 = 10, for an exact 9.6.
    setGain("boostKD", (importer.source("boostKd") * 24 + 12) / 25);
    // One old limit becomes a symmetric pair, so 30 gives -30 and 30. The output limits below come
    // from two separate settings.
    importer.set("boostIntegralLimitMin", -percent("boostIntegralLimit"));
    importer.set("boostIntegralLimitMax", percent("boostIntegralLimit"));
    importer.set("boostOutputMin", -percent("boostFeedbackMinus"));
    importer.set("boostOutputMax", percent("boostFeedbackPlus"));

    if (isOn)
        importer.addWarning(Text::v2BoostPidConverted);
    else
        importer.addWarning("Open loop boost control has a duty table of its own in V3, which was not "
                            "imported. Please check it.\n");
    // This compares the values before clamping, as the stored ones no longer show a cut. An old
    // gain of 240 gives exactly 16000, and 241 gives 16067 and the warning.
    if ((isOn && integralGain > highestGain) || importer.source("boostIntegralLimit") > 100)
        importer.addWarning(Text::v2BoostPidLimited);
}

void convertDutyReference(eProjectImporter& importer) {
    // Only the low byte selects the axis. With 0 no table is imported, 1 reads it over
    // mapBoostBins, and other values read it over targetBoostBins.
    const int axisKind = importer.source("enableMAPControlBoost") & 0xFF;
    if (axisKind == 0)
        return importer.addWarning(
            "V3 firmware uses Boost target as an X axis. Please setup DC ref table manually.\n");
    if (axisKind == 1)
        importer.addWarning("V3 firmware uses Boost target as an X axis. Plese verify DC ref table.\n");
    importer.convertTableScaled(
        {.label = "Boost DC ref table",
         .from = {"dcBoostRef1", axisKind == 1 ? "mapBoostBins" : "targetBoostBins", "rpmBoostBins"},
         .to = {"dcBoostRef1", "targetMapBoostBins", "rpmBoostBins"},
         .xAxisOffset = -atmosphere});
}

} // namespace

void convertBoost(eProjectImporter& importer) {
    importer.advanceProgress();
    if (!importer.isOn("boostEnabled")) return switchBoostOff(importer);

    importer.addSection(Text::importBoostHeading);
    convertBoostPid(importer);
    // The old setting of this name told whether the feedback was on, which has gone into
    // boostPIDEnable. The new one depends on ewgEnableControl instead.
    importer.set("boostControlType", importer.isOn("ewgEnableControl") ? 2 : 1);
    importer.copy({"boostOutput", "boostInvertOutput", "boostValveFrequency"});
    importer.copy({{"boostValveMinDC", "boostValveMinDC", 2}, {"boostValveMaxDC", "boostValveMaxDC", 2}});
    convertDutyReference(importer);
    for (const auto& [label, map] :
         {std::pair{"Boost target #1", "boostTarget1"}, {"Boost target #2", "boostTarget2"}})
        importer.convertTableScaled({label,
                                     {map, "tpsBoostBins", "rpmBoostBins"},
                                     {map, "ppsBoostBins", "rpmBoostBins"},
                                     -atmosphere,
                                     2});
}
