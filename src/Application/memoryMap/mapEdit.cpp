#include "Application/memoryMap/mapEdit.h"

#include "Application/memoryMap/editFollower.h"
#include "Application/memoryMap/mapImages.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/memoryMap/memoryMapWatcher.h"
#include "Application/memoryMap/runningEngine.h"

#include <algorithm>

namespace {

/// What the ECU restarts by itself when an edit is over. Without the init masks of what has changed it would
/// go on with the old pin or the old trigger; tools that work step by step send their own.
enum class Restart { changed, nothing };

/// The change together with what follows from it. An edit within another one leaves that to the outer one.
Result<void> changeAndFollow(eMemoryMap& map, const MapChange& change, Restart restart = Restart::nothing) {
    if (!map.follower || map.undo.runningEdit()) return changeMap(map, change);
    return changeMap(map, [&](EcuSender& ecu) {
        const MapImages before(map);
        change(ecu);
        map.follower->follow(before, ecu);
        if (restart == Restart::changed) ecu.finishWithMasksSince(before.variables, before.tables);
    });
}

} // namespace

void putBack(eMemoryMap& map, const MapImages& images) {
    std::ranges::copy(images.variables, map.variablesImage.begin());
    std::ranges::copy(images.tables, map.tablesImage.begin());
    map.userNames.setImage(images.names);
}

Result<void> changeMap(eMemoryMap& map, const MapChange& change) {
    if (EcuSender* const outer = map.undo.runningEdit()) {
        change(*outer);
        return {}; // the outer one tells
    }
    const MapImages before(map);
    EcuSender ecu(map, map.ecu);
    map.undo.setRunningEdit(&ecu);
    change(ecu);
    map.undo.setRunningEdit(nullptr);
    Result<void> sent = runningEngineTakes(map, before.variables, map.ecu);
    if (sent)
        sent = ecu.finish();
    else
        putBack(map, before);
    if (map.watcher) map.watcher->valuesChanged();
    return sent;
}

Result<void> editMap(eMemoryMap& map, const UndoStep& step, const MapChange& change) {
    if (map.isScratch() || map.undo.runningEdit()) return changeAndFollow(map, change);
    MapImages before(map);
    if (!step) {
        const Result<void> sent = changeAndFollow(map, change);
        map.undo.keepChanges(before);
        return sent;
    }
    const Result<void> sent = changeAndFollow(map, change, Restart::changed);
    if (before != MapImages(map)) map.undo.addOperation(*step, std::move(before));
    return sent;
}

Result<void> replaceProjectInStep(eMemoryMap& map, const ValuesHome::Origin& origin, const wxString& step,
                                  const MapChange& change) {
    if (const auto kept = map.home.giveWay(); !kept) return kept;
    MapImages before(map);
    const ValuesHome::State home = map.home.state();
    const auto replace = [&](EcuSender& ecu) {
        change(ecu);
        map.home.replacedInStep(origin); // what follows knows nothing of the old one
    };
    const Result<void> replaced = changeAndFollow(map, replace, Restart::changed);
    if (!replaced)
        map.home.setState(home);
    else if (!map.isScratch())
        map.undo.addOperation(step, std::move(before), home);
    return replaced;
}

Result<void> OpenStep::edit(const MapChange& change) {
    if (!m_step || m_map.undo.canRedo() || !m_map.undo.isApplied(*m_step))
        m_step = m_map.undo.addOperation(m_name);
    return changeAndFollow(m_map, change);
}

Result<void> OpenStep::takeBack() {
    const auto step = std::exchange(m_step, nullptr);
    const bool isApplied = step && m_map.undo.isApplied(*step);
    if (step) m_map.undo.dropFrom(*step);
    return isApplied ? step->getBuffer(m_map) : Result<void>();
}
