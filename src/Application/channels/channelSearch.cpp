/*
 * Builds the lists of channels from which a user chooses, and narrows such a list by typed words.
 * Frame channels come from the log map; array groups and math channels are appended on request,
 * after which the list is sorted again. The search works on the finished texts and returns
 * positions in the list, so its result holds only while that list stays unchanged.
 */
#include "Application/channels/channelSearch.h"

#include "Application/liveData/arrayChannelGroups.h"
#include "Application/liveData/logMap.h"
#include "Application/liveData/mathChannelSource.h"
#include "Foundation/helpers/textHelpers.h"

#include <algorithm>

namespace {

wxString unitOf(const eLogMap& map, int channel) {
    if (isMathChannelId(channel)) return map.mathChannels->unit(channel);
    if (!isArrayGroupId(channel)) return map.entryAt(channel).getUnitText();
    // Elements count from 1, and the map may lack some of them, so the first one present supplies
    // the unit for the whole group.
    for (int element = 1; element <= findArrayChannelGroup(channel)->elementCount; ++element) {
        const int index = map.getSpecialChannelIndex(channel, element);
        if (index != noChannel) return map.entryAt(index).getUnitText();
    }
    return {};
}

void addClientChannels(std::vector<ChannelChoice>& choices, const eLogMap& map) {
    for (const eArrayChannelGroup& group : arrayChannelGroups())
        choices.push_back({group.displayName, group.id});
    if (!map.mathChannels) return;
    for (const int id : map.mathChannels->ids())
        choices.push_back({map.mathChannels->displayName(id), id});
}

} // namespace

std::vector<ChannelChoice> allChannelChoices(const eLogMap& map, bool withClientChannels) {
    std::vector<ChannelChoice> choices = buildChannelChoices(map, true);
    if (withClientChannels) {
        addClientChannels(choices, map);
        sortByText(choices);
    }
    return choices;
}

std::vector<ChannelChoice> displayedChannels(const eLogMap& map, bool withClientChannels) {
    std::vector<ChannelChoice> choices = buildChannelChoices(map, false);
    // Client channels are added only after this step, because their ids are no record indexes for
    // entryAt. Testing for 0 first keeps that record out of the group lookup.
    std::erase_if(choices, [&](const ChannelChoice& choice) {
        return choice.channel == 0 || map.entryAt(choice.channel).isInGroup("Debug");
    });
    if (withClientChannels) addClientChannels(choices, map);
    for (ChannelChoice& choice : choices)
        if (const wxString unit = unitOf(map, choice.channel); !unit.empty())
            choice.text += " (" + unit + ")";
    sortByText(choices);
    return choices;
}

FoundChannels searchChannels(std::span<const ChannelChoice> channels, const wxString& search,
                             const wxString& wanted) {
    const wxArrayString words = splitToArray(search.Lower(), ' ');
    FoundChannels found;
    int begins = -1, equals = -1;
    for (int i = 0; i < std::ssize(channels); ++i) {
        const wxString name = channels[i].text.Lower();
        if (!std::ranges::all_of(words, [&](const wxString& word) { return name.Contains(word); })) continue;
        const int place = static_cast<int>(found.indexes.size());
        found.indexes.push_back(i);
        // The first name with the right beginning is kept, whereas the last one equal to `wanted`
        // wins. Both are places in `indexes`, not in `channels`.
        if (begins < 0 && !words.empty() && name.StartsWith(words[0])) begins = place;
        if (name.IsSameAs(wanted, false)) equals = place;
    }
    if (!found.indexes.empty()) found.best = equals >= 0 ? equals : std::max(begins, 0);
    return found;
}
