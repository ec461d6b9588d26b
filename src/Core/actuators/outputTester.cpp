#include "Core/actuators/outputTester.h"

#include "Application/liveData/engineState.h"
#include "Core/link/ecuCommands.h"

#include <wx/log.h>

#include <cmath>

OutputTester::OutputTester(const ActuatorParts& parts, Kind kind) : m_parts(parts), m_kind(kind) {}

OutputTester::~OutputTester() {
    stop();
}

void OutputTester::start(const OutputPulses& pulses) {
    started(startOutputTest(m_parts.link, pulses.output, pulses.cycles, pulses.onMilliseconds,
                            pulses.offMilliseconds));
}

void OutputTester::start(const BleedCycles& bleed) {
    const auto tenths = [](double seconds) { return static_cast<int>(std::lround(seconds * 10)); };
    started(
        startActuatorTest(m_parts.link, tenths(bleed.onSeconds), tenths(bleed.offSeconds), bleed.cycles, 1));
}

/// A test may run although its confirmation got lost.
void OutputTester::started(bool confirmed) {
    if (!confirmed) wxLogStatus("The ECU did not confirm the output test.");
    m_parts.recorder.setProcessor(this);
}

void OutputTester::stop() {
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
