/*
 * Joins a tree of help topics with a viewer. A selection in the tree shows its topic in the
 * viewer, and the home button and outside callers take the same path by selecting an item. A
 * change of language in the viewer fills the tree anew.
 */
#include "UI/help/generalHelpWindow.h"

#include "Application/help/helpDatabase.h"
#include "Application/shell/commandTable.h"
#include "UI/childWindows/childToolBar.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/iconStore.h"
#include "UI/help/helpBookWindow.h"
#include "UI/help/helpTree.h"
#include "UI/help/helpViewer.h"
#include "UI/help/showHelp.h"

#include <wx/sizer.h>

eCustomHelpWindow::eCustomHelpWindow(wxWindow* parent)
    : wxFrame(parent, wxID_ANY, commandTitle(Command::generalHelp, "General Help"), wxDefaultPosition,
              wxDefaultSize, wxDEFAULT_FRAME_STYLE | wxFRAME_FLOAT_ON_PARENT),
      m_tree(new HelpTree(this, false)),
      m_viewer(new eHelpViewer(
          this, {{.label = "Home page", .icon = "home", .run = [this] { selectTopic(introductionItem); }},
                 {.label = "Search", .icon = "search", .run = [this] { showChmHelp(*this, {}); }}})) {
    SetIcon(iconStore().getIcon("help"));
    // The exact measurement looks at all items, not just a few, and the tree's width is derived
    // from it.
    m_tree->SetQuickBestSize(false);
    m_tree->onSelected = [this] {
        if (const auto topic = m_tree->selectedTopic()) m_viewer->showHelp(*topic);
    };
    m_viewer->onLanguageChanged = [this] { fillTree(); };
    m_viewer->openInstead = [this](const HelpTopic& topic) { return openSubjectOf(topic, *this); };

    auto* const row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(m_tree, wxSizerFlags(1).Expand().Border(wxALL, scaled(5)));
    row->Add(m_viewer, wxSizerFlags(3).Expand().Border(wxALL, scaled(5)));
    SetSizer(row);
    SetClientSize(scaled(wxSize(800, 600))); // of the desktop's frame the toolkit knows nothing sure yet
    fillTree();
    // Comes last, since it needs the callback set above and a filled tree.
    selectTopic(introductionItem);
}

void eCustomHelpWindow::fillTree() {
    m_tree->fill(generalHelpEntries(helpDatabase().files()));
    m_tree->ExpandAll();
    // The toolkit remembers the best size, so without this the width would be that of the former
    // entries.
    m_tree->InvalidateBestSize();
    // At normal scale a best width of 420 is held at 300, and one of 150 is raised to 200.
    m_tree->SetMinSize({std::clamp(m_tree->GetBestSize().x, scaled(200), scaled(300)), wxDefaultCoord});
    Layout();
}

void eCustomHelpWindow::selectTopic(const wxString& itemId) {
    const HelpTopic topic = generalHelpTopic(itemId);
    if (m_tree->selectedTopic() == topic)
        m_viewer->showHelp(topic); // links may have led away from it
    else
        m_tree->selectTopic(topic);
}
