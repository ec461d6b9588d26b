#include "Application/autotune/resultTable.h"

#include <cmath>

ResultTable::ResultTable(const eParamBlock& tuned, const eAutotuneRecord& record) : m_record(record) {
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

    table.setStorage(view.lowest < 0 ? Storage::sword : Storage::word);
    table.min = view.lowest;
    table.max = view.highest;
    table.prec = view.decimals;
    table.divider = float(std::pow(10, view.decimals));
    for (int i = 0; i < table.cellCount(); ++i)
        table.setRawCell(i % table.width, i / table.width, m_record.proposals()[i].*view.number);
}
