#include "UI/undo/undoGuard.h"

#include "Application/configTree/configTree.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/axisUsers.h"

#include <wx/utils.h>

#include <algorithm>

namespace {

/// Whether a state has other settings than the map: anything but cells and breakpoints.
bool hasOtherSettings(MapImages state, const eMemoryMap& map) {
    map.copyEcuOnlyVariables(map.variablesImage, state.variables);
    if (!std::ranges::equal(state.variables, map.variablesImage)) return true;
    return std::ranges::any_of(map.tables(), [&](const eMemoryMapTblEntry& table) {
        return !table.isAxis && state.differsIn(table) && !findTableNode(table.name, configTree());
    });
}

} // namespace

bool UndoGuard::takePress() {
    const bool isRepeated = std::exchange(m_isHeld, true) && wxGetKeyState(WXK_CONTROL);
    return !isRepeated;
}

int UndoGuard::FilterEvent(wxEvent& event) {
    if (event.GetEventType() == wxEVT_KEY_UP) m_isHeld = false;
    return Event_Skip;
}

void UndoGuard::historyChanged(const eUndo& undo) {
    const auto operations = undo.history().steps;
    const bool isNew = !operations.empty() &&
                       (m_steps.size() < operations.size() || m_steps.back().operation != operations.back());
    if (isNew) m_hasRefused = m_hasAgreed = false;
    std::vector<Step> steps;
    for (std::size_t i = 0; i < operations.size(); ++i) {
        const bool isKnown = i < m_steps.size() && m_steps[i].operation == operations[i];
        steps.push_back({operations[i], isKnown ? m_steps[i].recorded : Clock::now()});
    }
    m_steps = std::move(steps);
}

bool UndoGuard::isOlderSetting(const eMemoryMap& map) const {
    if (m_hasAgreed || !map.undo.canUndo()) return false;
    const Step& step = m_steps.at(map.undo.position() - 1);
    return Clock::now() - step.recorded > fresh && hasOtherSettings(step.operation->images(), map);
}
