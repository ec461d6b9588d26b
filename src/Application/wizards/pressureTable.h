#pragma once

#include "Application/wizards/calibrationManager.h"
#include "Application/wizards/wizardTarget.h"

#include <optional>

inline constexpr SensorTableChoice pressureTables[] = {
    {"AC pressure cal.", "acPressureCal"},
    {"Back pressure cal.", "backPressureCal", true},
    {"Coolant pressure cal.", "coolantPressureCal"},
    {"Crankcase pressure cal.", "crankCasePressureCal", true},
    {"Diff. pressure cal.", "diffPressureCal"},
    {"Fuel pressure cal.", "fuelPressureCal"},
    {"Oil pressure cal.", "oilPressureCal"},
    {"Pre throttle boost pressure cal.", "preThrottleBoostCal", true},
};

/// A sensor that is absolute by its name is for the tables that take one.
bool mayMeasure(const ePressureCal& sensor, const SensorTableChoice& table);

/// What the pressure wizard asks for: a straight line through two points, and where it goes.
///
/// The ECU remembers it in ten bytes, the points only for a sensor that is not from the list:
///
///     preset | table | voltage 0, voltage 1 (1/256 V, 2 each) | pressure 0, pressure 1 (1/256 bar, 2 each)
struct PressureSensor {
    static constexpr int userDefined = 255;

    int preset = 0;
    int table = 0; ///< among `pressureTables`
    std::array<float, 2> volts{0.5F, 4.5F};
    std::array<float, 2> bar{0, 7};

    /// What a table holds, without one that of the last choice: the sensor that was chosen last if it is that
    /// one, another one of the list, or the line through the table's ends.
    static PressureSensor inUse(eMemoryMap& map, const eParamBlock& node, std::span<const ePressureCal> list,
                                std::optional<int> table = std::nullopt);

    /// Takes the points of the list's entry; `userDefined` keeps the present ones.
    void choose(int entry, std::span<const ePressureCal> list);

    /// The voltage rises, and the pressures differ, also as the ECU remembers them.
    bool isLine() const;
};

/// Lays the table's axis over the sensor's voltages, and gives each of them its pressure on the line. Where
/// the line leaves the table's range, the axis ends: a cell that is held at a limit would tilt the line
/// beside it. Points of the user's own may lie anywhere on his sensor's line, so they only widen the axis of
/// the definition. The table is made of them as the ECU remembers them: the wizard then knows it again, and a
/// mistyped one can be put right.
Result<void> applyPressureSensor(eMemoryMap& map, const eParamBlock& node, const SensorTable& table,
                                 const PressureSensor& sensor);
