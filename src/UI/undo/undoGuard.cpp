#include "UI/undo/undoGuard.h"

#include "Application/configTree/configTree.h"
#include "Application/memoryMap/memoryMap.h"

#include <algorithm>

namespace {

constexpr const char* delicatePages[] = {
    "DBW/",
    "Engine protection/",
    "Fueling/Injectors/",
    "Idle/Airflow/Actuator/",
    "Idle/DBW/",
    "Ignition/Coils/",
    "Ignition/Rev limiters/",
    "Knock sensors/",
    "Outputs/",
    "Sensors and inputs/Throttle and pedal/",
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
    std::erase_if(m_recorded, [](const auto& entry) { return entry.first.expired(); });
    const auto steps = undo.history().steps;
    if (!steps.empty() && m_recorded.try_emplace(steps.back(), Clock::now()).second)
        m_hasRefused = m_hasAgreed = false;
}

bool UndoGuard::needsConsent(const eMemoryMap& map) const {
    if (m_hasAgreed || !map.undo.canUndo()) return false;
    const auto steps = map.undo.history().steps;
    const eUndoOperation& next = *steps.at(map.undo.position() - 1);
    const bool isFresh = std::ranges::any_of(steps, [&](const auto& step) {
        const auto found = m_recorded.find(step);
        return found != m_recorded.end() && Clock::now() - found->second <= fresh &&
               pageOf(*step) == pageOf(next);
    });
    return !isFresh && hasOtherDelicateSettings(next.images(), map);
}
