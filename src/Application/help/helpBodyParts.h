#pragma once

#include <wx/string.h>

#include <vector>

// The body of a help item is stored in parts, each for a list of editions. The editor shows it as one text,
// in which a part for some editions only is written "{{nerox:text}}".

inline constexpr char neroxWord[] = "nerox";
inline constexpr char vetranoWord[] = "vetrano";
inline constexpr char allEditionWords[] = "nerox,vetrano";

/// Whether a list of edition words, divided by commas, is empty or names the edition of this run.
bool matchesEdition(const wxString& devices);

struct eHelpTextPart {
    int start = 0; ///< in the edited text: of the part's text, or of the "{{" before it …
    int end = 0;   ///< … and where its text ends
    wxString device;
    wxString text;
    bool endsWithNewLine = false;
    bool startsWithNewLine = false;
};

/// Cuts an edited text into its parts. Braces that are no notation stay in the text.
std::vector<eHelpTextPart> splitParts(const wxString& text);

/// The way back with `allParts`; without, the text that a reader of this edition gets.
wxString joinParts(const std::vector<eHelpTextPart>& parts, bool allParts);
