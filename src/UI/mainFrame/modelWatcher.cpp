#include "UI/mainFrame/modelWatcher.h"

#include "Application/autotune/cellLocks.h"
#include "Application/memoryMap/memoryMap.h"
#include "UI/mainFrame/frameCommands.h"
#include "UI/mainFrame/mainFrame.h"
#include "UI/undo/undoListView.h"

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

void ModelWatcher::imagesReplaced() {
    cellLocks().clear();
}

void ModelWatcher::tableReplaced(const eMemoryMapTblEntry& table) {
    cellLocks().clear(table);
}
