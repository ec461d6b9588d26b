#pragma once

#include <wx/string.h>

#include <optional>

/// What opening a project asks the user, and under which definitions the project then stands. Versions are
/// firmware versions × 1000.
struct OpenProjectPlan {
    int target = 0;                 ///< when there is nothing to ask, or after Yes
    std::optional<int> ifNo{};      ///< what No means; without it, No leaves everything as it is
    wxString question{};            ///< empty: nothing to ask
    wxString yesLabel{}, noLabel{}; ///< only where No means something
};

/// `ecuVersion` is that of the connected ECU: the project is converted to it, and written to the ECU.
/// `hasDefinition` tells whether the client has the one that the project was saved with.
OpenProjectPlan planProjectOpening(int projectVersion, int loadedVersion, std::optional<int> ecuVersion,
                                   bool hasDefinition);
