#pragma once

#include "Application/dyno/dynoCurves.h"

struct DynoPeak {
    float value = 0;
    float rpm = 0;
};

/// The result of a run: torque and power over the engine speed, each with what the engine's sensors showed
/// when it first passed there.
struct DynoRows {
    static DynoRows of(std::span<const eDynoSample> samples, const DynoVehicle& vehicle);

    wxString log;                  ///< by which the chart names the run
    std::vector<eDynoSample> rows; ///< one for each bin with a torque, rising
    bool speedRpmMismatch = false; ///< the result cannot be trusted
    /// The speed is taken from the engine's, as if all was driven in one known gear. But the run holds a gear
    /// change, or the sensor, which may be wrong itself, tells of another gear.
    bool isGearDoubtful = false;

    /// Between two neighbouring bins it is interpolated; a bin without a result is never bridged.
    std::optional<eDynoSample> rowAtRpm(int rpm) const;

    /// The curves within these engine speeds: each stretch of two rows or more without a missing bin.
    std::vector<std::vector<eDynoSample>> stretches(int minRpm, int maxRpm) const;

    /// The highest `power` or `torque` within these engine speeds; zeros when there is none. The first and
    /// the last row never are it: they are not smoothed, and depend on where the selection ends.
    DynoPeak findPeak(float eDynoSample::*field, int minRpm, int maxRpm) const;
};
