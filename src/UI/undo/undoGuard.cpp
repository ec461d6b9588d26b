#include "UI/undo/undoGuard.h"

#include "Application/configTree/configTree.h"
#include "Application/memoryMap/memoryMap.h"

#include <algorithm>

namespace {

constexpr const char* delicatePages[] = {
    "DBW/",           "Engine protection/", "Idle/Airflow/Actuator/",
    "Idle/DBW/",      "Ignition/Coils/",    "Ignition/Rev limiters/",
    "Knock sensors/", "Outputs/",           "Sensors and inputs/Throttle and pedal/",
};

bool isDelicate(const wxString& variable) {
    const wxString path = configTree().findVariablePath(variable).value_or("");
    return std::ranges::any_of(delicatePages, [&](const char* page) { return path.StartsWith(page); });
}

bool hasOtherDelicateSettings(MapImages state, const eMemoryMap& map) {
    map.copyEcuOnlyVariables(map.variablesImage, state.variables);
    const bool hasOtherVariables = std::ranges::any_of(map.variables(), [&](const eMemoryMapEntry& variable) {
        return variable.getRawValue() != variable.rawValueIn(state.variables) && isDelicate(variable.name);
    });
    const eMemoryMapTblEntry* const functions = map.getTable(ifDefined("userFunctions")); // switch outputs
    return hasOtherVariables || (functions && state.differsIn(*functions));
}

/// Steps on one page are named alike, up to the row: "Change value of Fuel pump/Output".
wxString pageOf(const eUndoOperation& step) {
    return step.name().BeforeFirst('/');
}

} // namespace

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

bool UndoGuard::needsConsent(const eMemoryMap& map) const {
    if (m_hasAgreed || !map.undo.canUndo()) return false;
    const eUndoOperation& next = *m_steps.at(map.undo.position() - 1).operation;
    const bool isFresh = std::ranges::any_of(m_steps, [&](const Step& step) {
        return Clock::now() - step.recorded <= fresh && pageOf(*step.operation) == pageOf(next);
    });
    return !isFresh && hasOtherDelicateSettings(next.images(), map);
}
