/*
 * Converts the PWM outputs, the output-driving functions such as fans, pump, air conditioning and
 * alternator, and the freely programmable outputs of an old project. convertOutputs handles the
 * fixed settings, while convertOutputsToFunctions turns the eight old outputs into functions and
 * reports which of them succeeded. relinkPwmActivation needs that result, so it must run after it:
 * settings that were activated by an old output are pointed at the function that replaced it, or
 * switched off with a warning.
 */
#include "Application/tables/axisSources.h"
#include "Foundation/texts/textNames.h"
#include "Project/import/outputImport.h"
#include "Project/import/v2/v2Groups.h"

namespace {

// The values are written to the project as they are and also index the name arrays below, so their
// order must not change.
enum PwmFunction { plainPwm, alternatorControl, differentialControl };

void convertPwmFunctions(eProjectImporter& importer) {
    importer.warnOf({{"pwm1Function", "PWM 1 doesnt support spark cut nor fuel cut %!\n"},
                     {"pwm2Function", "PWM 2 doesnt support spark cut nor fuel cut %!\n"}});
    PwmFunction first = plainPwm, second = plainPwm;
    // An altUsedPWM of 2 puts the alternator on PWM 1, any other value on PWM 2. With control
    // disabled neither output is touched.
    if (importer.isOn("altCtrlEnable"))
        (importer.source("altUsedPWM") == 2 ? first : second) = alternatorControl;
    // Runs after the alternator so that differential control wins when both claim PWM 1. PWM 2 is
    // never given this function.
    if (importer.source("diffCtrlEnableInput") > 0 && !importer.isOn("diffControlType"))
        first = differentialControl;

    constexpr const char* firstNames[] = {"PWM output", "Alternaor control", "Differential control"};
    // Two names are enough, because second can only be plainPwm or alternatorControl.
    constexpr const char* secondNames[] = {"PWM output", "Alternator control"};
    importer.addReport(
        wxString::Format("PWM 1 function: %s\nPWM 2 function: %s\n", firstNames[first], secondNames[second]));
    importer.set("pwm1Function", first);
    importer.set("pwm2Function", second);
}

void convertPwmTables(eProjectImporter& importer) {
    importer.copy({"pwmTableOutput", "pwm2TableOutput", "pwmTableFrequency", "pwm2TableFrequency",
                   "pwmTableDCWhenInactive", "pwm2TableDCWhenInactive", "pwmTableDisableOutputIfNoRPM",
                   "pwm2TableDisableOutputIfNoRPM", "pwmMinDCWhenACActive", "pwmTableXAxisType",
                   "pwm2TableXAxisType", "pwm2TableYAxisType"});
    // Reads the axis types out of the destination, so it has to follow the copy that puts them
    // there.
    describePwmAxes(importer.destMap());

    constexpr const char* axisByType[] = {"mapBins", "tpsBins", "cltBins", "iatBins", "pwmXAnalogBins"};
    // The old PWM 1 table borrowed its X axis from the shared bins according to the type, and the
    // new table has an axis of its own. The clamp keeps the index inside the array: type 1 gives
    // tpsBins, and a type above 4 falls back to pwmXAnalogBins.
    const char* const xAxis = axisByType[std::clamp(importer.source("pwmTableXAxisType"), 0, 4)];
    importer.convertTableScaled(
        {"PWM 1 table", {"pwmTable", xAxis, "rpmBins"}, {"pwmTable", "pwmXAxis", "pwmYAxis"}});
    // PWM 2 already had its own axes, so table and axes are copied without looking up a shared
    // one.
    importer.copyTables({"pwmTable2",
                         {"pwm2XAxis", "pwm2XAxis", /*isRaw*/ true},
                         {"pwm2YAxis", "pwm2YAxis", /*isRaw*/ true}});
}

void convertAlternator(eProjectImporter& importer) {
    importer.addReport("Alternator control settings\n");
    importer.copy({"altCtrlEnable", "altCtrlBaseDC", "altCtrlInvert"});
    // The old project has a single integral limit. It is copied twice, with opposite signs, to
    // give a lower and an upper bound of the same size.
    importer.copy({{"altCtrlkP", "altCtrlkP", 64},
                   {"altCtrlkI", "altCtrlkI", 3379.2f},
                   {"altCtrlIntegralLimitMin", "altCtrlIntegralLimit", -0.25},
                   {"altCtrlIntegralLimitMax", "altCtrlIntegralLimit", 0.25}});
    // No value is read from the old project for this term, so it starts at zero.
    importer.set("altCtrlkD", 0);
    importer.copyTables({"altCtrlTargetVoltage"});
}

/// Functions with one setting beside the one that switches them on.
constexpr struct {
    const char* line;
    const char* enabledBy;
    const char* setting;
} smallFunctions[] = {
    {"Honda CLT dash settings\n", "hondaS2000DashClt", "hondaS2000DashCltOutput"},
    {"Main relay settings\n", "mainRelayControlOutput", "mainRelayInvertOutput"},
    {"Speedometer settings\n", "speedoOutput", "speedoMultiplier"},
    {"Tacho otuput settings\n", "tachoOutput", "rpmMultiplier"},
};

/// The place of an output among the old project's eight, by its code in a list of activation sources.
std::optional<int> convertedOutput(const V2ConversionResult& functions, const std::array<int, 8>& codes,
                                   int code) {
    // The position in codes is the output's index, and the code itself is of no further use. An
    // unknown code and an output that was not converted both give an empty result. The end test
    // comes first, so isConverted is never asked about an index past the eight.
    const auto found = std::ranges::find(codes, code);
    if (found == codes.end() || !functions.isConverted(found - codes.begin())) return std::nullopt;
    return found - codes.begin();
}

} // namespace

// Labels each PWM axis after the quantity chosen by its type setting. It works on any project map,
// and an axis the map does not have is skipped.
void describePwmAxes(eMemoryMap& map) {
    for (const auto& [axis, type] : {std::pair{"pwmXAxis", "pwmTableXAxisType"},
                                     {"pwm2XAxis", "pwm2TableXAxisType"},
                                     {"pwm2YAxis", "pwm2TableYAxisType"}})
        if (eMemoryMapTblEntry* const table = map.getTable(axis))
            getAxisTypeNames(*table, map.getRawValueByName(type));
}

void convertOutputs(eProjectImporter& importer) {
    importer.advanceProgress();
    importer.addSection("Outputs");
    convertPwmFunctions(importer);
    convertPwmTables(importer);
    // The activation source itself is not among the copied settings, as relinkPwmActivation writes
    // it once the outputs are converted.
    if (importer.isOn("acActivation")) {
        importer.addReport("AC clutch settings \n");
        importer.copy({"acClutchOutput", "acClutchInvert", "acMinRPM", "acMaxRPM", "acMinPressure",
                       "acMaxPressure", "acPressHyst", "acMaxTPS", "acMaxCLT", "acEvapMinTemp",
                       "acTimeToEngage", "acFanOutput", "acFanInvertOutput"});
    }
    importer.addReport("Coolant fan settings\n");
    importer.copy({"coolantFanActTemp", "coolantFanHyst", "coolantFanOutput", "coolantFanInvOutput",
                   "coolantFanOffDuringCranking", "coolantFanDisableWhenNoRPM", "coolantFanTurnOnWhenAC",
                   "coolantFanWhenCLTFail", "coolantFanTimeToEngage", "coolantFanVSSOff", "cltFanPWMCtrl",
                   "cltFanPWMMin", "cltFanPWMMax", "cltFanACMinDC", "cltFanPWMPropGain"});
    importer.addReport("Fuel pump settings\n");
    importer.copy({"fuelPumpASActivity", "fuelPumpOutput", "fuelPumpInvertOutput"});
    for (const auto& function : smallFunctions) {
        // Copied before the test, so that a function switched off in the old project is also off
        // in the new one. Its second setting follows only when the function is in use.
        importer.copy({function.enabledBy});
        if (!importer.isOn(function.enabledBy)) continue;
        importer.addReport(function.line);
        importer.copy({function.setting});
    }
    if (importer.isOn("altCtrlEnable")) convertAlternator(importer);
}

V2ConversionResult convertOutputsToFunctions(eProjectImporter& importer) {
    // The order gives each output its index. The code lists in relinkPwmActivation follow the same
    // order: four PO outputs, three VO outputs and PO5 last.
    static constexpr const char* labels[] = {"PO1", "PO2", "PO3", "PO4", "VO1", "VO2", "VO3", "PO5"};
    static constexpr ConditionChannel channels[] = {
        {1, "RPM"},
        {2, "MAP"},
        {3, "TPS", 10},
        {4, "IAT"},
        {5, "CLT"},
        {6, "vssSpeed", 16},
        {17, "cfanOutput", 1, 100},
        {20, "injDC", 2},
        {26, "Egt%d", 1, 1, 2},
        {55, "switchState%d", 1, 100, 3},
        {75, "undrivenSpeed", 16},
        {78, "canSwitch%d", 1, 100, 16},
        {105, "acClutch", 1, 100},
        {107, "fpumpOutput", 1, 100},
        {160, "TPSRate"},
    };
    // Calls the shared overload with two arguments, which does the conversion; this one only
    // supplies what is particular to the old format.
    return convertOutputsToFunctions(importer, {.labels = labels,
                                                .channels = channels,
                                                .notImported = Text::v2OutputNotImported,
                                                .closingWarning = Text::v2FunctionsTimingNote});
}

void relinkPwmActivation(eProjectImporter& importer, const V2ConversionResult& functions) {
    // Inputs of the new project are numbered differently in the two places below: a PWM trigger
    // takes the function number counted from 1, while air conditioning takes 20 plus the index
    // counted from 0.
    constexpr int alwaysActive = 99, firstFunctionAsInput = 20;
    for (const char* trigger : {"pwmTrigger", "pwm2Trigger"}) {
        const int code = importer.source(trigger);
        const std::optional<int> output = convertedOutput(functions, {4, 5, 6, 7, 1, 2, 3, 8}, code);
        // Three outcomes: code 0 had no condition and becomes always active; a converted output
        // becomes its function number; anything else becomes 0, with a warning. Code 1, for
        // example, is found at index 4 and written as 5, and code 8 at index 7 is written as 8.
        importer.set(trigger, code == 0 ? alwaysActive : output ? *output + 1 : 0);
        if (code != 0 && !output)
            importer.addWarning(trigger + localizedText(Text::v2DisabledForOutputSuffix));
    }

    const int code = importer.source("acActivation");
    // The same eight outputs in the same order, under the codes this setting uses. Code 56 sits at
    // index 4 and gives 24.
    const std::optional<int> output = convertedOutput(functions, {66, 67, 68, 69, 56, 57, 58, 70}, code);
    importer.set("acActivation", output ? firstFunctionAsInput + *output : 0);
    // A code of 0 meant no activation at all, so it stays 0 without any message.
    if (output)
        importer.addReport(Text::v2AcActivationLinked);
    else if (code != 0)
        importer.addWarning(Text::v2AcInputNotConverted);
}
