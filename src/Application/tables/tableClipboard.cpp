#include "Application/tables/tableClipboard.h"

#include "Application/memoryMap/memoryMapTable.h"
#include "Application/tables/cellText.h"
#include "Application/tables/tableModel.h"
#include "Foundation/texts/textNames.h"

#include <wx/arrstr.h>

namespace {

wxArrayString fieldsOf(wxString text, wxUniChar separator) {
    if (text.EndsWith(wxString(separator))) text.RemoveLast();
    return wxSplit(text, separator, '\0');
}

} // namespace

wxString cellsAsText(const eTable3DCfg& model, const CellRange& cells) {
    wxString text;
    for (int y = cells.last.y; y >= cells.first.y; --y)
        for (int x = cells.first.x; x <= cells.last.x; ++x)
            text +=
                exactText(model.table(), model.getValue({x, y}, true)) + (x < cells.last.x ? "\t" : "\r\n");
    return text;
}

Result<CellBlock> readCellBlock(const wxString& text, const EntryRules& rules) {
    wxString lines = text;
    lines.Replace("\r", "");
    CellBlock block;
    for (const wxString& line : fieldsOf(lines, '\n')) {
        std::vector<double>& row = block.emplace_back();
        for (const wxString& field : fieldsOf(line, '\t')) {
            const auto value = readNumber(field, rules);
            if (!value) return Failure{value.error()};
            row.push_back(*value);
        }
        if (row.size() != block.front().size()) return Failure{localizedText(Text::numberUnreadable)};
    }
    if (block.empty() || block.front().empty()) return Failure{localizedText(Text::numberUnreadable)};
    return block;
}
