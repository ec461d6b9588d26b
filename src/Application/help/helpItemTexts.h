#pragma once

#include <wx/string.h>

#include <vector>

class wxXmlNode;

// Reading and writing the texts of one `item` element; helpScopeFile.h shows its form.

/// The `type` of a child of `defaults`. Any other stands for no text.
enum class HelpBlockType { axes = 2, text = 3, parameters = 4, channels = 5 };

/// A row of an item's table of parameters or channels.
struct eHelpDescriptionEntry {
    wxString name;
    wxString description;

    bool operator==(const eHelpDescriptionEntry&) const = default;
};
using HelpRows = std::vector<eHelpDescriptionEntry>;

struct HelpItemTexts {
    wxString header;
    wxString body;
    wxString generated; ///< all that the body's placeholders stand for
    HelpRows rows;      ///< of all editions

    bool operator==(const HelpItemTexts&) const = default;
};

enum class HelpReading {
    display, ///< what this edition has, with the placeholders filled in the user's units
    editing  ///< all editions in the notation of helpBodyParts.h, placeholders as they are
};

/// All is empty for a null item. `language` is that of its file, an index into `helpLanguages`.
HelpItemTexts extractItemTexts(const wxXmlNode* item, HelpReading reading, int language);

/// Stores a body as `HelpReading::editing` gave it.
void writeItemBody(wxXmlNode& item, const wxString& body);

/// Stores the descriptions of the rows, by position.
void writeItemRows(wxXmlNode& item, const HelpRows& rows);

/// Turns a body that holds its text itself into one of parts. False when it was none of those.
bool migrateItemBody(wxXmlNode& item);

/// Rows as a table in markup, which starts with a bar or a caret.
wxString buildDescriptionTable(const HelpRows& rows, int language, char opening = '|');

/// Stands in a body for a child of `defaults`, counted from 1.
wxString includeMarker(int number);
