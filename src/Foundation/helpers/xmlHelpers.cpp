/*
 * Finds, adds, reads and writes XML nodes on top of the wxWidgets classes. Reading from a file or
 * from memory ends in parseXml, which asks the guard before the parser sees a byte. writeXml uses
 * the same path to prove its output readable, so the guard's limits hold for written documents
 * too.
 */
#include "Foundation/helpers/xmlHelpers.h"

#include "Foundation/helpers/numberParsing.h"
#include "Foundation/helpers/xmlGuard.h"

#include <wx/file.h>
#include <wx/log.h>
#include <wx/mstream.h>

#include <algorithm>
#include <vector>

namespace {

wxString withoutForbiddenCharacters(wxString text) {
    const auto isForbidden = [](wxUniChar each) {
        const wxUint32 code = each.GetValue();
        // Tabs and carriage returns are replaced as well; only the line break stays.
        return (code < ' ' && code != '\n') || code == 0xFFFE || code == 0xFFFF;
    };
    std::replace_if(text.begin(), text.end(), isForbidden, ' ');
    return text;
}

void blankForbiddenCharacters(wxXmlNode& node) {
    node.SetContent(withoutForbiddenCharacters(node.GetContent()));
    for (wxXmlAttribute* attribute = node.GetAttributes(); attribute; attribute = attribute->GetNext())
        attribute->SetValue(withoutForbiddenCharacters(attribute->GetValue()));
    for (wxXmlNode* child = node.GetChildren(); child; child = child->GetNext())
        blankForbiddenCharacters(*child);
}

} // namespace

wxXmlNode* findXmlChild(const wxXmlNode* node, const wxString& name) {
    // The loop returns at its first element; an empty name matches any element.
    for (wxXmlNode& child : XmlChildren(node, name))
        return &child;
    return nullptr;
}

const wxString* findAttribute(const wxXmlNode& node, std::string_view name) {
    for (const wxXmlAttribute* attribute = node.GetAttributes(); attribute;
         attribute = attribute->GetNext()) {
        // A view on the attribute's own characters avoids a copy. They are compared one by one
        // with plain chars, so the name asked for should be ASCII. The result points into the node
        // and is good only while the attribute lives.
        const std::wstring_view candidate(attribute->GetName().wc_str(), attribute->GetName().length());
        if (std::ranges::equal(candidate, name)) return &attribute->GetValue();
    }
    return nullptr;
}

long attributeAsLong(const wxXmlNode* node, const wxString& attribute, long fallback) {
    return toLongOr(node->GetAttribute(attribute), fallback);
}

wxXmlNode* addXmlChild(wxXmlNode* parent, const wxString& name) {
    // The parent owns the new node and deletes it; callers must not.
    auto* child = new wxXmlNode(wxXML_ELEMENT_NODE, name);
    parent->AddChild(child);
    return child;
}

wxXmlNode* addXmlRoot(wxXmlDocument& document, const wxString& name) {
    document.SetRoot(new wxXmlNode(wxXML_ELEMENT_NODE, name));
    return document.GetRoot();
}

void addNumber(wxXmlNode* element, const wxString& attribute, int number) {
    element->AddAttribute(attribute, wxString::Format("%d", number));
}

bool parseXml(std::span<const std::uint8_t> text, wxXmlDocument& document, int flags) {
    if (!isSafeForParser(text)) {
        // The parser never runs here, so the reason has to be logged at this place.
        wxLogError("XML parsing error: the document is too large, too deeply nested, or no plain XML");
        return false;
    }
    wxMemoryInputStream stream(text.data(), text.size());
    return document.Load(stream, "UTF-8", flags) && document.GetRoot();
}

bool writeXml(const wxXmlDocument& document, wxOutputStream& stream) {
    if (!document.GetRoot()) return false;
    // Cleaning works on a copy, so the caller's document keeps its characters.
    wxXmlDocument clean(document), readAgain;
    blankForbiddenCharacters(*clean.GetRoot());
    wxMemoryOutputStream text;
    if (!clean.Save(text, 2)) return false;
    const std::span bytes(static_cast<const std::uint8_t*>(text.GetOutputStreamBuffer()->GetBufferStart()),
                          static_cast<std::size_t>(text.GetLength()));
    // The stream gets its first byte only after the whole text has been parsed again, so a refused
    // document leaves it untouched.
    return parseXml(bytes, readAgain) && stream.WriteAll(bytes.data(), bytes.size());
}

std::unique_ptr<wxXmlDocument> loadXmlFile(const wxString& path, int flags) {
    wxFile file;
    // Asking first keeps a missing file from being logged as an error by Open.
    if (!wxFile::Exists(path) || !file.Open(path)) return nullptr;
    // One byte too many is enough for the guard to refuse it.
    std::vector<std::uint8_t> text(std::clamp<wxFileOffset>(file.Length(), 0, largestXmlDocument + 1));
    auto document = std::make_unique<wxXmlDocument>();
    // A short or failed read gives null, rather than a parse of half a file.
    if (file.Read(text.data(), text.size()) != std::ssize(text) || !parseXml(text, *document, flags))
        return nullptr;
    return document;
}
