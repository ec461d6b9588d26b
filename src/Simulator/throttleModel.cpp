#include "Simulator/throttleModel.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

// Sensor voltages of the flap.
constexpr double closedVoltage = 0.51;
constexpr double restVoltage = 0.9;
constexpr double openVoltage = 4.5;

// Motor duty in percent: what the springs ask for at rest and per way, and what friction takes.
constexpr double springAtRest = 12;
constexpr double springPerWay = 34;
constexpr double friction = 3;

/// Where the flap comes to rest under this duty, coming from `position`.
double restingPlace(double duty, double position) {
    const double held = position == 0 ? 0 : std::copysign(springAtRest, position) + springPerWay * position;
    if (std::abs(duty - held) <= friction) return position;
    const double force = duty - std::copysign(friction, duty - held);
    if (std::abs(force) <= springAtRest) return 0;
    return std::clamp((force - std::copysign(springAtRest, force)) / springPerWay, -1.0, 1.0);
}

} // namespace

void ThrottleModel::update(double throttlePercent, double seconds) {
    m_time += seconds;
    const bool driven = m_settings.isOn("dbwOverrideDC");
    m_tuning = m_settings.isOn("dbwPIDTuning") && m_settings.isOn("dbwOverrideTarget");
    m_overridden = driven || m_tuning;
    if (driven) {
        m_duty = m_settings.value("dbwOverridedDC") * (m_settings.isOn("dbwInvertMotor") ? -1 : 1);
        m_position += (restingPlace(m_duty, m_position) - m_position) * std::min(1.0, seconds / 0.04);
        return;
    }
    double wanted = throttlePercent;
    if (m_tuning)
        wanted = m_settings.value("dbwOverridedTarget") +
                 testAmplitude / 2 * std::sin(2 * std::numbers::pi * m_time / (testPeriod / 1000));
    const double wantedVoltage = std::lerp(closedVoltage, openVoltage, wanted / 100);
    m_position = wantedVoltage < restVoltage ? (wantedVoltage - restVoltage) / (restVoltage - closedVoltage)
                                             : (wantedVoltage - restVoltage) / (openVoltage - restVoltage);
    m_duty = m_position == 0 ? 0 : std::copysign(springAtRest, m_position) + springPerWay * m_position;
}

double ThrottleModel::voltage() const {
    return m_position < 0 ? std::lerp(restVoltage, closedVoltage, -m_position)
                          : std::lerp(restVoltage, openVoltage, m_position);
}

double ThrottleModel::percent() const {
    const double lowest = m_settings.value("tpsMin");
    const double range = m_settings.value("tpsMax") - lowest;
    return range == 0 ? 0 : std::clamp(100 * (voltage() - lowest) / range, 0.0, 100.0);
}
