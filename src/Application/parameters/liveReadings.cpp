/*
 * Finds the live channels to show beside a page on which sensor values are entered. Each
 * calibration whose setting is on the page leads to one channel, in the order of the table and not
 * of the rows; those without a channel are left out.
 */
#include "Application/parameters/liveReadings.h"

#include "Application/configTree/treeNodes.h"
#include "Application/liveData/logMap.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/channelCatalogue.h"

#include <algorithm>

namespace {

/// A setting that holds what a sensor gives, and where that is read: a live channel, or the setting that
/// picks the input.
struct Calibration {
    const char* setting;
    const char* source;
};
constexpr Calibration calibrations[] = {
    {"tpsMin", "tpsVoltage"},
    {"tpsCheckMin", "tpsCheckVoltage"},
    {"ppsMin", "ppsVoltage"},
    {"ppsCheckMin", "ppsCheckVoltage"},
    {"ewgPositionClosed", "ewgPositionInput"},
    {"gearboxSensorFailSafeMin", "gearVoltage"},
    {"muxSwitchVoltage1", "muxSwitchInput"},
    {"gearCutThreshold", "gearCutSensor"},
    {"vvtCam1TriggerOffset", "cam1Angle"},
    {"vvtCam2TriggerOffset", "cam2Angle"},
};

int channelOf(const wxString& source, const eMemoryMap& map, const eLogMap& channels) {
    // A source that is a variable of the map, like `muxSwitchInput`, picks the input; any other,
    // like `tpsVoltage`, is itself the name of a channel.
    const eMemoryMapEntry* const picker = map.getVariable(ifDefined(source));
    if (!picker) return channels.findChannelIndex(source);
    // Gives a position in `ecuInputs`, negative when none is selected. The log map is asked by the
    // code found there, not by the position.
    const int input = findSelectedChannel(ecuInputs(), *picker);
    return input < 0 ? noChannel : channels.getChannelIndex(ecuInputs()[input].code);
}

} // namespace

std::vector<int> findReadings(const eParamBlock& page, const eMemoryMap& map, const eLogMap& channels) {
    std::vector<int> readings;
    for (const auto& [setting, source] : calibrations) {
        const wxString variable = setting;
        const auto isAbout = [&](const eParamBlockItem& row) { return row.variable == variable; };
        if (std::ranges::none_of(page.params, isAbout)) continue;
        if (const int channel = channelOf(source, map, channels); channel != noChannel)
            readings.push_back(channel);
    }
    return readings;
}
