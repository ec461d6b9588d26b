#pragma once

#include <wx/frame.h>

class wxHtmlHelpWindow;

/// The general help as a book with contents, index and search, in the help language. The build makes the book
/// (Application/help/helpBook.h), and the toolkit shows it.
class HelpBookWindow : public wxFrame {
public:
    explicit HelpBookWindow(wxWindow* parent);

    /// "Pinout" opens the page of the connectors, any other topic the contents.
    void showTopic(const wxString& topic);

    wxHtmlHelpWindow& book() const { return *m_book; }

private:
    wxHtmlHelpWindow* m_book;
};

/// Shows a topic in the owner's one such window.
void showChmHelp(wxWindow& owner, const wxString& topic);
