/*
 * Turns cells into tab-divided text and back. Both directions use the user's units and start with
 * the highest row, although row 0 of the model is the lowest. A copied table also keeps its
 * breakpoints, so that it can be told later whether its cells need fitting to another table.
 * Reading gives up at the first field or row that is refused.
 */
#include "Application/tables/tableClipboard.h"

#include "Application/memoryMap/memoryMapTable.h"
#include "Application/tables/axisUsers.h"
#include "Application/tables/cellText.h"
#include "Application/tables/tableModel.h"
#include "Application/tables/tableSnapshot.h"
#include "Foundation/texts/systemLanguage.h"
#include "Foundation/texts/textNames.h"

#include <wx/arrstr.h>

namespace {

wxArrayString fieldsOf(wxString text, wxUniChar separator) {
    // One separator goes at most; two tabs at the end still leave an empty field.
    if (text.EndsWith(wxString(separator))) text.RemoveLast();
    // Without the '\0', wxSplit would take a backslash as an escape for the separator behind it.
    return wxSplit(text, separator, '\0');
}

/// Names the one of many cells that is not taken.
Failure refused(const wxString& field, const wxString& reason, const EntryRules& rules) {
    const wxString text = field.Strip(wxString::both);
    if (text.empty()) return {localizedText(Text::copiedCellsAreEmpty)};
    // This reason already quotes the field, so it goes out as it is; any other gives way to the
    // limits.
    if (reason == localizedText(Text::thousandOrFraction, text)) return {reason};
    return {localizedText(Text::copiedCellNotTaken, text, describeLimits(rules))};
}

} // namespace

wxString cellsAsText(const eTable3DCfg& model, const CellRange& cells) {
    wxString text;
    for (int y = cells.last.y; y >= cells.first.y; --y)
        for (int x = cells.first.x; x <= cells.last.x; ++x)
            text +=
                exactText(model.table(), model.getValue({x, y}, true)) + (x < cells.last.x ? "\t" : "\r\n");
    text.Replace(".", wxString(systemDecimalMark()));
    return text;
}

CopiedTable CopiedTable::of(const eTable3DCfg& model) {
    const TableAxes axes = axesOf(model.node(), model.map());
    return {cellsAsText(model, model.allCells()), kindOf(axes), breakpointsOf(axes.x, model.table().width),
            breakpointsOf(axes.y, model.table().height)};
}

bool CopiedTable::hasToBeFitted(const eTable3DCfg& model) const {
    const CopiedTable other = of(model);
    // The comparison is exact, and another number of breakpoints counts as a difference, too.
    return axes == other.axes && (columns != other.columns || rows != other.rows);
}

Result<CellBlock> readCellBlock(const wxString& text, const EntryRules& rules) {
    wxString lines = text;
    lines.Replace("\r", "");
    CellBlock block;
    for (const wxString& line : fieldsOf(lines, '\n')) {
        std::vector<double>& row = block.emplace_back();
        for (const wxString& field : fieldsOf(line, '\t')) {
            const auto value = readNumber(field, rules);
            if (!value) return refused(field, value.error(), rules);
            row.push_back(*value);
        }
        if (row.size() != block.front().size()) return Failure{localizedText(Text::copiedCellsAreEmpty)};
    }
    // pasteCells divides by the numbers of rows and columns, so neither may be 0.
    if (block.empty() || block.front().empty()) return Failure{localizedText(Text::copiedCellsAreEmpty)};
    return block;
}
