#pragma once

#include <wx/string.h>

/// The id under which the help text of something with this name is stored.
///
/// Numbered siblings share one text ("Output 2" and "Output 3"), so digits fold to 1. Unfolded, as for user
/// functions, a name counts up to its last "#".
wxString itemTitle(const wxString& name, bool foldDigits = true);

/// Stands before the name of a help file that only the older edition reads.
inline constexpr char olderEditionPrefix[] = "vetrano_";

/// The help file of a top-level item, below the folder of the language.
wxString helpScopeOf(const wxString& topItemName);

/// Names one help item, in whatever language.
struct HelpTopic {
    wxString scopeFile; ///< below the folder of a language, as in "\Fueling.xml"
    wxString itemId;

    bool operator==(const HelpTopic&) const = default;
    bool operator<(const HelpTopic& other) const {
        return scopeFile != other.scopeFile ? scopeFile < other.scopeFile : itemId < other.itemId;
    }
};
