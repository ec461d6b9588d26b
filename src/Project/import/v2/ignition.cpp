/*
 * Converts the ignition and knock settings of an old project through the importer, reading with
 * source and writing with set, copy and the table calls. convertIgnition first decodes which
 * output each ignition event fires, then derives the firing order, coil assignment and output mode
 * from that list, and goes on to the triggers, dwell, ignition tables and rev limiter. It returns
 * the list, which convertKnock needs in order to move knock sensors from events to cylinders, so
 * ignition has to be converted before knock. What cannot be derived is left unset, and the user is
 * told by a warning.
 */
#include "Foundation/texts/textNames.h"
#include "Project/import/commonSettings.h"
#include "Project/import/v2/v2Groups.h"

#include <map>
#include <ranges>

namespace {

/// The old project names the output of each event; the new one wants cylinders. The two meet where the coil
/// of cylinder n is wired to output n.
struct FiringOrder {
    // Indexed by event from zero: outputs[0] is what the first event fires. The size equals the
    // cylinder count, and other functions here take the count from it.
    std::vector<int> outputs;
    // Set as soon as one event fires a pair; it ends up in ignOutputsMode as well as in the
    // report.
    bool isWastedSpark = false;
    // Only adds a questioning note to the report; no setting is written from it.
    bool isOddFire = false;
};

FiringOrder readFiringOrder(const eProjectImporter& importer, int cylinders) {
    FiringOrder order;
    for (int event = 0; event < cylinders; ++event) {
        const IgnitionOutputs fired =
            decodeIgnitionOutputs(importer.source(numbered("ignitionEvent%d", event + 1)));
        // An event may fire a pair of outputs. ofEvent picks the one to list from the event's
        // index and the cylinder count, so the list keeps exactly one entry per event.
        order.outputs.push_back(fired.ofEvent(event, cylinders));
        order.isWastedSpark |= fired.isPair();
        // An event whose first output is 0 is taken as a hint of an odd fire engine. One such
        // event is enough, as the flag is never cleared again.
        order.isOddFire |= fired.first == 0;
    }
    return order;
}

void writeFiringOrder(eProjectImporter& importer, const FiringOrder& order) {
    const int cylinders = static_cast<int>(order.outputs.size());
    // A distributor feeds every cylinder from the same coil, so the events say nothing about the
    // order. Returning here leaves the firingOrder and ignCyl settings unwritten.
    if (importer.isOn("sparkDistribution")) {
        importer.addWarning(
            "When the distributor is used it is not possible to determine the firing order and coils "
            "assignment! Please setup firing order and coils output manually!\n");
        return;
    }
    // Eight cylinders get the same treatment: a warning, and no firing order or coil assignment
    // written.
    if (cylinders == 8) {
        importer.addReport("\n");
        importer.addWarning(
            "For 8 cylinders engine it is not possible to determine the firing order and coils "
            "assignemet! Please setup firing order and coils output manyally!\n");
        return;
    }
    wxString text;
    // Joins the outputs with dashes, the separator being left out before the first one: outputs 1,
    // 3, 4, 2 give "1-3-4-2".
    for (const int output : order.outputs)
        text << (text.empty() ? "" : "-") << output;
    importer.addReport("Firing order: " + text +
                       (order.isWastedSpark ? " , separate coils wasted spark " : "") +
                       (order.isOddFire ? " , odd fire engine ? " : "") + '\n');
    importer.addWarning(
        "Please check the firing order! If the above firing order is wrong, you need to manually "
        "configure firning order and ignition outputs.\n");
    importer.addWarning(
        "The outputs assignement assumes that coil from Cyl#1 is connected to ing output #1, coil#2 to "
        "ignition output #2 and so on. If your assignement is diferent or you use double outputs coils "
        "please correct the ignition outputs assignement table!\n");
    // As coil n is assumed to sit on output n, the output fired at event n is also the cylinder
    // that fires n-th. With outputs 1, 3, 4, 2, firingOrder2 becomes 3, while ignCyl2 is simply 2.
    for (int n = 1; n <= cylinders; ++n) {
        importer.set(numbered("firingOrder%d", n), order.outputs[n - 1]);
        // With seven cylinders the firing order is still written but the coil assignment is not.
        if (cylinders <= 6) importer.set(numbered("ignCyl%d", n), n);
    }
    importer.clearMissingCylinders({"firingOrder%d", "ignCyl%d"});
}

/// What the report says of a type of the first cam trigger.
constexpr struct {
    int type;
    const char* text;
    // When false, the pattern is written as 0 whatever the type would otherwise convert to.
    bool isSupported = true;
    // Chooses between the warning list and the plain report for the text; it has no effect on the
    // pattern.
    bool isWarning = false;
} camNotes[] = {
    {5, "IMPORTANT! VW R32 4 teeth pattern was changed to N-1 (equivalent)\n"},
    {6, "IMPORTANT! Honda J35A8 trigger pattern was changed to N-1 (equivalent)\n"},
    {10, "DOGE SRT, QR25 DE pattern is not supported!\n", false, true},
    {15, "WARNING! 2 symetrical tooth pattern is not supported!\n", false},
    {16, "IMPORTANT! 2 missing tooth trigger pattern was changed to Longer than factor 2.5 (equivalent)\n"},
    {19, "Subaru EJ25 mixed 3 cam sensors pattern is not supported!\n", false, true},
    {21, "IMPORTANT! BMW S65B40 cam  pattern was changed to N-1 (equivalent)\n"},
    {24, "IMPORTANT! Subaru EZ30 trigger pattern was changed to Primary teeth window (5, 8) \n"},
};

void convertFirstCam(eProjectImporter& importer) {
    importer.addReport("CAM#1 parameters imported (sensor and trigger settings)\n");
    importer.copy({"secTrigSensorType", "secTrigPullup", "secTrigInputFilter", "secTrigerEdge",
                   "disableCamSyncOver", "nissanCamSyncWindowWidth"});
    const int type = importer.source("secTrigerType");
    // A type without an entry in camPatternOf keeps its number. Old type 23 becomes pattern 19,
    // which is not the same thing as old type 19: that one is marked unsupported in camNotes and
    // ends as 0. The notes are therefore matched against the old type and not against the
    // converted pattern.
    int pattern = type == 23 ? 19 : camPatternOf(type).value_or(type);
    for (const auto& note : camNotes) {
        if (note.type != type) continue;
        if (!note.isSupported) pattern = 0;
        if (note.isWarning)
            importer.addWarning(note.text);
        else
            importer.addReport(note.text);
    }
    importer.set("secTrigerPattern", pattern);
    // Takes the old type, since the pattern may have been replaced by 0 or by an equivalent by
    // now.
    setCamPatternDetails(importer, type);
}

void convertSecondCam(eProjectImporter& importer) {
    importer.addReport("CAM#2 parameters imported (sensor and trigger settings)\n");
    importer.copy({"cam2SensorType", "cam2Pullup", "cam2InputFilter", "cam2Edge", "cam2ToothRangeMin",
                   "cam2ToothRangeMax"});
    // Types that are not listed keep their number, so 5 stays 5, while 3 becomes 2 and 6 becomes
    // 1. Types 1, 2, 4 and 99 all end as 0, but only the first three are reported as unsupported.
    const std::map<int, int> patterns = {{1, 0}, {2, 0}, {3, 2}, {4, 0}, {6, 1}, {7, 3}, {8, 4}, {99, 0}};
    const int type = importer.source("cam2Type");
    if (type == 1 || type == 2 || type == 4)
        importer.addReport(
            "IMPORTANT! CAM#2 pattern not supported. Please use Primary teeth window instead (see Help)\n");
    importer.set("cam2Pattern", patterns.contains(type) ? patterns.at(type) : type);
}

/// The limit depends on the coolant temperature now, and cannot be switched off.
void convertRevLimiter(eProjectImporter& importer) {
    // The old project holds two limits, and the soft limiter switch decides which one counts. That
    // single value fills the whole temperature table, so the limit stays the same at any coolant
    // temperature until the user edits it.
    const bool isSoft = importer.isOn("enableSoftRevLimiter");
    importer.fillTable("revLimiterCLTTarget", importer.source(isSoft ? "revLimit" : "rpmLimit"));
    if (!isSoft) return;
    importer.addReport("Soft rev limiter copied\n");
    copySoftRevLimiter(importer);
}

/// A knock sensor belonged to an ignition event, and belongs to a cylinder now.
void mapKnockSensors(eProjectImporter& importer, const std::vector<int>& eventOutputs) {
    const int cylinders = static_cast<int>(eventOutputs.size());
    // Sensors can be moved only if each cylinder from 1 up to the count appears exactly once among
    // the outputs. Outputs 1, 3, 4, 2 pass; 1, 3, 1, 3 or a list with a 0 do not, and then no
    // sensor is assigned and the user is warned.
    if (cylinders > 6 || importer.isOn("sparkDistribution") ||
        !std::ranges::is_permutation(eventOutputs, std::views::iota(1, cylinders + 1)))
        return importer.addWarning(Text::v2KnockAssignmentUnknown);
    // The output number stands for the cylinder. With outputs 1, 3, 4, 2 the second event belongs
    // to cylinder 3, so ksInputCylinder3 takes the value of knockSensorIgnEvent2.
    for (int event = 1; const int cylinder : eventOutputs)
        importer.copy(
            {{numbered("ksInputCylinder%d", cylinder), numbered("knockSensorIgnEvent%d", event++)}});
    importer.addWarning(Text::v2VerifyKnockAssignment);
}

} // namespace

std::vector<int> convertIgnition(eProjectImporter& importer) {
    const int cylinders = importer.source("numCylinders");
    importer.advanceProgress();
    importer.addSection("Ignition");
    importer.addReport("\nTrigger settings and ignition \n");
    // Stops the import by an exception, before any event is read or any ignition setting is
    // written.
    if (cylinders > 8) throwImportError(Text::tooManyCylinders);
    importer.addReport(numbered("Num cylinders: %d\n", cylinders));
    importer.addReport(importer.isOn("sparkDistribution") ? "Spark distribution: distributor(s)\n"
                                                          : "Spark distribution: coils\n");
    importer.addReport(importer.isOn("coilsType") ? "Coils type: Coils without amplifier\n"
                                                  : "Coils type: Coils with built-in amplifier\n");
    const FiringOrder order = readFiringOrder(importer, cylinders);
    writeFiringOrder(importer, order);
    importer.copy({"numCylinders", "sparkDistribution", "coilsType"});
    // Written even when writeFiringOrder gave up early, because the wasted spark flag comes from
    // the events alone.
    importer.set("ignOutputsMode", order.isWastedSpark);

    importer.copy({"primTrigSensorType", "primTrigAdaptive", "primTrigPullup", "primTrigInputFilter",
                   "primTrigerType", "primTrigEdge", "numTeeth", "firstTriggerTooth", "triggerAngle",
                   "gapDetectionScaleCranking", "ignSyncCrankWithCam", "ignCAMToothMin", "ignCAMToothMax",
                   "primTrigInputDelay", "lockIgnition", "lockIgnitionAngle"});
    convertFirstCam(importer);
    convertSecondCam(importer);
    importer.addReport("\n");

    importer.copyTables({"vbattVBins", "dwellTime"});
    importer.convertTableWithAxes(
        {"Dwell RPM correction", "dwellRPMCorr", "rpmBins", "dwellRPMCorr", "rpmBins", -100});
    importer.convertTableWithAxes(
        {"Dwell MAP correction", "dwellMAPCorr", "mapBins", "dwellMAPCorr", "mapBins", -100});
    importer.copyTables(
        {"ignTable", "ignTable2", "tpsBins", "rpmBins8", "secTriggerSensitivity", "cam2Sensitivity"});
    convertRevLimiter(importer);
    return order.outputs;
}

void convertKnock(eProjectImporter& importer, const std::vector<int>& eventOutputs) {
    importer.advanceProgress();
    importer.addSection("Knock sensors");
    importer.copy({"knockFrequency", "knockIntegrator"});
    // The old project has one gain for the engine; each cylinder starts with a copy of it, also
    // when the sensors themselves cannot be assigned.
    for (int n = 1; n <= std::ssize(eventOutputs); ++n)
        importer.copy({{numbered("knockSensorGainCyl%d", n), "knockSensorGain"}});
    importer.addReport("Sensor parameters copied\n");
    importer.copy({"knockWindowStart", {"knockWindowDurationEx", "knockWindowDuration"}});
    importer.addReport("Sampling settings copied\n");
    mapKnockSensors(importer, eventOutputs);

    // The switch is copied before it is tested, so a disabled knock action arrives as disabled;
    // its details are carried over only when it is on.
    importer.copy({"knockActionActive"});
    if (importer.isOn("knockActionActive")) {
        importer.addReport("Copy Knock action settings\n");
        importer.copy({"knockActionMinRPM", "knockActionMaxRPM", "knockActionMinTps", "knockMaxIgnRetard",
                       "knockIgnRetardRate"});
        importer.copy({{"kscutDelay", "ksSparkCutDelay"}, {"knockRestoreRate", "knockRestoreRate", 0.5}});
    }
    // The new noise table has an RPM axis of its own, rpmBinsKnock, where the old one used the
    // general rpmBins.
    importer.convertTableScaled({"Engine noise",
                                 {"knockNoiseTable", "rpmBins", "mapKnockBin"},
                                 {"knockNoiseTable", "rpmBinsKnock", "mapKnockBin"}});
}
