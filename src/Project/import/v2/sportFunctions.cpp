/*
 * Converts flat shift, rev matching, shift light and pit limiter settings. convertSportFunctions
 * tests the old switch or input of each strategy and calls its converter only if it was in use,
 * while the shift light is copied in every case. Activation inputs are not carried over, so the
 * converters ask the user to set them up again.
 */
#include "Project/import/commonSettings.h"
#include "Project/import/v2/v2Groups.h"

namespace {

void convertFlatShift(eProjectImporter& importer) {
    importer.addWarning("Please configure activation input for flat shift strategy.\n");
    // Pairs in braces name the new setting first and the old one second.
    importer.copy({"flatShiftTPSLimit",
                   "flatShiftCutOffRPM",
                   {"flatShiftFuelCorrection", "fsFuelEnrichment"},
                   {"flatShiftIgnRetard", "fsIgnitionRetard"},
                   {"flatShiftVssLimit", "flatShiftVssToActivate"},
                   {"flatShiftCutPercent", "flatShiftCutSparkPercent"}});
    // The old project could cut both fuel and spark, the new one only one of them.
    if (importer.isOn("flatShiftCutFuel") && importer.isOn("flatShiftCutSpark"))
        importer.addWarning(
            "Flat shift in V3 supports only spark or fuel cut. Fuel cut is set as a cut method.\n");
    // Fuel cut wins: the type is 1 whenever it was on, and 0 for spark cut alone or for no cut.
    importer.set("flatShiftCutType", importer.isOn("flatShiftCutFuel"));
    importer.warnOf(
        {{"flatShiftGearCutTime", "V3 firmware doesnt support gear cut time parameter in Flat shift.  Use "
                                  "Gear shift strategy instead.\n"}});
    importer.addReport("Flat shift imported\n");
}

void convertRevMatching(eProjectImporter& importer) {
    importer.addWarning("Please configure activation input for Rev matching strategy.\n");
    importer.copy({"revMatchType", "revMatchTargetRPM", "revMatchMaxRPM", "revMatchThrottleBlipRefLvl",
                   "revMatchMaxBlipDuration", "revMatchMaxIgnRetard", "revMatchMinGear", "revMatchMinVSS",
                   "revMatchDelayToActivate", "revMatchDelayToDeactivate", "revMatchFuelCorrection"});
    importer.addReport("Rev matching imported\n");
}

void convertPitLimiter(eProjectImporter& importer) {
    importer.addWarning("Please configure activation input for Pit limit strategy.\n");
    importer.warnOf(
        {{"pitLimitSwitchInput", "Please configure Speed limit swtich input for Pit limit strategy.\n"}});
    // The limit is a table now, so the single old speed fills all of it.
    importer.fillTable("pitLimiterSpeedTarget", importer.source("pitSpeedLimit"));
    importer.copy({{"pitLimitMinSpeed", "pitLimitSpeedActive"}, "pitLimitMaxSpeed", "pitLimitIgnition"});
    importer.set("pitLimitEnabled", 1);
    // Modes above 1 are folded into 1; 0 and 1 stay as they are.
    importer.set("pitLimitTorqueReductionMode", std::min(importer.source("pitLimitTorqueReductionMode"), 1));
    // An opening of 100 means the throttle was not restricted, so the override stays untouched. A
    // value such as 60 switches it on and fills the table with 60.
    if (const int opening = importer.source("pitLimitETCMaxOpen"); opening != 100) {
        importer.set("pitLimiterOverrideDBW", 1);
        importer.fillTable("pitLimiterDBWLimit", opening);
    }
    importer.copyTables({"pitLimitTorqReduction", "pitLimitError"});
    importer.addReport("Pit limiter imported\n");
}

} // namespace

void convertSportFunctions(eProjectImporter& importer) {
    importer.advanceProgress();
    importer.addSection("Sport functions");
    if (importer.isOn("flatShiftInput")) convertFlatShift(importer);
    if (importer.isOn("revMatchEnableInput")) convertRevMatching(importer);
    importer.copy({"shiftLightOutput"});
    copyShiftLight(importer);
    importer.addReport("Shift light imported\n");
    importer.warnOf(
        {{"ralEnable",
          "Rolling start strategy in V3 differs from the V2 strategy and cannot be imported directly.\n"}});
    // The converter writes pitLimitEnabled itself, so for an unused limiter nothing is written,
    // not even the switch.
    if (importer.isOn("pitLimitEnabled")) convertPitLimiter(importer);
}
