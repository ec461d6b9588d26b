#include "UI/framework/textField.h"

#include "Application/entry/valueEntry.h"
#include "UI/framework/dialogButtons.h"
#include "UI/framework/noticeLine.h"

#include <algorithm>

TextField::TextField(wxWindow* parent, const wxString& text, const wxSize& size, long style) {
    Create(parent, wxID_ANY, text, wxDefaultPosition, size, style); // measures the field
    Bind(wxEVT_TEXT, [this](wxCommandEvent& event) {
        event.Skip();
        explain({});
    });
}

int TextField::heightOf(const wxTextCtrl& field) {
    constexpr int frame = 10;
    return field.GetCharHeight() + frame;
}

bool TextField::commitForEcu() {
    const auto checked = checkEcuText(GetValue());
    return checked || refuse(checked.error());
}

bool TextField::refuse(const wxString& reason) {
    explain(reason);
    SetFocus();
    SelectAll();
    return false;
}

void TextField::explain(const wxString& reason) {
    if (!m_reason && reason.empty()) return;
    wxWindow* const dialog = wxGetTopLevelParent(this);
    if (!m_reason) m_reason = new NoticeLine(dialog);
    m_reason->show(reason);
    m_reason->placeBeside({dialog->ScreenToClient(GetScreenPosition()), wxSize(0, heightOf(*this))});
}

wxSize TextField::DoGetSizeFromTextSize(int textWidth, int textHeight) const {
    const wxSize size = wxTextCtrl::DoGetSizeFromTextSize(textWidth, textHeight);
    return {size.x, std::max(size.y, heightOf(*this))};
}

TextDialog::TextDialog(wxWindow* parent, const wxString& question, const wxString& caption,
                       const wxString& text)
    : wxTextEntryDialog(parent, question, caption, text) {
    translateButtons(*this);
    m_textctrl->SetMinSize({m_textctrl->GetMinWidth(), TextField::heightOf(*m_textctrl)});
    GetSizer()->SetSizeHints(this);
}
