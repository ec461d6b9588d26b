/*
 * Moves a simulated flap in steps of one millisecond. Each step takes a motor duty from a fixed
 * setting, the relay test or the controller, queues it behind those still on their way, and lets
 * the oldest one act against springs and friction. Without an override the flap takes the given
 * position at once. Motion is reckoned in percent of the mechanical way, but errors in percent as
 * the settings translate the voltage, so a wrong calibration shows up in the control.
 */
#include "Simulator/throttleModel.h"

#include <algorithm>
#include <cmath>

namespace {

// Motor duty in percent: what the springs ask for at rest and per way to a stop, and what friction takes.
constexpr double springAtRest = 12;
constexpr double springPerWay = 34;
constexpr double friction = 3;

constexpr double speedPerDuty = 8; ///< percent of the way in a second, for each percent of duty to spare
constexpr double runUpTime = 0.02; ///< seconds
constexpr double timeStep = 0.001; ///< seconds

/// The controller's gains are in 0.5 % of duty for 0.1 % of error.
constexpr double dutyPerGain = 5;

} // namespace

void ThrottleModel::update(double throttlePercent, double seconds) {
    // A fixed duty wins over a target, and the relay test counts only together with a target.
    const bool driven = m_settings.isOn("dbwOverrideDC");
    const bool aimed = !driven && m_settings.isOn("dbwOverrideTarget");
    const bool tuning = aimed && m_settings.isOn("dbwPIDTuning");
    m_overridden = driven || aimed;
    // Leaving a mode clears its memory, so the next test or control starts afresh.
    if (!tuning) m_relay = {};
    if (!aimed) m_integral = 0;
    if (!m_overridden) {
        m_position = throttlePercent;
        m_speed = 0;
        m_duty = springDuty();
        return;
    }
    // Two reversals cancel each other. The sign is turned only in the queue; m_duty stays as
    // commanded, which the relay test relies on.
    const bool reversed = m_settings.isOn("dbwInvertMotor") != m_build.motorReversed;
    // 0.05 s make 50 steps; a call of less than half a millisecond makes none.
    for (long step = std::lround(seconds / timeStep); step > 0; --step) {
        const double error = m_settings.value("dbwOverridedTarget") - percent();
        m_duty = driven   ? m_settings.value("dbwOverridedDC")
                 : tuning ? relayDuty(error)
                          : controllerDuty(error);
        // A duty put in at the back reaches the front nine shifts later.
        std::shift_left(m_dutiesOnTheirWay.begin(), m_dutiesOnTheirWay.end(), 1);
        m_dutiesOnTheirWay.back() = reversed ? -m_duty : m_duty;
        move(m_dutiesOnTheirWay.front());
    }
}

// With the default build the rest lies at 100 * 0.39 / 3.99, about 9.8 %. The fully open flap asks
// for 12 + 34 = 46 %, the closed one for -46 %.
double ThrottleModel::springDuty() const {
    const double rest = 100 * (m_build.rest - m_build.closed) / (m_build.open - m_build.closed);
    const double way = (m_position - rest) / (m_position < rest ? rest : 100 - rest);
    return std::copysign(springAtRest, way) + springPerWay * way;
}

void ThrottleModel::move(double duty) {
    const double force = duty - springDuty();
    // Friction swallows up to 3 % either way: a force of 2 leaves nothing, a force of 10 leaves 7,
    // which leads to a speed of 56 % in a second. Each step closes a twentieth of the gap to that
    // speed.
    const double spare = force - std::clamp(force, -friction, friction);
    m_speed += (speedPerDuty * spare - m_speed) * timeStep / runUpTime;
    const double reached = m_position + m_speed * timeStep;
    m_position = std::clamp(reached, 0.0, 100.0);
    // A flap at its stop must not keep the speed it would have had.
    if (m_position != reached) m_speed = 0;
}

double ThrottleModel::relayDuty(double error) {
    const double duty = error > 0 ? 100 : -100;
    // m_duty still holds the duty of the step before. A change from plus to minus ends a swing:
    // its time and height go to last, and the other fields return to their starting values.
    if (duty < 0 && m_duty > 0) m_relay = {.last = {m_relay.milliseconds, m_relay.highest - m_relay.lowest}};
    m_relay.milliseconds += 1000 * timeStep;
    m_relay.lowest = std::min(m_relay.lowest, percent());
    m_relay.highest = std::max(m_relay.highest, percent());
    return duty;
}

/// Gains and spring duties are those for the side of the limp position on which the target lies.
double ThrottleModel::controllerDuty(double error) {
    const double limp = percentAt(m_settings.value("dbwLimpPosVoltage"));
    const double target = m_settings.value("dbwOverridedTarget");
    const bool over = target >= limp;
    const double spring = m_settings.table("springDCRef", 100 * (target - limp) / (over ? 100 - limp : limp));
    // Damping uses the flap's speed rather than the change of the error, so a jump of the target
    // gives no kick.
    const double feedback = m_settings.value(over ? "dbwOverLimpkP" : "dbwUnderLimpkP") * error +
                            m_settings.value(over ? "dbwOverLimpkI" : "dbwUnderLimpkI") * m_integral -
                            m_settings.value(over ? "dbwOverLimpkD" : "dbwUnderLimpkD") * m_speed;
    const double wanted = spring + dutyPerGain * feedback;
    const double duty =
        std::min(std::max(wanted, m_settings.value("dbwMinDC")), m_settings.value("dbwMaxDC"));
    // While a limit holds the duty back, the integral stands still and cannot wind up.
    if (duty == wanted) m_integral += error * timeStep;
    return duty;
}

double ThrottleModel::voltage() const {
    return std::lerp(m_build.closed, m_build.open, m_position / 100);
}

double ThrottleModel::percent() const {
    return percentAt(voltage());
}

double ThrottleModel::percentAt(double volts) const {
    const double lowest = m_settings.value("tpsMin");
    const double range = m_settings.value("tpsMax") - lowest;
    // An empty range would divide by zero, and gives 0 instead.
    return range == 0 ? 0 : std::clamp(100 * (volts - lowest) / range, 0.0, 100.0);
}
