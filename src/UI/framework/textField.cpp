#include "UI/framework/textField.h"

#include "UI/framework/dialogButtons.h"

#include <algorithm>

TextField::TextField(wxWindow* parent, const wxString& text, const wxSize& size, long style) {
    Create(parent, wxID_ANY, text, wxDefaultPosition, size, style); // measures the field
}

int TextField::heightOf(const wxTextCtrl& field) {
    constexpr int frame = 10;
    return field.GetCharHeight() + frame;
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
