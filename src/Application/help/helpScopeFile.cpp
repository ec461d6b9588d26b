/*
 * Keeps one file of help items as an XML document in memory and offers small helpers for changing
 * its nodes. A HelpScopeFile starts as an empty skeleton or comes from load(), is changed through
 * the nodes it hands out, and reaches the disk only with save(). The document owns those nodes, so
 * pointers to them end with it or with removeNode().
 */
#include "Application/help/helpScopeFile.h"

#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/xmlHelpers.h"

#include <wx/filename.h>

namespace {

/// Blanks and line feeds are kept where they are all of an element's text or start it: a writer typed them.
/// Between elements they are the indentation, which saving adds anew.
void removeIndentation(wxXmlNode& element) {
    if (!findXmlChild(&element, wxString())) return;
    for (wxXmlNode* child = element.GetChildren(); child;) {
        // Fetched first, as the child may be destroyed below.
        wxXmlNode* const next = child->GetNext();
        if (child->GetType() == wxXML_TEXT_NODE && child->IsWhitespaceOnly())
            removeNode(child);
        else
            removeIndentation(*child);
        child = next;
    }
}

} // namespace

HelpScopeFile::HelpScopeFile(const wxString& path) : m_path(path) {
    wxXmlNode* const root = addXmlRoot(*m_document, "content");
    root->AddAttribute("version", "4");
    addXmlChild(root, "items");
}

std::optional<HelpScopeFile> HelpScopeFile::load(const wxString& path) {
    HelpScopeFile file(path);
    // Replaces the skeleton from the constructor. The parser has to keep whitespace nodes, or
    // blanks that a writer typed would be lost before removeIndentation() can tell them from
    // indentation.
    file.m_document = loadXmlFile(path, wxXMLDOC_KEEP_WHITESPACE_NODES);
    if (!file.m_document) return {};
    removeIndentation(*file.m_document->GetRoot());
    return file;
}

Result<void> HelpScopeFile::save() const {
    return writeXmlFile(m_path, *m_document);
}

wxXmlNode* HelpScopeFile::items() const {
    return findXmlChild(m_document->GetRoot(), "items");
}

wxXmlNode* HelpScopeFile::findItemById(const wxString& id) const {
    for (wxXmlNode& item : XmlChildren(items()))
        if (item.GetAttribute("id") == id) return &item;
    return nullptr;
}

// Does not look for an item with the same id. findItemById() would return the earlier one, so
// callers search first.
wxXmlNode& HelpScopeFile::addItem(const wxString& id, const wxString& name, const wxString& header) {
    wxXmlNode& item = *addXmlChild(items() ? items() : addXmlChild(m_document->GetRoot(), "items"), "item");
    item.AddAttribute("id", id);
    item.AddAttribute("edited", "0");
    item.AddAttribute("name", name);
    setElementText(*addXmlChild(&item, "headerTD"), header);
    return item;
}

// No item counts as generated, a missing or empty mark as unmarked, and a value other than "1" as
// generated.
HelpState helpStateOf(const wxXmlNode* item) {
    if (!item) return HelpState::generated;
    const wxString edited = item->GetAttribute("edited");
    if (edited.empty()) return HelpState::unmarked;
    return edited == "1" ? HelpState::edited : HelpState::generated;
}

void setElementText(wxXmlNode& element, const wxString& text) {
    while (element.GetChildren())
        removeNode(element.GetChildren());
    if (!text.empty()) element.AddChild(new wxXmlNode(wxXML_TEXT_NODE, wxString(), text));
}

void setAttribute(wxXmlNode& element, const wxString& name, const wxString& value) {
    for (wxXmlAttribute* attribute = element.GetAttributes(); attribute; attribute = attribute->GetNext())
        if (attribute->GetName() == name) return attribute->SetValue(value);
    element.AddAttribute(name, value);
}

// RemoveChild() only unlinks the node, so it is deleted here. The node needs a parent.
void removeNode(wxXmlNode* node) {
    if (node && node->GetParent()->RemoveChild(node)) delete node;
}
