#pragma once

struct LiveData;

inline constexpr int drivenFrames = 30'000;

/// Loads the live channels of firmware 3.075, and records twenty minutes in the simulated car over and over
/// until the log has so many frames.
void recordDrive(LiveData& live, int frameCount);
