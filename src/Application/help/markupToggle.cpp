/*
 * Works out a single replacement that adds or removes markers at a selection; applying it is left
 * to the caller.
 */
#include "Application/help/markupToggle.h"

TextReplacement toggleMarkup(const wxString& text, long from, long to, const wxString& marker) {
    if (from == to) return {from, to, marker};
    const long length = static_cast<long>(marker.length());
    const wxString selected = text.Mid(from, to - from);
    if (text.Left(from).EndsWith(marker) && text.Mid(to).StartsWith(marker))
        return {from - length, to + length, selected};
    // The length test keeps one marker from counting as both ends: a selected "**" has 2
    // characters, not 4.
    if (to - from >= 2 * length && selected.StartsWith(marker) && selected.EndsWith(marker))
        return {from, to, selected.Mid(length, to - from - 2 * length)};
    return {from, to, marker + selected + marker};
}
