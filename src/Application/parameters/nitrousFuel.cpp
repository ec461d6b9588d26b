/*
 * Rewrites the fuel and retard tables of a nitrous stage after its type has changed. The type
 * tells two things, the unit of the fuel and whether the axis is engine speed, and each of them is
 * handled on its own. Converting needs the engine's fuel at full load, which is estimated from
 * displacement, `veTable` and boost target.
 */
#include "Application/parameters/nitrousFuel.h"

#include "Application/memoryMap/ecuSender.h"
#include "Application/memoryMap/mapImages.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/axisRules.h"
#include "Application/tables/tableSnapshot.h"

#include <algorithm>
#include <cmath>

namespace {

bool isDose(int type) {
    return type >= 2;
}
// Together with `isDose`: 0 is a share over speed, 1 a share over another axis, 2 a dose over
// speed, 3 a dose over another axis.
bool isOverSpeed(int type) {
    return type % 2 == 0;
}

double valueAt(eMemoryMap& map, const char* name, const char* xAxis, double x, double rpm) {
    const eMemoryMapTblEntry* const table = map.getTable(name);
    if (!table) return 0;
    const TableAxes axes{map.getTable(xAxis), map.getTable(table->yBins)};
    // The lookup works on raw cells, so its result still has to be converted.
    return table->fromRaw(static_cast<float>(takeSnapshot(*table, axes).snapshotLookup(x, rpm)));
}

/// In g/min.
double fuelAtFullLoad(eMemoryMap& map, double rpm) {
    constexpr double outsidePressure = 100, fullPedal = 100, airPerLitre = 1.2, airPerFuel = 13;
    double pressure = outsidePressure;
    // The target is added to the outside pressure, and the sum also serves as the position on
    // `mapBins`.
    if (map.getRawValueByName("boostControlType") != 0)
        pressure += valueAt(map, "boostTarget1", "ppsBoostBins", fullPedal, rpm);
    const double ve = map.getRawValueByName("fuelingType") == 0
                          ? valueAt(map, "veTable", "mapBins", pressure, rpm)
                          : valueAt(map, "veTable", "tpsBins", fullPedal, rpm);
    // A four-stroke engine fills once in two turns: 2000 at 6000 rpm gives 2 * 3000 = 6000 litres
    // a minute. At a `ve` of 100 without boost that is 6000 * 1.2 / 13, about 554 g/min.
    const double litres = map.getVariableValue("engineDisplacement") / 1000 * rpm / 2;
    return litres * ve / 100 * pressure / outsidePressure * airPerLitre / airPerFuel;
}

/// What the cells of a fuel table are in the other unit.
std::vector<int> converted(eMemoryMap& map, const eMemoryMapTblEntry& fuel, const eMemoryMapTblEntry& speeds,
                           int formerType) {
    // Over another axis no cell has a speed, so the middle of the range in which nitrous works
    // stands for all.
    const double usualSpeed =
        (map.getVariableValue("nitrousMinRPM") + map.getVariableValue("nitrousMaxRPM")) / 2;
    std::vector<int> cells = fuel.firstRow();
    for (int x = 0; x < fuel.width; ++x) {
        const double rpm = isOverSpeed(formerType) ? speeds.getRawCell(x, 0) : usualSpeed;
        const double gramsPerPercent = fuelAtFullLoad(map, rpm) / 100;
        // At 554 g/min one percent is 5.54 g/min, so 20 % becomes 111 and 111 becomes 20 again.
        // Where the estimate is 0 the cell keeps its number, which also avoids dividing by 0.
        if (gramsPerPercent > 0)
            cells[x] = static_cast<int>(
                std::lround(isDose(formerType) ? cells[x] / gramsPerPercent : cells[x] * gramsPerPercent));
    }
    return cells;
}

} // namespace

void followNitrousType(eMemoryMap& map, const MapImages& before, EcuSender& ecu) {
    constexpr struct {
        const char *type, *fuel, *retard, *axis;
    } stages[] = {{"nitrousS1Type", "nitrousS1Fuel", "nitrousS1IgnRetard", "nitrousS1Xaxis"},
                  {"nitrousS2Type", "nitrousS2Fuel", "nitrousS2IgnRetard", "nitrousS2Xaxis"}};
    for (const auto& [typeName, fuelName, retardName, axisName] : stages) {
        if (!before.differsIn(map, typeName)) continue;
        const int present = map.getRawValueByName(typeName),
                  former = map.getVariable(typeName)->rawValueIn(before.variables);
        // A copy that reads the tables from before the edit, because the old cells belong to the
        // old speeds. The map's own entry is left alone.
        eMemoryMapTblEntry speeds = *map.getTable(axisName);
        speeds.setReadOnlyImage(before.tables);
        for (const char* name : {fuelName, retardName}) {
            eMemoryMapTblEntry& table = *map.getTable(name);
            if (ecu.hasSent(table)) continue;
            std::vector<int> cells = table.firstRow();
            if (name == fuelName && isDose(former) != isDose(present))
                cells = converted(map, table, speeds, former);
            // Has to follow the conversion, which still needs each cell at its former speed, and
            // after which another cell may be the largest.
            if (isOverSpeed(former) != isOverSpeed(present))
                std::ranges::fill(cells, std::ranges::max(cells));
            if (table.setFirstRow(cells)) ecu.sendTable(table);
        }
    }
}
