#pragma once

#include "Application/memoryMap/mapEdit.h"
#include "Application/wizards/throttleCalibration.h"
#include "Core/actuators/actuatorParts.h"
#include "Core/actuators/notedWrites.h"

#include <chrono>
#include <optional>

/// Runs the calibration of the throttle on the connected ECU, as the undo step "DBW autotune".
///
/// However a run ends, the overrides are cleared. Unless it has finished, all that it wrote is taken back as
/// well: half a calibration leaves gains of 0. An ECU that is out of reach by then gets both as soon as it
/// answers again.
class ThrottleTuner : private eILogProcessor {
public:
    /// `changed` is called from the connection's tick, after each frame of a run and at its end.
    ThrottleTuner(const ActuatorParts& parts, std::function<void()> changed);
    ~ThrottleTuner() override;

    /// Whether a run can begin.
    Result<void> check() const;
    /// `presets` is the preset document that makes the ECU's controller neutral. Fails, without a change,
    /// when that cannot be read.
    Result<void> start(const wxString& presets, ThrottlePreset throttle);
    void setPaused(bool paused);
    /// Breaks a run off.
    void abort();

    bool isRunning() const { return m_step.has_value(); }
    /// Why the last run has ended before its time.
    const Result<void>& outcome() const { return m_outcome; }
    wxString log() const { return m_calibration->log() + m_closingLines; }
    int progress() const { return m_calibration->progress(); }

private:
    void process(const eLogFrame& frame) override;
    void linkEnds() override;

    void end(const Result<void>& outcome);
    void oweEnd(std::set<NotedWrites::Range> written);

    ActuatorParts m_parts;
    std::function<void()> m_changed;
    std::optional<ThrottleCalibration> m_calibration;
    std::optional<OpenStep> m_step;
    std::optional<NotedWrites> m_writes;
    std::chrono::steady_clock::time_point m_started;
    Result<void> m_outcome;
    wxString m_closingLines;
};
