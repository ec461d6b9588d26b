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
/// The ECU remembers it in ten bytes, of which the wizard reads the first only:
///
///     preset | three temperatures (°C, signed) | three resistances (in 2 ohms, 2 each)
struct TemperatureSensor {
    int preset = noEntry;
    int table = 0; ///< among `temperatureTables`
    ThermistorPoints points{{{-40, 45000}, {0, 5000}, {100, 200}}};
    int pullUpOhms = 2200;

    /// The entry that a table holds, as the wizard writes it when nothing else is asked for. For any other
    /// calibration no entry, with the points of the one that was chosen last.
    static TemperatureSensor inUse(eMemoryMap& map, const eParamBlock& node,
                                   std::span<const eTemperatureCal> list, int table = 0);

    /// Takes the points of the list's entry.
    void choose(int entry, std::span<const eTemperatureCal> list);
};

/// Writes what `buildTemperatureTable` has worked out for the sensor.
Result<void> applyTemperatureSensor(eMemoryMap& map, const eParamBlock& node, const SensorTable& table,
                                    const TemperatureSensor& sensor, const TemperatureColumns& columns);
