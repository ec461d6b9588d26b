#pragma once

#include <wx/string.h>

#include <vector>

class eMemoryMap;
class eMemoryMapEntry;

struct ListChoice {
    wxString label;
    int value;        ///< raw
    wxString users{}; ///< of an output that somebody else has; see `usersInList`
};

/// What the user can pick for a list variable: the items that this edition has, with its connector pins and
/// with the names that the user gave to inputs, outputs and functions.
std::vector<ListChoice> listChoices(const eMemoryMapEntry& variable, eMemoryMap& map);
