/*
 * Splits and cleans text, and sets the character type locale.
 */
#include "Foundation/helpers/textHelpers.h"

#include <clocale>

wxArrayString splitToArray(const wxString& text, wxUniChar separator) {
    const wxString trimmed = wxString(text).Trim(true).Trim(false);
    wxArrayString pieces;
    if (trimmed.empty()) return pieces;
    // The '\0' turns off wxSplit's escape character, so a backslash before a separator stays and
    // the cut is still made.
    for (wxString& piece : wxSplit(trimmed, separator, '\0'))
        pieces.Add(piece.Trim(true).Trim(false));
    return pieces;
}

wxString withoutControls(const wxString& text) {
    wxString clean;
    for (const wxUniChar character : text)
        if (character >= ' ' && character != 0xFFFE && character != 0xFFFF) clean += character;
    return clean;
}

void learnAllLetters() {
    // LC_CTYPE alone leaves the number format as it was.
    std::setlocale(LC_CTYPE, "C.UTF-8"); // the one that every system has, whatever its language
}
