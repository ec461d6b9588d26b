/*
 * Shows rendered help pages and moves between them. A topic or a piece of markup is rendered,
 * offered to the history and then set as the page, while the two history tools set pages straight
 * from the history. Links come back from the page and lead to another topic, to the owner's own
 * handling or to the web browser. The language is compared with that of the help database in idle
 * time, and a difference reloads the current topic.
 */
#include "UI/help/helpViewer.h"

#include "Application/help/helpDatabase.h"
#include "Application/help/helpLinks.h"
#include "Foundation/settings/optionsFile.h"
#include "UI/childWindows/childToolBar.h"
#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/webBrowser.h"
#include "UI/help/helpPage.h"

#include <wx/choice.h>
#include <wx/log.h>
#include <wx/sizer.h>

eHelpViewer::eHelpViewer(wxWindow* parent, std::vector<ChildTool> tools)
    : wxPanel(parent), m_page(new HelpPage(this)), m_languageChoice(new wxChoice(this, wxID_ANY)),
      m_language(helpDatabase().language()) {
    // The step is copied into both lambdas: -1 goes back and 1 goes forward, and the same step
    // decides whether the tool is possible.
    const auto historyTool = [this](const char* label, const char* icon, int step) {
        return ChildTool{.label = label,
                         .icon = icon,
                         .run = [=, this] { m_page->SetPage(m_history.move(step)); },
                         .isPossible = [=, this] { return m_history.canMove(step); }};
    };
    tools.push_back(historyTool("Move to previous page", "back", -1));
    tools.push_back(historyTool("Move to next page", "forward", 1));
    auto* const toolBar = new ChildToolBar(this);
    toolBar->setTools(std::move(tools));
    if (isDarkScheme())
        for (wxWindow* window : std::initializer_list<wxWindow*>{this, toolBar})
            window->SetBackgroundColour(colourOf(Colours::panel));

    for (const HelpLanguage& language : helpLanguages())
        m_languageChoice->Append(language.name);
    m_languageChoice->SetSelection(m_language);
    m_languageChoice->Bind(wxEVT_CHOICE, [this](wxCommandEvent&) { onLanguageChoice(); });
    m_page->onLink = [this](const wxString& target) { onLinkClicked(target); };
    // The empty first page is set directly and does not enter the history.
    m_page->SetPage(HelpPage::render(wxString()));

    auto* const top = new wxFlexGridSizer(2); // a narrow panel cuts the row off, and does not squeeze it
    top->Add(toolBar, wxSizerFlags().Centre());
    top->Add(m_languageChoice, wxSizerFlags().Centre().Border(wxALL, scaled(2)));
    auto* const all = new wxBoxSizer(wxVERTICAL);
    all->Add(top);
    all->Add(m_page, wxSizerFlags(1).Expand());
    SetSizer(all);
    Bind(wxEVT_SIZE, [this](wxSizeEvent&) { // the page too: GTK complains of a scroll bar that has no room
        const wxSize size = GetClientSize();
        // The width has a lower limit: at a scale of 1, a panel 80 wide is laid out as if it were
        // 120.
        GetSizer()->SetDimension({0, 0}, {std::max(size.x, scaled(120)), size.y});
    });
}

void eHelpViewer::showHelp(const HelpTopic& topic) {
    m_topic = topic;
    showMarkup(helpDatabase().itemHtml(m_topic));
}

void eHelpViewer::showMarkup(const wxString& markup) {
    const wxString html = HelpPage::render(markup);
    // The history decides whether the page is set: when add answers false, the page stays as it
    // is.
    if (m_history.add(html)) m_page->SetPage(html);
}

void eHelpViewer::OnInternalIdle() {
    wxPanel::OnInternalIdle();
    syncLanguageChoice();
}

void eHelpViewer::syncLanguageChoice() {
    // The exchange stores the new language and yields the old one, so a change is acted on once
    // and later idle calls return here.
    if (std::exchange(m_language, helpDatabase().language()) == helpDatabase().language()) return;
    m_languageChoice->SetSelection(m_language);
    onLanguageChanged();
    // Without a topic there is nothing to fetch again in the new language, as before the first
    // showHelp.
    if (!m_topic.scopeFile.empty()) showHelp(m_topic);
}

void eHelpViewer::onLanguageChoice() {
    if (m_languageChoice->GetSelection() == m_language) return;
    appSettings().setValue(Option::helpLanguage, m_languageChoice->GetSelection());
    // A failed save is logged, and the viewer still goes on to compare the languages.
    if (const auto saved = saveConfig(); !saved) wxLogError("%s", saved.error());
    syncLanguageChoice();
}

void eHelpViewer::onLinkClicked(const wxString& target) {
    // Help addresses are tried first, then web addresses; a target that is neither does nothing.
    if (const auto address = HelpAddress::parse(target)) {
        const HelpTopic topic = helpDatabase().resolve(*address);
        if (!openInstead(topic)) showHelp(topic);
    } else if (isWebAddress(target))
        webBrowser()(target);
}
