#pragma once

#include "Application/autotune/tuningConditions.h"
#include "Foundation/helpers/hugePages.h"
#include "Foundation/helpers/result.h"

class TableUse;
class eMemoryMap;
struct LiveData;

/// Which frames of a log autotune learns from.
struct AutotuneLimits {
    int minRpm = 500;
    int maxRpm = 15000;
    int minTps = 0; ///< percent
    int maxTps = 100;
    int minMap = 20; ///< kPa
    int maxMap = 400;
    int transientDelayMs = 500; ///< how long the mixture needs to settle; longer at low speed
};

/// A frame in which the engine ran steadily.
struct eAutotuneSample {
    float wantedVe; ///< that would have met the target
    float rpm;
    float load;
    float lambdaTarget;
    float measuredLambda;
};

/// What the VE table's columns stand for.
enum class LoadKind { pressure, throttle };

/// Walks through all stored frames, gives the steady ones in which the ECU ran on the tuned table and with
/// the project's fuel settings, and writes into each frame why it was left out, so that the log graph can
/// show it. Fails when none counts, or when the log lacks one of the channels that this takes.
Result<HugeVector<eAutotuneSample>> collectSamples(LiveData& live, const AutotuneLimits& limits,
                                                   LoadKind load, const TableUse& use,
                                                   const eMemoryMap& project);
