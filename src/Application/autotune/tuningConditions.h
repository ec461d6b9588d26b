#pragma once

#include "Application/liveData/sampleDecoder.h"

#include <array>
#include <vector>

class eLogMap;

/// Why autotune learns nothing from a frame, as the channel `autoTuneRejectionReason` numbers it.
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
    fullInjectors,     ///< they cannot give more
    otherFuelSettings, ///< see `FuelScale`
    addedFuel,         ///< that strategies give for a while: it is no fault of the VE table
    coldEngine,
    failSafe ///< the ECU replaces a sensor that the fuel depends on
};

/// Tells when the mixture says nothing about the VE table: one list for autotune from a log and for the live
/// one.
class TuningConditions {
public:
    static constexpr float leastTemperature = 70; ///< of the coolant
    static constexpr int sensorFrames = 15; ///< that the exhaust gas needs at most to show in the sensor

    explicit TuningConditions(const eLogMap& channels);

    /// The firmware has all channels that this takes. Where one is missing no frame counts.
    bool canTell() const { return m_canTell; }
    RejectionReason reasonIn(const eLogFrame& frame) const;

private:
    struct Condition {
        SampleDecoder channel;
        int lowest; ///< raw
        int highest;
        int bits;
        RejectionReason reason;
    };
    std::vector<Condition> m_conditions;   ///< the first that is not met names the reason
    std::array<SampleDecoder, 3> m_sensor; ///< status, voltage and resistance
    bool m_canTell = true;
};
