#pragma once

#include <wx/string.h>

class wxXmlNode;

/// The attributes of a definition file's element. Absent and malformed ones take their defaults.
///
/// A definition holds thousands of elements with some twenty possible attributes each, and the toolkit turns
/// every name that it is asked for into a text of its own first. Here names are compared as they stand.
class SymbolAttributes {
public:
    explicit SymbolAttributes(const wxXmlNode& element) : m_element(element) {}

    wxString text(const char* name, const char* otherwise = "") const;
    /// A whole decimal number that an int holds.
    int integer(const char* name, int otherwise) const;
    /// Exactly "1" or "0".
    bool flag(const char* name, bool otherwise) const;

private:
    const wxString* find(const char* name) const;

    const wxXmlNode& m_element;
};
