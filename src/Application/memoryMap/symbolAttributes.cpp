#include "Application/memoryMap/symbolAttributes.h"

#include "Application/memoryMap/nameIndex.h"
#include "Foundation/helpers/numberParsing.h"

#include <wx/xml/xml.h>

#include <utility>

const wxString* SymbolAttributes::find(const char* name) const {
    const SymbolName wanted = name;
    for (const wxXmlAttribute* attribute = m_element.GetAttributes(); attribute;
         attribute = attribute->GetNext())
        if (wanted == attribute->GetName()) return &attribute->GetValue();
    return nullptr;
}

wxString SymbolAttributes::text(const char* name, const char* otherwise) const {
    const wxString* value = find(name);
    return value ? *value : wxString::FromAscii(otherwise);
}

int SymbolAttributes::integer(const char* name, int otherwise) const {
    const wxString* text = find(name);
    const long value = text ? toLongOr(*text, otherwise) : otherwise;
    return std::in_range<int>(value) ? static_cast<int>(value) : otherwise;
}

bool SymbolAttributes::flag(const char* name, bool otherwise) const {
    const wxString* value = find(name);
    if (!value || value->length() != 1) return otherwise;
    return (*value)[0] == '1' || ((*value)[0] != '0' && otherwise);
}
