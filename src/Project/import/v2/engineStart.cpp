/*
 * Converts cranking, warmup and after-start settings. Each after-start curve is first converted
 * into its new map, and convertAseDuration then spreads it over run time, so the two steps cannot
 * change places. The ignition lock comes last and only if it was in use.
 */
#include "Project/import/v2/v2Groups.h"

namespace {

/// The after-start enrichment was a curve over the coolant temperature with one duration. It is a map over
/// run time and temperature now, in which each temperature's enrichment falls to nothing within that
/// duration.
///
/// The curve stands in the map's first row.
void convertAseDuration(eProjectImporter& importer, const char* name) {
    // The division drops the remainder and the added 1 keeps the duration above zero. An old value
    // of 160 gives 11, so the run times from the second point on are 5, 11, 16, 21 and so forth.
    // The first point keeps its value.
    const int duration = std::min(importer.source("aseDuration") / 16 + 1, 65);
    eMemoryMapTblEntry& runTime = importer.destTable("aseRuntimeBin");
    runTime.setRawCell(1, 0, duration / 2);
    for (int i = 2; i < runTime.width; ++i)
        runTime.setRawCell(i, 0, duration + 5 * (i - 2));

    eMemoryMapTblEntry& map = importer.destTable(name);
    // The curve is taken out before the map is filled, because filling overwrites the first row
    // where it stands. It is read along x, one value for each row, so the map needs at least as
    // many columns as rows.
    std::vector<int> curve;
    for (int row = 0; row < map.height; ++row)
        curve.push_back(map.getRawCell(row, 0));
    forEachCell(map, [&](int x, int y) {
        // Turns the curve on its side: the value at column 3 of the first row becomes the start of
        // row 3. A 40 there gives 40, 20, 0, 0 along the run time.
        map.setRawCell(x, y, x == 0 ? curve[y] : x == 1 ? curve[y] / 2 : 0);
    });
}

void convertCranking(eProjectImporter& importer) {
    importer.copy({"crankingThreshold", "engineStallRevs", "crankingIgnAnlge", "disSparkWhenCrankDelay"});
    importer.addReport("Copy engine start parameters\n");
    importer.warnOf(
        {{"batchInjectors", "In V3, there is no option to batch all injectors during cranking.\n"}});
    // The curves converted this way share one new axis, cltBinsCranking, which is why they ask to
    // keep it.
    const auto overCoolant = [&](const char* label, const char* curve) {
        importer.convertTableWithAxes(
            {label, curve, "cltBins", curve, "cltBinsCranking", 0, /*keepsAxis*/ true});
    };
    // Without a prime pulse the table is zeroed, so that no default of the new project remains in
    // it.
    if (importer.isOn("enablePrimePulse"))
        overCoolant("Prime pulse", "primePulseTable");
    else
        importer.fillTable("primePulseTable", 0);
    overCoolant("Start delay", "engineStartDelay");
    // The new correction counts from 0 instead of 100: 120 becomes 20. The warmup and after-start
    // tables below shift likewise.
    importer.convertTableWithAxes(
        {"Fuel TPS correction", "TPSScaleTbl", "tpsBins", "TPSScaleTbl", "tpsCrankingBins", -100});
    importer.warnOf(
        {{"etcEnable", "Adjust Cranking airflow table, to set throttle opening during cranking.\n"}});
    importer.addWarning(
        "Cranking tables in V3 are based on the VE table instead of injector time (ms). Please refer to "
        "the help documentation and adjust the cranking fuel tables accordingly.\n");
}

} // namespace

void convertEngineStart(eProjectImporter& importer) {
    importer.advanceProgress();
    importer.addSection("Engine start");
    convertCranking(importer);

    for (const auto& [label, map] : {std::pair{"Warmup 1", "warmupTbl"}, {"Warmup 2", "warmupTbl2"}})
        importer.convertTableScaled(
            {label, {map, "cltBins", "mapBinsWarmup"}, {map, "cltBinsWarmup", "mapBinsWarmup"}, -100});
    warnOfLoadAxis(importer, "The warmup tables");

    for (const auto& [label, map] : {std::pair{"ASE table 1", "aseTbl"}, {"ASE table 2", "aseTbl2"}}) {
        importer.convertTableWithAxes({label, map, "cltBins", map, "aseCltBins", -100});
        convertAseDuration(importer, map);
    }
    importer.addWarning("ASE strategy has changed. Check the ASE 1 and ASE 2 tables.\n");

    // Everything after this return belongs to the lock, so a step for all projects has to go above
    // it.
    if (!importer.isOn("afterstartEnableIgnLock")) return;
    importer.addReport("Copy afterstart ignition lock\n");
    importer.copy({"afterstartEnableIgnLock",
                   "afterstartIgnitionLockAngle",
                   {"afterstartIgnitionLockTime", "afterstartIgnitionLockTime", 1.25},
                   "afterstartIgnRestoreRate"});
}
