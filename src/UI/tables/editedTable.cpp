#include "UI/tables/editedTable.h"

#include "Application/configTree/configTree.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/ecuWriter.h"
#include "Application/memoryMap/memoryMap.h"

EditedTable::EditedTable(const eParamBlock& node, TableWindow& window)
    : model(node, *mainMemoryMap().getTable(node.variable), mainMemoryMap(), liveData()),
      edits(model, configTree()), window(window) {
    selection.setTableSize(model.getColumnCount(), model.getRowCount());
}

void EditedTable::setCursorFollow(bool on) {
    m_followsCursor = on;
    if (on) edits.automodifyAbove = false;
    window.tableChanged();
}

void EditedTable::setAutomodify(bool on) {
    edits.automodifyAbove = on;
    if (on) m_followsCursor = false;
    window.tableChanged();
}

bool EditedTable::isLive() const {
    const EcuWriter* ecu = model.map().ecu;
    return ecu && ecu->isConnected();
}

bool EditedTable::refresh() {
    const bool hasOtherAxes = model.refresh();
    if (hasOtherAxes) selection.setTableSize(model.getColumnCount(), model.getRowCount());
    if (m_followsCursor)
        if (const auto engine = model.operatingPoint()) selection.moveTo(engine->nearestCell());
    return hasOtherAxes;
}
