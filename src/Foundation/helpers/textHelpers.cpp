#include "Foundation/helpers/textHelpers.h"

#include <algorithm>
#include <locale>

namespace {

wchar_t lowerLetter(wchar_t letter) {
    static const std::locale unicode("C.UTF-8"); // built into the C library
    return std::tolower(letter, unicode);
}

} // namespace

wxArrayString splitToArray(const wxString& text, wxUniChar separator) {
    const wxString trimmed = wxString(text).Trim(true).Trim(false);
    wxArrayString pieces;
    if (trimmed.empty()) return pieces;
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

wxString inLowerCase(const wxString& text) {
    std::wstring lower = text.ToStdWstring();
    std::ranges::transform(lower, lower.begin(), lowerLetter);
    return lower;
}

bool equalIgnoringCase(const wxString& a, const wxString& b) {
    return std::ranges::equal(a.ToStdWstring(), b.ToStdWstring(), {}, lowerLetter, lowerLetter);
}
