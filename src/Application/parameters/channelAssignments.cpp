#include "Application/parameters/channelAssignments.h"

#include "Application/configTree/configTree.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/userLogic/userFunctions.h"

#include <algorithm>

namespace {

void addFunctions(const eUserFunctions& functions, ChannelKind kind, int code,
                  std::vector<ChannelUser>& users) {
    const auto next = [&](int from) {
        return kind == ChannelKind::output ? functions.findFunctionByOutput(from, code)
                                           : functions.findFunctionByChannel(from, code);
    };
    for (int n = next(0); n >= 0; n = next(n + 1))
        users.push_back({.place = wxString::Format("Fn %d", n + 1)});
}

bool isIgnitionOutput(const ChannelUser& user) {
    return user.place.StartsWith("Ignition/Coils/Ignition outputs");
}

} // namespace

std::vector<std::vector<ChannelUser>> findChannelUsers(std::span<const EcuChannel> channels, ChannelKind kind,
                                                       eMemoryMap& map, const eConfigTreeStructure& tree) {
    std::vector<std::vector<ChannelUser>> users(channels.size());
    for (const eMemoryMapEntry& variable : map.variables()) {
        if (!(kind == ChannelKind::output ? selectsOutput(variable) : selectsInput(variable))) continue;
        const int channel = findSelectedChannel(channels, variable);
        if (channel >= 0) users[channel].push_back({tree.variablePathText(variable.name), &variable});
    }

    const eUserFunctions functions(map);
    const auto claims = kind == ChannelKind::output ? activeOutputClaims(map) : std::vector<OutputClaim>();
    for (std::size_t i = 0; i < channels.size(); ++i) {
        if (functions.isBound()) addFunctions(functions, kind, channels[i].code, users[i]);
        for (const OutputClaim& claim : claims)
            if (claim.covers(channels[i].code)) users[i].push_back({.place = claim.place});
    }
    return users;
}

std::vector<ChannelAssignment> channelAssignments(ChannelKind kind, eMemoryMap& map,
                                                  const eConfigTreeStructure& tree) {
    const auto channels = kind == ChannelKind::output ? ecuOutputs() : ecuInputs();
    const auto users = findChannelUsers(channels, kind, map, tree);
    std::vector<ChannelAssignment> rows;
    for (std::size_t i = 0; i < channels.size(); ++i) {
        ChannelAssignment& row = rows.emplace_back();
        row.channel =
            map.userNames.labelWithUserName(channels[i].name, eUserNames::LabelStyle::nameInBrackets);
        for (const ChannelUser& user : users[i])
            row.users += (row.users.empty() ? "" : ", ") + user.place;
        row.conflict = kind == ChannelKind::output && users[i].size() > 1 &&
                       !std::ranges::all_of(users[i], isIgnitionOutput);
    }
    return rows;
}
