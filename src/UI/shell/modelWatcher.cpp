/*
 * Carries news of the memory map to the main window and the cell locks. The map holds a plain
 * pointer to its watcher, set at construction and cleared at destruction, so the map never calls a
 * watcher that is gone.
 */
#include "UI/shell/modelWatcher.h"

#include "Application/autotune/cellLocks.h"
#include "Application/memoryMap/memoryMap.h"
#include "UI/parameters/undoListView.h"
#include "UI/shell/frameCommands.h"
#include "UI/shell/mainFrame.h"

ModelWatcher::ModelWatcher(QorFrame& frame) : m_frame(frame) {
    mainMemoryMap().watcher = this;
}

ModelWatcher::~ModelWatcher() {
    mainMemoryMap().watcher = nullptr;
}

void ModelWatcher::undoHistoryChanged() {
    m_frame.commands().refresh();
    refreshUndoList(m_frame.area());
    // The edit that begins here may name a user function.
    m_frame.CallAfter([&frame = m_frame] { frame.explorer().refreshFunctionLabels(); });
}

void ModelWatcher::valuesRestored() {
    m_frame.desktops().updateAllChildren(false);
}

// New images make the old locks meaningless; tableReplaced drops just those of its table.
void ModelWatcher::imagesReplaced() {
    cellLocks().clear();
}

void ModelWatcher::tableReplaced(const eMemoryMapTblEntry& table) {
    cellLocks().clear(table);
}
