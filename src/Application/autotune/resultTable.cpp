/*
 * Fills a table of its own with autotune's numbers, so that views of tables can show them. The
 * constructor fixes the size, attaches the cell buffer and shows the first view. Each later call
 * of show sets number format, limits and all cells anew from the record.
 */
#include "Application/autotune/resultTable.h"

#include "Application/memoryMap/memoryMap.h"

#include <cmath>

ResultTable::ResultTable(const eParamBlock& tuned, const eMemoryMap& map, const eAutotuneRecord& record)
    : m_map(map), m_record(record) {
    table.width = eAutotuneRecord::columns;
    table.height = eAutotuneRecord::rows;
    table.isReadOnly = true;
    table.setImage(m_cells);
    show(tuned, resultViews[0]);
}

void ResultTable::show(const eParamBlock& tuned, const ResultView& view) {
    node.variable = tuned.variable;
    node.wndClass = tuned.wndClass;
    node.wndParam1 = tuned.wndParam1;
    node.wndParam2 = tuned.wndParam2;

    // A sample count may reach 65535, which needs the unsigned word; differences go below zero and
    // need the signed one.
    table.setStorage(view.lowest < 0 ? Storage::sword : Storage::word);
    table.min = view.lowest;
    table.max = view.highest;
    table.prec = view.decimals;
    // One decimal gives a divider of 10: a stored 853 stands for 85.3.
    table.divider = float(std::pow(10, view.decimals));
    const eMemoryMapTblEntry& present = *m_map.getTable(tuned.variable);
    for (int i = 0; i < table.cellCount(); ++i) {
        const int x = i % table.width, y = i / table.width;
        const CellProposal& cell = m_record.proposals()[i];
        if (view.number == &CellProposal::proposedVe && !cell.hasData())
            table.setCellValue(x, y, present.getCellValue(x, y));
        else
            table.setRawCell(x, y, cell.*view.number);
    }
}
