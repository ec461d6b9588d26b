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

    /// What the table of the last choice holds: the sensor that was chosen then if it is that one, another
    /// one of the list, or the line through the table's ends.
    static PressureSensor inUse(eMemoryMap& map, const eParamBlock& node, std::span<const ePressureCal> list);

    /// Takes the points of the list's entry; `userDefined` keeps the present ones.
    void choose(int entry, std::span<const ePressureCal> list);

    /// The voltage rises, and the pressures differ.
    bool isLine() const { return volts[0] < volts[1] && bar[0] != bar[1]; }
};

/// A breakpoint at which the sensor's line has left the table's range. Its cell is held at the limit, which
/// tilts the line between it and its neighbour.
struct TiltingBreakpoint {
    double volts;
    double voltsAtLimit; ///< moved here, it would lie on the line
};

/// The first one whose cell misses the line by more than a hundredth of the sensor's span.
std::optional<TiltingBreakpoint> findTiltingBreakpoint(const SensorTable& table,
                                                       const PressureSensor& sensor);

/// Gives each voltage of the table's axis its pressure on the line, as far as the table's range goes.
Result<void> applyPressureSensor(eMemoryMap& map, const eParamBlock& node, const SensorTable& table,
                                 const PressureSensor& sensor);
