#pragma once

#include "Simulator/carState.h"

/// Drives the simulated car: the same minute again and again, through all gears, with full throttle,
/// cruising, overrun and standing at idle.
class Driver {
public:
    struct Controls {
        double pedal = 0;  ///< percent
        double brake = 0;  ///< 0 … 1
        double clutch = 0; ///< 0 pressed … 1 released
        int gear = 0;
    };

    /// What the driver does in the next `seconds`. `rpmLimit` is where the engine stops pulling.
    const Controls& drive(const CarState& car, double rpmLimit, double seconds);

private:
    void chooseGear(const CarState& car, double rpmLimit, double seconds);

    Controls m_controls;
    double m_time = 0;
    double m_steady = 0;     ///< pedal that holds the speed
    double m_urge = 0;       ///< the pedal of the last moments: whoever is in a hurry shifts later
    double m_sinceShift = 1; ///< seconds
};
