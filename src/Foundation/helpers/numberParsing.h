#pragma once

#include <wx/string.h>

/// The whole text as a decimal integer, or `fallback`.
long toLongOr(const wxString& text, long fallback);

/// The whole text as a finite number, with a decimal point or a decimal comma, as users of either habit type
/// it. `value` changes only when the text is a number.
bool toDoubleLenient(const wxString& text, double* value);

/// Exactly "0" or "1"; anything else gives `fallback`.
bool parseBoolText(const wxString& text, bool fallback);
