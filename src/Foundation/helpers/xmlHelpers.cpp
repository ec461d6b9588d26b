#include "Foundation/helpers/xmlHelpers.h"

#include "Foundation/helpers/numberParsing.h"

#include <wx/filename.h>

#include <algorithm>

wxXmlNode* findXmlChild(const wxXmlNode* node, const wxString& name) {
    for (wxXmlNode& child : XmlChildren(node, name))
        return &child;
    return nullptr;
}

const wxString* findAttribute(const wxXmlNode& node, std::string_view name) {
    for (const wxXmlAttribute* attribute = node.GetAttributes(); attribute;
         attribute = attribute->GetNext()) {
        const std::wstring_view candidate(attribute->GetName().wc_str(), attribute->GetName().length());
        if (std::ranges::equal(candidate, name)) return &attribute->GetValue();
    }
    return nullptr;
}

long attributeAsLong(const wxXmlNode* node, const wxString& attribute, long fallback) {
    return toLongOr(node->GetAttribute(attribute), fallback);
}

wxXmlNode* addXmlChild(wxXmlNode* parent, const wxString& name) {
    auto* child = new wxXmlNode(wxXML_ELEMENT_NODE, name);
    parent->AddChild(child);
    return child;
}

std::unique_ptr<wxXmlDocument> loadXmlFile(const wxString& path) {
    auto document = std::make_unique<wxXmlDocument>();
    if (!wxFileName::FileExists(path) || !document->Load(path)) return nullptr;
    return document;
}
