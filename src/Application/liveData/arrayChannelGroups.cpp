/*
 * Holds fixed tables of array groups and element colours and finds entries by position: a group by
 * the distance of its id from the first id, a colour by its element number less one. Inputs
 * outside the tables give null or grey.
 */
#include "Application/liveData/arrayChannelGroups.h"

#include <array>

namespace {

constexpr std::array<eArrayChannelGroup, 9> groups{{
    {4096, "Analog inputs[]", "analogIn", 6, false},
    {4097, "BT switches[]", "btSwitch", 8, true},
    {4098, "CAN analogs[]", "CANain", 12, false},
    {4099, "CAN EGT[]", "canEGT", 8, false},
    {4100, "CAN SWITCHES[]", "canSwitch", 20, true},
    {4101, "Functions[]", "fn", 12, true},
    {4102, "Knock engine noises[]", "engineNoiseCyl", 8, false},
    {4103, "Knock ign. retards[]", "knockIgnCorrCyl", 8, false},
    {4104, "Knock voltage peaks[]", "knockVoltagePeakCyl", 8, false},
}};
// `findArrayChannelGroup` uses the id as an index, so the ids must rise by one from row to row.
// This checks the two ends; the order between them has to be kept by hand.
static_assert(groups.front().id == firstArrayGroupId && groups.back().id == lastArrayGroupId);

struct ElementColour {
    Rgb light, dark;
};

// Twenty pairs, enough for the largest group, "canSwitch" with its 20 elements.
constexpr ElementColour elementColours[] = {
    {{0, 87, 184}, {79, 171, 255}},    {{194, 45, 43}, {255, 103, 103}}, {{0, 121, 73}, {73, 214, 137}},
    {{137, 60, 172}, {199, 143, 255}}, {{169, 82, 0}, {255, 173, 77}},   {{0, 119, 135}, {74, 215, 230}},
    {{178, 35, 111}, {255, 124, 193}}, {{105, 109, 0}, {211, 219, 83}},  {{65, 71, 160}, {145, 153, 255}},
    {{145, 70, 53}, {229, 157, 125}},  {{0, 103, 103}, {93, 207, 181}},  {{164, 50, 73}, {255, 157, 173}},
    {{83, 111, 178}, {139, 190, 255}}, {{83, 116, 43}, {164, 214, 109}}, {{143, 77, 124}, {218, 157, 212}},
    {{78, 78, 78}, {214, 214, 214}},   {{160, 103, 0}, {242, 207, 111}}, {{48, 108, 140}, {119, 207, 240}},
    {{105, 69, 199}, {180, 165, 255}}, {{125, 89, 61}, {205, 184, 151}},
};

} // namespace

std::span<const eArrayChannelGroup> arrayChannelGroups() {
    return groups;
}

const eArrayChannelGroup* findArrayChannelGroup(int id) {
    // Id 4098 gives index 2, the row of "CANain".
    return isArrayGroupId(id) ? &groups[id - firstArrayGroupId] : nullptr;
}

Rgb arrayElementColour(int element, bool dark) {
    if (element < 1 || element > static_cast<int>(std::size(elementColours))) return {128, 128, 128};
    const ElementColour& colour = elementColours[element - 1];
    return dark ? colour.dark : colour.light;
}
