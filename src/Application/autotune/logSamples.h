#pragma once

#include "Foundation/helpers/hugePages.h"

#include <optional>

class VeTableUse;
class eFrameStore;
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
    /// Where live frames follow a loaded log: learn from them, and not from the log.
    bool onlyLiveFrames = false;
};

/// Why a frame was left out, as the channel `autoTuneRejectionReason` numbers it.
enum class RejectionReason {
    none,
    speedOrTarget,
    pressure,
    throttle,
    settling, ///< after one of the following, or where frames are missing
    overrun,
    fuelCut,
    sparkCut,
    acceleration,
    sensorNotReady,
    otherTable,        ///< the ECU ran on another VE table
    otherLog,          ///< a loaded log and live frames never count together
    otherFuelSettings, ///< see `FuelScaleWatch`
    addedFuel          ///< see `AddedFuel`
};

/// A frame in which the engine ran steadily.
struct eAutotuneSample {
    float proposedVe; ///< that would have met the target
    float rpm;
    float load;
    float lambdaTarget;
    float measuredLambda;
};

/// What the VE table's columns stand for.
enum class LoadKind { pressure, throttle };

/// Whether live frames stand behind a loaded log. It may be another car's, so autotune takes one or the
/// other.
bool hasTwoLogs(const eFrameStore& frames);

/// Walks through all stored frames, gives the steady ones in which the ECU ran on this VE table, and writes
/// into each frame why it was left out, so that the log graph can show it. Nothing when the firmware lacks
/// one of the channels that this takes.
std::optional<HugeVector<eAutotuneSample>> collectSamples(LiveData& live, const AutotuneLimits& limits,
                                                          LoadKind load, const VeTableUse& use, int veTable);
