#pragma once

#include "Application/tables/cellRange.h"

#include <wx/string.h>

#include <optional>
#include <vector>

class eTable3DCfg;

/// Cells as text, as spreadsheets exchange them: a line for each row, the highest first, cells divided by
/// tabs. Numbers are in the user's units and lose nothing.
wxString cellsAsText(const eTable3DCfg& model, const CellRange& cells);

/// Numbers from the clipboard, the highest row first. A field that is no number, and one that a
/// shorter line lacks, has no value.
struct CellBlock {
    int columns = 0;
    std::vector<std::vector<std::optional<double>>> rows; ///< all of the same length

    bool isEmpty() const { return columns == 0; }
};
CellBlock parseClipboardText(const wxString& text);
