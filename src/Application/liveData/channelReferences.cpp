/*
 * Translates between channel numbers and three kinds of text: display names, the stored form of
 * presets, and what a user typed. The range of a number decides whether it is a math channel, a
 * group or a record index, so the id tests come before any access to the log map. Without a source
 * of math channels, their names find nothing, but their stored ids can still be written and read.
 */
#include "Application/liveData/channelReferences.h"

#include "Application/liveData/arrayChannelGroups.h"
#include "Application/liveData/logMap.h"
#include "Application/liveData/mathChannelSource.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>
#include <utility>

namespace {

constexpr const char* mathPrefix = "mathLog:";
constexpr const char* groupPrefix = "virtualLog:";

int findMathChannel(const eLogMap& map, const wxString& name) {
    return map.mathChannels ? map.mathChannels->findByName(name) : noChannel;
}

int findGroupByName(const wxString& name) {
    for (const eArrayChannelGroup& group : arrayChannelGroups())
        if (name == group.displayName) return group.id;
    return noChannel;
}

/// The number behind a prefix, when `accepts` takes it.
int idBehind(const wxString& digits, bool (*accepts)(int)) {
    // The whole text must be a number, and it must fit an `int` before the cast. The range test
    // then refuses ids of the wrong kind, such as "mathLog:4096".
    long id = 0;
    return digits.ToCLong(&id) && std::in_range<int>(id) && accepts(static_cast<int>(id))
               ? static_cast<int>(id)
               : noChannel;
}

} // namespace

wxString getChannelName(const eLogMap& map, int channel) {
    if (isMathChannelId(channel))
        return map.mathChannels ? map.mathChannels->displayName(channel)
                                : wxString::Format("math.(missing %d)", channel);
    if (const eArrayChannelGroup* group = findArrayChannelGroup(channel)) return group->displayName;
    return channel > 0 ? map.entryAt(channel).userName : wxString();
}

wxString formatMathChannelName(const eLogMap& map, int channel) {
    if (isMathChannelId(channel)) return wxString::Format("%s%d", mathPrefix, channel);
    if (isArrayGroupId(channel)) return wxString::Format("%s%d", groupPrefix, channel);
    // Here record 0 gives its name too, unlike in `getChannelName`; an index outside the map gives
    // an empty text.
    return channel >= 0 && channel < map.channelCount() ? map.channels()[channel].name : wxString();
}

int parseMathChannelName(const eLogMap& map, const wxString& text) {
    wxString digits;
    if (text.StartsWith(mathPrefix, &digits)) return idBehind(digits, isMathChannelId);
    if (text.StartsWith(groupPrefix, &digits)) return idBehind(digits, isArrayGroupId);
    // The name that people read; the stored form "mathLog:8192" has been dealt with above.
    if (text.StartsWith("math.")) return findMathChannel(map, text);
    return map.findChannelIndex(ifDefined(text));
}

Result<int> resolveChannelName(const eLogMap& map, const wxString& text, bool withMathAndArrays) {
    if (text.empty()) return noChannel;
    if (withMathAndArrays) {
        // Math channels and groups are asked first, so they win over a frame channel of the same
        // name. A group's name must match in case, a frame channel's need not.
        if (const int math = findMathChannel(map, text); math != noChannel) return math;
        if (const int group = findGroupByName(text); group != noChannel) return group;
    }
    const auto found = std::ranges::find_if(
        map.channels(), [&](const eLogMapEntry& channel) { return channel.userName.IsSameAs(text, false); });
    if (found == map.channels().end()) return Failure{localizedText(Text::channelNotFound, text)};
    return static_cast<int>(found - map.channels().begin());
}

// Ids become record indexes before they are compared, so an element that is also listed by itself
// is recognised: 4097 followed by the id of "btSwitch3" gives eight channels, not nine. What
// resolves to `noChannel` is left out.
std::vector<int> expandSpecialChannels(const eLogMap& map, std::span<const int> ids) {
    std::vector<int> channels;
    const auto add = [&](int channel) {
        if (channel != noChannel && std::ranges::find(channels, channel) == channels.end())
            channels.push_back(channel);
    };
    for (const int id : ids) {
        if (const eArrayChannelGroup* group = findArrayChannelGroup(id)) {
            for (int element = 1; element <= group->elementCount; ++element)
                add(map.getSpecialChannelIndex(id, element));
        } else {
            add(map.getChannelIndex(id));
        }
    }
    return channels;
}
