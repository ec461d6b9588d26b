#pragma once

#include "Application/configTree/configTree.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/memoryMap/runningEngine.h"
#include "Application/parameters/dependentSettings.h"
#include "Application/parameters/faults.h"
#include "Application/parameters/parameterEdit.h"

#include <functional>
#include <optional>
#include <type_traits>

class wxWindow;

/// What is wrong with the values of the open project, or of a copy of it.
std::vector<Fault> faultsOf(eMemoryMap& map);

/// Whether the user wants a project with these faults in place of the open one. He is only asked about those
/// that the open one does not have, and about other coils or injectors for a connected ECU: they can burn it,
/// or the engine.
bool acceptsFaults(wxWindow* parent, const eMemoryMap& changed, std::span<const Fault> faults,
                   ChangeSource source = ChangeSource::other);

/// Whether the open project may become what the copy is: the engine that runs on it takes that, and the user
/// wants it with all its faults. If not, he knows why.
bool acceptsChange(wxWindow* parent, eMemoryMap& changed, ChangeSource source, Incoming incoming);

/// Whether another project may come in place of the open one: the engine that runs on it takes that, and the
/// user wants it. If the engine does not, he hears why before `isWanted` asks him, and once more when his
/// answer took so long that it does something else. All questions belong in there; replace it right after.
bool mayReplaceProject(wxWindow* parent, const eMemoryMap& project, const std::function<bool()>& isWanted,
                       Incoming incoming = Incoming::settings);

/// Tells the user of functions that can hurt somebody, and that are on now but were not before.
void warnOfDangers(wxWindow* parent, const std::map<wxString, ParameterNotice>& before);

/// Makes a change to the open project that the user agrees to, and answers what it returned. Nothing when he
/// does not agree, or the running engine does not take it: project and ECU then know nothing of it.
///
/// Whoever writes settings, functions or messages for the user does it through here: pages, editors, wizards,
/// presets and imports. The change runs twice, the first time on a copy that no ECU hears of, with all that
/// follows from it. Settings that come out of a file are `Incoming::settings`.
///
///     const auto applied = changeWithConsent(this, [&](eMemoryMap& map) { return applyPreset(map); });
///     if (!applied) return;
template <typename Change>
auto changeWithConsent(wxWindow* parent, const Change& change, ChangeSource source = ChangeSource::other,
                       Incoming incoming = Incoming::edits)
    -> std::optional<std::invoke_result_t<Change, eMemoryMap&>> {
    const auto copy = std::make_unique<eMemoryMap>(mainMemoryMap());
    const DependentSettings followers(*copy, configTree());
    (void)change(*copy);
    if (!acceptsChange(parent, *copy, source, incoming)) return std::nullopt;
    return change(mainMemoryMap());
}
