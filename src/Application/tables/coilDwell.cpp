/*
 * Works out from the ECU's settings how long a coil charges and how much time it has from spark to
 * spark.
 */
#include "Application/tables/coilDwell.h"

#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/tableSnapshot.h"

double dwellOfRunningEngine(const eMemoryMap& map) {
    constexpr double volts = 14;
    const eMemoryMapTblEntry* const dwell = map.getTable(ifDefined("dwellTime"));
    if (!dwell) return 0;
    eTableSnapshot curve(breakpointsOf(map.getTable(dwell->xBins), dwell->width), {0});
    for (int x = 0; x < dwell->width; ++x)
        curve.cell(x, 0) = dwell->getCellValue(x, 0);
    return curve.snapshotLookup(volts, 0);
}

double timeBetweenSparks(const eMemoryMap& map, double rpm) {
    const int distributors = map.getRawValueByName("sparkDistribution");
    // Four cylinders on one distributor make 4 / 2 / 1 = 2 sparks a turn, so 3000 rpm leaves 60000
    // / 6000 = 10 ms.
    const double sparksPerTurn =
        distributors ? map.getRawValueByName("numCylinders") / 2.0 / distributors : 1;
    return 60000 / (rpm * sparksPerTurn);
}
