#pragma once

#include "Simulator/calibration.h"

/// An electronic throttle on the test bench: a motor works against springs that hold the flap a little open.
///
/// The firmware drives it as the client's throttle calibration asks for through the override variables.
/// Without such a request the throttle follows the pedal, and the model only tells its voltages.
class ThrottleModel {
public:
    explicit ThrottleModel(const eMemoryMap& settings) : m_settings(settings) {}

    void update(double throttlePercent, double seconds);

    bool isOverridden() const { return m_overridden; }
    double percent() const;                    ///< as the settings translate the sensor's voltage
    double voltage() const;                    ///< of the position sensor
    double duty() const { return m_duty; }     ///< of the motor, in percent
    bool isTuning() const { return m_tuning; } ///< the relay test runs

    static constexpr double testPeriod = 118;   ///< ms of one swing in the relay test
    static constexpr double testAmplitude = 13; ///< percent, peak to peak

private:
    Calibration m_settings;
    double m_position = 0; ///< -1 closed, 0 held by the springs, 1 open
    double m_duty = 0;
    double m_time = 0;
    bool m_overridden = false;
    bool m_tuning = false;
};
