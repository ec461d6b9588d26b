/*
 * Starts a test that the ECU then runs by itself, and watches the live frames meanwhile to send
 * the matching stop command when the engine no longer stands or the link ends.
 */
#include "Core/actuators/outputTester.h"

#include "Application/liveData/engineState.h"
#include "Core/link/ecuCommands.h"

#include <cmath>

OutputTester::OutputTester(const ActuatorParts& parts, Kind kind) : m_parts(parts), m_kind(kind) {}

OutputTester::~OutputTester() {
    stop();
}

bool OutputTester::start(const OutputPulses& pulses) {
    return started(startOutputTest(m_parts.link, pulses.output, pulses.cycles, pulses.onMilliseconds,
                                   pulses.offMilliseconds));
}

bool OutputTester::start(const BleedCycles& bleed) {
    // The command counts in tenths of a second, rounded to the nearest: 2.26 s becomes 23.
    const auto tenths = [](double seconds) { return static_cast<int>(std::lround(seconds * 10)); };
    return started(
        startActuatorTest(m_parts.link, tenths(bleed.onSeconds), tenths(bleed.offSeconds), bleed.cycles, 1));
}

bool OutputTester::started(bool confirmed) {
    // Listening begins even without a confirmation, so that a test which runs all the same is
    // still stopped.
    m_parts.recorder.setProcessor(this);
    return confirmed;
}

void OutputTester::stop() {
    // Deregistering first keeps later frames from sending the stop again.
    m_parts.recorder.setProcessor(nullptr);
    if (m_kind == Kind::pulses)
        stopOutputTest(m_parts.link);
    else
        stopActuatorTest(m_parts.link);
}

void OutputTester::process(const eLogFrame&) {
    if (!isEngineStopped(m_parts.live)) stop();
}

void OutputTester::linkEnds() {
    stop();
}
