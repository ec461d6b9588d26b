/*
 * Turns help markup into HTML and shows it in a window that controls what gets loaded. Clicked
 * links only go to a callback, and a request for anything but a picture is blocked. A picture is
 * looked up in the help's folders and the toolkit is redirected to the file found; its second
 * request, for that file, is then let through once. Copying and selecting work by menu and by
 * keys.
 */
#include "UI/help/helpPage.h"

#include "Application/help/helpDatabase.h"
#include "Application/help/helpMarkup.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/popupMenu.h"

#include <wx/clipbrd.h>
#include <wx/settings.h>
#include <wx/uri.h>

namespace {

class WordBreak : public wxHtmlCell {
public:
    // The cell shows nothing; it is only there to allow a line to end at its place.
    bool IsLinebreakAllowed() const override { return true; }
};

class WordBreakTag : public wxHtmlWinTagHandler {
public:
    wxString GetSupportedTags() override { return "WBR"; }
    bool HandleTag(const wxHtmlTag&) override {
        m_WParser->GetContainer()->InsertCell(new WordBreak);
        // False tells the parser that the tag's content was not handled here, so it goes on with
        // it.
        return false;
    }
};

} // namespace

void allowWordBreaks(wxHtmlWindow& window) {
    // The parser takes over the handler and deletes it.
    window.GetParser()->AddTagHandler(new WordBreakTag);
}

HelpPage::HelpPage(wxWindow* parent) : wxHtmlWindow(parent) {
    // A heading is in the largest size, which by default is too large for a narrow panel.
    const int text = GetFont().GetPointSize();
    // The toolkit wants seven sizes, from HTML size 1 to 7. Text of 10 points gives 8 to 14.
    const int sizes[] = {text - 2, text - 1, text, text + 1, text + 2, text + 3, text + 4};
    SetFonts(GetFont().GetFaceName(), wxString(), sizes);
    SetBorders(scaled(8));
    allowWordBreaks(*this);

    Bind(wxEVT_RIGHT_UP, [this](wxMouseEvent&) { showMenu(); });
    Bind(wxEVT_CHAR_HOOK, [this](wxKeyEvent& event) {
        // Control has to be the only modifier; any other combination gives 0 and is passed on.
        const int key = event.GetModifiers() == wxMOD_CONTROL ? event.GetKeyCode() : 0;
        if (key == 'C')
            copySelection();
        else if (key == 'A')
            SelectAll();
        else
            event.Skip();
    });
}

wxString HelpPage::render(const wxString& markup, bool showInternal) {
    // A light page takes its colours from the desktop, which may be dark by itself.
    return eHelpItem{.text = markup,
                     .darkPage = isDarkScheme() || wxSystemSettings::GetAppearance().IsDark(),
                     .showInternal = showInternal,
                     .titleOf = [](const HelpAddress& address) { return helpDatabase().titleOf(address); }}
        .toHtml();
}

wxHtmlOpeningStatus HelpPage::OnOpeningURL(wxHtmlURLType type, const wxString& url,
                                           wxString* redirect) const {
    if (type != wxHTML_URL_IMAGE) return wxHTML_BLOCK;
    // The exchange clears the grant whether or not the address matches, so it serves one request
    // at most. The test for empty comes first because an empty address would equal a cleared
    // grant.
    if (!url.empty() && url == std::exchange(m_granted, wxString())) return wxHTML_OPEN;
    const wxString path = helpDatabase().files().folders().picturePath(url);
    if (path.empty()) return wxHTML_BLOCK;
    *redirect = wxFileSystem::FileNameToURL(path);
    // The grant is compared as plain text, so it is kept unescaped, as the toolkit will ask:
    // "a%20b.png" in the redirect becomes "a b.png" here.
    m_granted = wxURI(*redirect).BuildUnescapedURI();
    return wxHTML_REDIRECT;
}

void HelpPage::showMenu() {
    showPopupMenu(*this, {{.label = localizedText(Text::menuCopy),
                           .run = [this] { copySelection(); },
                           .enabled = !SelectionToText().empty()},
                          {.label = localizedText(Text::menuSelectAll), .run = [this] { SelectAll(); }}});
}

void HelpPage::copySelection() {
    const wxString text = SelectionToText();
    // Without a selection the clipboard keeps what it has. It takes over the data object, which
    // must not be deleted here.
    if (const wxClipboardLocker clipboard; !text.empty() && !!clipboard)
        wxTheClipboard->SetData(new wxTextDataObject(text));
}
