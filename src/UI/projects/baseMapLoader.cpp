/*
 * Shows the names of the maps beside a description of the selected one. The position in the list
 * is also the index into `m_maps`, and both the description and the caller's result come from
 * `selectedMap`.
 */
#include "UI/projects/baseMapLoader.h"

#include "Application/shell/commandTable.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/dialogButtons.h"
#include "UI/framework/dialogFitting.h"
#include "UI/framework/displayScale.h"

#include <wx/button.h>
#include <wx/listbox.h>
#include <wx/sizer.h>
#include <wx/textctrl.h>

eBaseMapLoader::eBaseMapLoader(wxWindow* parent, std::vector<BaseMap> maps)
    : wxDialog(parent, wxID_ANY, commandTitle(Command::openBaseMap, "Open base map"), wxDefaultPosition,
               wxDefaultSize, wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER),
      m_maps(std::move(maps)), m_list(new wxListBox(this, wxID_ANY)),
      m_description(new wxTextCtrl(this, wxID_ANY, "", wxDefaultPosition, scaled(wxSize(600, 440)),
                                   wxTE_MULTILINE | wxTE_READONLY)) {
    constexpr int border = 10;
    // Appended in the order of `m_maps`; sorting the list would break the lookup by position.
    for (const BaseMap& map : m_maps)
        m_list->Append(map.name());

    auto* panes = new wxBoxSizer(wxHORIZONTAL);
    panes->Add(m_list, 0, wxEXPAND | wxRIGHT, scaled(border));
    panes->Add(m_description, 1, wxEXPAND);
    auto* rows = new wxBoxSizer(wxVERTICAL);
    rows->Add(panes, 1, wxEXPAND | wxALL, scaled(border));
    rows->Add(new DialogButtons(*this), 0, wxEXPAND | wxLEFT | wxRIGHT | wxBOTTOM, scaled(border));
    SetSizer(rows);
    fitFrameToSizer(*this);

    // With no maps there is no selection, and `selectedMap` would throw, so OK is disabled and the
    // list's events stay unbound.
    if (m_maps.empty()) {
        m_description->ChangeValue(localizedText(Text::noBaseMaps));
        FindWindow(wxID_OK)->Disable();
        return;
    }
    m_list->SetSelection(0);
    m_list->SetFocus();
    // Setting a selection from code sends no event, so the first description is filled in by hand.
    describe();
    m_list->Bind(wxEVT_LISTBOX, [this](wxCommandEvent&) { describe(); });
    m_list->Bind(wxEVT_LISTBOX_DCLICK, [this](wxCommandEvent&) { EndModal(wxID_OK); });
}

void eBaseMapLoader::describe() {
    m_description->ChangeValue(selectedMap().description);
}

const BaseMap& eBaseMapLoader::selectedMap() const {
    // The reference points into the dialog's own vector and ends with the dialog.
    return m_maps.at(m_list->GetSelection());
}
