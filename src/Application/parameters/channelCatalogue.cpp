/*
 * Tells from a variable's list of values whether it picks an output or an input, and which channel
 * its value means. The kind comes from the beginning of the list's name, the channel from the
 * label that belongs to the raw value, so the numbers behind the labels can differ from list to
 * list. What findChannel returns is an index into the span it was given and holds for that span
 * only.
 */
#include "Application/parameters/channelCatalogue.h"

#include "Application/memoryMap/memoryMapEntry.h"

#include <algorithm>

namespace {

constexpr const char* outputLists[] = {"auxOutputs", "ignitionOutputs", "injectorIdx"};
constexpr const char* inputLists[] = {
    "analogInputs",
    "switches",
    "dbwBlendCharactSrc",
    "rotarySwitch",
    "tpsInputs",
    "ppsInputs",
    "tcUserScaleSource",
    "boostBlendTargetSource",
    "rotaryAndMSW",
    "revLimitersCustomTargetSource",
    "spCANSW",
    "triggerFunctions",
    "axleSource",
    "flexFuelSensorSource",
    "tableAxisSource",
    "curveAxisSource",
};
constexpr const char* axisLists[] = {"tableAxisSource", "curveAxisSource"};
// Of the lists for switches only those for oil pressure count here, since the whole prefix has to
// match.
constexpr const char* sensorLists[] = {"analogInputs",        "tpsInputs",  "ppsInputs",
                                       "switchesOilPressure", "axleSource", "flexFuelSensorSource"};

/// Lists come in variants, such as "auxOutputs" and "auxOutputsPWM".
bool picksFrom(std::span<const char* const> lists, const eMemoryMapEntry& variable) {
    return !variable.listName().empty() &&
           std::ranges::any_of(lists, [&](const char* list) { return variable.listName().StartsWith(list); });
}

/// Numbers need care: "Fn 1" does not stand in "Fn 12".
bool holdsName(const wxString& label, const wxString& name) {
    // An empty name would be found in every label, so it counts as not found.
    const std::size_t start = name.empty() ? wxString::npos : label.find(name);
    if (start == wxString::npos) return false;
    const std::size_t end = start + name.length();
    return end == label.length() || label[end] < '0' || label[end] > '9';
}

} // namespace

bool selectsOutput(const eMemoryMapEntry& variable) {
    return picksFrom(outputLists, variable);
}

bool selectsInput(const eMemoryMapEntry& variable) {
    return picksFrom(inputLists, variable);
}

bool connectsSensor(const eMemoryMapEntry& variable) {
    return picksFrom(sensorLists, variable);
}

int findChannel(std::span<const EcuChannel> channels, const eMemoryMapEntry& variable, int value) {
    if (variable.values.empty()) return -1;
    // A number that the list lacks counts as its first item.
    const wxString label = variable.values.items[variable.listIndexOf(value)].text();
    // The axis lists call the channels by other names, and a channel with an empty axisName
    // matches none of their items.
    const auto name = picksFrom(axisLists, variable) ? &EcuChannel::axisName : &EcuChannel::name;
    const auto channel = std::ranges::find_if(
        channels, [&](const EcuChannel& candidate) { return holdsName(label, candidate.*name); });
    return channel == channels.end() ? -1 : static_cast<int>(channel - channels.begin());
}

int findSelectedChannel(std::span<const EcuChannel> channels, const eMemoryMapEntry& variable) {
    return findChannel(channels, variable, variable.getRawValue());
}
