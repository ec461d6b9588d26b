/*
 * Plays a driver who follows a fixed speed profile. Each step finds the phase of the minute, works
 * out the pedal from the missing speed, lets `chooseGear` set gear and clutch, and then moves
 * pedal and brake. The gear comes before the foot because a shift in this step must already lift
 * it.
 */
#include "Simulator/driver.h"

#include <algorithm>
#include <cmath>
#include <iterator>

namespace {

struct Phase {
    double until; ///< second of the minute
    double speed; ///< km/h that the driver wants
    double pedal; ///< how far the foot goes at most
};

// Sorted by `until`, because the first row that ends later is taken. The last row's end is also
// the length of the cycle.
constexpr Phase minute[] = {
    {4, 0, 0},    {10, 45, 40},   {25, 190, 100}, {30, 98, 40},
    {38, 98, 45}, {43, 135, 100}, {49, 70, 30},   {60, 0, 0},
};
constexpr int gears = 6;
constexpr double shiftTime = 0.3;

} // namespace

const Driver::Controls& Driver::drive(const CarState& car, double rpmLimit, double seconds) {
    m_time = std::fmod(m_time + seconds, minute[std::size(minute) - 1].until);
    const Phase& phase = *std::ranges::find_if(minute, [&](const Phase& row) { return m_time < row.until; });

    const double missing = phase.speed - car.speed;
    // Near the wanted speed the missing km/h add up, which removes a lasting error. Farther off
    // the sum restarts from an estimate, 8 + 0.06 × 98 = 13.88 for 98 km/h.
    m_steady =
        std::abs(missing) < 8 ? std::clamp(m_steady + missing * seconds, 0.0, 30.0) : 8 + 0.06 * phase.speed;
    const double wanted = phase.speed > 0 ? std::clamp(m_steady + 3 * missing, 0.0, phase.pedal) : 0;
    chooseGear(car, rpmLimit, seconds);
    const double foot = m_sinceShift < shiftTime ? 0 : wanted;
    m_controls.pedal += std::clamp(foot - m_controls.pedal, -600 * seconds, 350 * seconds);
    // Being 20 km/h too fast brakes with 20 / 40 = 0.5.
    m_controls.brake = missing < -6 ? std::clamp(-missing / 40, 0.25, 0.6) : phase.speed == 0 ? 0.3 : 0;
    return m_controls;
}

void Driver::chooseGear(const CarState& car, double rpmLimit, double seconds) {
    m_sinceShift += seconds;
    // Follows a rising pedal five times as fast as a falling one.
    m_urge += (m_controls.pedal - m_urge) * seconds / (m_controls.pedal > m_urge ? 0.3 : 1.5);
    // An urge of 100 gives 6600, but 6250 under a limit of 6500.
    const double shiftUp = std::min(2400 + 42 * m_urge, rpmLimit - 250);
    const double shiftDown = 1300 + 15 * m_urge;

    int gear = m_controls.gear;
    if (m_controls.brake > 0 && car.speed < 9)
        gear = 0;
    else if (gear == 0 && m_controls.pedal > 2)
        gear = 1;
    else if (m_sinceShift > 0.8 && gear > 0 && gear < gears && car.rpm > shiftUp && m_controls.pedal > 1)
        ++gear;
    else if (m_sinceShift > 0.8 && gear > 1 && car.rpm < shiftDown)
        --gear;
    // Pulling away in first gear does not lift the foot; the clutch below softens that start.
    if (gear > 1 && gear != m_controls.gear) m_sinceShift = 0;
    m_controls.gear = gear;

    // In first gear the clutch comes with the engine speed, so that the car pulls away softly.
    double released = gear == 0 || m_sinceShift < shiftTime ? 0 : 1;
    if (gear == 1 && car.speed < 16) released = std::clamp((car.rpm - 1300) / 1400, 0.0, 1.0);
    m_controls.clutch += std::clamp(released - m_controls.clutch, -12 * seconds, 5 * seconds);
}
