#pragma once

#include <wx/string.h>

/// Puts `text` in the place of the characters from `from` up to `to`.
struct TextReplacement {
    long from = 0;
    long to = 0;
    wxString text;
};

/// What the tool for a marker such as "**" does to a selection: takes off the markers that stand around it or
/// at its ends, and else puts them around it. Without a selection it writes one marker.
TextReplacement toggleMarkup(const wxString& text, long from, long to, const wxString& marker);
