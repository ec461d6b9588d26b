/*
 * Builds a `Fault` for each output or input whose users clash, outputs first. `findPinFaults`
 * finds the clashing users, and `faultAt` records their places and writes a text for each user
 * that has a variable. That text joins the heading from `reasonFor` with the lines from
 * `othersAt`, so each row reads from its own point of view.
 */
#include "Application/configTree/configTree.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/channelUsers.h"
#include "Application/parameters/faults.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>

namespace {

/// The lists of inputs show them all, except those that few settings can pick and what is no pin at all.
std::vector<EcuChannel> inputsWithOneOwner() {
    std::vector<EcuChannel> inputs(ecuInputs().begin(), ecuInputs().end());
    for (const char* name : {"TPS", "CAM #2 input", "Flex fuel input", "Gearbox control"})
        inputs.push_back({name});
    return inputs;
}

/// For the row of one who clashes: the places of all others.
wxString othersAt(const ChannelUser& own, const std::vector<ChannelUser>& users) {
    wxString lines;
    for (const ChannelUser& other : users) {
        // Tells users apart by address, so `own` must be an element of `users` and not a copy.
        if (&other == &own || !own.clashesWith(other)) continue;
        const bool isTold = own.reason.empty() && !other.reason.empty();
        const wxString line = "- " + (isTold ? other.reason : other.place) + " \n";
        // One who appears several times with the same words is listed once.
        if (!lines.Contains(line)) lines += line;
    }
    return lines;
}

wxString reasonFor(const ChannelUser& own, bool areCylinders) {
    if (!areCylinders) return wxString::Format("The following entries have the same value as %s ", own.place);
    // Reached only when all users are cylinders of one role. Any role but ignition gets the text
    // about injectors.
    return localizedText(own.role == ChannelUser::Role::ignition ? Text::coilSharedOutOfTurn
                                                                 : Text::injectorsSharedUnevenly);
}

Fault faultAt(const wxString& pin, const std::vector<ChannelUser>& users) {
    // Cylinders that cannot share theirs are no news while the user is still entering the firing order.
    const bool areCylinders = std::ranges::all_of(users, [&](const ChannelUser& user) {
        // A single user without partners, or a coil beside an injector, makes the whole fault one
        // of kind `pin`.
        return user.partners != 0 && user.role == users.front().role;
    });
    Fault fault{areCylinders ? Fault::Kind::conflict : Fault::Kind::pin, pin, {}};
    for (const ChannelUser& user : users) {
        fault.details.insert(user.place);
        // Users without a variable have no row to mark, but their places are in the details and in
        // the texts of the others.
        if (user.variable)
            fault.rows.emplace(user.variable->name,
                               reasonFor(user, areCylinders) + "\n\n" + othersAt(user, users));
    }
    return fault;
}

} // namespace

std::vector<Fault> findPinFaults(eMemoryMap& map, const eConfigTreeStructure& tree) {
    std::vector<Fault> faults;
    const auto add = [&](std::span<const EcuChannel> channels, ChannelKind kind) {
        // The result runs parallel to `channels`, so the index links each list of users to its
        // channel.
        const auto users = findChannelUsers(channels, kind, map, tree);
        for (std::size_t i = 0; i < channels.size(); ++i)
            if (const auto clashing = clashingUsers(users[i]); !clashing.empty())
                faults.push_back(faultAt(
                    map.userNames.labelWithUserName(channels[i].name, eUserNames::LabelStyle::nameInBrackets),
                    clashing));
    };
    add(ecuOutputs(), ChannelKind::output);
    // The temporary vector behind the span lives until the call returns. The faults hold their own
    // label, not the channel.
    add(inputsWithOneOwner(), ChannelKind::input);
    return faults;
}
