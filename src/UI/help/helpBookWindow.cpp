/*
 * Shows the help book in the toolkit's own help window. The constructor opens the project of the
 * help language inside the zipped book, loads it and fills the lists, and replaces the toolkit's
 * start of a search by its own. Callers reach the window through a function that asks for the
 * owner's single one and then picks the page.
 */
#include "UI/help/helpBookWindow.h"

#include "Application/help/helpBook.h"
#include "Application/help/helpDatabase.h"
#include "Foundation/files/programPaths.h"
#include "UI/framework/dialogFitting.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/iconStore.h"
#include "UI/framework/inputGrab.h"
#include "UI/framework/programTitle.h"
#include "UI/help/helpPage.h"
#include "UI/help/singleWindow.h"

#include <wx/fs_arc.h>
#include <wx/html/helpwnd.h>
#include <wx/splitter.h>
#include <wx/textctrl.h>

#include <algorithm>

HelpBookWindow::HelpBookWindow(wxWindow* parent)
    : wxFrame(parent, wxID_ANY, programTitle(), wxDefaultPosition, scaled(wxSize(900, 600)),
              wxDEFAULT_FRAME_STYLE | wxFRAME_FLOAT_ON_PARENT), // a search ends by raising the main window
      m_book(new wxHtmlHelpWindow(this, wxID_ANY, wxDefaultPosition, GetClientSize(), wxTAB_TRAVERSAL,
                                  wxHF_CONTENTS | wxHF_INDEX | wxHF_SEARCH | wxHF_MERGE_BOOKS)) {
    SetIcon(iconStore().getIcon("help"));
    allowWordBreaks(*m_book->GetHtmlWindow());
    const wxString project = wxFileSystem::FileNameToURL(programPaths().compiledHelpFile()) +
                             "#zip:" + helpBookProject(helpDatabase().language());
    // Handlers are registered for the whole program, so a second window finds the one that the
    // first has added. The toolkit owns it.
    if (!wxFileSystem::HasHandlerForPath(project)) wxFileSystem::AddHandler(new wxArchiveFSHandler);
    // Handlers bound at run time come before those in the toolkit's event table, and as this one
    // does not skip the event, the built-in search does not start as well.
    const auto search = [this](wxCommandEvent&) {
        const auto& words = dynamic_cast<wxTextCtrl&>(*FindWindow(wxID_HTML_SEARCHTEXT));
        const KeptInput input; // its progress switches all windows off
        if (!words.IsEmpty()) m_book->KeywordSearch(words.GetValue());
    };
    m_book->Bind(wxEVT_BUTTON, search, wxID_HTML_SEARCHBUTTON);
    m_book->Bind(wxEVT_TEXT_ENTER, search, wxID_HTML_SEARCHTEXT);
    m_book->GetData()->AddBook(project);
    // The book was added to the data behind the window, which does not fill the visible lists by
    // itself.
    m_book->RefreshLists();
    Layout();
    const wxWindow* notebook = wxWindow::FindWindowById(wxID_HTML_NOTEBOOK, m_book);
    // The left side is at least 260 wide, scaled, and wider when the tabs need it, so that their
    // captions are not cut.
    m_book->GetSplitterWindow()->SetSashPosition(std::max(scaled(260), widthOfTabs(*notebook)));
    // Until a page is first shown its list has no room for a scroll bar, and GTK complains.
    for (wxWindow* page : notebook->GetChildren()) {
        page->SetSize(m_book->GetSplitterWindow()->GetWindow1()->GetSize());
        page->Layout();
    }
}

void HelpBookWindow::showTopic(const wxString& topic) {
    // An empty or unknown topic therefore opens the contents.
    if (topic == "Pinout")
        m_book->Display(connectorsKeyword);
    else
        m_book->DisplayContents();
}

void showChmHelp(wxWindow& owner, const wxString& topic) {
    showSingleWindow<HelpBookWindow>(owner).showTopic(topic);
}
