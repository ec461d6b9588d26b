#include "Application/parameters/nitrousFuel.h"

#include "Application/memoryMap/ecuSender.h"
#include "Application/memoryMap/mapImages.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/axisRules.h"
#include "Application/tables/tableSnapshot.h"

#include <cmath>

namespace {

bool isDose(int type) {
    return type >= 2;
}
bool isOverSpeed(int type) {
    return type % 2 == 0;
}

double valueAt(eMemoryMap& map, const char* name, const char* xAxis, double x, double rpm) {
    const eMemoryMapTblEntry* const table = map.getTable(name);
    if (!table) return 0;
    const TableAxes axes{map.getTable(xAxis), map.getTable(table->yBins)};
    return table->fromRaw(static_cast<float>(takeSnapshot(*table, axes).snapshotLookup(x, rpm)));
}

/// In g/min.
double fuelAtFullLoad(eMemoryMap& map, double rpm) {
    constexpr double outsidePressure = 100, fullPedal = 100, airPerLitre = 1.2, airPerFuel = 13;
    double pressure = outsidePressure;
    if (map.getRawValueByName("boostControlType") != 0)
        pressure += valueAt(map, "boostTarget1", "ppsBoostBins", fullPedal, rpm);
    const double ve = map.getRawValueByName("fuelingType") == 0
                          ? valueAt(map, "veTable", "mapBins", pressure, rpm)
                          : valueAt(map, "veTable", "tpsBins", fullPedal, rpm);
    const double litres = map.getVariableValue("engineDisplacement") / 1000 * rpm / 2;
    return litres * ve / 100 * pressure / outsidePressure * airPerLitre / airPerFuel;
}

} // namespace

void convertNitrousFuel(eMemoryMap& map, const MapImages& before, EcuSender& ecu) {
    constexpr struct {
        const char *type, *fuel, *axis;
    } stages[] = {{"nitrousS1Type", "nitrousS1Fuel", "nitrousS1Xaxis"},
                  {"nitrousS2Type", "nitrousS2Fuel", "nitrousS2Xaxis"}};
    for (const auto& [typeName, fuelName, axisName] : stages) {
        const eMemoryMapEntry* const type = map.getVariable(typeName);
        eMemoryMapTblEntry* const fuel = map.getTable(fuelName);
        if (!type || !fuel || !map.getTable(axisName) || ecu.hasSent(*fuel)) continue;
        const int former = type->rawValueIn(before.variables);
        if (isDose(former) == isDose(type->getRawValue())) continue;

        eMemoryMapTblEntry speeds = *map.getTable(axisName);
        speeds.setReadOnlyImage(before.tables);
        const double usualSpeed =
            (map.getVariableValue("nitrousMinRPM") + map.getVariableValue("nitrousMaxRPM")) / 2;
        for (int x = 0; x < fuel->width; ++x) {
            const double rpm = isOverSpeed(former) ? speeds.getRawCell(x, 0) : usualSpeed;
            const double gramsPerPercent = fuelAtFullLoad(map, rpm) / 100;
            if (gramsPerPercent <= 0) continue;
            const double number = fuel->getRawCell(x, 0);
            fuel->setRawCell(x, 0,
                             static_cast<int>(std::lround(isDose(former) ? number / gramsPerPercent
                                                                         : number * gramsPerPercent)));
        }
        ecu.sendTable(*fuel);
    }
}
