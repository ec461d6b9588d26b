#pragma once

#include "Application/dyno/dynoCurves.h"

/// A tonne without drag or losses, which goes 1 m/s for every 100 rpm.
constexpr DynoVehicle plainCar{.mass = 1000, .driveTrainEff = 1, .speedAt3000 = 108, .speedFromRpm = true};

/// Twenty seconds in which that car's engine gains `rise` rpm a second, from 1990 rpm.
inline std::vector<eDynoSample> steadyPull(float rise = 200, float startTime = 0) {
    std::vector<eDynoSample> samples;
    for (int frame = 0; frame < 500; ++frame) {
        const float time = static_cast<float>(frame) / 25, rpm = 1990 + rise * time;
        samples.push_back({.time = startTime + time, .rpm = rpm, .lambda = 0.85f, .vssSpeed = rpm / 100});
    }
    return samples;
}
