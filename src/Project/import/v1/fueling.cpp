/*
 * Converts the fuel tables, mixture targets, closed loop limits, injectors and corrections. The
 * steps build on each other: the VE tables are copied first, convertTargets then writes the new
 * axes and lambda targets, and compensateVe reads those targets back from the new project to
 * rescale VE. It also reads the load and speed axes that convertIgnition has written, so that
 * group has to run before this one. A combination that cannot be expressed throws and ends the
 * whole import.
 */
#include "Foundation/texts/textNames.h"
#include "Project/import/v1/v1Groups.h"

namespace {

// The order gives the numbers 0 to 2 that "fuelStrategy" holds; checkSourceProject has refused
// others by now.
enum FuelStrategy { basicAfr, basicLambda, advancedLambda };

/// One of the two sets of fuel tables.
constexpr struct TableSet {
    const char* ve;
    const char* veSpeedAxis;
    const char* oldTargets;
    const char* targets;
} tableSets[] = {{"veTable", "rpmBins", "afrTable", "lambdaTable"},
                 {"veTable2", "rpmBins2", "afrTable2", "lambdaTable2"}};

/// What the columns of the tables stand for: manifold pressure, or else the throttle.
struct Loads {
    bool isVeOverMap;
    bool areTargetsOverMap;

    // True only for VE over throttle with targets over pressure. Speed density sets both flags, so
    // the opposite mix does not arise in convertFueling.
    bool differ() const { return isVeOverMap != areTargetsOverMap; }
    const char* veAxis() const { return isVeOverMap ? "mapBins" : "tpsBins"; }
    const char* oldTargetAxis() const { return areTargetsOverMap ? "mapBins" : "tpsBins"; }
    const char* targetAxis() const { return areTargetsOverMap ? "mapBinsL8" : "tpsBinsL8"; }
};

void convertTargets(eProjectImporterV1& importer, int strategy, const Loads& loads) {
    importer.convertAxis("mapBinsL8", "mapBins");
    importer.convertAxis("tpsBinsL8", "tpsBins");
    importer.convertAxis("rpmBins10", "rpmBins");
    float factor = 0.1f;
    if (strategy == basicAfr) {
        // Keeps the divisor below from being zero or negative. The float 256 matters too, as
        // dividing two integers would cut off the fraction.
        if (importer.source("wboFuelType") < 1) throwImportError(Text::v1StoichiometricAfrInvalid);
        factor = 256.0f / importer.source("wboFuelType");
    }
    for (const TableSet& set : tableSets) {
        const eMemoryMapTblEntry& old = importer.sourceTable(set.oldTargets);
        // compensateVe needs one target for each VE cell, but a throttle column says nothing about
        // pressure. That works only if a row has the same target in all its columns: 140, 140, 140
        // passes, 140, 140, 145 ends the import. Both sets are tested before either surface is
        // written.
        if (strategy != advancedLambda && loads.differ())
            forEachCell(old, [&](int x, int y) {
                if (old.getRawCell(x, y) != old.getRawCell(0, y))
                    throwImportError(Text::v1AlphaNWithMapTargets);
            });
    }
    for (const TableSet& set : tableSets)
        importer.convertSurface(set.targets, loads.targetAxis(), "rpmBins10",
                                {importer.sourceTable(set.oldTargets),
                                 importer.sourceTable(loads.oldTargetAxis()),
                                 &importer.sourceTable("rpmBins")},
                                factor);
}

/// In the basic strategies the VE table held the target mixture too. Today's ECU divides by the target, so
/// each cell is multiplied by it, and the fuel stays the same.
void compensateVe(eProjectImporterV1& importer, const Loads& loads) {
    constexpr float richestTarget = 0.6f; ///< that the firmware uses
    bool isLimited = false;
    for (const TableSet& set : tableSets) {
        const TableOverAxes targets{importer.destTable(set.targets), importer.destTable(loads.targetAxis()),
                                    &importer.destTable("rpmBins10")};
        // Taken from the old project and not from the copy in the new one, so each cell is
        // multiplied once only.
        const eMemoryMapTblEntry& old = importer.sourceTable(set.ve);
        const eMemoryMapTblEntry &loadAxis = importer.destTable(loads.veAxis()),
                                 &speedAxis = importer.destTable(set.veSpeedAxis);
        eMemoryMapTblEntry& ve = importer.destTable(set.ve);
        forEachCell(ve, [&](int x, int y) {
            // With differing loads the rows of the targets are constant, so the first load point
            // serves for all columns.
            const float load =
                loads.differ() ? targets.xAxis.getCellValue(0, 0) : loadAxis.getCellValue(x, 0);
            const float lambda = interpolateSurface(targets, load, speedAxis.getCellValue(y, 0));
            isLimited |= lambda < richestTarget;
            // A VE of 80 at a target of 0.85 becomes 68. At 0.5 the limit applies, so it becomes
            // 48 and the warning follows.
            importer.setCellChecked(ve, x, y, old.getCellValue(x, y) * std::max(lambda, richestTarget));
        });
    }
    if (isLimited) importer.addWarning(Text::v1LambdaTargetsBelowLimit);
    importer.addReport(Text::v1BasicLambdaImported);
    importer.addWarning(Text::v1LambdaMapsReduced);
}

void convertClosedLoop(eProjectImporterV1& importer) {
    importer.set("shortTermEnable", 0);
    if (importer.isOn("egoEnableControl")) importer.addWarning(Text::v1EgoLeftDisabled);
    for (const wxString limit : {"MinClt", "MinRPM", "MaxRPM", "MinMAP", "MaxMAP", "MaxTPS"})
        importer.copy({{"shortTerm" + limit, "ego" + limit}});
    importer.fillTableChecked("shortTermRichLimit", importer.source("egoRichLimit"));
    importer.fillTableChecked("shortTermLeanLimit", importer.source("egoLeanLimit"));
}

/// Each injector named its cylinder and had a trim around 100. Now each cylinder names its injector, and has
/// a trim around 0.
void assignInjectors(eProjectImporterV1& importer) {
    const int cylinders = importer.source("numCylinders");
    // Indexed by cylinder minus one, with 0 for a cylinder without an injector. Eight entries are
    // enough because checkSourceProject allows at most eight cylinders.
    std::array<int, 8> injectorOf{};
    for (int injector = 1; injector <= 6; ++injector) {
        const int cylinder = importer.source(numbered("injector%dPhase", injector));
        if (cylinder == 0) continue;
        // The range test stands first because it guards the index. The exchange then stores the
        // injector and shows whether another one had already claimed the cylinder.
        if (cylinder < 1 || cylinder > cylinders || std::exchange(injectorOf[cylinder - 1], injector) != 0)
            throwImportError(Text::v1InjectorsNotRepresentable);
        const int trim = importer.source(numbered("fuelTrim%d", injector)) - 100;
        if (std::abs(trim) > 50) throwImportError(Text::v1InjectorTrimOutOfRange);
        // Injector 3 on cylinder 2 with a trim of 104 gives "fuelTrim2" = 4, and "injCyl2" = 3 in
        // the loop below.
        importer.set(numbered("fuelTrim%d", cylinder), trim);
    }
    // Writes all eight entries, so cylinders without an injector get 0.
    for (int cylinder = 1; const int injector : injectorOf)
        importer.set(numbered("injCyl%d", cylinder++), injector);
}

} // namespace

void convertFueling(eProjectImporterV1& importer) {
    importer.advanceProgress();
    importer.addSection(Text::importFuelingHeading);
    importer.copy({"engineDisplacement", "fuelingType", "alphaNUseMAPForAFR", "injectorsSize", "enableBaro",
                   "rpmLimit", "fuelCutAbovePressure", "fuelCutAbovePressureDelay",
                   "fireInjectorTwicePerCycle"});
    for (const TableSet& set : tableSets)
        importer.copySameSizeTable(set.ve);
    const int strategy = importer.source("fuelStrategy");
    const bool isSpeedDensity = !importer.isOn("fuelingType");
    const Loads loads{isSpeedDensity, isSpeedDensity || importer.isOn("alphaNUseMAPForAFR")};
    convertTargets(importer, strategy, loads);
    if (strategy == advancedLambda)
        importer.addReport(Text::v1AdvancedLambdaImported);
    else
        compensateVe(importer, loads);
    convertClosedLoop(importer);

    importer.convertAxes({"mapBins8B", "tpsBins8B", "rpmBins8B"});
    importer.copySameSizeTable("injectionAngle");
    importer.copy({"injAngleCtrl"});
    if (!importer.isOn("injAngleCtrl") && importer.isOn("injectionAngleDegOffset"))
        importer.addWarning(Text::v1InjectionOffsetNote);
    assignInjectors(importer);
    importer.convertCurve({"injOpeningTimeTbl", "vbattVBins", "vbattVBins"});

    importer.convertCurve({"baroCorrection", "baroBins", "baroBins", -100});
    importer.convertCurve({"fuelIATCorr", "iatBins", "iatBins", -100});
    importer.convertAxes({"mapBinsAirCharge", "tpsBinsAirCharge"});
    importer.copySameSizeTable("chargeTempTbl");
    importer.set("overrunEnable", 0);
    importer.addWarning(Text::v1TransientFuelNotImported);
}
