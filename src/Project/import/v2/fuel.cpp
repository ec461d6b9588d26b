/*
 * Converts fueling: general options, fuel cut, corrections, short term trim, injector assignment,
 * the VE and lambda tables and staged injection. convertFuel runs the groups in turn, and the
 * lambda guard, the trim and staged injection only where the old project uses them. Many
 * corrections counted from 100 and count from 0 now, which explains the recurring offset of -100.
 * What has no counterpart in the new project leads to a warning for the user.
 */
#include "Foundation/texts/textNames.h"
#include "Project/import/v2/v2Groups.h"

namespace {

void convertOverrun(eProjectImporter& importer) {
    importer.addWarning(
        "Overrun is a separate strategy in V3. The strategy was set up based on V2 parameters but my "
        "work different. Please verify.\n");
    // The strategy is switched on for every project converted here. Both rates and the ignition
    // value of -10 are fixed, and only the thresholds come from the old project.
    importer.set("overrunEnable", 1);
    importer.set("overrunIgnEnterRate", 8);
    importer.set("overrunIgnExitRate", 8);
    // One old throttle limit feeds both thresholds, at ten times its number: 5 becomes 50 for
    // overrunPPSOn. The other one gets an offset as well, so that entering and leaving do not
    // share one point.
    importer.copy({{"overrunPPSOn", "fuelCutTPSLimit", 10},
                   {"overrunPPSOff", "fuelCutTPSLimit", 10, 10},
                   {"overrunRPMActive", "fuelCutAboveRPM"},
                   {"overrunRPMInactive", "fuelResumeBelow"}});
    importer.fillTable("overrunIgnition", -10);
}

void convertLambdaGuard(eProjectImporter& importer) {
    importer.addReport("Copy Lambda guard options\n");
    importer.copy({"lgEnable", "lgMinClt", "lgMinRPM", "lgMaxRPM", "lgMinMAP", "lgMaxMAP", "lgMinTPS",
                   "lgMaxTPS", "lgGearCutDelay", "lgTransientDelay", "lgFuelCutDelay", "lgMaxLambdaLean",
                   "lgLeantime", "lgIgnitionRetard"});
    // Both counted from 100 and count from 0 now: 115 becomes 15, and 95 becomes -5.
    importer.copy(
        {{"lgFuelCorrection0Based", "lgFuelCorrection", 1, -100}, {"lgBoostCorr", "lgWGDCScale", 1, -100}});
}

void convertCorrections(eProjectImporter& importer) {
    // Only the exhaust temperature part depends on a switch. The corrections after it are
    // converted for every project.
    if (importer.isOn("enableEGTCorrection")) {
        importer.addReport("Copy EGT correction settings\n");
        importer.copy({"enableEGTCorrection"});
        // The probes keep their numbers from 1 to 8, but are named after the injector instead of
        // the cylinder.
        for (int n = 1; n <= 8; ++n)
            importer.copy({{numbered("cyl%dEGTProbe", n), numbered("inj%dEGTProbe", n)}});
        importer.convertTableWithAxes(
            {"EGT corr table", "egtFuelCorrection", "egtBins", "egtFuelCorrection", "egtBins", -100});
    }
    importer.convertTableWithAxes(
        {"Baro corr.", "baroCorrection", "baroBins", "baroCorrection", "baroBins", -100});
    importer.convertTableWithAxes(
        {"IAT custom corr.", "fuelIATCorr", "iatBins", "fuelIATCorr", "iatBins", -100});
    // Both the table and its axis have other names in the new project.
    importer.convertTableWithAxes(
        {"Fuel temp corr.", "flexFuelTempCorr", "flexFuelTempBin", "fuelTempCorr", "fuelTempBin", -100});
    importer.addReport("Copy Charge temp. table\n");
    // The table goes over together with both its axes, so its cells need no interpolation.
    importer.copyTables({"mapBinsAirCharge", "chargeTempTbl", "tpsBinsAirCharge"});
}

void convertShortTermTrim(eProjectImporter& importer) {
    importer.addReport("Copy short term correction settings\n");
    importer.copy({"shortTermEnable", "shortTermMaxTPS", "shortTermMinClt", "shortTermMinRPM",
                   "shortTermMaxRPM", "shortTermMinMAP", "shortTermMaxMAP", "shortTrimTransientDelay",
                   "shortTermMaxLambda", "lambdaTrimIntegralLimitMin", "lambdaTrimIntegralLimitMax"});
    // The new gains are an eighth of the old numbers: 80 becomes 10.
    importer.copy({{"lambdaTrimKP", "lambdaTrimKP", 0.125}, {"lambdaTrimKI", "lambdaTrimKI", 0.125}});
    // Each limit was a single number and is a table now. All its cells get twice the old number,
    // so 15 fills the table with 30.
    for (const char* limit : {"shortTermRichLimit", "shortTermLeanLimit"})
        importer.fillTable(limit, importer.source(limit) * 2);
    // The two scale tables count from 0 now, while the axis and the delays keep their numbers.
    importer.copyTables(
        {"airflowBins4", "lambdaDelay", {"shortTrimKPScale", -100}, {"shortTrimKIScale", -100}});
}

void convertInjectors(eProjectImporter& importer) {
    importer.addReport("Fuel trims copied\n");
    for (int n = 1; n <= 8; ++n)
        importer.copy({{numbered("fuelTrim%d", n), numbered("fuelTrim%d", n), 1, -100}});
    // The old calibration is a single curve, while the new table has rows, so the curve is
    // repeated in them.
    importer.repeatCurveInRows("Injectors cal.", "injOpeningTimeTbl");
    importer.copyTables({"mapBins8B", "tpsBins8B", "rpmBins8B", "injectionAngle"});
    importer.copy({"injAngleCtrl", "fireInjectorTwicePerCycle"});

    const int cylinders = importer.source("numCylinders");
    // The old project's wiring is not consulted: the assignment below is simply cylinder n to
    // output n, which the user has to compare with the engine.
    importer.addWarning(
        wxString("Injector outputs are assigned in cylinder order, injector of cylinder n on output n. ") +
        (cylinders > 6 ? "Injectors 7 and 8 are on Aux 1 and Aux 2. " : "") +
        "Correct the injectors' phase configuration if the wiring differs.\n");
    // The check comes before the loop because the loop would otherwise go on to a ninth injector,
    // beyond the eight outputs the warning speaks of.
    if (cylinders > 8) throwImportError(Text::tooManyCylinders);
    // With four cylinders, injCyl1 to injCyl4 get 1 to 4. The call after the loop deals with the
    // cylinders that the engine does not have.
    for (int n = 1; n <= cylinders; ++n)
        importer.set(numbered("injCyl%d", n), n);
    importer.clearMissingCylinders({"injCyl%d"});
}

void convertStagedInjection(eProjectImporter& importer) {
    importer.addReport("Staged injection copied \n");
    importer.set("secInjType", 1);
    importer.copy({{"secInjBank1", "stagedInjectionOutput"},
                   {"secInjBank2", "stagedInjectionOutput2"},
                   {"secInjMinInjTime", "stagedInjectionMinPW"},
                   {"secInjMinRPM", "stagedInjectionMinRPM"},
                   {"secInjInjectorsSize", "stagedInjectionInjSize"}});
    // One staged injector is assumed for each cylinder.
    const int injectors = importer.source("numCylinders");
    importer.set("secInjNumInjectors", injectors);
    // The count is read back because the variable may not have been able to hold it. A different
    // number there would describe another set of injectors, so the import aborts.
    if (importer.destVariable("secInjNumInjectors").getRawValue() != injectors)
        throwImportError(Text::v2StagedInjectionUnsupported);
    importer.warnOf({{"stagedInjectionForceMAP", "Stage injection Force MAP as load is not supported!\n"}});
    // The split and the calibration of the staged injectors are copied without scaling.
    importer.copyTables({"stagedInjSplit", "stagedInjectorsCal"});
}

} // namespace

// The order of the calls is also the order in which the user reads the report and its warnings.
void convertFuel(eProjectImporter& importer) {
    importer.advanceProgress();
    importer.addSection(Text::importFuelingHeading);
    importer.addReport("Copy general options\n");
    importer.copy({"engineDisplacement", "fuelingType", "alphaNUseMAPForAFR", "injectorsSize", "enableBaro",
                   "rpmLimit"});
    importer.addReport("Copy fuel cut options\n");
    importer.copy({"fuelCutAbovePressure", "fuelCutAbovePressureDelay"});
    convertOverrun(importer);
    importer.warnOf({{"enablePerInjectorFuelCut",
                      "Per injection fuel cut must be set in Ignition Rev limiters options.\n"}});
    if (importer.isOn("lgEnable")) convertLambdaGuard(importer);
    importer.addWarning("Acceleration enrichment strategy has changed and must be set up manually!.\n");
    convertCorrections(importer);
    // When the trim was off it is switched off explicitly, so that a default of the new project
    // cannot leave it on.
    if (importer.isOn("shortTermEnable"))
        convertShortTermTrim(importer);
    else
        importer.set("shortTermEnable", 0);
    convertInjectors(importer);

    // The old rpmBins goes into two new axes, rpmBins and rpmBins2. The tables are copied along
    // with their axes, so the cells stay at the points they were tuned for.
    importer.copyTables({"tpsBinsL8",
                         "mapBinsL8",
                         "rpmBins10",
                         "lambdaTable",
                         "lambdaTable2",
                         "mapBins",
                         "rpmBins",
                         {"rpmBins2", "rpmBins"},
                         "tpsBins",
                         "veTable",
                         "veTable2"});
    importer.warnOf({{"scndFREnable", "Second fuel rail strategy is not supported!\n"}});
    importer.copyTables({"tpsBins8", "mapBins8", "rpmBins8"});
    // The switch is tested here, so convertStagedInjection may turn the second set of injectors on
    // without asking.
    if (importer.isOn("stagedInjectionEnabled")) convertStagedInjection(importer);
}
