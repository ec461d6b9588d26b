#pragma once

#include <wx/html/htmlwin.h>

/// Shows a page of help in the colours of the scheme.
///
/// Help texts may hold any HTML, so the page loads nothing but pictures from the help's own folder, and
/// follows no link by itself.
class HelpPage : public wxHtmlWindow {
public:
    explicit HelpPage(wxWindow* parent);

    /// The HTML for such a page. With `showInternal` the writers' notes are part of it.
    static wxString render(const wxString& markup, bool showInternal = false);

    std::function<void(const wxString& target)> onLink = [](const wxString&) {};

    void OnLinkClicked(const wxHtmlLinkInfo& link) override { onLink(link.GetHref()); }
    wxHtmlOpeningStatus OnOpeningURL(wxHtmlURLType type, const wxString& url,
                                     wxString* redirect) const override;

private:
    void showMenu();
    void copySelection();

    mutable wxString m_granted; ///< the toolkit asks again about the address that it was sent to
};

/// Lets lines end at `<wbr>`. By itself the toolkit breaks them only at blanks.
void allowWordBreaks(wxHtmlWindow& window);
