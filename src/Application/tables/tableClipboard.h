#pragma once

#include "Application/entry/valueEntry.h"
#include "Application/tables/cellRange.h"

#include <vector>

class eTable3DCfg;

/// Cells as text, as spreadsheets exchange them: a line for each row, the highest first, cells divided by
/// tabs. Numbers are in the user's units, with the system's decimal mark, and lose nothing.
wxString cellsAsText(const eTable3DCfg& model, const CellRange& cells);

/// A whole table that was copied. Its text does not tell for which breakpoints the cells were made, and
/// "VE table 2" has engine speeds of its own.
struct CopiedTable {
    wxString text;
    wxString axes;                     ///< their kind
    std::vector<double> columns, rows; ///< the breakpoints, in the table's own order

    static CopiedTable of(const eTable3DCfg& model);
    /// Whether a table lies over as many breakpoints of the same, but over others.
    bool hasToBeFitted(const eTable3DCfg& model) const;
};

/// Such numbers row by row, the highest row first.
using CellBlock = std::vector<std::vector<double>>;

/// Reads a block from the clipboard. It fails as a whole, with the reason, when a field is no number that the
/// cells take, or when a row is shorter than the first. A tab at the end of a line and the last line break do
/// not count.
Result<CellBlock> readCellBlock(const wxString& text, const EntryRules& rules);
