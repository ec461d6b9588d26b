#pragma once

#include "Application/parameters/faults.h"
#include "Foundation/helpers/result.h"

#include <set>

class wxXmlDocument;

/// What a project load changed that the user should hear of. A quiet caller passes over it.
struct LoadedProject {
    /// What to check before the engine starts: the timing, as the trigger angle was converted, or the
    /// throttle, as the project was saved while it was being calibrated. Mostly empty.
    wxString notice{};
    /// Variables and tables whose entries make no sense: no number, one without room in its storage, cells
    /// that are missing, dimensions that cannot be fitted. They hold their defaults.
    std::set<wxString> damaged{};
    /// What the map's firmware or edition lacks: values that it does not allow, in whose place the defaults
    /// stand, functions that are off without them, settings that only the project's firmware has, and live
    /// channels that functions and CAN messages name.
    std::set<wxString> lacking{};
    /// Only `tryProjectValues` looks for them.
    std::vector<Fault> faults{};
};

/// Variables and tables by where the user finds them, such as "Boost/Parameters/Boost limit".
std::vector<wxString> placesOfEntries(const std::set<wxString>& names);
/// The same for a message; of many only the first. Names that he knows go through `listOfNames`, which reads
/// no definition.
wxString listOfEntries(const std::set<wxString>& names);

/// Applies a project to the map, whose definition is loaded already: every variable and table ends up with
/// the project's value, converted to the map's firmware version, or with its default.
///
/// The map stays exactly as it was when the project is refused: without `variables` or `tables`, saved by
/// the second generation, or with a trigger angle that cannot be converted.
///
/// The windows are the caller's: it refreshes them and the title afterwards.
Result<LoadedProject> loadProjectValues(eMemoryMap& map, const wxXmlDocument& document);

/// The same for a part of a project: what it does not hold keeps the map's value. Its element `context` has
/// settings that say what its tables mean. The trigger angle stays as the file has it, since only its taker
/// knows to which trigger it will belong (`convertTriggerAngle`).
Result<LoadedProject> loadPartialProject(eMemoryMap& map, const wxXmlDocument& document);

/// Tells the user that a trigger angle saved by this firmware version (× 1000) was converted.
wxString triggerAngleNotice(const eMemoryMap& map, int savedVersion);

/// Whether the project could be loaded under the definition of this firmware version (× 1000). `trial` is a
/// scratch map, which holds it then. Ask before the main map gives up the open project.
Result<LoadedProject> tryProjectValues(const wxXmlDocument& document, int firmwareVersion, eMemoryMap& trial);
