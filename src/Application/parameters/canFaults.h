#pragma once

#include <wx/string.h>

class eConfigTreeStructure;
class eLogMap;
class eMemoryMap;

/// Why a message of the user's CAN stream cannot work in its project, in words for the user; empty when all
/// is well. To what the table itself tells come other users of the bus, and sensors without an input.
struct CanFaults {
    eMemoryMap& map;
    const eConfigTreeStructure& tree;
    const eLogMap* channels; ///< those of the map's firmware; null when they are not known

    wxString of(int message) const;
    wxString of(int message, int item) const;
};
