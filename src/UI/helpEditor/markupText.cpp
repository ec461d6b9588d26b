/*
 * A text field for help bodies that colours the parts written for one edition. load() exchanges
 * the text without reporting a change, while typing, insertText() and toggleMarker() end in
 * onChanged. The control asks for styles when text needs them, and highlightEditionParts() then
 * styles the whole text anew. Positions in the control are bytes, those of the help markup
 * characters, so they are converted at each crossing.
 */
#include "UI/helpEditor/markupText.h"

#include "Application/help/helpBodyParts.h"
#include "Application/help/helpMarkup.h"
#include "UI/framework/colours.h"

#include <wx/scopeguard.h>

namespace {

struct EditionStyle {
    const char* device;
    int style;
    Rgb ground;
};
constexpr EditionStyle editionStyles[] = {{neroxWord, 1, {168, 204, 247}}, {vetranoWord, 2, {247, 222, 173}}};

} // namespace

MarkupText::MarkupText(wxWindow* parent) : wxStyledTextCtrl(parent) {
    SetWrapMode(wxSTC_WRAP_WORD);
    SetEOLMode(wxSTC_EOL_LF);
    SetMarginWidth(1, 0);
    SetCaretForeground(colourOf(Colours::text));
    SetSelBackground(true, colourOf(Colours::selection));
    SetSelForeground(true, colourOf(Colours::selectedText));
    // Styling must not count as a change, or colouring a part would look like an edit.
    SetModEventMask(wxSTC_MOD_INSERTTEXT | wxSTC_MOD_DELETETEXT);
    setPointSize(parent->GetFont().GetPointSize());
    Bind(wxEVT_STC_CHANGE, [this](wxStyledTextEvent&) {
        if (!m_isLoading) onChanged();
    });
    Bind(wxEVT_STC_STYLENEEDED, [this](wxStyledTextEvent&) { highlightEditionParts(); });
}

void MarkupText::load(const wxString& text) {
    m_isLoading = true;
    wxON_BLOCK_EXIT_SET(m_isLoading, false);
    SetText(text);
    // Otherwise undo would bring back the text of the item shown before.
    EmptyUndoBuffer();
}

void MarkupText::setPointSize(int points) {
    StyleSetFaceName(wxSTC_STYLE_DEFAULT, GetParent()->GetFont().GetFaceName());
    StyleSetSize(wxSTC_STYLE_DEFAULT, points);
    StyleSetBackground(wxSTC_STYLE_DEFAULT, colourOf(Colours::ground));
    StyleSetForeground(wxSTC_STYLE_DEFAULT, colourOf(Colours::text));
    // This copies the default style over the others, so the edition colours have to be set
    // afterwards.
    StyleClearAll();
    for (const EditionStyle& edition : editionStyles) {
        StyleSetBackground(edition.style, colourOf(edition.ground));
        StyleSetForeground(edition.style, *wxBLACK);
    }
}

void MarkupText::insertText(const wxString& text, const wxString& behindCaret) {
    ReplaceSelection(text + behindCaret);
    // The way back is measured in UTF-8 bytes: "}}" takes the caret back by 2.
    GotoPos(GetCurrentPos() - static_cast<int>(behindCaret.utf8_string().size()));
    SetFocus();
}

void MarkupText::toggleMarker(const wxString& marker) {
    const TextReplacement change = toggleMarkup(GetText(), CountCharacters(0, GetSelectionStart()),
                                                CountCharacters(0, GetSelectionEnd()), marker);
    SetSelection(positionOf(change.from), positionOf(change.to));
    insertText(change.text);
}

void MarkupText::highlightEditionParts() {
    StartStyling(0);
    // Text that no longer belongs to a part loses its colour here.
    SetStyling(GetLength(), 0);
    for (const eHelpTextPart& part : splitParts(GetText()))
        for (const EditionStyle& edition : editionStyles) {
            if (part.device != edition.device) continue;
            const int start = positionOf(part.start + 2); // behind the braces
            StartStyling(start);
            SetStyling(positionOf(part.end) - start, edition.style);
        }
    // Marks the text as styled to its end; the last part may stop earlier, and the control would
    // ask again.
    StartStyling(GetLength());
}
