/*
 * Turns the log map's channels into sorted rows for choosing, and raw values and limits into the
 * user's units. The list of receivable channels is filtered from the full one, so a channel that
 * cannot be chosen is missing from both. Rows carry the record index, which leads back to the
 * entry.
 */
#include "Application/liveData/channelChoices.h"

#include "Application/liveData/logMap.h"
#include "Foundation/settings/appSettings.h"

#include <algorithm>
#include <cmath>

namespace {

bool canBeChosen(const eLogMapEntry& channel) {
    return !channel.userName.empty() && channel.userName != "None" && !channel.isPlaceholder() &&
           channel.isAvailable();
}

} // namespace

// The sort is stable: rows with equal text keep the order in which they came.
void sortByText(std::vector<ChannelChoice>& choices) {
    std::ranges::stable_sort(choices, {}, &ChannelChoice::text);
}

std::vector<ChannelChoice> buildChannelChoices(const eLogMap& map, bool withNone) {
    std::vector<ChannelChoice> choices;
    for (int i = 0; i < map.channelCount(); ++i)
        if (canBeChosen(map.channels()[i])) choices.push_back({map.channels()[i].userName, i});
    sortByText(choices);
    // Goes in after sorting, so that it stands first whatever the names are.
    if (withNone) choices.insert(choices.begin(), {"<None>", noChannel});
    return choices;
}

std::vector<ChannelChoice> buildReceivableChannelList(const eLogMap& map) {
    constexpr const char* families[] = {"gpsSpeed",
                                        "wheelSpeed",
                                        "canSwitch",
                                        "CANain",
                                        "drivenSpeed",
                                        "undrivenSpeed",
                                        "vssSpeed",
                                        "canBusRevLimiterTarget",
                                        "rotarySwitchCAN",
                                        "wboLambda",
                                        "lateralG",
                                        "CLT",
                                        "IAT"};
    std::vector<ChannelChoice> choices = buildChannelChoices(map, false);
    // Families match by the start of the name, while "RPM2nd" must match as a whole. Channels of
    // the group "Debug" go even if their name fits. The list was built without "<None>", so each
    // row has an entry.
    std::erase_if(choices, [&](const ChannelChoice& choice) {
        const eLogMapEntry& channel = map.entryAt(choice.channel);
        const auto isFamily = [&](const char* family) { return channel.name.StartsWith(family); };
        return channel.isInGroup("Debug") ||
               (channel.name != "RPM2nd" && std::ranges::none_of(families, isFamily));
    });
    return choices;
}

// A divider up to 1 multiplies: 0.1 turns raw 25 into 250, and rounding 1 / 0.1 removes the
// floating-point error. A divider of 10 gives 2.50. Whole values show decimals only in imperial
// units, where the conversion can leave fractions.
wxString formatValue(const eLogMapEntry& entry, int raw) {
    const bool isWhole = entry.divider <= 1;
    const float value = isWhole ? raw * std::round(1 / entry.divider) : raw / entry.divider;
    const float shown = entry.toDisplayUnits(value);
    const wxString unit = entry.getUnitText();
    if (!isWhole) return wxString::Format("%.2f %s", shown, unit);
    if (entry.usesImperialUnits()) return wxString::Format("%.3f %s", shown, unit);
    return wxString::Format("%ld %s", std::lround(shown), unit);
}

std::pair<float, float> entryLimits(const eLogMapEntry& entry) {
    // Only the record's own limits are converted here; the gauge's ends go in as they come. Taking
    // the extremes of all four also copes with a pair in falling order.
    return std::minmax({entry.getGaugeMin(), entry.getGaugeMax(), entry.toDisplayUnits(entry.minLimit),
                        entry.toDisplayUnits(entry.maxLimit)});
}
