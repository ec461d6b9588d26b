#include "Core/actuators/throttleTuner.h"

#include "Application/liveData/engineState.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Core/link/communication.h"
#include "Foundation/texts/textNames.h"
#include "Project/values/presetDocument.h"

#include <wx/xml/xml.h>

#include <algorithm>

namespace {

constexpr int oldestFirmware = 3000;

/// All that takes the throttle away from the pedal.
constexpr const char* overrides[] = {"calToolState",      "dbwOverrideDC",      "dbwOverridedDC",
                                     "dbwOverrideTarget", "dbwOverridedTarget", "dbwPIDTuning"};

} // namespace

bool isThrottleCalibrationUnderWay(const eMemoryMap& map) {
    return map.getRawValueByName("calToolState") != 0;
}

Result<void> clearThrottleOverrides(eMemoryMap& map) {
    return editMap(map, noUndoStep, [&](EcuSender& ecu) {
        for (const char* name : overrides) {
            map.setRawValueByName(name, 0);
            if (const eMemoryMapEntry* variable = map.getVariable(name)) ecu.sendVariable(*variable);
        }
        ecu.sendInitMask(eCommunication::allInitMasks);
    });
}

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
    if (const auto settings = checkThrottleSettings(m_parts.map); !settings) return settings;
    if (!isEngineStopped(m_parts.live)) return Failure{localizedText(Text::engineMustNotRun)};
    return {};
}

Result<void> ThrottleTuner::start(const wxString& presets, ThrottlePreset throttle) {
    const auto document = openPresetDocument(presets);
    if (!document) return Failure{localizedText(Text::dbwDefinitionNotLoaded)};

    m_calibration.emplace(m_parts.map, throttle);
    m_before = std::make_unique<eMemoryMap>(m_parts.map);
    m_writtenVariableBytes.clear();
    m_writtenTables.clear();
    m_closingLines.clear();
    m_started = std::chrono::steady_clock::now();
    m_step.emplace(m_parts.map, "DBW autotune");
    m_parts.recorder.setProcessor(this);

    m_outcome = {};
    m_outcome &= m_step->edit([&](EcuSender&) {
        m_outcome &= loadXmlVariables(m_parts.map, *document);
        m_outcome &= loadXmlTables(m_parts.map, *document);
    });
    noteWrites();
    if (!m_outcome) end(m_outcome);
    m_changed();
    return {};
}

void ThrottleTuner::setPaused(bool paused) {
    if (isRunning()) m_calibration->setPaused(paused);
}

void ThrottleTuner::abort() {
    if (isRunning()) end({});
}

void ThrottleTuner::process(const eLogFrame& frame) {
    Result<void> outcome;
    const Result<void> sent = m_step->edit([&](EcuSender& ecu) {
        ThrottleBench bench(m_parts.map, ecu, m_parts.live.liveMap, frame);
        m_calibration->advance(bench);
        outcome = bench.result();
    });
    outcome &= sent;
    noteWrites();
    if (!outcome || m_calibration->isFinished()) end(outcome);
    m_changed();
}

void ThrottleTuner::linkEnds() {
    end(Failure{localizedText(Text::ecuNotConnected)});
    m_changed();
}

void ThrottleTuner::noteWrites() {
    const eMemoryMap& map = m_parts.map;
    for (int byte = 0; byte < map.variableSize(); ++byte)
        if (map.variablesImage[byte] != m_before->variablesImage[byte]) m_writtenVariableBytes.insert(byte);
    for (const eMemoryMapTblEntry& table : map.tables())
        if (!std::ranges::equal(table.bytes(), m_before->getTable(table.name)->bytes()))
            m_writtenTables.insert(&table);
}

void ThrottleTuner::end(const Result<void>& outcome) {
    m_parts.recorder.setProcessor(nullptr);
    m_outcome = outcome;
    const bool succeeded = outcome && m_calibration->isFinished();
    Result<void> sent = succeeded ? Result<void>() : m_step->takeBack();
    m_step.reset();
    sent &= clearThrottleOverrides(m_parts.map);
    if (!sent || !m_parts.link.isConnected()) oweEnd();
    m_outcome &= sent;
    if (!succeeded) return;
    const std::chrono::duration<double> time = std::chrono::steady_clock::now() - m_started;
    m_closingLines = wxString::Format("\nCalibration time %.1f s\nFINISHED!", time.count());
}

/// Only the bytes of this run: the ECU may have been reset, and the rest is then for the user to decide.
void ThrottleTuner::oweEnd() {
    eCommunication& link = m_parts.link;
    for (const char* name : overrides)
        if (const eMemoryMapEntry* variable = m_parts.map.getVariable(name))
            link.oweVariables(variable->byteOffset, variable->getStorageSize());
    for (const int byte : m_writtenVariableBytes)
        link.oweVariables(byte, 1);
    for (const eMemoryMapTblEntry* table : m_writtenTables)
        link.oweTables(table->byteOffset, table->getByteSize());
    link.oweInitMask(eCommunication::allInitMasks);
}
