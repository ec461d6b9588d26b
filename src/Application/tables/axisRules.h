#pragma once

#include <wx/string.h>

#include <set>
#include <vector>

class eMemoryMap;
class eMemoryMapTblEntry;
struct eParamBlock;

/// A side of a table: x runs over the columns, y over the rows.
enum class TableSide { x, y };

/// The tables that hold the breakpoints of a table. Null where it has no axis; a curve never has a second
/// one.
struct TableAxes {
    eMemoryMapTblEntry* x = nullptr; ///< over the table's columns
    eMemoryMapTblEntry* y = nullptr; ///< over its rows

    eMemoryMapTblEntry* on(TableSide side) const { return side == TableSide::x ? x : y; }
    bool has(const eMemoryMapTblEntry& axis) const { return x == &axis || y == &axis; }
    bool operator==(const TableAxes&) const = default;
};

/// The axes that a table has now. Many window classes choose them by variables, for example between manifold
/// pressure and throttle position. Windows, re-interpolation and usage lists all ask here.
TableAxes axesOf(const eParamBlock& node, eMemoryMap& map);

/// The names of all axes that the table can have, now or after a change of variables. None for a table that
/// the map lacks, nor for an axis that it does not have.
std::vector<wxString> tableClassAxes(const eParamBlock& node, const eMemoryMap& map);        ///< X
std::vector<wxString> tableClassAxesForLoad(const eParamBlock& node, const eMemoryMap& map); ///< Y

/// The variables that choose the table's axes and what they measure.
std::set<wxString> axisVariables(const eParamBlock& node);

/// Describes the table's axes anew as the map's variables choose: what they measure, in which unit and range.
/// For nitrous fuel tables the cells as well.
void selectAxesFromVariables(const eParamBlock& node, eMemoryMap& map);

/// Whether the ignition tables lie over the throttle, and not over the manifold pressure.
bool isIgnitionOverThrottle(const eMemoryMap& map);

/// The live channel of the rotary switch that a curve follows; empty for all other tables.
wxString rotarySwitchChannel(const eParamBlock& node, const eMemoryMap& map);
