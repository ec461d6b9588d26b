#include "Application/parameters/channelCatalogue.h"

#include "Application/memoryMap/memoryMapEntry.h"

#include <algorithm>
#include <initializer_list>

namespace {

/// Channels that are numbered from 1, with their codes in that order.
struct Family {
    const char* name;
    std::initializer_list<int> codes;
    const char* axisName = "";
    int firstValueCode = 0; ///< the others follow it
};

wxString numbered(wxString name, int number) {
    name.Replace("%d", wxString::Format("%d", number));
    return name;
}

std::vector<EcuChannel> buildChannels(std::initializer_list<Family> families) {
    std::vector<EcuChannel> channels;
    for (const Family& family : families) {
        int number = 0;
        for (const int code : family.codes) {
            const int valueCode = family.firstValueCode ? family.firstValueCode + number : 0;
            ++number;
            channels.push_back(
                {numbered(family.name, number), code, numbered(family.axisName, number), valueCode});
        }
    }
    return channels;
}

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
constexpr const char* sensorLists[] = {"analogInputs",        "tpsInputs",  "ppsInputs",
                                       "switchesOilPressure", "axleSource", "flexFuelSensorSource"};

/// Lists come in variants, such as "auxOutputs" and "auxOutputsPWM".
bool picksFrom(std::span<const char* const> lists, const eMemoryMapEntry& variable) {
    return !variable.listName().empty() &&
           std::ranges::any_of(lists, [&](const char* list) { return variable.listName().StartsWith(list); });
}

/// Numbers need care: "Fn 1" does not stand in "Fn 12".
bool holdsName(const wxString& label, const wxString& name) {
    const std::size_t start = name.empty() ? wxString::npos : label.find(name);
    if (start == wxString::npos) return false;
    const std::size_t end = start + name.length();
    return end == label.length() || label[end] < '0' || label[end] > '9';
}

} // namespace

std::span<const EcuChannel> ecuOutputs() {
    static const std::vector<EcuChannel> outputs = buildChannels({
        {"Injector %d", {7, 8, 9, 10, 11, 12}},
        {"Aux %d", {1, 2, 3, 4, 5, 6}},
        {"HBRIDGE1 A", {13}},
        {"HBRIDGE1 B", {14}},
        {"HBRIDGE2 A", {15}},
        {"HBRIDGE2 B", {16}},
        {"Ignition output %d", {17, 18, 19, 20, 21, 22}},
    });
    return outputs;
}

std::span<const EcuChannel> ecuInputs() {
    static const std::vector<EcuChannel> inputs = buildChannels({
        {"Analog input %d", {1, 2, 3, 6, 4, 5}, "Analog Input #%d", 419},
        {"Analog input CAN %d", {7, 8, 9, 10, 11, 12, 13, 14, 495, 496, 497, 498}, "CAN Analog #%d"},
        {"Switch %d", {272, 273, 274}},
        {"MUX switch %d", {222, 223, 224}},
        {"User switch %d", {472, 473, 474, 475, 476, 477, 478, 479}},
        {"Latching switch %d", {213, 214, 215, 216}},
        {"Rotary switch %d", {169, 170, 171, 172, 444}, "Rotary switch #%d"},
        {"CAN switch %d", {182, 183, 184, 185, 186, 187, 188, 189, 190, 191,
                           192, 193, 194, 195, 196, 197, 499, 500, 501, 502}},
        {"Rotary switch CAN %d", {445, 446, 447, 448}, "Rotary switch CAN #%d"},
        {"Fn %d", {282, 283, 284, 285, 286, 287, 288, 289, 465, 466, 467, 468}},
    });
    return inputs;
}

bool selectsOutput(const eMemoryMapEntry& variable) {
    return picksFrom(outputLists, variable);
}

bool selectsInput(const eMemoryMapEntry& variable) {
    return picksFrom(inputLists, variable);
}

bool connectsSensor(const eMemoryMapEntry& variable) {
    return picksFrom(sensorLists, variable);
}

int findSelectedChannel(std::span<const EcuChannel> channels, const eMemoryMapEntry& variable) {
    if (variable.values.empty()) return -1;
    // A number that the list lacks counts as its first item.
    const wxString label = variable.values.items[variable.listIndexOf(variable.getRawValue())].text();
    const auto name = picksFrom(axisLists, variable) ? &EcuChannel::axisName : &EcuChannel::name;
    const auto channel = std::ranges::find_if(
        channels, [&](const EcuChannel& candidate) { return holdsName(label, candidate.*name); });
    return channel == channels.end() ? -1 : static_cast<int>(channel - channels.begin());
}
