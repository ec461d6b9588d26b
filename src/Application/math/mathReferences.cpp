/*
 * Splits, rewrites and resolves the channel references in a formula's brackets, and finds the
 * formulas that depend on the user's units. Frame channels pass through usableLogChannel, both in
 * the search by name and in the unit check. referenceText tests a display name by sending it back
 * through logChannelIdByName.
 */
#include "Application/math/mathReferences.h"

#include "Application/liveData/channelReferences.h"
#include "Application/liveData/logMap.h"
#include "Application/math/mathChannels.h"

#include <algorithm>
#include <charconv>
#include <functional>

std::optional<Lookback> splitLookback(std::string_view reference) {
    // The last minus splits, so a name may contain others: "A-B-2" gives "A-B" and 2 samples.
    const std::size_t minus = reference.rfind('-');
    if (minus == std::string_view::npos) return std::nullopt;
    Lookback lookback{trimWhitespace(reference.substr(0, minus))};
    const std::string_view digits = trimWhitespace(reference.substr(minus + 1));
    const auto [end, error] = std::from_chars(digits.begin(), digits.end(), lookback.samples);
    // An empty number, or one with something behind it as in "2.5", makes no look-back.
    if (lookback.name.empty() || error != std::errc() || end != digits.end()) return std::nullopt;
    return lookback;
}

wxString withNewName(const MathChannel& user, const MathChannel& renamed) {
    wxString formula = user.expression;
    std::size_t start = 0;
    for (std::size_t i = 0; i < user.referenceIds.size(); ++i) {
        // Moves on for references that stay as they are too, because the i-th id belongs to the
        // i-th opening bracket.
        start = formula.find('[', start) + 1;
        if (user.referenceIds[i] != renamed.id) continue;
        wxString reference = renamed.name;
        if (const int samples = user.program.referenceLookbacks[i]) reference << '-' << samples;
        formula.replace(start, formula.find(']', start) - start, reference);
    }
    return formula;
}

std::set<wxString> channelsInUserUnits(const MathChannels& all, const eLogMap& map) {
    std::set<wxString> names;
    const std::function<bool(int)> counts = [&](int id) {
        // One reference that counts is enough, however many formulas lie between. The recursion
        // ends only if no formula leads back to itself.
        if (const MathChannel* channel = all.findById(id))
            return std::ranges::any_of(channel->referenceIds, counts);
        const eLogMapEntry* channel = usableLogChannel(map, id);
        return channel && channel->unitKind() != UnitKind::none;
    };
    for (const auto& [id, channel] : all.channels)
        if (counts(id)) names.insert(channel.name);
    return names;
}

const eLogMapEntry* usableLogChannel(const eLogMap& map, int id) {
    const int index = map.getChannelIndex(id);
    if (index == noChannel || isClientChannelId(id)) return nullptr;
    const eLogMapEntry& channel = map.entryAt(index);
    return channel.isAvailable() && !channel.isPlaceholder() ? &channel : nullptr;
}

int logChannelIdByName(const eLogMap& map, const wxString& name) {
    // The names of all channels are tried before any display name, so a display name cannot hide
    // another channel's name.
    for (const bool byDisplayName : {false, true})
        for (const eLogMapEntry& channel : map.channels())
            if (name.IsSameAs(byDisplayName ? channel.userName : channel.name, false) &&
                usableLogChannel(map, channel.guid))
                return channel.guid;
    return noChannel;
}

wxString referenceText(const eLogMap& map, int channel) {
    const wxString shown = getChannelName(map, channel);
    const bool leadsBack =
        isMathChannelId(channel) ||
        (hasOnlyNameCharacters(shown) && logChannelIdByName(map, shown) == map.getChannelId(channel));
    return "[" + (leadsBack ? shown : map.entryAt(channel).name) + "]";
}
