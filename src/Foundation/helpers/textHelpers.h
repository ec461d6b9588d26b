#pragma once

#include <wx/arrstr.h>

/// Cuts a text at every separator and trims each piece. Empty pieces stay, but a blank text has none.
wxArrayString splitToArray(const wxString& text, wxUniChar separator);

/// For names that the user types: control characters from the clipboard would make an XML file unreadable.
wxString withoutControls(const wxString& text);

// For names that the user gives, in any alphabet. The process keeps the "C" locale, in which the toolkit's
// own functions know the cases of A to Z only.

wxString inLowerCase(const wxString& text);
bool equalIgnoringCase(const wxString& a, const wxString& b);
