#pragma once

#include "Foundation/helpers/result.h"

#include <set>

class eMemoryMap;
class wxXmlDocument;

/// What a project load changed that the user should hear of. A quiet caller passes over it.
struct LoadedProject {
    /// Says that the trigger angle was converted, and asks to check the timing; mostly empty.
    wxString triggerNotice{};
    /// Variables and tables whose entries make no sense: no number, one without room in its storage, cells
    /// that are missing, dimensions that cannot be fitted. They hold their defaults.
    std::set<wxString> damaged{};
    /// Variables whose value the definition does not allow. They hold their defaults, and the log names them.
    std::set<wxString> outOfRange{};
};

/// Names for a message; of many only the first.
wxString listOfEntries(const std::set<wxString>& names);

/// Applies a project to the map, whose definition is loaded already: every variable and table ends up with
/// the project's value, converted to the map's firmware version, or with its default.
///
/// The map stays exactly as it was when the project is refused: without `variables` or `tables`, saved by
/// the second generation, or with a trigger angle that cannot be converted. With a
/// display name the map's `projectTitle` becomes that name and the saved version.
///
/// The windows are the caller's: it refreshes them and the title afterwards.
Result<LoadedProject> loadProjectValues(eMemoryMap& map, const wxXmlDocument& document,
                                        const wxString& displayName = wxEmptyString);

/// Whether the project could be loaded under the definition of this firmware version (× 1000), tried on a map
/// of its own. Ask before the main map gives up the open project.
Result<LoadedProject> tryProjectValues(const wxXmlDocument& document, int firmwareVersion);

/// What `eMemoryMap::projectTitle` holds for a project of this name and firmware version.
wxString projectTitleFor(const wxString& name, double version);
