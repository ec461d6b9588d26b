#include "Application/memoryMap/mapEdit.h"

#include "Application/memoryMap/memoryMap.h"
#include "Application/memoryMap/memoryMapWatcher.h"

Result<void> changeMap(eMemoryMap& map, const MapChange& change) {
    map.setProjectOpen(true);
    EcuSender ecu(map, map.ecu);
    const bool isNested = map.undo.setInEdit(true);
    change(ecu);
    map.undo.setInEdit(isNested);
    if (map.watcher) map.watcher->valuesChanged();
    return ecu.result();
}

Result<void> editMap(eMemoryMap& map, const UndoStep& step, const MapChange& change) {
    if (map.isScratch() || map.undo.isInEdit()) return changeMap(map, change);
    if (step) {
        map.undo.addOperation(*step);
        return changeMap(map, change);
    }
    const MapImages before(map);
    const Result<void> sent = changeMap(map, change);
    map.undo.keepChanges(before);
    return sent;
}

Result<void> OpenStep::edit(const MapChange& change) {
    if (!m_step || m_map.undo.canRedo() || !m_map.undo.isApplied(*m_step))
        m_step = m_map.undo.addOperation(m_name);
    return changeMap(m_map, change);
}

Result<void> OpenStep::takeBack() {
    const auto step = std::exchange(m_step, nullptr);
    const bool isApplied = step && m_map.undo.isApplied(*step);
    if (step) m_map.undo.dropFrom(*step);
    return isApplied ? step->getBuffer(m_map) : Result<void>();
}

void finishReplacingProject(eMemoryMap& map) {
    map.undo.clear();
    map.markSaved();
    map.setProjectOpen(true);
    if (map.watcher) map.watcher->imagesReplaced();
}
