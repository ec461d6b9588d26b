/*
 * Looks attributes up by name and converts their text, falling back to the caller's default.
 */
#include "Application/memoryMap/symbolAttributes.h"

#include "Foundation/helpers/numberParsing.h"
#include "Foundation/helpers/xmlHelpers.h"

#include <cmath>
#include <limits>
#include <utility>

wxString SymbolAttributes::text(const char* name, const char* otherwise) const {
    const wxString* text = findAttribute(m_element, name);
    // An attribute that is present but empty gives the empty text, not the default.
    return text ? *text : wxString::FromAscii(otherwise);
}

int SymbolAttributes::integer(const char* name, int otherwise) const {
    const wxString* text = findAttribute(m_element, name);
    const long value = text ? toLongOr(*text, otherwise) : otherwise;
    // A `long` may be wider than an `int`; what does not fit takes the default instead of being
    // cut.
    return std::in_range<int>(value) ? static_cast<int>(value) : otherwise;
}

float SymbolAttributes::number(const char* name, float otherwise) const {
    double value = 0;
    const wxString* text = findAttribute(m_element, name);
    // The comparison also refuses infinity and NaN, and 1e39, which a float cannot hold.
    const bool isNumber =
        text && text->ToCDouble(&value) && std::abs(value) <= std::numeric_limits<float>::max();
    return isNumber ? static_cast<float>(value) : otherwise;
}

int SymbolAttributes::wholePart(const char* name, int otherwise) const {
    const float value = number(name, static_cast<float>(otherwise));
    // The bound keeps the conversion within an `int`. The fraction is cut towards zero: -2.7 gives
    // -2.
    return std::abs(value) < 1e9f ? static_cast<int>(value) : otherwise;
}

bool SymbolAttributes::flag(const char* name, bool otherwise) const {
    const wxString* text = findAttribute(m_element, name);
    return text ? parseBoolText(*text, otherwise) : otherwise;
}
