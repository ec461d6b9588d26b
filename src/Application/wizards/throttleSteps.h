#pragma once

#include "Application/wizards/throttleBench.h"

#include <array>

enum class ThrottlePreset { standard, bmwS54 };

/// What the steps of a throttle calibration share: which throttle it is, what they have learnt of it, and
/// what the user is told.
struct ThrottleFindings {
    ThrottlePreset preset = ThrottlePreset::standard;
    bool singleOutput = false; ///< see `isSingleOutputItb`

    // Readings of the position sensor, in 1/51 V.
    int closed = 0;
    int open = 0;
    int limp = 0;             ///< where the springs hold it
    bool tpsInverted = false; ///< the voltage falls as it opens
    bool hasLimp = true;      ///< it rests a little open
    int checkClosed = 0;      ///< the check signal at the stops
    int checkOpen = 0;
    int offWithoutRpm = 0; ///< a setting that keeps the throttle still, and comes back at the end

    wxString log{};
    bool waits = false; ///< for the throttle to reach a mark
    int progress = 0;
};

/// Each step is called with the newest live frame of each tick, and returns true when it has finished.

/// Drives the throttle against both stops, which tells their voltages and the direction of the motor.
class StopsStep {
public:
    bool advance(ThrottleBench& bench, ThrottleFindings& found);

private:
    enum class Phase { begin, rest, drivePositive, driveNegative, release };

    void begin(ThrottleBench& bench, ThrottleFindings& found);
    void findDirection(ThrottleBench& bench, ThrottleFindings& found, int negative);
    void enter(Phase phase);

    Phase m_phase = Phase::begin;
    int m_tick = 0;
    int m_rest = 0;
    int m_positive = 0;
    int m_positiveCheck = 0;
    bool m_motorInverted = false;
};

/// Creeps from mark to mark, up and down. The duty at a mark is the spring's plus or minus the friction.
class FrictionStep {
public:
    bool advance(ThrottleBench& bench, ThrottleFindings& found);

private:
    enum Phase { to10, pause, to90, backTo85, release, toMinus30, toMinus80, backToMinus70, results };
    struct Mark;

    void approach(const Mark& mark, ThrottleBench& bench, ThrottleFindings& found);
    void letGo(ThrottleBench& bench, ThrottleFindings& found);
    void writeResults(ThrottleBench& bench, const ThrottleFindings& found) const;

    Phase m_phase = to10;
    int m_tick = 0;
    int m_pauseEnd = 0;
    int m_duty = 0;
    std::array<int, results> m_dutyAtEndOf{};
};

/// Lets the ECU swing the throttle with full duty either way. Period and amplitude give the gains.
class GainsStep {
public:
    bool advance(ThrottleBench& bench, ThrottleFindings& found);

private:
    void writeGains(ThrottleBench& bench, ThrottleFindings& found) const;

    int m_tick = 0;
    int m_samples = 0;
    double m_periods = 0;    ///< their sum, in ms
    double m_amplitudes = 0; ///< their sum, in 0.1 %
};
