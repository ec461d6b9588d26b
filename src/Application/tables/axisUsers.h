#pragma once

#include "Application/tables/axisRules.h"

#include <wx/string.h>

#include <span>
#include <vector>

class eConfigTreeStructure;

/// A table of the configuration tree with the axes that it has now.
struct AxisUser {
    eMemoryMapTblEntry* table;
    TableAxes axes;
};

/// The page that edits a table; null without one.
const eParamBlock* findTableNode(const wxString& table, const eConfigTreeStructure& tree);

/// The axes that a table has now; for a table without a page those of the definition.
TableAxes axesOf(const wxString& table, eMemoryMap& map, const eConfigTreeStructure& tree);

/// How long axes are, and what they measure: 50 % of throttle are not 50 kPa.
wxString kindOf(const TableAxes& axes);

/// What users call a table: its place in the explorer, as in "Fueling / VE / VE table 1". An axis stands
/// below the first table over it, by what it measures.
wxString tablePath(const eMemoryMapTblEntry& table, eMemoryMap& map, const eConfigTreeStructure& tree,
                   const wxString& separator = " / ");

/// All tables over one of these axes, each once.
std::vector<AxisUser> findAxisUsers(std::span<const eMemoryMapTblEntry* const> axes, eMemoryMap& map,
                                    const eConfigTreeStructure& tree);

/// Where the user finds the tables over an axis, as in "Fueling / VE table 1"; sorted.
std::vector<wxString> axisUserPaths(const eMemoryMapTblEntry& axis, eMemoryMap& map,
                                    const eConfigTreeStructure& tree);
