/*
 * Ties live channels to the setting that picks their input, and words a message when that input is
 * not chosen. Both functions rest on one fixed table of name pairs, searched from the top. The
 * message is built on the lookup, so a channel outside the table gets none.
 */
#include "Application/parameters/sensorInputs.h"

#include "Application/configTree/configTree.h"
#include "Application/liveData/logMap.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/texts/textNames.h"

namespace {

// The first text is compared with the channel's name, the second is looked up in the memory map.
// They often differ, as acEvap and acEvapTemp do, so neither can be derived from the other.
constexpr struct {
    const char* channel;
    const char* setting;
} sensors[] = {
    {"oilPressure", "oilPressureInput"},
    {"fuelPressure", "fuelPressureInput"},
    {"coolantPressure", "coolantPressureInput"},
    {"crankCasePressure", "crankCasePressureInput"},
    {"backPressure", "backpressureInput"},
    {"diffOilPressure", "diffPressureInput"},
    {"acPressure", "acPressure"},
    {"nitrousPressure", "nitrousPressureInput"},
    {"preThrottleBoostPressure", "preThrottleBoostInput"},
    {"oilTemperature", "oilTempInput"},
    {"acEvap", "acEvapTemp"},
    {"cylHeadTemp1", "cylHeadTempInput1"},
    {"cylHeadTemp2", "cylHeadTempInput2"},
    {"fuelLevel", "fuelLevel"},
    {"acRequest", "acActivation"},
    {"brakePedal", "brakeSwitchInput"},
    {"clutchPedal", "clutchSwitchInput"},
    {"launchSwitch", "lcEnableInput"},
    {"antiLagSwitch", "alsInput"},
    {"flatShiftSwitch", "flatShiftEnableInput"},
    {"revMatchSwitch", "revMatchInput"},
    {"pitLimitSwitch", "pitLimiterInput"},
    {"tableSwitch", "tablesSwitchInput"},
    {"diffControlSwitch", "diffCtrlInput"},
    {"latchingSwitch1", "latchingSwitch1Source"},
    {"latchingSwitch2", "latchingSwitch2Source"},
    {"latchingSwitch3", "latchingSwitch3Source"},
    {"latchingSwitch4", "latchingSwitch4Source"},
    {"mainRelay", "mainRelayControlOutput"},
};

} // namespace

const eMemoryMapEntry* inputOfSensor(const wxString& channel, const eMemoryMap& map) {
    for (const auto& sensor : sensors)
        if (channel == sensor.channel) return map.getVariable(ifDefined(sensor.setting));
    return nullptr;
}

wxString missingInput(const eLogMapEntry& channel, const eMemoryMap& map, const eConfigTreeStructure& tree) {
    const eMemoryMapEntry* const input = inputOfSensor(channel.name, map);
    // Null is tested first, so a channel that needs no such setting counts as complete. Any raw
    // value but 0 is a chosen input.
    if (!input || input->getRawValue() != 0) return {};
    return localizedText(Text::settingNeeds, channel.userName, tree.variablePathText(input->name));
}
