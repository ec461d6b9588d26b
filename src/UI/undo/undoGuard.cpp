/*
 * Decides whether the next undo or redo needs a question, by comparing the present memory map with
 * the state that the step would lead to. Consent is kept for each way until historyChanged sees a
 * step newer than the last one known.
 */
#include "UI/undo/undoGuard.h"

#include "Application/configTree/configTree.h"
#include "Application/memoryMap/memoryMap.h"

#include <algorithm>

namespace {

constexpr char sensors[] = "Sensors and inputs/";
constexpr const char* delicateAtIdle[] = {
    "DBW/",
    "Engine protection/",
    "Fueling/Injectors/",
    "Idle/Airflow/Actuator/",
    "Idle/DBW/",
    "Ignition/Coils/",
    "Ignition/Rev limiters/",
    "Ignition/Triggers/",
    "Knock sensors/",
    "Outputs/",
    sensors,
};

bool changesSettings(MapImages state, const eMemoryMap& map, bool isLoaded) {
    // Works on a copy of the state, in which the ECU-only variables are first aligned with the
    // present ones, so that they do not count as changes.
    map.copyEcuOnlyVariables(map.variablesImage, state.variables);
    const auto isDelicate = [&](const eMemoryMapEntry& variable) {
        if (variable.getRawValue() == variable.rawValueIn(state.variables)) return false;
        const auto path = configTree().findVariablePath(variable.name);
        return path && (isLoaded || std::ranges::any_of(delicateAtIdle, [&](const char* page) {
                            return path->StartsWith(page);
                        }));
    };
    const auto isLikeSettings = [&](const eMemoryMapTblEntry& table) {
        // A sensor curve also changes when only its x axis does, even if its own cells stay the
        // same.
        const bool hasOtherVoltages = table.isSensorLine() && state.differsIn(*map.getTable(table.xBins));
        return (state.differsIn(table) || hasOtherVoltages) &&
               (table.name == "userFunctions" ||
                configTree().findTablePath(table.name).value_or("").StartsWith(sensors));
    };
    return std::ranges::any_of(map.variables(), isDelicate) ||
           std::ranges::any_of(map.tables(), isLikeSettings);
}

} // namespace

void UndoGuard::historyChanged(const eUndo& undo) {
    const auto steps = undo.history().steps;
    // Undoing and redoing bring no newer step, so the consent given survives them.
    if (steps.empty() || steps.back()->time() <= m_lastEdit) return;
    m_lastEdit = steps.back()->time();
    m_hasRefused = false;
    m_agreed.clear();
}

bool UndoGuard::needsConsent(const eMemoryMap& map, Way way, bool isLoaded) const {
    const eUndo& undo = map.undo;
    const bool isBack = way == Way::back;
    if (m_agreed.contains(way) || !(isBack ? undo.canUndo() : undo.canRedo())) return false;
    // The position counts the steps done: at 3, undo concerns step 2 and redo step 3.
    const auto step = undo.history().steps.at(undo.position() - isBack);
    return std::chrono::steady_clock::now() - step->time() > fresh &&
           changesSettings((isBack ? *step : undo.stateAfterRedo()).images(), map, isLoaded);
}
