#pragma once

#include <wx/string.h>

#include <set>
#include <utility>

class eLogMap;
class eMemoryMap;

/// The user functions, each with the ids of the live channels that it looks at.
std::set<std::pair<wxString, int>> channelsOfFunctions(eMemoryMap& map);

/// The user functions and CAN messages that name a live channel which the firmware lacks, each with the
/// channel: "Fn 3: CAN switch 17".
///
/// The ECU takes such a function all the same. One that kills the engine while a switch is off then does so
/// for good, so the user has to hear of it before anything is written.
std::set<wxString> missingChannels(eMemoryMap& map, const eLogMap& channels);
