/*
 * Turns the users found for each output or input into rows of text for a list, with a mark where
 * users clash.
 */
#include "Application/parameters/channelAssignments.h"

#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/ecuPins.h"

std::vector<ChannelAssignment> channelAssignments(ChannelKind kind, eMemoryMap& map,
                                                  const eConfigTreeStructure& tree) {
    const auto channels = kind == ChannelKind::output ? ecuOutputs() : ecuInputs();
    const auto users = findChannelUsers(channels, kind, map, tree);
    std::vector<ChannelAssignment> rows;
    for (std::size_t i = 0; i < channels.size(); ++i) {
        // The lists in users run parallel to channels, not to rows, so a row's position cannot
        // serve as an index into either.
        if (kind == ChannelKind::input && !hasInput(channels[i].name)) continue;
        ChannelAssignment& row = rows.emplace_back();
        row.channel =
            map.userNames.labelWithUserName(channels[i].name, eUserNames::LabelStyle::nameInBrackets);
        for (const ChannelUser& user : users[i])
            row.users += (row.users.empty() ? "" : ", ") + user.place;
        row.conflict = !clashingUsers(users[i]).empty();
    }
    return rows;
}
