#pragma once

#include "Application/entry/valueEntry.h"
#include "Application/tables/cellRange.h"

#include <vector>

class eTable3DCfg;

/// Cells as text, as spreadsheets exchange them: a line for each row, the highest first, cells divided by
/// tabs. Numbers are in the user's units and lose nothing.
wxString cellsAsText(const eTable3DCfg& model, const CellRange& cells);

/// Such numbers row by row, the highest row first.
using CellBlock = std::vector<std::vector<double>>;

/// Reads a block from the clipboard. It fails as a whole, with the reason, when a field is no number that the
/// cells take, or when a row is shorter than the first. A tab at the end of a line and the last line break do
/// not count.
Result<CellBlock> readCellBlock(const wxString& text, const EntryRules& rules);
