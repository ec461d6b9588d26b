#pragma once

#include "Application/parameters/channelCatalogue.h"

class eConfigTreeStructure;

/// A setting or a user function that uses an output or an input.
struct ChannelUser {
    wxString place;                            ///< "Outputs/Fuel pump/Output" or "Fn 3"
    const eMemoryMapEntry* variable = nullptr; ///< null for functions and for whole controls
};

enum class ChannelKind { output, input };

/// The users of each channel: settings in the order of the memory map, then functions, then the controls that
/// take an H-bridge as a whole.
std::vector<std::vector<ChannelUser>> findChannelUsers(std::span<const EcuChannel> channels, ChannelKind kind,
                                                       eMemoryMap& map, const eConfigTreeStructure& tree);

/// A row of the lists "Outputs assignment" and "Inputs assignment".
struct ChannelAssignment {
    wxString channel;      ///< "Aux 2", or "Aux 2 (FAN)" when the user has named it
    wxString users;        ///< their places, divided by commas; empty for a free channel
    bool conflict = false; ///< an output with more than one user; cylinders may share their ignition output
};
std::vector<ChannelAssignment> channelAssignments(ChannelKind kind, eMemoryMap& map,
                                                  const eConfigTreeStructure& tree);
