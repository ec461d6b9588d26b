#pragma once

#include <wx/string.h>

#include <vector>

class eMemoryMap;
struct eParamBlock;

/// The names of the axis tables between which a table's window class may choose, X and Y. For whoever
/// copies or describes a table with all that belongs to it. A table that the map lacks has none.
std::vector<wxString> tableClassAxes(const eParamBlock& table, const eMemoryMap& map);
std::vector<wxString> tableClassAxesForLoad(const eParamBlock& table, const eMemoryMap& map);
