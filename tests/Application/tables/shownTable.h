#pragma once

#include "Application/liveData/liveData.h"
#include "Application/tables/tableOperations.h"
#include "support/common/configTrees.h"
#include "support/common/foundation.h"

/// A table as its window has it open: the view and the edits on it.
struct ShownTable {
    eTable3DCfg model;
    TableOperations edits;

    ShownTable(TestDefinition& definition, LiveData& liveData, const eParamBlock& node)
        : model(node, *definition.map.getTable(node.variable), definition.map, liveData),
          edits(model, definition.tree) {}

    /// The raw cells of the view, the lowest row first.
    std::vector<std::vector<int>> rows() const {
        std::vector<std::vector<int>> rows(model.getRowCount());
        for (int y = 0; y < model.getRowCount(); ++y)
            for (int x = 0; x < model.getColumnCount(); ++x) {
                const TableCell cell = model.tableCell({x, y});
                rows[y].push_back(model.table().getRawCell(cell.x, cell.y));
            }
        return rows;
    }
};
