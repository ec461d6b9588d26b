/*
 * Runs the calibration steps one after the other, one call per live frame, and compares the
 * outcome with the settings. The present step lives in a variant and puts what it learns into the
 * shared findings, from which the next step, the log and the progress are fed. Step and findings
 * are saved together whenever a step begins, and a pause goes back to that copy.
 */
#include "Application/wizards/throttleCalibration.h"

#include "Application/configTree/configTree.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/faults.h"
#include "Foundation/texts/textNames.h"

ThrottleCalibration::ThrottleCalibration(const eMemoryMap& map, ThrottlePreset preset)
    : m_found{.preset = preset,
              .singleOutput = isSingleOutputItb(map),
              .offWithoutRpm = map.getRawValueByName("dbwDisableIfNoRPM")} {
    begin(StopsStep());
}

void ThrottleCalibration::advance(ThrottleBench& bench) {
    ++m_frames;
    // The step below still runs in this frame, but the bench writes nothing more after the
    // failure.
    if (bench.readChannel("RPM") > 0) bench.fail(localizedText(Text::engineMustNotRun));
    if (m_paused) return rest(bench);

    if (auto* stops = std::get_if<StopsStep>(&m_step)) {
        if (stops->advance(bench, m_found)) begin(FrictionStep());
    } else if (auto* friction = std::get_if<FrictionStep>(&m_step)) {
        if (friction->advance(bench, m_found)) begin(GainsStep());
    } else if (auto* gains = std::get_if<GainsStep>(&m_step)) {
        // GainsStep also reports its end when the gains could not be worked out, so the result
        // decides whether the run counts as finished.
        if (gains->advance(bench, m_found) && bench.result()) begin(Finished());
    }
}

void ThrottleCalibration::begin(const Step& step) {
    m_step = step;
    m_beginningOfStep = {step, m_found};
}

// Runs in every paused frame. dbwOverrideDC is left alone, so a duty override that is on holds the
// motor at 0. Restoring the findings also takes back the log lines and the progress of the
// broken-off step.
void ThrottleCalibration::rest(ThrottleBench& bench) {
    bench.writeVariable("dbwOverridedDC", 0);
    bench.writeVariable("dbwOverrideTarget", 0);
    bench.writeVariable("dbwPIDTuning", 0);
    std::tie(m_step, m_found) = m_beginningOfStep;
}

wxString ThrottleCalibration::missingSettings(const eMemoryMap& map, const eConfigTreeStructure& tree) {
    wxString lines;
    for (const Fault& fault : findSettingFaults(map, tree))
        if (fault.kind == Fault::Kind::lack &&
            (fault.rows.contains("dbwMode") || fault.rows.contains("ppsFunction")))
            lines += "- " + *fault.details.begin() + "\n";
    return lines;
}

wxString ThrottleCalibration::obstacles(const eMemoryMap& map, const eConfigTreeStructure& tree) const {
    constexpr int tolerance = 10; // of 1/51 V
    wxString lines = missingSettings(map, tree);
    if (map.getRawValueByName("tpsInputCheck") == 0) return lines;
    // Readings up to 10 apart, about 0.2 V, pass. A setting of 51 with 40 found is listed as 1.00
    // V → 0.78 V.
    for (const auto& [name, found] :
         {std::pair("tpsCheckMin", m_found.checkClosed), {"tpsCheckMax", m_found.checkOpen}})
        if (const int set = map.getRawValueByName(name); std::abs(found - set) > tolerance)
            lines += "- " + tree.variablePathText(name) +
                     wxString::Format(L": %.2f V → %.2f V\n", set / 51.0, found / 51.0);
    return lines;
}

wxString ThrottleCalibration::log() const {
    constexpr wchar_t spinner[] = {L'\\', L'|', L'/', L'—'};
    // Moves on every fourth frame, so one turn takes 16.
    return m_found.waits ? m_found.log + spinner[m_frames / 4 % std::size(spinner)] : m_found.log;
}
