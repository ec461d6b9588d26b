/*
 * Collects, when constructed, the channels whose users clash, and answers questions from that
 * list. The constructor gets the users of each channel from `findChannelUsers` and keeps a pin
 * only if `clashingUsers` leaves somebody. Later edits do not show in an existing object, which is
 * how `newSince` can compare two moments.
 */
#include "Application/parameters/pinConflicts.h"

#include "Application/configTree/configTree.h"
#include "Application/memoryMap/memoryMap.h"

#include <algorithm>

namespace {

/// The lists of inputs show them all, except those that few settings can pick and what is no pin at all.
std::vector<EcuChannel> inputsWithOneOwner() {
    std::vector<EcuChannel> inputs(ecuInputs().begin(), ecuInputs().end());
    for (const char* name : {"TPS", "CAM #2 input", "Flex fuel input", "Gearbox control"})
        inputs.push_back({name});
    return inputs;
}

} // namespace

PinConflicts::PinConflicts(eMemoryMap& map, const eConfigTreeStructure& tree) : m_tree(&tree) {
    const auto add = [&](std::span<const EcuChannel> channels, ChannelKind kind) {
        // `users[i]` belongs to `channels[i]`; the name and the users of a pin are joined by that
        // index alone.
        const auto users = findChannelUsers(channels, kind, map, tree);
        for (std::size_t i = 0; i < channels.size(); ++i)
            if (auto clashing = clashingUsers(users[i]); !clashing.empty())
                m_pins.push_back({map.userNames.labelWithUserName(channels[i].name,
                                                                  eUserNames::LabelStyle::nameInBrackets),
                                  std::move(clashing)});
    };
    add(ecuOutputs(), ChannelKind::output);
    // The span looks into a temporary vector, which lives until this call ends, so `add` must not
    // keep it.
    add(inputsWithOneOwner(), ChannelKind::input);
}

wxString PinConflicts::conflictsOf(const eMemoryMapEntry& variable) const {
    wxString lines;
    for (const Pin& pin : m_pins) {
        // Compares addresses, so `variable` must be the entry of the map that the object was made
        // from.
        const auto own = std::ranges::find(pin.users, &variable, &ChannelUser::variable);
        if (own == pin.users.end()) continue;
        for (const ChannelUser& other : pin.users) {
            if (&other == &*own || !own->clashesWith(other)) continue;
            // The other's reason replaces its place only when the asking setting has none of its
            // own.
            const bool isTold = own->reason.empty() && !other.reason.empty();
            const wxString line = "- " + (isTold ? other.reason : other.place) + " \n";
            if (!lines.Contains(line)) lines += line; // a control may take several pins
        }
    }
    // An object made without a map leaves here too, before the null `m_tree` would be used.
    if (lines.empty()) return lines;
    return wxString::Format("The following entries have the same value as %s \n\n",
                            m_tree->variablePathText(variable.name)) +
           lines;
}

bool PinConflicts::Pin::hasPlace(const wxString& place) const {
    return std::ranges::any_of(users, [&](const ChannelUser& user) { return user.place == place; });
}

wxString PinConflicts::newSince(const PinConflicts& before) const {
    wxString lines;
    for (const Pin& pin : m_pins) {
        const auto old = std::ranges::find(before.m_pins, pin.name, &Pin::name);
        const auto wasThere = [&](const ChannelUser& user) {
            return old != before.m_pins.end() && old->hasPlace(user.place);
        };
        // A pin counts as soon as one place is new, and its line then names all users. From A, B
        // to A, B, C gives a line with three places; the way back gives none.
        if (std::ranges::all_of(pin.users, wasThere)) continue;
        wxString places;
        for (const ChannelUser& user : pin.users)
            places += (places.empty() ? "" : ", ") + user.place;
        lines += pin.name + ": " + places + "\n";
    }
    return lines;
}
