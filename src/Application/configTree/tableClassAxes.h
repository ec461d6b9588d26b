#pragma once

#include <wx/string.h>

#include <vector>

class eMemoryMap;
struct eParamBlock;

/// The axis tables that a table can have, by name. Most tables have the ones of their definition; some window
/// classes choose, for example between manifold pressure and throttle position. None for a table that the map
/// lacks, nor for an axis that it does not have.
std::vector<wxString> tableClassAxes(const eParamBlock& table, const eMemoryMap& map);        ///< X
std::vector<wxString> tableClassAxesForLoad(const eParamBlock& table, const eMemoryMap& map); ///< Y
