/*
 * Converts the old outputs in two ways. Parametric outputs go to the importer shared by both
 * generations, which gets this generation's labels, condition channels and unknown types as
 * tables. Outputs with a fixed purpose are remapped and copied here, together with the PWM table
 * if it has an output.
 */
#include "Application/tables/axisSources.h"
#include "Foundation/texts/textNames.h"
#include "Project/import/commonSettings.h"
#include "Project/import/outputImport.h"
#include "Project/import/v1/v1Groups.h"

namespace {

// Looks at the first row only, and compares exactly.
bool isAll100(const eMemoryMapTblEntry& curve) {
    for (int i = 0; i < curve.width; ++i)
        if (curve.getCellValue(i, 0) != 100) return false;
    return true;
}

void convertPwmTable(eProjectImporterV1& importer) {
    // Indexed by the old axis type, whose number stays the same in the new project.
    constexpr const char* axisByType[] = {"mapBins", "tpsBins", "cltBins"};
    constexpr int alwaysActive = 99;
    const int type = importer.source("pwmTableXAxisType");
    if (type < 0 || type >= std::ssize(axisByType)) throwImportError(Text::v1PwmAxisUnsupported);
    getAxisTypeNames(importer.destTable("pwmXAxis"), type);
    importer.copy({"pwmTableDisableOutputIfNoRPM"});
    importer.convertAxis("pwmXAxis", axisByType[type]);
    importer.convertAxis("pwmYAxis", "rpmBins");
    importer.set("pwmTableXAxisType", type);
    importer.remapOutputs({"pwmTableOutput"});
    importer.copy({"pwmTableFrequency"});
    importer.convertSurface("pwmTable", "pwmXAxis", "pwmYAxis",
                            {importer.sourceTable("pwmTable"), importer.sourceTable(axisByType[type]),
                             &importer.sourceTable("rpmBins")});
    // The table is converted without this coolant scaling, so a single cell of 90 would change the
    // duty cycle. The output is then cleared, which has to come after remapOutputs or that would
    // assign it again.
    if (!isAll100(importer.sourceTable("pwm1CLTSclae"))) {
        importer.set("pwmTableOutput", 0);
        importer.addWarning(Text::v1PwmLeftUnassigned);
    }
    importer.set("pwmTrigger", alwaysActive);
}

} // namespace

void convertOutputsToFunctions(eProjectImporterV1& importer) {
    static constexpr const char* labels[] = {"PO1", "PO2", "PO3", "PO4", "VO1", "VO2"};
    static constexpr ConditionChannel channels[] = {
        {1, "RPM"},
        {2, "MAP"},
        {3, "TPS", 10},
        {4, "IAT"},
        {5, "CLT"},
        {6, "vssSpeed", 16},
        {17, "cfanOutput", 1, 100},
        {20, "injDC", 2},
        {78, "canSwitch%d", 1, 100, 8},
        {105, "acClutch", 1, 100},
    };
    static constexpr int unknownTypes[] = {65, 100, 101, 102, 103, 104};
    // Two arguments select the shared overload, so this is no recursion. It gets spans over the
    // static arrays above.
    convertOutputsToFunctions(
        importer, {labels, channels, unknownTypes, Text::v1OutputNotImported, Text::v1FunctionsTimingNote});
}

void convertAuxOutputs(eProjectImporterV1& importer) {
    importer.advanceProgress();
    importer.addSection(Text::v1AuxiliaryOutputsHeading);
    importer.remapOutputs(
        {"fuelPumpOutput", "coolantFanOutput", "checkEngineLightOutput", "tachoOutput", "shiftLightOutput"});
    importer.copy({"fuelPumpInvertOutput", "fuelPumpASActivity", "coolantFanActTemp", "coolantFanHyst",
                   "coolantFanInvOutput", "coolantFanOffDuringCranking", "checkEngineLightInvOutput",
                   "rpmMultiplier"});
    copyShiftLight(importer);
    if (importer.isOn("pwmTableOutput")) convertPwmTable(importer);
}
