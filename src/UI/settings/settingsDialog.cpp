#include "UI/settings/settingsDialog.h"

#include "UI/framework/colours.h"
#include "UI/framework/dialogButtons.h"
#include "UI/framework/displayScale.h"
#include "UI/settings/settingsNavigation.h"
#include "UI/settings/settingsSpinCtrl.h"

#include <stdexcept>

eSettingsDialog::eSettingsDialog(wxWindow* parent, const wxString& title, bool darkMode)
    : wxDialog(parent, wxID_ANY, title, wxDefaultPosition, wxDefaultSize,
               wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER),
      m_palette(darkMode ? darkSettingsPalette : lightSettingsPalette),
      m_navigation(new eSettingsNavigation(this, m_palette)), m_pages(new wxBoxSizer(wxVERTICAL)) {
    SetOwnBackgroundColour(colourOf(m_palette.background));
    auto* body = new wxBoxSizer(wxHORIZONTAL);
    body->Add(m_navigation, 0, wxEXPAND | wxALL, scaled(12));
    body->Add(m_pages, 1, wxEXPAND | wxTOP | wxBOTTOM | wxRIGHT, scaled(12));
    SetSizer(new wxBoxSizer(wxVERTICAL));
    GetSizer()->Add(body, 1, wxEXPAND);
    GetSizer()->Add(new DialogButtons(*this), 0, wxEXPAND | wxLEFT | wxRIGHT | wxBOTTOM, scaled(16));
    m_navigation->Bind(wxEVT_LISTBOX,
                       [this](wxCommandEvent& event) { selectCategory(event.GetSelection()); });
}

eSettingsCategory& eSettingsDialog::addCategory(const wxString& id, const wxString& title,
                                                const wxString& description) {
    if (std::ranges::count(m_categories, id, &eSettingsCategory::id))
        throw std::logic_error("Duplicate settings category ID");
    auto* page = new eSettingsCategory(this, m_palette, id, title, description);
    page->MoveAfterInTabOrder(m_navigation);
    m_pages->Add(page, 1, wxEXPAND);
    m_categories.push_back(page);
    m_navigation->addTitle(title);
    return *page;
}

void eSettingsDialog::selectCategory(std::size_t index) {
    if (index >= m_categories.size()) return;
    for (eSettingsCategory* page : m_categories)
        page->Show(page == m_categories[index]);
    m_navigation->SetSelection(static_cast<int>(index));
    Layout();
    m_categories[index]->FitInside();
}

bool eSettingsDialog::execute() {
    SetMinSize(scaled(wxSize(580, 360)));
    SetSize(scaled(642) + m_navigation->GetMinWidth(), scaled(580));
    selectCategory(0);
    m_navigation->SetFocus();
    return ShowModal() == wxID_OK;
}

bool eSettingsDialog::TransferDataFromWindow() {
    for (std::size_t index = 0; index < m_categories.size(); ++index) {
        SettingsSpinCtrl* const invalid = m_categories[index]->findInvalid();
        if (!invalid) continue;
        selectCategory(index);
        invalid->explainRefusal();
        return false;
    }
    for (eSettingsCategory* page : m_categories)
        page->commit();
    return true;
}
