/*
 * Keeps the undo history as copies of the map from before each edit. `m_position` divides the
 * applied steps from the undone ones, and `m_present` holds the state behind the last step, which
 * no step has a copy of. `undo` and `redo` first ask whether a running engine allows the target
 * state, then move the position and put the copy back through `restore`.
 */
#include "Application/memoryMap/undo.h"

#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/memoryMap/memoryMapWatcher.h"
#include "Application/memoryMap/runningEngine.h"

#include <algorithm>

Result<void> eUndoOperation::getBuffer(eMemoryMap& map) const {
    const MapImages before(map);
    return changeMap(map, [&](EcuSender& ecu) {
        putBack(map, m_images);
        // This comes before sending, so that the ECU's own variables do not count as differences
        // and are not overwritten with old values.
        map.copyEcuOnlyVariables(before.variables, map.variablesImage);
        ecu.sendDifferences("Undo", before.variables, before.tables);
    });
}

void eUndoOperation::exchangeHome(eMemoryMap& map) {
    if (m_home) map.home.exchange(*m_home);
}

std::shared_ptr<const eUndoOperation> eUndo::addOperation(const wxString& name) {
    return addOperation(name, MapImages(m_map));
}

std::shared_ptr<const eUndoOperation> eUndo::addOperation(const wxString& name, MapImages before,
                                                          std::optional<ValuesHome::State> home) {
    m_steps.resize(m_position);
    m_steps.push_back(std::make_shared<eUndoOperation>(name, std::move(before), std::move(home)));
    m_position = stepCount();
    notifyHistory();
    return m_steps.back();
}

int eUndo::indexOf(const eUndoOperation& step) const {
    const auto found = std::ranges::find_if(m_steps, [&](const auto& each) { return each.get() == &step; });
    // An unknown step gives `stepCount()`, which `isApplied` and `dropFrom` rely on.
    return static_cast<int>(found - m_steps.begin());
}

void eUndo::dropFrom(const eUndoOperation& step) {
    const int index = indexOf(step);
    if (index == stepCount()) return;
    // The dropped step's copy is the state behind the step before it. With A, B and C, dropping C
    // makes its copy the place where redoing B leads.
    m_present = m_steps[index];
    m_steps.resize(index);
    m_position = std::min(m_position, index);
    notifyHistory();
}

void eUndo::keepChanges(const MapImages& before) {
    for (const auto& step : m_steps)
        step->takeChanges(m_map, before);
    // Without this, the last redo would bring the old values back.
    if (m_present) m_present->takeChanges(m_map, before);
}

Result<void> eUndo::undo() {
    if (!canUndo()) return {};
    const eUndoOperation& step = *m_steps[m_position - 1];
    // Refused, the step stays where it is.
    if (auto taken = runningEngineTakes(m_map, step.images().variables, m_map.ecu); !taken) return taken;
    // Only the first undo in a row needs this copy; later the map already matches the step at
    // `m_position`.
    if (!canRedo()) m_present = std::make_shared<eUndoOperation>(step.name(), m_map);
    --m_position;
    return restore(step, *m_steps[m_position]);
}

const eUndoOperation& eUndo::stateAfterRedo() const {
    // Redoing step 0 leads to what step 1 copied before its edit; the last step has no successor
    // and leads to `m_present`.
    return m_position + 1 < stepCount() ? *m_steps[m_position + 1] : *m_present;
}

Result<void> eUndo::redo() {
    if (!canRedo()) return {};
    // Taken before the position moves, as it depends on it.
    const eUndoOperation& state = stateAfterRedo();
    if (auto taken = runningEngineTakes(m_map, state.images().variables, m_map.ecu); !taken) return taken;
    ++m_position;
    return restore(state, *m_steps[m_position - 1]);
}

void eUndo::clear() {
    setHistory({});
}

void eUndo::setHistory(const History& history) {
    m_steps = history.steps;
    m_present = history.present;
    m_position = history.position;
    notifyHistory();
}

Result<void> eUndo::restore(const eUndoOperation& state, eUndoOperation& passed) {
    Result<void> sent = state.getBuffer(m_map);
    // Also done when sending failed, as the images already hold the restored state.
    passed.exchangeHome(m_map);
    notifyHistory();
    return sent;
}

void eUndo::notifyHistory() const {
    if (m_map.watcher) m_map.watcher->undoHistoryChanged();
}
