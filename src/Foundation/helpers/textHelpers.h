#pragma once

#include <wx/arrstr.h>

/// Cuts a text at every separator and trims each piece. Empty pieces stay, but a blank text has none.
wxArrayString splitToArray(const wxString& text, wxUniChar separator);

/// Names for a message; of many only the first.
template <typename Names>
wxString listOfNames(const Names& names) {
    constexpr int most = 12;
    wxString list;
    int count = 0;
    for (const wxString& name : names) {
        if (count++ == most) return list + wxString::Format(", ... (%zu)", names.size());
        list += (list.empty() ? "" : ", ") + name;
    }
    return list;
}

/// For names that the user types: control characters from the clipboard, and the two codes that stand for no
/// character, would make an XML file unreadable.
wxString withoutControls(const wxString& text);

/// Lets the process know the letters of all languages and their cases, for which it begins with A to Z only.
/// A program does so first thing. Numbers keep their point, whatever the user's system writes.
void learnAllLetters();
