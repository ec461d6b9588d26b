#pragma once

#include "Application/wizards/throttleSteps.h"

#include <variant>

/// The calibration of an electronic throttle, from one live frame to the next:
///
///     end stops and direction → spring and friction → gains → finished
///
/// It only learns and writes. Ending it, with the overrides cleared, is up to whoever runs it.
class ThrottleCalibration {
public:
    static constexpr int fullProgress = 16;

    ThrottleCalibration(const eMemoryMap& map, ThrottlePreset preset);

    /// Takes the frame that the bench holds; the bench then tells of a failure. An engine that turns is one.
    void advance(ThrottleBench& bench);
    bool isFinished() const { return std::holds_alternative<Finished>(m_step); }

    /// While paused the motor is without current. That moves the throttle, so the present step begins anew.
    void setPaused(bool paused) { m_paused = paused; }

    /// The settings that pedal and throttle lack, a line each.
    static wxString missingSettings(const eMemoryMap& map, const eConfigTreeStructure& tree);
    /// What keeps the calibrated throttle from its work: those, and a check signal that is not where its
    /// settings have it.
    wxString obstacles(const eMemoryMap& map, const eConfigTreeStructure& tree) const;

    /// What was found so far, and a spinner while the throttle is on its way.
    wxString log() const;
    int progress() const { return isFinished() ? fullProgress : std::min(m_found.progress, fullProgress); }

private:
    struct Finished {};
    using Step = std::variant<StopsStep, FrictionStep, GainsStep, Finished>;

    void begin(const Step& step);
    void rest(ThrottleBench& bench);

    Step m_step;
    ThrottleFindings m_found;
    std::pair<Step, ThrottleFindings> m_beginningOfStep;
    int m_frames = 0;
    bool m_paused = false;
};
