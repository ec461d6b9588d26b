#pragma once

#include "Application/help/helpHistory.h"
#include "Application/help/helpTopic.h"

#include <wx/panel.h>

#include <vector>

class HelpPage;
class wxChoice;
struct ChildTool;

/// A page of help below tools for going back and forth and the choice of the help language.
class eHelpViewer : public wxPanel {
public:
    /// The toolbar starts with tools of the owner's.
    eHelpViewer(wxWindow* parent, std::vector<ChildTool> tools);

    void showHelp(const HelpTopic& topic);
    /// For what has no item.
    void showMarkup(const wxString& markup);

    /// The item asked for last; going back and forth does not change it.
    const HelpTopic& topic() const { return m_topic; }
    HelpPage& page() const { return *m_page; }

    /// Called after the language has changed, wherever it was chosen.
    std::function<void()> onLanguageChanged = [] {};

    /// Answers whether a link has opened something, so that the page stays.
    std::function<bool(const HelpTopic&)> openInstead = [](const HelpTopic&) { return false; };

private:
    void OnInternalIdle() override;
    /// Another viewer or the preferences may have chosen another language.
    void syncLanguageChoice();
    void onLanguageChoice();
    void onLinkClicked(const wxString& target);

    HelpPage* m_page;
    wxChoice* m_languageChoice;
    int m_language;
    HelpTopic m_topic;
    HelpHistory m_history;
};
