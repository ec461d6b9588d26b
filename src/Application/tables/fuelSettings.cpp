#include "Application/tables/fuelSettings.h"

#include "Application/memoryMap/mapImages.h"
#include "Application/memoryMap/memoryMap.h"

#include <algorithm>

bool hasPresentFuelSettings(const MapImages& state, const eMemoryMap& map) {
    constexpr const char* variables[] = {"engineDisplacement",   "numCylinders",           "injectorsSize",
                                         "fuelRailBasepressure", "fuelRailType",           "secInjType",
                                         "secInjInjectorsSize",  "secInjNumInjectors",     "wboFuelType",
                                         "flexFuelSensorSource", "flexFuelDefaultContent", "fuelingType"};
    constexpr const char* tables[] = {"injOpeningTimeTbl", "injShortPulseCorr", "fprDeltaCorrection",
                                      "stagedInjectorsCal", "flexFuelCorrection"};
    const auto isOther = [&](const char* name) {
        const eMemoryMapTblEntry* table = map.getTable(name);
        return table && state.differsIn(*table);
    };
    return std::ranges::none_of(variables, [&](const char* name) { return state.differsIn(map, name); }) &&
           std::ranges::none_of(tables, isOther);
}
