/*
 * Converts typed or stored text to numbers and flags, with a way out for bad input.
 */
#include "Foundation/helpers/numberParsing.h"

#include <cmath>

long toLongOr(const wxString& text, long fallback) {
    long value;
    return text.ToLong(&value) ? value : fallback;
}

bool toDoubleLenient(const wxString& text, double* value) {
    wxString withPoint = text;
    // "1,5" becomes 1.5, but "1,234.5" gets two points and is refused.
    withPoint.Replace(",", ".");
    double parsed;
    if (!withPoint.ToCDouble(&parsed) || !std::isfinite(parsed)) return false;
    *value = parsed;
    return true;
}

bool parseBoolText(const wxString& text, bool fallback) {
    return text == "1" || (text != "0" && fallback);
}
