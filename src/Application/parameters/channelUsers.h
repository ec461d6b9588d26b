#pragma once

#include "Application/parameters/channelCatalogue.h"

class eConfigTreeStructure;
class eMemoryMap;

/// Whoever uses an output or an input. What is switched off uses nothing.
struct ChannelUser {
    /// Who may be there together: readers with everybody, and cylinders or axles among themselves.
    enum class Role { reader, ignition, injection, axleSpeed, owner };

    wxString place; ///< "Outputs/Fuel pump/Output", "Fn 3" or "CAN message 2"
    Role role = Role::owner;
    const eMemoryMapEntry* variable = nullptr; ///< null for functions and messages
    wxString reason{}; ///< why a control takes the channel as a whole, in words for the user; mostly empty
    /// Cylinders can share an output when theirs are equal, or one is 0.
    int partners = 0;

    bool clashesWith(const ChannelUser& other) const;
};

/// Those of a channel's users who cannot be there with all others.
std::vector<ChannelUser> clashingUsers(std::span<const ChannelUser> users);

/// Behind a channel in a list: ": Outputs/Fuel pump/Output +1". Empty for a free one.
wxString usersInList(std::span<const ChannelUser> users);

enum class ChannelKind { output, input };

/// The users of each channel: settings in the order of the memory map, then functions, then messages, then
/// the controls that take it without a setting that picks it.
std::vector<std::vector<ChannelUser>> findChannelUsers(std::span<const EcuChannel> channels, ChannelKind kind,
                                                       eMemoryMap& map, const eConfigTreeStructure& tree);

/// A row of the lists "Outputs assignment" and "Inputs assignment".
struct ChannelAssignment {
    wxString channel;      ///< "Aux 2", or "Aux 2 (FAN)" when the user has named it
    wxString users;        ///< their places, divided by commas; empty for a free channel
    bool conflict = false; ///< its users do not go together
};
std::vector<ChannelAssignment> channelAssignments(ChannelKind kind, eMemoryMap& map,
                                                  const eConfigTreeStructure& tree);
