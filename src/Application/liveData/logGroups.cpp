/*
 * Builds the channel groups of a log map. Groups written in the definition are read first, their
 * items resolved by name to record indices. Only when there are none are groups derived from the
 * memberships that the channels themselves carry.
 */
#include "Application/liveData/logGroups.h"

#include "Foundation/helpers/xmlHelpers.h"

#include <algorithm>

namespace {

constexpr int negatedColour = 7;

eLogSymbol readGroup(const wxXmlNode& element, const NameIndex& byName) {
    eLogSymbol group{element.GetAttribute("name", "undefined symbol"), {}};
    for (const wxXmlNode& item : XmlChildren(&element, "item")) {
        // An item whose name no channel has is left out; the others keep their order.
        const int index = byName.find(item.GetAttribute("name", "undefined item"));
        if (index >= 0)
            group.members.push_back({index, static_cast<int>(attributeAsLong(&item, "color", 0))});
    }
    return group;
}

// Members come in channel order. A negated membership gets the fixed colour instead of the
// channel's own.
eLogSymbol deriveGroup(const wxString& name, std::span<const eLogMapEntry> channels) {
    eLogSymbol group{name, {}};
    for (int i = 0; i < std::ssize(channels); ++i)
        for (const eLogMapEntry::Membership& membership : channels[i].groups)
            if (membership.group == name)
                group.members.push_back({i, membership.negated ? negatedColour : channels[i].colour});
    return group;
}

} // namespace

std::vector<wxString> collectGroupNames(std::span<const eLogMapEntry> channels) {
    std::vector<wxString> names;
    for (const eLogMapEntry& channel : channels)
        for (const eLogMapEntry::Membership& membership : channel.groups)
            if (membership.group != "Debug" && std::ranges::find(names, membership.group) == names.end())
                names.push_back(membership.group);
    return names;
}

std::vector<eLogSymbol> readLogGroups(const wxXmlNode* logGroups, std::span<const eLogMapEntry> channels) {
    NameIndex byName(NameIndex::Case::sensitive);
    for (const eLogMapEntry& channel : channels)
        byName.add(channel.name);
    std::vector<eLogSymbol> groups;
    for (const wxXmlNode& element : XmlChildren(logGroups, "group"))
        groups.push_back(readGroup(element, byName));
    // One group element is enough to rule out derived groups, even if none of its items was found.
    if (!groups.empty()) return groups;

    std::vector<wxString> names = collectGroupNames(channels);
    // Case is ignored, so "boost" comes before "Fuel"; names that differ only in case stay in
    // order of appearance.
    std::ranges::stable_sort(names, [](const wxString& a, const wxString& b) { return a.CmpNoCase(b) < 0; });
    for (const wxString& name : names)
        groups.push_back(deriveGroup(name, channels));
    return groups;
}
