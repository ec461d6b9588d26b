#pragma once

#include <wx/string.h>

class wxXmlNode;

/// The attributes of a definition file's element. Absent and malformed ones take their defaults.
class SymbolAttributes {
public:
    explicit SymbolAttributes(const wxXmlNode& element) : m_element(element) {}

    wxString text(const char* name, const char* otherwise = "") const;
    /// A whole decimal number that an int holds.
    int integer(const char* name, int otherwise) const;
    float number(const char* name, float otherwise) const;
    /// A number whose fraction does not count.
    int wholePart(const char* name, int otherwise) const;
    /// Exactly "1" or "0".
    bool flag(const char* name, bool otherwise) const;

private:
    const wxXmlNode& m_element;
};
