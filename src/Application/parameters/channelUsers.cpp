/*
 * Finds out who uses each output or input and which of these users cannot share it.
 * findChannelUsers keeps one list for each channel, at the channel's index: a pass over the map's
 * variables fills it first, then addUserLogic adds functions and CAN messages, and the table of
 * controls comes last. Each user gets a role and, for cylinders, a partner number, and clashesWith
 * decides from these two alone. Users point to variables in the map, so the map must outlive the
 * lists.
 */
#include "Application/parameters/channelUsers.h"

#include "Application/configTree/configTree.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/ecuPins.h"
#include "Application/parameters/functionNeeds.h"
#include "Application/parameters/parameterRules.h"
#include "Application/userLogic/canStreamEdit.h"
#include "Application/userLogic/operatorFields.h"
#include "Application/userLogic/userFunctions.h"

#include <algorithm>
#include <map>

namespace {

/// Takes channels in a certain mode, without a setting that picks them.
struct Control {
    // The setting that turns the control on. It also gives the user's place when the field place
    // is empty.
    Choice mode;
    std::initializer_list<const char*> channels;
    const char* reason = "";
    const char* place = ""; ///< when the mode's row does not say what it is

    bool takes(const EcuChannel& channel) const {
        return std::ranges::any_of(channels, [&](const char* name) { return channel.name == name; });
    }
};

// Outputs and inputs stand together here. An entry whose channels are not in the span being
// searched simply matches nothing.
constexpr Control controls[] = {
    {{"dbwMode", {1}},
     {"HBRIDGE1 A", "HBRIDGE1 B"},
     "H-Bridge output is used by  electronic throttle (DBW)!"},
    {{"idleValveType", {3, 5}},
     {"HBRIDGE1 A", "HBRIDGE1 B", "HBRIDGE2 A", "HBRIDGE2 B"},
     "H-Bridge output is used by Idle control (stepper motor!)"},
    {{"boostControlType", {2}},
     {"HBRIDGE2 A", "HBRIDGE2 B"},
     "H-Bridge output is used by boost control (electronic wastegate)!",
     "Boost/Parameters/EWG"},
    {{"cam2Pattern"}, {"CAM #2 input"}},
    {{"dsgEnable"}, {"Gearbox control"}},
    {{"dkgEnable"}, {"Gearbox control"}},
    {{"htgEnable"}, {"Gearbox control"}},
};

ChannelUser::Role roleOf(const eMemoryMapEntry& variable, ChannelKind kind) {
    using enum ChannelUser::Role;
    if (kind == ChannelKind::output)
        return variable.name.StartsWith("ignCyl")     ? ignition
               : variable.listName() == "injectorIdx" ? injection
                                                      : owner;
    // The switches of clutch and brake own their input even when their list is not one that
    // connectsSensor knows.
    const bool isPedal = variable.name == "clutchSwitchInput" || variable.name == "brakeSwitchInput";
    if (!connectsSensor(variable) && !isPedal) return reader;
    // Several axles may take their speed from one input, so they get a role that does not clash
    // with itself.
    return variable.listName() == "axleSource" ? axleSpeed : owner;
}

/// Two cylinders can share a coil when their pistons move together, since only one of them has a mixture
/// then.
int partnersAtCoil(const eMemoryMapEntry& variable, const eMemoryMap& map) {
    const int cylinders = map.getRawValueByName("numCylinders");
    // A partner number of 0 goes with every other cylinder, so sharing is not restricted here.
    if (map.getRawValueByName("sparkDistribution") != 0) return 0;
    // Pistons that move together fire half a cycle apart. With four cylinders and the firing order
    // 1-3-4-2, half is 2 and the events give 1, 2, 1, 2, so cylinders 1 and 4 may share a coil,
    // and so may 3 and 2. An odd number has no such pairs: half is then the whole count, and each
    // cylinder gets a number of its own.
    const int half = cylinders % 2 ? cylinders : cylinders / 2;
    for (int event = 0; event < cylinders; ++event) {
        const int cylinder = map.getRawValueByName(wxString::Format("firingOrder%d", event + 1));
        if (variable.name == wxString::Format("ignCyl%d", cylinder)) return event % half + 1;
    }
    return 0;
}

/// An injector opens for each cylinder of its output. Where some outputs have more cylinders than others,
/// those get too much fuel.
int partnersAtInjector(const eMemoryMapEntry& variable, const eMemoryMap& map) {
    // Cylinders on each output. Those with output 0 are left out, so they do not make the shares
    // uneven.
    std::map<int, int> shares;
    for (int cylinder = 1; cylinder <= map.getRawValueByName("numCylinders"); ++cylinder)
        if (const int output = map.getRawValueByName(wxString::Format("injCyl%d", cylinder)); output != 0)
            ++shares[output];
    const auto isUneven = [&](const auto& share) { return share.second != shares.begin()->second; };
    // The last character of the name differs between cylinders 1 to 9, so in the uneven case no
    // two of them may share an output. Four cylinders on outputs 1, 1, 2, 3 give the shares 2, 1,
    // 1, and cylinders 1 and 2 clash; on 1, 1, 2, 2 all get 0 and may share.
    return std::ranges::any_of(shares, isUneven) ? variable.name.Last().GetValue() : 0;
}

int partnersOf(const eMemoryMapEntry& variable, const eMemoryMap& map) {
    return variable.name.StartsWith("ignCyl")   ? partnersAtCoil(variable, map)
           : variable.name.StartsWith("injCyl") ? partnersAtInjector(variable, map)
                                                : 0;
}

/// Functions and CAN messages name a channel by its code.
void addUserLogic(const EcuChannel& channel, ChannelKind kind, eMemoryMap& map,
                  std::vector<ChannelUser>& users) {
    // An id of 0 means that nothing is chosen, and must not match a channel with a zero code.
    const auto isChannel = [&](int id) { return id && (id == channel.code || id == channel.valueCode); };
    const bool isOutput = kind == ChannelKind::output;
    const auto role = isOutput ? ChannelUser::Role::owner : ChannelUser::Role::reader;

    const eUserFunctions functions(map);
    const auto uses = [&](int n) {
        // A function has one output, but can read channels in each of its operators.
        if (isOutput) return isChannel(functions.function(n).output);
        for (int i = 0; i < functions.operatorCount(n); ++i)
            if (std::ranges::any_of(channelsOf(functions.operatorAt(n, i)), isChannel)) return true;
        return false;
    };
    for (int n = 0; functions.isBound() && n < eUserFunctionsTable::functionCount; ++n)
        if (uses(n)) users.push_back({functions.functionLabel(n), role});

    // Messages only read channels, so the stream is left out for outputs, as it is for a map
    // without one.
    const eUserCANStreamTable* const stream = isOutput ? nullptr : canStreamOf(map);
    for (int message = 0; stream && message < stream->messageCount(); ++message)
        if (!stream->messages[message].isReceived &&
            std::ranges::any_of(stream->itemsOf(message), isChannel, &eUserCANItem::channel))
            users.push_back({wxString::Format("CAN message %d", message + 1), role});
}

} // namespace

bool ChannelUser::clashesWith(const ChannelUser& other) const {
    if (role == Role::reader || other.role == Role::reader) return false;
    // The numbers count only when both are set: 1 and 2 clash, but 2 and 2 do not, nor do 0 and 2.
    const bool isNoPartner = partners && other.partners && partners != other.partners;
    // Asking for an owner on this side is enough, since an owner on the other side differs in role
    // from everyone else.
    return role == Role::owner || role != other.role || isNoPartner;
}

std::vector<ChannelUser> clashingUsers(std::span<const ChannelUser> users) {
    std::vector<ChannelUser> clashing;
    // A user is told from itself by its address, because two users may have the same content.
    for (const ChannelUser& user : users)
        if (std::ranges::any_of(
                users, [&](const ChannelUser& other) { return &other != &user && user.clashesWith(other); }))
            clashing.push_back(user);
    return clashing;
}

wxString usersInList(std::span<const ChannelUser> users) {
    if (users.empty()) return {};
    // Three users give the place of the first and "+2"; a single one gets no number.
    const int others = static_cast<int>(users.size()) - 1;
    return ": " + users.front().place + (others ? wxString::Format(" +%d", others) : wxString());
}

std::vector<std::vector<ChannelUser>> findChannelUsers(std::span<const EcuChannel> channels, ChannelKind kind,
                                                       eMemoryMap& map, const eConfigTreeStructure& tree) {
    std::vector<std::vector<ChannelUser>> users(channels.size());
    for (const eMemoryMapEntry& variable : map.variables()) {
        if (!(kind == ChannelKind::output ? selectsOutput(variable) : selectsInput(variable))) continue;
        const int channel = findSelectedChannel(channels, variable);
        // The index is −1 for "None" and for labels that are no channel, so it is tested before it
        // selects a list.
        if (channel >= 0 && isInUse(variable, map, tree))
            users[channel].push_back({.place = tree.variablePathText(variable.name),
                                      .role = roleOf(variable, kind),
                                      .variable = &variable,
                                      .partners = partnersOf(variable, map)});
    }
    for (std::size_t i = 0; i < channels.size(); ++i) {
        addUserLogic(channels[i], kind, map, users[i]);
        // A control owns its channels, so with dbwMode at 1 an output setting that picks HBRIDGE1
        // A clashes with it.
        for (const Control& control : controls)
            if (control.mode.isMade(map) && control.takes(channels[i]))
                users[i].push_back(
                    {*control.place ? wxString(control.place) : tree.variablePathText(control.mode.setting),
                     ChannelUser::Role::owner, map.getVariable(control.mode.setting), control.reason});
    }
    return users;
}

std::vector<ChannelAssignment> channelAssignments(ChannelKind kind, eMemoryMap& map,
                                                  const eConfigTreeStructure& tree) {
    const auto channels = kind == ChannelKind::output ? ecuOutputs() : ecuInputs();
    const auto users = findChannelUsers(channels, kind, map, tree);
    std::vector<ChannelAssignment> rows;
    for (std::size_t i = 0; i < channels.size(); ++i) {
        // An input without a pin on the present unit gets no row, even if a setting still picks
        // it.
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
