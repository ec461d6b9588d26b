#include "Foundation/helpers/xmlHelpers.h"

#include "Foundation/helpers/numberParsing.h"

#include <wx/filename.h>

wxXmlNode* findXmlChild(const wxXmlNode* node, const wxString& name) {
    for (wxXmlNode& child : XmlChildren(node, name))
        return &child;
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
