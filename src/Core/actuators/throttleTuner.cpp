/*
 * Runs a throttle calibration frame by frame inside one open undo step, and settles map and ECU
 * when it ends. `start` loads the presets and registers for live frames, `process` gives each
 * frame to the calibration, and finishing, failure, abort and loss of the link all lead to `end`.
 * The open step doubles as the sign that a run is active, while the calibration object outlives
 * the run so that its log can still be read.
 */
#include "Core/actuators/throttleTuner.h"

#include "Application/liveData/engineState.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Core/link/communication.h"
#include "Foundation/helpers/littleEndian.h"
#include "Foundation/texts/textNames.h"
#include "Project/values/presetDocument.h"

#include <wx/xml/xml.h>

namespace {

constexpr int oldestFirmware = 3000;

} // namespace

ThrottleTuner::ThrottleTuner(const ActuatorParts& parts, std::function<void()> changed)
    : m_parts(parts), m_changed(std::move(changed)) {}

ThrottleTuner::~ThrottleTuner() {
    abort();
}

Result<void> ThrottleTuner::check() const {
    if (!m_parts.link.isConnected()) return Failure{localizedText(Text::pleaseConnect)};
    if (m_parts.link.isLocked()) return Failure{localizedText(Text::ecuIsProtected)};
    if (m_parts.link.firmware().version < oldestFirmware)
        return Failure{localizedText(Text::pleaseUpgradeToV3)};
    // The first obstacle found is the one reported. The link comes first, since the later tests
    // ask about the ECU behind it.
    if (const auto settings = checkThrottleSettings(m_parts.map, m_parts.tree); !settings) return settings;
    if (!isEngineStopped(m_parts.live)) return Failure{localizedText(Text::engineMustNotRun)};
    return {};
}

Result<void> ThrottleTuner::start(const wxString& presets, ThrottlePreset throttle) {
    const auto document = openPresetDocument(presets);
    if (!document) return Failure{localizedText(Text::dbwDefinitionNotLoaded)};

    m_calibration.emplace(m_parts.map, throttle);
    m_closingLines.clear();
    m_started = std::chrono::steady_clock::now();
    // From here on the map writes through the recorder of ranges. It has to be in place before the
    // first edit, or the mark and the presets would be missing from what may be owed later.
    m_writes.emplace(m_parts.map);
    m_parts.recorder.setProcessor(this);

    // Outside the step, so that taking that back leaves the mark alone.
    m_outcome = editMap(m_parts.map, noUndoStep, [&](EcuSender& ecu) {
        if (eMemoryMapEntry* const mark = m_parts.map.getVariable(throttleCalibrationMark)) {
            mark->setRawValue(1);
            ecu.sendVariable(*mark);
        }
    });
    m_step.emplace(m_parts.map, "DBW autotune");
    m_outcome &= m_step->edit([&](EcuSender&) {
        m_outcome &= loadXmlVariables(m_parts.map, *document);
        m_outcome &= loadXmlTables(m_parts.map, *document);
    });
    // A failure while loading the presets ends the run at once, yet `start` still returns success.
    // The caller learns of it from `outcome`.
    if (!m_outcome) end(m_outcome);
    m_changed();
    return {};
}

void ThrottleTuner::setPaused(bool paused) {
    if (isRunning()) m_calibration->setPaused(paused);
}

void ThrottleTuner::abort() {
    // The empty result reports no error, but the calibration is not finished, so `end` still takes
    // the changes back.
    if (isRunning()) end({});
}

void ThrottleTuner::process(const eLogFrame& frame) {
    Result<void> outcome;
    const Result<void> sent = m_step->edit([&](EcuSender& ecu) {
        // The bench lasts for one frame, so its result has to be fetched inside the edit. It is
        // then joined with the result of the sending, and either failure ends the run.
        ThrottleBench bench(m_parts.map, ecu, m_parts.live.liveMap, frame);
        m_calibration->advance(bench);
        outcome = bench.result();
    });
    outcome &= sent;
    if (!outcome || m_calibration->isFinished()) end(outcome);
    m_changed();
}

void ThrottleTuner::linkEnds() {
    end(Failure{localizedText(Text::ecuNotConnected)});
    m_changed();
}

void ThrottleTuner::end(const Result<void>& outcome) {
    m_parts.recorder.setProcessor(nullptr);
    m_outcome = outcome;
    const bool succeeded = outcome && m_calibration->isFinished();
    // This is a copy, because the set goes away with `m_writes` below.
    const auto written = m_writes->ranges();
    // The changes are taken back while `m_writes` still stands before the ECU. It tells the map
    // that the engine stands, so the old values go out even if it has started.
    Result<void> sent = succeeded ? Result<void>() : m_step->takeBack();
    m_step.reset();
    m_writes.reset();
    // Clearing the overrides is no part of the undo step, so undoing or redoing the calibration
    // does not bring them back.
    sent &= editMap(m_parts.map, noUndoStep, [&](EcuSender& ecu) {
        for (const eMemoryMapEntry* variable : clearThrottleOverrides(m_parts.map))
            ecu.sendVariable(*variable);
        ecu.sendInitMask(InitMaskMap::all);
    });
    if (!sent || !m_parts.link.isConnected()) oweEnd(written);
    m_outcome &= sent;
    if (!succeeded) return;
    const std::chrono::duration<double> time = std::chrono::steady_clock::now() - m_started;
    const wxString missing = m_calibration->obstacles(m_parts.map, m_parts.tree);
    m_closingLines = wxString::Format("\nCalibration time %.1f s\n", time.count());
    m_closingLines +=
        missing.empty() ? "FINISHED!" : "\nThe throttle cannot work yet. Still to be set:\n" + missing;
}

/// The throttle is let go in any case. The rest of what the run has written goes back only to an ECU that
/// still has it: one that was reset, or set up by another computer, is for the user to decide on.
void ThrottleTuner::oweEnd(std::set<NotedWrites::Range> written) {
    const eMemoryMap& map = m_parts.map;
    const eMemoryMapEntry* const mark = map.getVariable(throttleCalibrationMark);
    // Without a mark in the definition there is no condition, and everything is owed
    // unconditionally.
    const std::optional<int> whileMarked = mark ? std::optional(mark->byteOffset) : std::nullopt;
    const auto owe = [&](const NotedWrites::Range& range, std::optional<int> onlyWhileSet) {
        const bool isTable = range.image == NotedWrites::Range::Image::tables;
        // The bytes come from the map as it is now. After a broken run these are the restored
        // values, after a finished one the new ones.
        const auto image = isTable ? std::span<const std::uint8_t>(map.tablesImage) : map.variablesImage;
        m_parts.link.owe(isTable ? "wtb" : "wvr",
                         eWireFormat::encodeRange(image, range.byteOffset, range.byteCount), onlyWhileSet);
    };
    const auto rangeOf = [](const eMemoryMapEntry& variable) {
        return NotedWrites::Range{NotedWrites::Range::Image::variables, variable.byteOffset,
                                  variable.getStorageSize()};
    };

    for (const eMemoryMapEntry* override : clearThrottleOverrides(m_parts.map)) {
        // An override must not be owed a second time under the condition of the mark, so its range
        // leaves the set. The mark itself is kept for the end.
        written.erase(rangeOf(*override));
        if (override != mark) owe(rangeOf(*override), std::nullopt);
    }
    for (const NotedWrites::Range& range : written)
        owe(range, whileMarked);
    std::vector<std::uint8_t> masks(4);
    writeLittleEndian(masks, 0, InitMaskMap::all);
    m_parts.link.owe("wim", std::move(masks), whileMarked);
    // The mark goes last: the other conditional writes depend on its still being set in the ECU.
    if (mark) owe(rangeOf(*mark), whileMarked);
}
