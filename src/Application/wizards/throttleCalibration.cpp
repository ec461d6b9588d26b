#include "Application/wizards/throttleCalibration.h"

#include "Foundation/texts/textNames.h"

ThrottleCalibration::ThrottleCalibration(const eMemoryMap& map, ThrottlePreset preset)
    : m_found{.preset = preset, .singleOutput = isSingleOutputItb(map)} {
    begin(StopsStep());
}

void ThrottleCalibration::advance(ThrottleBench& bench) {
    ++m_frames;
    if (bench.readChannel("RPM") > 0) bench.fail(localizedText(Text::engineMustNotRun));
    if (m_paused) return rest(bench);

    if (auto* stops = std::get_if<StopsStep>(&m_step)) {
        if (stops->advance(bench, m_found)) begin(FrictionStep());
    } else if (auto* friction = std::get_if<FrictionStep>(&m_step)) {
        if (friction->advance(bench, m_found)) begin(GainsStep());
    } else if (auto* gains = std::get_if<GainsStep>(&m_step)) {
        if (gains->advance(bench, m_found) && bench.result()) begin(Finished());
    }
}

void ThrottleCalibration::begin(const Step& step) {
    m_step = step;
    m_beginningOfStep = {step, m_found};
}

void ThrottleCalibration::rest(ThrottleBench& bench) {
    bench.writeVariable("dbwOverridedDC", 0);
    bench.writeVariable("dbwOverrideTarget", 0);
    bench.writeVariable("dbwPIDTuning", 0);
    std::tie(m_step, m_found) = m_beginningOfStep;
}

wxString ThrottleCalibration::log() const {
    constexpr wchar_t spinner[] = {L'\\', L'|', L'/', L'—'};
    return m_found.waits ? m_found.log + spinner[m_frames / 4 % std::size(spinner)] : m_found.log;
}
