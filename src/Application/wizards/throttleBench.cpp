/*
 * Checks whether a throttle can be calibrated, and carries out the reads and writes of a
 * calibration against one live frame. Reads look a channel up in the log map and take its raw
 * value from the frame. Writes change the memory map first and then hand the same variable or
 * table to the sender. Every write first looks at the shared result, so once something has failed,
 * later calls still run but change nothing. Callers therefore need not test for a failure after
 * each call.
 */
#include "Application/wizards/throttleBench.h"

#include "Application/configTree/configTree.h"
#include "Application/liveData/logFrame.h"
#include "Application/liveData/logMap.h"
#include "Application/memoryMap/ecuSender.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>
#include <climits>

namespace {

struct SensorFault {
    const char* channel;
    // Both ends are included; INT_MAX leaves the range open upwards.
    int lowest, highest; ///< of its status
    Text text;
};

/// The first row that holds decides. A status of the check signal that has no text hides the main signal's.
constexpr SensorFault sensorFaults[] = {
    {"ppsStatusCheck", 2, INT_MAX, Text::dbwPedalCheckError},
    {"ppsStatusMain", 2, INT_MAX, Text::dbwPedalMainError},
    {"tpsStatusCheck", 2, 2, Text::dbwThrottleCheckShortToGround},
    {"tpsStatusCheck", 3, 3, Text::dbwThrottleCheckShortTo5V},
    {"tpsStatusCheck", 4, 4, Text::dbwThrottleSignalsError},
    {"tpsStatusCheck", 5, INT_MAX, Text::none},
    {"tpsStatusMain", 0, 0, Text::dbwThrottleMainUnassigned},
    {"tpsStatusMain", 2, 2, Text::dbwThrottleMainShortToGround},
    {"tpsStatusMain", 3, 3, Text::dbwThrottleMainShortTo5V},
    {"tpsStatusMain", 4, 4, Text::dbwThrottleSignalsError},
};

/// The number of the analog input that the position sensor is wired to; 0: another input.
int tpsAnalogInput(const eMemoryMap& map) {
    // The place in this list gives the input: code 7 is input 1, code 5 is input 3.
    constexpr std::array codes = {7, 6, 5, 4, 11, 13};
    const auto found = std::ranges::find(codes, map.getRawValueByName("tpsInputMain"));
    return found == codes.end() ? 0 : static_cast<int>(found - codes.begin()) + 1;
}

wxString missingVariable(const char* name) {
    return localizedText(Text::variablePrefix) + name + localizedText(Text::notFoundAbortedSuffix);
}

} // namespace

Result<void> checkThrottleSettings(const eMemoryMap& map, const eConfigTreeStructure& tree) {
    // Asked first, so that a definition without the variable is reported as such and not as a
    // throttle that is switched off.
    if (!map.getVariable("dbwMode")) return Failure{missingVariable("dbwMode")};
    if (map.getRawValueByName("dbwMode") == 0)
        return Failure{localizedText(Text::enableDbw) + "\n- " + tree.variablePathText("dbwMode")};
    const int input = tpsAnalogInput(map);
    // Only an analog input has such a filter setting; for another input the test is left out.
    if (input > 0 && map.getRawValueByName(wxString::Format("an%dDigitalFilter", input)) != 0)
        return Failure{localizedText(Text::dbwDisableInputFilter, input)};
    return {};
}

bool isThrottleCalibrationUnderWay(const eMemoryMap& map) {
    return map.getRawValueByName(throttleCalibrationMark) != 0;
}

std::vector<const eMemoryMapEntry*> clearThrottleOverrides(eMemoryMap& map) {
    std::vector<const eMemoryMapEntry*> cleared;
    // Names that the definitions lack are passed over. Only the memory map changes here; the order
    // of the list is the order in which the caller is to send.
    for (const char* name : {"dbwOverrideDC", "dbwOverridedDC", "dbwOverrideTarget", "dbwOverridedTarget",
                             "dbwPIDTuning", "dbwMovementTest", throttleCalibrationMark})
        if (eMemoryMapEntry* const variable = map.getVariable(name)) {
            variable->setRawValue(0);
            cleared.push_back(variable);
        }
    return cleared;
}

bool isSingleOutputItb(const eMemoryMap& map) {
    return map.getRawValueByName("dbwMode") == 3;
}

std::optional<int> ThrottleBench::findChannel(const wxString& name) const {
    const eLogMapEntry* const channel = m_liveMap.findChannel(name);
    if (!channel) return std::nullopt;
    return channel->rawValueIn(m_frame.bytes);
}

// A missing channel reads as 0 after the failure is noted, so the caller's frame runs on to its
// end.
int ThrottleBench::readChannel(const wxString& name) {
    const auto value = findChannel(name);
    if (!value) fail(localizedText(Text::logChannel) + " " + name + localizedText(Text::notFoundSuffix));
    return value.value_or(0);
}

// Uses the channel of the wired analog input, or tpsVoltage for another input. Unlike readChannel,
// a missing channel gives 0 without a failure.
int ThrottleBench::readTpsVoltage() const {
    const int input = tpsAnalogInput(m_map);
    return findChannel(input > 0 ? wxString::Format("analogIn%d", input) : "tpsVoltage").value_or(0);
}

// Stops at the first matching row even if it has no text: a tpsStatusCheck of 5 ends the search
// quietly, whatever tpsStatusMain says. A status of 1 matches no row.
void ThrottleBench::checkSensorStatus() {
    for (const SensorFault& fault : sensorFaults) {
        const int status = readChannel(fault.channel);
        if (status < fault.lowest || status > fault.highest) continue;
        if (fault.text != Text::none) fail(localizedText(fault.text));
        return;
    }
}

void ThrottleBench::writeVariable(const char* name, int raw) {
    eMemoryMapEntry* const variable = m_map.getVariable(name);
    if (!variable) fail(missingVariable(name));
    // Covers the missing variable above as well as any earlier failure, so the pointer is valid
    // below.
    if (!m_result) return;
    variable->setRawValue(raw);
    m_ecu.sendVariable(*variable);
}

// The switch is sent only while it is still 0, the duty on every call. Callers may let a ramp run
// past the end, as the duty is held within ±200 here.
void ThrottleBench::setOverrideDc(int duty) {
    if (m_map.getRawValueByName("dbwOverrideDC") == 0) writeVariable("dbwOverrideDC", 1);
    writeVariable("dbwOverridedDC", std::clamp(duty, -fullDuty, fullDuty));
}

void ThrottleBench::writeSpringDcRef(std::span<const int> duties) {
    eMemoryMapTblEntry* const table = m_map.getTable("springDCRef");
    // A definition without this table is no failure; the table is just left out.
    if (!table || !m_result) return;
    for (int x = 0; x < std::ssize(duties); ++x)
        table->setRawCell(x, 0, duties[x]);
    m_ecu.sendTable(*table);
}

void ThrottleBench::writeInitMask(std::uint32_t mask) {
    if (m_result) m_ecu.sendInitMask(mask);
}

// Does nothing if the definitions lack the mark, where writeVariable would end the calibration.
void ThrottleBench::setCalToolState(int state) {
    if (m_map.getVariable(throttleCalibrationMark)) writeVariable(throttleCalibrationMark, state);
}
