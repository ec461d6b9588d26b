#pragma once

#include "Application/dyno/dynoSamples.h"

#include <array>
#include <numbers>
#include <optional>
#include <span>

class eMemoryMap;

/// What the dyno must know about the car.
struct DynoVehicle {
    float mass = 0;        ///< kg
    float frontalArea = 0; ///< m²
    float coefOfDrag = 0;
    float driveTrainEff = 0;   ///< above 0, up to 1
    float speedAt3000 = 0;     ///< km/h at 3000 rpm, in the gear of the run
    bool speedFromRpm = false; ///< else from the sensor
    float rollingResistance = 0.012f;

    static DynoVehicle of(const eMemoryMap& map);
    bool operator==(const DynoVehicle&) const = default;

    /// In m/s.
    float speedAt(float rpm) const { return speedAt3000 * rpm / 10800; }
};

/// Results stand at every 100 rpm from 1000 to 20000.
namespace DynoBins {
constexpr int count = 191;
constexpr int step = 100;

constexpr float centre(int bin) {
    return static_cast<float>(1000 + step * bin);
}
/// The first bin, and the one behind the last, whose centres lie in `low` … `high`.
std::pair<int, int> between(float low, float high);
} // namespace DynoBins

using DynoTorques = std::array<std::optional<float>, DynoBins::count>;

/// In kW.
constexpr float powerAt(double rpm, double torque) {
    return static_cast<float>(torque * rpm * std::numbers::pi / 30000);
}

/// Whether a sample comes after another in time, with at most two frames lost between them.
bool followsClosely(const eDynoSample& before, const eDynoSample& sample);

/// The torque at the crankshaft, from how the car gains speed.
///
/// A straight line through the 0.44 s around each sample gives the acceleration; with the air's and the
/// tyres' resistance that is the force at the wheels. No line reaches across a gap in the log or a gear
/// change. Only moments count in which both car and engine gain speed. A bin takes the median of all times
/// that the engine passed it, and is then averaged with up to two neighbours on either side. Values that no
/// car has give no torques, nor does a run in which the speed sensor only sees the car slow down.
DynoTorques computeDynoCurves(std::span<const eDynoSample> samples, const DynoVehicle& vehicle);

/// Whether the sensor's speed and the engine's drift apart by more than a quarter within one pull: the wheels
/// or the clutch slip, or the sensor is wrong.
bool detectSpeedRpmMismatch(std::span<const eDynoSample> samples);

/// Whether one pull follows another sooner than a car could have slowed down for it.
bool detectGearChange(std::span<const eDynoSample> samples);
