/*
 * Converts between the XML of one help item and the texts that are shown or edited. Reading joins
 * a body's parts, puts the links back in place of their numbers and, for display, fills in the
 * generated blocks. Writing splits the body into parts again, moves the links into an element of
 * their own and escapes what the file could not hold. Table rows are matched by position alone, so
 * reading and writing both take their order from `rowElements`.
 */
#include "Application/help/helpItemTexts.h"

#include "Application/help/helpBodyParts.h"
#include "Application/help/helpFolders.h"
#include "Application/help/helpLinks.h"
#include "Application/help/helpScopeFile.h"
#include "Application/memoryMap/unitConversion.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "Foundation/settings/appSettings.h"

namespace {

wxString linkPlaceholder(long number) {
    return wxString::Format("{%ld}", number);
}

/// The text of a header or an older body, which starts on a line of its own in the file.
wxString ownText(const wxXmlNode* element) {
    return element ? element->GetNodeContent().Trim(false) : wxString();
}

HelpBlockType typeOf(const wxXmlNode& block) {
    return static_cast<HelpBlockType>(attributeAsLong(&block, "type", 0));
}

// Lists the rows of all parameter and channel blocks as one sequence in file order. The index into
// it is what ties a `HelpRows` entry to its element, so no row may be filtered out here.
std::vector<wxXmlNode*> rowElements(const wxXmlNode& item) {
    std::vector<wxXmlNode*> rows;
    for (const wxXmlNode& block : XmlChildren(findXmlChild(&item, "defaults")))
        if (typeOf(block) == HelpBlockType::parameters || typeOf(block) == HelpBlockType::channels)
            for (wxXmlNode& row : XmlChildren(&block))
                rows.push_back(&row);
    return rows;
}

wxString readBody(const wxXmlNode* body, HelpReading reading) {
    // Text of the body's own wins over its parts. Mere white space is trimmed to nothing and lets
    // the parts through.
    if (const wxString text = ownText(body); !text.empty()) return text;
    std::vector<eHelpTextPart> parts;
    for (const wxXmlNode& part : XmlChildren(body, "device"))
        parts.push_back({.device = part.GetAttribute("device"),
                         .text = part.GetNodeContent(),
                         .endsWithNewLine = part.GetAttribute("endsWithNewLine") == "1",
                         .startsWithNewLine = part.GetAttribute("startsWithNewLine") == "1"});
    return joinParts(parts, reading == HelpReading::editing);
}

void applyLinkTexts(wxString& text, const wxXmlNode& item) {
    long position = 0;
    // A link without an id takes its position, so the third one fills "{3}". The position advances
    // for links with an id too.
    for (const wxXmlNode& link : XmlChildren(findXmlChild(&item, "links")))
        text.Replace(linkPlaceholder(attributeAsLong(&link, "id", ++position)),
                     link.GetAttribute("linkText"));
}

/// The files name the units of axes and channels as the definitions do: metric, and in brackets.
wxString inUsersUnits(wxString text, HelpReading reading) {
    if (reading == HelpReading::editing || !appSettings().imperialUnits()) return text;
    // In "Speed [km/h]" the unit is "km/h", and the brackets stay. Without a closing bracket, all
    // the rest of the text is taken as the unit.
    for (std::size_t open = text.find('['); open != wxString::npos; open = text.find('[', open + 1)) {
        const wxString unit = text.Mid(open + 1).BeforeFirst(']');
        text.replace(open + 1, unit.length(), imperialUnit(unit));
    }
    return text;
}

HelpRows shownRows(const wxXmlNode& list, HelpReading reading) {
    HelpRows rows;
    for (const wxXmlNode& element : XmlChildren(&list)) {
        const wxString devices = element.GetAttribute("device");
        eHelpDescriptionEntry row{inUsersUnits(element.GetAttribute("name"), reading),
                                  element.GetNodeContent()};
        if (reading == HelpReading::editing) {
            // Wraps the last cell that has text, so that the editor shows which editions a row is
            // for: "text" for devices "A" becomes "{{:A text}}". Without a description it is the
            // name that is wrapped.
            wxString& lastCell = row.description.empty() ? row.name : row.description;
            lastCell = "{{:" + devices + " " + lastCell + "}}";
        }
        if (reading == HelpReading::editing || matchesEdition(devices)) rows.push_back(row);
    }
    return rows;
}

wxString expand(const wxXmlNode& block, HelpReading reading, int language) {
    switch (typeOf(block)) {
    case HelpBlockType::axes:
        return inUsersUnits(block.GetAttribute("text"), reading);
    case HelpBlockType::text:
        return block.GetAttribute("text");
    case HelpBlockType::parameters:
        return buildDescriptionTable(shownRows(block, reading), language, '|');
    case HelpBlockType::channels:
        return buildDescriptionTable(shownRows(block, reading), language, '^');
    }
    // `typeOf` casts whatever number the file holds, so values outside the enumeration arrive
    // here.
    return {};
}

/// A file with such a character in it could never be read again. Its reference is stored as text.
wxString escapeXml(const wxString& text) {
    wxString escaped;
    for (const wxUniChar character : text) {
        const unsigned code = character.GetValue();
        // Tabs and line feeds stay, but a carriage return becomes the text "&#xD;".
        if ((code < 32 && code != '\t' && code != '\n') || code == 127 || code == 0xFFFE || code == 0xFFFF)
            escaped += wxString::Format("&#x%X;", code);
        else
            escaped += character;
    }
    return escaped;
}

/// Moves the links of a body's parts into a `links` element. A number that the writer has typed in braces
/// himself is given to none.
void buildLinks(std::vector<eHelpTextPart>& parts, const wxString& body, wxXmlNode& links) {
    // Runs on through all parts, since the numbers must be unique within the item.
    long number = 0;
    for (eHelpTextPart& part : parts) {
        wxString text;
        std::size_t done = 0;
        for (const ScannedLink& found : extractHelpLinks(part.text)) {
            // If the writer has typed "{1}", the first link gets 2. Otherwise reading would put
            // the link's text in place of the typed braces as well.
            while (body.Contains(linkPlaceholder(++number))) {
            }
            wxXmlNode* const link = addXmlChild(&links, "link");
            link->AddAttribute("id", wxString::Format("%ld", number));
            link->AddAttribute("linkText", escapeXml(part.text.substr(found.start, found.length)));
            // "see [A](b) now" becomes "see {1} now": the four characters before the link, the
            // placeholder and, after the loop, what follows from `done` = 10.
            text += part.text.substr(done, found.start - done) + linkPlaceholder(number);
            done = found.start + found.length;
        }
        part.text = text + part.text.substr(done);
    }
}

void writeParts(wxXmlNode& body, const std::vector<eHelpTextPart>& parts) {
    // `readBody` prefers the body's own text, so that must be empty for the parts to be read.
    setElementText(body, wxString());
    for (const eHelpTextPart& part : parts) {
        wxXmlNode& element = *addXmlChild(&body, "device");
        element.AddAttribute("device", escapeXml(part.device));
        element.AddAttribute("endsWithNewLine", part.endsWithNewLine ? "1" : "0");
        element.AddAttribute("startsWithNewLine", part.startsWithNewLine ? "1" : "0");
        setElementText(element, escapeXml(part.text));
    }
}

} // namespace

HelpItemTexts extractItemTexts(const wxXmlNode* item, HelpReading reading, int language) {
    HelpItemTexts texts;
    if (!item) return texts;
    texts.header = ownText(findXmlChild(item, "headerTD"));
    texts.body = readBody(findXmlChild(item, "bodyTD"), reading);
    // Comes before the blocks are filled in, so a number in braces within a generated text is not
    // mistaken for a link.
    applyLinkTexts(texts.body, *item);

    int number = 0;
    for (const wxXmlNode& block : XmlChildren(findXmlChild(item, "defaults"))) {
        const wxString expansion = expand(block, reading, language);
        texts.generated += expansion;
        // Every child of `defaults` is counted, even one of a type that gives no text, or the
        // later markers would get the wrong block.
        if (reading == HelpReading::display) texts.body.Replace(includeMarker(++number), expansion);
    }
    // Unlike the tables above, these rows are neither filtered, wrapped nor converted, so their
    // descriptions can go back through `writeItemRows` unchanged.
    for (const wxXmlNode* row : rowElements(*item))
        texts.rows.push_back({row->GetAttribute("name"), row->GetNodeContent()});
    return texts;
}

void writeItemBody(wxXmlNode& item, const wxString& body) {
    wxXmlNode* element = findXmlChild(&item, "bodyTD");
    if (!element) element = addXmlChild(&item, "bodyTD");
    std::vector<eHelpTextPart> parts = splitParts(body);
    // The numbers are given out afresh on each save, so the old links must not remain beside the
    // new ones.
    removeNode(findXmlChild(&item, "links"));
    buildLinks(parts, body, *addXmlChild(&item, "links"));
    writeParts(*element, parts);
    // An item without the attribute is left without it.
    if (item.HasAttribute("edited")) setAttribute(item, "edited", "1");
}

void writeItemRows(wxXmlNode& item, const HelpRows& rows) {
    const std::vector<wxXmlNode*> elements = rowElements(item);
    // Surplus rows are ignored, and elements beyond the given rows keep their descriptions, so an
    // empty list changes nothing. Names are not written.
    for (std::size_t i = 0; i < std::min(rows.size(), elements.size()); ++i)
        setElementText(*elements[i], escapeXml(rows[i].description));
}

bool migrateItemBody(wxXmlNode& item) {
    wxXmlNode* const body = findXmlChild(&item, "bodyTD");
    const wxString text = ownText(body);
    // A missing body gives empty text, so `body` is not null here. The whole text becomes a single
    // part for all editions.
    if (!text.empty()) writeParts(*body, {{.device = allEditionWords, .text = text}});
    return !text.empty();
}

wxString buildDescriptionTable(const HelpRows& rows, int language, char opening) {
    // For English and one row "a", "b" this gives "|Name|Description|" and "|a|b|", each with a
    // line feed. `opening` replaces only the very first bar. Without rows the title line still
    // stands.
    wxString table = opening + wxString(helpLanguages()[language].columnTitles) + "|\n";
    for (const eHelpDescriptionEntry& row : rows)
        table += "|" + row.name + "|" + row.description + "|\n";
    return table;
}

wxString includeMarker(int number) {
    // The sign after the brace keeps "{#1}" apart from the link placeholder "{1}".
    return wxString::Format("{#%d}", number);
}
