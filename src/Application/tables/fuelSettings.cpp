/*
 * Condenses the settings that scale the fuel into a row of 16-bit numbers, by which two states of
 * an ECU can be compared. Factors in force are sampled at a fixed set of operating points, and
 * their logarithms are added up, weighted with the factor's power. Settings without such a
 * proportion go into a checksum that is added to all the numbers. Definitions come from the map
 * but values from two images, so an earlier state takes the same path as the open one.
 */
#include "Application/tables/fuelSettings.h"

#include "Application/memoryMap/mapImages.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/tableSnapshot.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int moments = std::tuple_size_v<decltype(FuelScale::numbers)>;
struct Factor;

/// An ECU's values in any image of its memory. What its firmware lacks reads 0.
struct Settings {
    // Serves for the definitions alone; numbers are read from the two images, which have to match
    // its layout.
    const eMemoryMap& map;
    std::span<const std::uint8_t> variables;
    std::span<const std::uint8_t> tables;

    int code(const char* name) const {
        const eMemoryMapEntry* variable = map.getVariable(name);
        return variable ? variable->rawValueIn(variables) : 0;
    }
    bool isOn(const char* name) const { return code(name) != 0; }

    // Gives zeros without a table. A curve's single row gets its breakpoint 0 that way.
    std::vector<double> cellsOf(const eMemoryMapTblEntry* table, int count) const {
        std::vector<double> cells(count);
        for (int i = 0; table && i < count; ++i)
            cells[i] = table->fromRaw(float(table->rawValueIn(tables, i)));
        return cells;
    }
    std::array<double, moments> valuesOf(const Factor& factor) const;
};

using Condition = bool (*)(const Settings&);
constexpr Condition always = [](const Settings&) { return true; };
constexpr Condition isStaged = [](const Settings& ecu) { return ecu.isOn("secInjType"); };
constexpr Condition hasController = [](const Settings& ecu) { return ecu.code("oxygenSensorType") == 3; };
constexpr Condition knowsEthanol = [](const Settings& ecu) { return ecu.isOn("flexFuelSensorSource"); };
constexpr Condition blendsTables = [](const Settings& ecu) {
    return knowsEthanol(ecu) && ecu.isOn("flexFuelBlendTables");
};
constexpr Condition switchesTables = [](const Settings& ecu) { return ecu.isOn("tablesSwitchInput"); };
constexpr Condition correctsBaro = [](const Settings& ecu) { return ecu.isOn("enableBaro"); };
constexpr Condition hasBaroSensor = [](const Settings& ecu) {
    return correctsBaro(ecu) && ecu.code("baroOption") == 2;
};
constexpr Condition usesPressure = [](const Settings& ecu) {
    const int alphaN = ecu.code("fuelingType");
    return alphaN != 1 && alphaN != 3;
};
constexpr Condition hasOwnMapSensor = [](const Settings& ecu) {
    return usesPressure(ecu) && ecu.isOn("useBuiltInMap");
};
constexpr Condition hasOtherMapSensor = [](const Settings& ecu) {
    return usesPressure(ecu) && !ecu.isOn("useBuiltInMap");
};

struct Range {
    double first = 0;
    double last = 0;
};

/// A variable or a table that scales the fuel.
struct Factor {
    const char* name;
    double power;       ///< −1: twice as much of it halves the fuel
    // With power 1, a cell of 20 with 100 besides counts as 120, so going from 0 to 20 adds ln 1.2
    // = 0.182 to the logarithm.
    double besides = 0; ///< what it adds to: only the sum counts in proportion
    Condition acts = always;
    Range x{}; ///< where a warm engine looks the table up
    Range y{};
};
// The last two have to stay at the end, as the older scale cuts them off by position.
constexpr Factor factors[] = {
    {"engineDisplacement", 1},
    {"numCylinders", -1},
    {"injectorsSize", -1},
    {"fuelRailBasepressure", -0.5},
    {"wboFuelType", -1},
    {"injOpeningTimeTbl", 1, 1, always, {11, 15}, {250, 400}},
    {"injShortPulseCorr", 1, 2, always, {0.5, 3}},
    {"secInjInjectorsSize", -0.5, 0, isStaged},
    {"secInjNumInjectors", -0.5, 0, isStaged},
    {"stagedInjectorsCal", 1, 1, isStaged, {11, 15}},
    {"iatTbl", -1, 273, always, {1, 4}},
    {"chargeTempTbl", -1, 500, always, {20, 250}, {0, 100}},
    {"builtInMAPOffset", 1, 80, hasOwnMapSensor},
    {"mapSensorCal", 1, 0, hasOtherMapSensor, {1, 4.5}},
    {"baroCorrection", 1, 100, correctsBaro, {70, 105}},
    {"baroSensorCal", 1, 0, hasBaroSensor, {2, 4.5}},
    {"flexFuelCorrection", 1, 100, knowsEthanol, {0, 100}},
    {"flexFuelDefaultContent", 1, 200, knowsEthanol},
    {"flexFuelBlend", 1, 100, blendsTables, {0, 100}},
    {"wboAFRAt0V", 1, 0, hasController},
    {"wboAFRAt5V", 1, 0, hasController},
    {"fuelIATCorr", 1, 100, always, {-10, 60}},
    {"warmupTbl", 1, 100, always, {80, 110}, {20, 250}},
};
/// Without the last two.
constexpr std::span olderFactors = std::span(factors).first(std::size(factors) - 2);

// A variable gives the same value at each moment, a table one for each point looked up. A name
// that the firmware lacks leaves zeros, which add the same constant to all states of that
// firmware.
std::array<double, moments> Settings::valuesOf(const Factor& factor) const {
    std::array<double, moments> values{};
    const eMemoryMapTblEntry* const table = map.getTable(ifDefined(factor.name));
    const eMemoryMapEntry* const variable = table ? nullptr : map.getVariable(factor.name);
    if (variable) values.fill(variable->fromRaw(float(variable->rawValueIn(variables))));
    if (!table) return values;
    // Breakpoints come from the image as well, so that an earlier state is looked up over its own
    // axes.
    eTableSnapshot surface(cellsOf(map.getTable(table->xBins), table->width),
                           cellsOf(table->height > 1 ? map.getTable(table->yBins) : nullptr, table->height));
    surface.cells = cellsOf(table, table->cellCount());
    for (int i = 0; i < moments; ++i) {
        // Both lie between 0 and 1, but 7 · i mod moments jumps about, which spreads the points
        // over the surface instead of its diagonal. With 16 moments, i = 3 would lie 3/15 along
        // and, as 21 % 16 = 5, 5/15 across. No position repeats unless moments is a multiple of 7.
        const double along = i / (moments - 1.0), across = 7 * i % moments / (moments - 1.0);
        values[i] = surface.snapshotLookup(std::lerp(factor.x.first, factor.x.last, along),
                                           std::lerp(factor.y.first, factor.y.last, across));
    }
    return values;
}

/// Settings of which any other value may give any other fuel.
constexpr struct {
    const char* name;
    Condition acts = always;
} choices[] = {
    {"fuelingType"},
    {"fuelRailType"},
    {"oxygenSensorType"},
    {"iatPullup"},
    {"secInjType"},
    {"useBuiltInMap", usesPressure},
    {"mapAnalogIn", hasOtherMapSensor},
    {"enableBaro"},
    {"baroOption", correctsBaro},
    {"flexFuelSensorSource"},
    {"flexFuelBlendTables", knowsEthanol},
    {"tablesSwitchVE", switchesTables},
};

/// Spread over all 16 bits, so that no choice looks like a small difference.
std::uint16_t sumOfChoices(const Settings& ecu) {
    constexpr unsigned spread = 40503; // 2¹⁶ divided by the golden ratio
    unsigned sum = 0;
    // Multiplying after each addition makes the position count: a last code raised by 1 shifts the
    // sum by 40503, the one before it by 40503² mod 2¹⁶ = 61393. A choice that is not in force
    // counts as 0 but keeps its place. Reordering the list changes the sums, and scales in
    // existing logs no longer match.
    for (const auto& [name, acts] : choices)
        sum = (sum + (acts(ecu) ? ecu.code(name) : 0)) * spread;
    return static_cast<std::uint16_t>(sum);
}

FuelScale scaleBy(std::span<const Factor> present, const Settings& ecu) {
    std::array<double, moments> fuel{}; // logarithms
    for (const Factor& factor : present) {
        if (!factor.acts(ecu)) continue;
        const std::array<double, moments> values = ecu.valuesOf(factor);
        // The floor of 0.01 keeps the logarithm finite for zero and negative sums. Twice the
        // injector size adds −1 · ln 2 = −0.693 at each moment.
        for (int i = 0; i < moments; ++i)
            fuel[i] += factor.power * std::log(std::max(factor.besides + values[i], 0.01));
    }
    FuelScale scale;
    // Thousandths of the logarithm, wrapped to 16 bits: −693 becomes 64843 before the checksum is
    // added. Differences between two scales survive the wrapping.
    std::ranges::transform(fuel, scale.numbers.begin(), [sum = sumOfChoices(ecu)](double logarithm) {
        return static_cast<std::uint16_t>(std::lround(1000 * logarithm) + sum);
    });
    return scale;
}

} // namespace

FuelScale fuelScaleOf(const eMemoryMap& map, std::span<const std::uint8_t> variables,
                      std::span<const std::uint8_t> tables) {
    return scaleBy(factors, {map, variables, tables});
}

FuelScale fuelScaleOf(const eMemoryMap& map) {
    return fuelScaleOf(map, map.variablesImage, map.tablesImage);
}

FuelScale olderFuelScaleOf(const eMemoryMap& map) {
    return scaleBy(olderFactors, {map, map.variablesImage, map.tablesImage});
}

bool hasPresentFuelSettings(const MapImages& state, const eMemoryMap& map) {
    return fuelScaleOf(map, state.variables, state.tables).isLike(fuelScaleOf(map));
}
