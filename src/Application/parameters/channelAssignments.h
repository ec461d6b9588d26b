#pragma once

#include "Application/parameters/channelUsers.h"

/// A row of the lists "Outputs assignment" and "Inputs assignment".
struct ChannelAssignment {
    wxString channel;      ///< "Aux 2", or "Aux 2 (FAN)" when the user has named it
    wxString users;        ///< their places, divided by commas; empty for a free channel
    bool conflict = false; ///< its users do not go together
};
std::vector<ChannelAssignment> channelAssignments(ChannelKind kind, eMemoryMap& map,
                                                  const eConfigTreeStructure& tree);
