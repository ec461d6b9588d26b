#pragma once

#include "Simulator/calibration.h"

#include <array>

/// How a throttle is made and wired.
struct ThrottleBuild {
    // Voltages of the position sensor.
    double closed = 0.51;
    double rest = 0.9; ///< where the springs hold it
    double open = 4.5;
    bool motorReversed = false;
};

/// An electronic throttle on the test bench: a motor works against springs that hold the flap a little open.
///
/// The firmware drives it as the client's throttle calibration asks for through the override variables: with
/// a fixed duty, to a target by its position controller, or around a target by the relay test. Without such a
/// request the throttle follows the pedal, and the model only tells its voltages.
class ThrottleModel {
public:
    explicit ThrottleModel(const eMemoryMap& settings, const ThrottleBuild& build = {})
        : m_settings(settings), m_build(build) {}

    void update(double throttlePercent, double seconds);

    bool isOverridden() const { return m_overridden; }
    double percent() const;                ///< as the settings translate the sensor's voltage
    double voltage() const;                ///< of the position sensor
    double duty() const { return m_duty; } ///< of the motor, in percent

    /// The last whole swing of the relay test; zeros outside of it.
    struct Swing {
        double milliseconds = 0;
        double percent = 0; ///< peak to peak
    };
    const Swing& swing() const { return m_relay.last; }

private:
    struct Relay {
        Swing last;
        double milliseconds = 0, lowest = 100, highest = 0; ///< of the swing under way
    };

    double percentAt(double volts) const;
    double springDuty() const;
    double relayDuty(double error);
    double controllerDuty(double error);
    void move(double duty);

    Calibration m_settings;
    ThrottleBuild m_build;
    double m_position = 0; ///< percent of the way from stop to stop
    double m_speed = 0;    ///< percent in a second
    double m_duty = 0;
    std::array<double, 10> m_dutiesOnTheirWay{}; ///< the motor's current follows so many ms late
    Relay m_relay;
    double m_integral = 0;
    bool m_overridden = false;
};
