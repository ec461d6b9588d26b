/*
 * Converts the firing events, triggers, cams, spark tables and rev limiter. Wheel types and output
 * patterns are translated number by number, and one without a counterpart throws, which ends the
 * whole import. convertTables also writes the main load and speed axes, which the fueling group
 * reads later, so this group has to come before it.
 */
#include "Foundation/helpers/runMode.h"
#include "Foundation/texts/textNames.h"
#include "Project/import/commonSettings.h"
#include "Project/import/v1/v1Groups.h"

#include <map>

namespace {

/// Event n becomes cylinder n, whatever the engine's maker calls it.
void convertEvents(eProjectImporterV1& importer) {
    const int cylinders = importer.source("numCylinders");
    importer.copy({"numCylinders", "sparkDistribution", "coilsType"});
    std::vector<int> codes;
    for (int event = 1; event <= cylinders; ++event)
        codes.push_back(importer.source(numbered("ignitionEvent%d", event)));
    // One paired event puts the whole engine in paired mode, so the loop below then demands a pair
    // of every event.
    const bool isPaired =
        std::ranges::any_of(codes, [](int code) { return decodeIgnitionOutputs(code).isPair(); });
    if (isPaired && (cylinders % 2 != 0 || importer.isOn("sparkDistribution")))
        throwImportError(Text::v1PairedOutputsNeedEvenCylinders);
    importer.set("ignOutputsMode", isPaired);

    for (int event = 0; event < cylinders; ++event) {
        const IgnitionOutputs fired = decodeIgnitionOutputs(codes[event]);
        // The partner fires half a cycle later and must have the same code. With four cylinders
        // event 0 goes with 2 and 1 with 3; the remainder brings event 3 back to 1, as (3 + 2) %
        // 4.
        if (isPaired && (!fired.isPair() || codes[(event + cylinders / 2) % cylinders] != codes[event]))
            throwImportError(Text::v1MixedPairedEvents);
        importer.set(numbered("firingOrder%d", event + 1), event + 1);
        importer.set(numbered("ignCyl%d", event + 1), fired.ofEvent(event, cylinders));
        importer.copy({numbered("ignitionTrim%d", event + 1)});
    }
    importer.clearMissingCylinders({"firingOrder%d", "ignCyl%d"});
}

void convertPrimaryTrigger(eProjectImporterV1& importer) {
    const int type = importer.source("primTrigerType");
    if (type == 11 || (type >= 23 && type <= 29) || type > 32)
        throwImportError(Text::v1PrimaryTriggerUnsupported);
    if (type == 21 && importer.source("numTeeth") == 130)
        throwImportError(Text::v1Trigger130TeethUnsupported);
    // Types keep their number except 31, which becomes 23. An old 23 has been refused above, so
    // the two cannot be confused.
    importer.set("primTrigerType", type == 31 ? 23 : type);

    importer.copy({"primTrigSensorType", "primTrigEdge", "numTeeth", "firstTriggerTooth", "triggerAngle",
                   "gapDetectionScaleCranking", "primTrigInputDelay", "lockIgnition", "lockIgnitionAngle",
                   "secTrigSensorType", "secTrigerEdge", "disableCamSyncOver", "nissanCamSyncWindowWidth",
                   "cam2SensorType", "cam2Edge", "cam2ToothRangeMin", "cam2ToothRangeMax"});
    // Not copied, because a pullup that is on is now stored as 2.
    for (const char* pullup : {"primTrigPullup", "secTrigPullup", "cam2Pullup"})
        importer.set(pullup, importer.isOn(pullup) ? 2 : 0);
    importer.set("primTrigAdaptive", 0);
    if (isVetrano()) importer.copy({"primTrigSensSwitch", {"secTrigSensSwitch", "secTrigerSensRPM"}});
}

void convertCams(eProjectImporterV1& importer) {
    constexpr int userDefined = 98, teethWindow = 6;
    const int firstType = importer.source("secTrigerType");
    // Type 98 has no fixed pattern: it becomes the tooth window 6, and its two tooth limits are
    // copied below. Other types need an entry in camPatternOf.
    const std::optional<int> pattern = firstType == userDefined ? teethWindow : camPatternOf(firstType);
    if (!pattern) throwImportError(Text::v1Cam1Unsupported);
    if (firstType == userDefined)
        importer.copy({{"cam1ToothMin", "secTrigUserMinToth"}, {"cam1ToothMax", "secTrigUserMaxToth"}});
    setCamPatternDetails(importer, firstType);
    importer.set("secTrigerPattern", *pattern);

    // Old type to new pattern, so 3 becomes 2. Both 0 and 99 become 0; a type that is not listed,
    // such as 4, ends the import.
    const std::map<int, int> secondPatterns = {{0, 0}, {3, 2}, {5, 5}, {6, 1}, {7, 3}, {99, 0}};
    const auto second = secondPatterns.find(importer.source("cam2Type"));
    if (second == secondPatterns.end()) throwImportError(Text::v1Cam2Unsupported);
    importer.set("cam2Pattern", second->second);
}

void convertTables(eProjectImporterV1& importer) {
    importer.convertAxes({"mapBins", "rpmBins"});
    // Both spark tables take their speeds from the one old axis. compensateVe uses this second
    // axis for the second VE table.
    importer.convertAxis("rpmBins2", "rpmBins");
    importer.convertAxes({"tpsBins"});
    importer.copySameSizeTable("ignTable");
    importer.copySameSizeTable("ignTable2");
    importer.convertAxes({"vbattVBins"});
    importer.copySameSizeTable("dwellTime");
    importer.convertCurve({"dwellRPMCorr", "rpmBins", "rpmBins", -100});
    importer.convertCurve({"dwellMAPCorr", "mapBins", "mapBins", -100});
    importer.addWarning(Text::v1IgnitionCorrectionsNotImported);
}

} // namespace

void convertIgnition(eProjectImporterV1& importer) {
    importer.advanceProgress();
    importer.addSection(Text::v1IgnitionHeading);
    convertEvents(importer);
    convertPrimaryTrigger(importer);
    convertCams(importer);
    convertTables(importer);

    // Today's soft limiter cannot be switched off, so it stands at the hard limit.
    const bool isSoft = importer.isOn("enableSoftRevLimiter");
    // One limit fills the whole table: "revLimit" with the soft limiter on, otherwise "rpmLimit".
    importer.fillTableChecked("revLimiterCLTTarget", importer.source(isSoft ? "revLimit" : "rpmLimit"));
    if (isSoft) copySoftRevLimiter(importer);

    // The same condition under which convertPrimaryTrigger has copied the sensitivity settings.
    if (isVetrano())
        importer.addReport(Text::v1SensitivityThresholdsImported);
    else
        importer.addWarning(Text::v1VerifyTiming);
}
