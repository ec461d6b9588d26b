#include "Application/memoryMap/mapEdit.h"

#include "Application/memoryMap/memoryMap.h"
#include "Application/memoryMap/memoryMapWatcher.h"

Result<void> editMap(eMemoryMap& map, const UndoStep& step, const MapChange& change) {
    if (step && !map.isScratch()) map.undo.addOperation(*step);
    map.setProjectOpen(true);
    EcuSender ecu(map);
    change(ecu);
    if (map.watcher) map.watcher->valuesChanged();
    return ecu.result();
}

OpenStep::OpenStep(eMemoryMap& map, const wxString& name) : m_map(map), m_step(map.undo.addOperation(name)) {}

Result<void> OpenStep::edit(const MapChange& change) {
    if (m_map.undo.canRedo() || !m_map.undo.holds(*m_step)) m_step = m_map.undo.addOperation(m_step->name());
    return editMap(m_map, noUndoStep, change);
}

Result<void> OpenStep::takeBack() {
    m_map.undo.dropFrom(*m_step);
    return m_step->getBuffer(m_map);
}

void finishReplacingProject(eMemoryMap& map) {
    map.undo.clear();
    map.markSaved();
    map.setProjectOpen(true);
    if (map.watcher) map.watcher->imagesReplaced();
}
