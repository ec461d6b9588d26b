#include "UI/framework/errorWindow.h"

#include "UI/framework/dialogButtons.h"
#include "UI/framework/displayScale.h"

#include <wx/sizer.h>
#include <wx/textctrl.h>

eErrorWindow::eErrorWindow(wxWindow* parent, const wxString& title)
    : wxDialog(parent, wxID_ANY, title, wxDefaultPosition, scaled(wxSize(540, 380)),
               wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER) {
    m_text =
        new wxTextCtrl(this, wxID_ANY, "", wxDefaultPosition, wxDefaultSize, wxTE_MULTILINE | wxTE_READONLY);
    m_text->SetFont(wxFontInfo(11));

    auto* rows = new wxBoxSizer(wxVERTICAL);
    rows->Add(m_text, wxSizerFlags(1).Expand().Border(wxALL, scaled(10)));
    rows->Add(new DialogButtons(*this, {.cancel = ""}),
              wxSizerFlags().Expand().Border(wxRIGHT | wxBOTTOM, scaled(10)));
    SetSizer(rows);
}

void eErrorWindow::setText(const wxString& text) {
    m_text->SetValue(text);
}

void showErrorWindow(wxWindow* parent, const wxString& title, const wxString& text) {
    eErrorWindow window(parent, title);
    window.setText(text);
    window.ShowModal();
}
