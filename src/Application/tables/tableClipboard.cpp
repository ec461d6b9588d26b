#include "Application/tables/tableClipboard.h"

#include "Application/memoryMap/memoryMapTable.h"
#include "Application/tables/cellEntry.h"
#include "Application/tables/tableModel.h"

#include <wx/tokenzr.h>

#include <algorithm>

wxString cellsAsText(const eTable3DCfg& model, const CellRange& cells) {
    wxString text;
    for (int y = cells.last.y; y >= cells.first.y; --y) {
        for (int x = cells.first.x; x <= cells.last.x; ++x)
            text += exactText(model.table(), model.getValue({x, y}, true)) + "\t";
        text += "\r\n";
    }
    return text;
}

CellBlock parseClipboardText(const wxString& text) {
    CellBlock block;
    std::size_t usedRows = 0;
    wxStringTokenizer lines(text, "\n", wxTOKEN_RET_EMPTY_ALL);
    while (lines.HasMoreTokens()) {
        std::vector<std::optional<double>>& row = block.rows.emplace_back();
        wxStringTokenizer fields(lines.GetNextToken(), "\t", wxTOKEN_RET_EMPTY_ALL);
        while (fields.HasMoreTokens()) {
            row.push_back(parseDecimal(fields.GetNextToken().Strip(wxString::both)));
            if (!row.back()) continue;
            block.columns = std::max(block.columns, int(row.size()));
            usedRows = block.rows.size();
        }
    }
    block.rows.resize(usedRows);
    for (auto& row : block.rows)
        row.resize(block.columns);
    return block;
}
