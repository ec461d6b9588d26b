#pragma once

#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/parameterEdit.h"
#include "Application/parameters/parameterRules.h"

#include <optional>
#include <set>
#include <type_traits>

class wxWindow;

/// Whether the user wants the project as `changed` has it. He is only asked when that brings trouble which
/// the open project does not have: a pin that belongs to two who do not go together, settings that a page
/// would refuse, or a live channel that the firmware lacks. `lostChannels` are further ones that a conversion
/// has left out.
bool acceptsTrouble(wxWindow* parent, eMemoryMap& changed, const std::set<wxString>& lostChannels = {},
                    ChangeSource source = ChangeSource::other);

/// Tells the user of functions that can hurt somebody, and that are on now but were not before.
void warnOfDangers(wxWindow* parent, const std::map<wxString, ParameterNotice>& before);

/// Makes a change to the open project that the user agrees to, and answers what it returned. Nothing when he
/// does not agree: project and ECU then know nothing of it.
///
/// Whoever writes settings, functions or messages for the user does it through here: pages, editors, wizards,
/// presets and imports. The change runs twice, the first time on a copy that no ECU hears of.
///
///     const auto applied = changeWithConsent(this, [&](eMemoryMap& map) { return applyPreset(map); });
///     if (!applied) return;
template <typename Change>
auto changeWithConsent(wxWindow* parent, const Change& change, ChangeSource source = ChangeSource::other)
    -> std::optional<std::invoke_result_t<Change, eMemoryMap&>> {
    const auto copy = std::make_unique<eMemoryMap>(mainMemoryMap());
    (void)change(*copy);
    if (!acceptsTrouble(parent, *copy, {}, source)) return std::nullopt;
    return change(mainMemoryMap());
}
