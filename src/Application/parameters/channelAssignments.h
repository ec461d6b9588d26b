#pragma once

#include <wx/string.h>

#include <vector>

class eConfigTreeStructure;
class eMemoryMap;

/// What uses one output or input of the ECU.
struct ChannelAssignment {
    wxString channel;      ///< "Aux 2 (Fan)" when the user has named it
    wxString users;        ///< places in the configuration tree and user functions, divided by commas
    bool conflict = false; ///< outputs only: more than one setting drives it
};

/// For the lists "Outputs assignment" and "Inputs assignment": every channel, used or not.
std::vector<ChannelAssignment> outputAssignments(eMemoryMap& map, const eConfigTreeStructure& tree);
std::vector<ChannelAssignment> inputAssignments(eMemoryMap& map, const eConfigTreeStructure& tree);
