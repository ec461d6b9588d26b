#pragma once

#include <wx/xml/xml.h>

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>

/// The first child with this name, or null; also for a null node.
wxXmlNode* findXmlChild(const wxXmlNode* node, const wxString& name);

/// An attribute's text, or null. Neither the name nor the text is copied: definition files ask for twenty
/// thousand attributes.
const wxString* findAttribute(const wxXmlNode& node, std::string_view name);

/// The decimal integer in an attribute, or `fallback` when it is absent or something else.
long attributeAsLong(const wxXmlNode* node, const wxString& attribute, long fallback);

/// Appends an element and returns it, for attributes and children of its own.
wxXmlNode* addXmlChild(wxXmlNode* parent, const wxString& name);
/// The same for a new document's root element.
wxXmlNode* addXmlRoot(wxXmlDocument& document, const wxString& name);

/// Gives an element an attribute.
void addNumber(wxXmlNode* element, const wxString& attribute, int number);

/// The one way into the toolkit's parser, for texts that are safe for it (xmlGuard.h). True when the document
/// then has a root element.
bool parseXml(std::span<const std::uint8_t> text, wxXmlDocument& document, int flags = wxXMLDOC_NONE);

/// The one way out: the document, indented by two blanks. Control characters but the line break, which the
/// toolkit would write although no parser takes most of them, become blanks. Writes nothing that could not be
/// read again.
bool writeXml(const wxXmlDocument& document, wxOutputStream& stream);

/// Reads a document. A file that is missing or no XML gives null; the status log tells what is wrong in it.
std::unique_ptr<wxXmlDocument> loadXmlFile(const wxString& path, int flags = wxXMLDOC_NONE);

/// The child elements of a node, for range-based loops; texts and comments between them are passed over.
///
///     for (const wxXmlNode& preset : XmlChildren(root, "preset"))
class XmlChildren {
public:
    /// Without a name all elements; a null node has none.
    explicit XmlChildren(const wxXmlNode* node, const wxString& name = wxString())
        : m_first(node ? node->GetChildren() : nullptr), m_name(name) {}

    class Iterator {
    public:
        Iterator(wxXmlNode* node, const wxString* name) : m_node(node), m_name(name) { skip(); }
        wxXmlNode& operator*() const { return *m_node; }
        Iterator& operator++() {
            m_node = m_node->GetNext();
            skip();
            return *this;
        }
        bool operator!=(const Iterator& other) const { return m_node != other.m_node; }

    private:
        void skip() {
            while (m_node && (m_node->GetType() != wxXML_ELEMENT_NODE ||
                              (!m_name->empty() && m_node->GetName() != *m_name)))
                m_node = m_node->GetNext();
        }

        wxXmlNode* m_node;
        const wxString* m_name;
    };

    Iterator begin() const { return {m_first, &m_name}; }
    Iterator end() const { return {nullptr, &m_name}; }

private:
    wxXmlNode* m_first;
    wxString m_name;
};
