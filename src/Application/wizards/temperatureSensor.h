#pragma once

#include "Application/wizards/calibrationManager.h"
#include "Application/wizards/thermistorTable.h"

inline constexpr SensorTableChoice temperatureTables[] = {
    {"AC evap temp cal.", "acEvapCal"},        {"Cylinder head temp. cal.", "cylinderHeadTempCal"},
    {"Engine oil temp. cal.", "oilTempCal"},   {"Fuel temp cal.", "fuelTemperatureCal"},
    {"Custom temp. cal #1", "customTemp1Cal"}, {"Custom temp. cal #2", "customTemp2Cal"},
    {"Custom temp. cal #3", "customTemp3Cal"}, {"Custom temp. cal #4", "customTemp4Cal"},
};

/// What the temperature wizard asks for: a thermistor, how it is wired, and where it goes.
///
/// The ECU remembers it in ten bytes:
///
///     preset | three temperatures (°C, signed) | three resistances (in 2 ohms, 2 each)
///
/// A sensor of the list needs no points, and those that are taken from a table can be too hot for a byte.
/// Then all temperatures are 0, and the first resistance is the pull-up, in ohms.
struct TemperatureSensor {
    static constexpr int userDefined = noEntry;
    static constexpr int lowestPullUp = 100, usualPullUp = 2200, highestPullUp = 20000;

    int preset = userDefined;
    int table = 0; ///< among `temperatureTables`
    ThermistorPoints points{{{-40, 45000}, {0, 5000}, {100, 200}}};
    int pullUpOhms = usualPullUp;
    int estimatedPullUp = 0; ///< of the points that were entered last: nothing else tells it

    /// The entry that the table reads. For any other calibration no entry, with the points that were entered
    /// last if they make the table. Since several tables share them, it otherwise tells three points itself,
    /// unless it is no thermistor's.
    static TemperatureSensor inUse(eMemoryMap& map, const eParamBlock& node,
                                   std::span<const eTemperatureCal> list, int table = 0);

    /// The table reads this sensor, up to the heat that the wizard proposes.
    bool isIn(const SensorTable& table) const;

    /// Another pull-up than was assumed: points that are the table's change with it, and the table stays.
    void takePullUp(int ohms, const SensorTable& table);

    /// Takes the points of the list's entry. An estimated pull-up does not hold for it.
    void choose(int entry, std::span<const eTemperatureCal> list);
};

/// The ranges that the wizard proposes: oil and cylinder heads become hotter than the rest.
ThermistorRanges usualRanges(const SensorTable& table);

/// Writes what `buildTemperatureTable` has worked out for the sensor.
Result<void> applyTemperatureSensor(eMemoryMap& map, const eParamBlock& node, const SensorTable& table,
                                    const TemperatureSensor& sensor, const TemperatureColumns& columns);
