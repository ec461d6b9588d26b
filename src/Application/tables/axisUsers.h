#pragma once

#include "Application/tables/axisRules.h"

#include <wx/string.h>

#include <vector>

class eConfigTreeStructure;

/// A table of the configuration tree with the axes that it has now.
struct AxisUser {
    eMemoryMapTblEntry* table;
    TableAxes axes;
};

/// All tables over an axis, each once.
std::vector<AxisUser> findAxisUsers(const eMemoryMapTblEntry& axis, eMemoryMap& map,
                                    const eConfigTreeStructure& tree);

/// Where the user finds the tables over an axis, as in "Fueling / VE table 1"; sorted.
std::vector<wxString> axisUserPaths(const eMemoryMapTblEntry& axis, eMemoryMap& map,
                                    const eConfigTreeStructure& tree);
