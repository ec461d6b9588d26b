#include "UI/framework/noticeLine.h"

#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"

#include <wx/sizer.h>
#include <wx/stattext.h>

namespace {
constexpr int margin = 6;
}

NoticeLine::NoticeLine(wxWindow* parent) : wxPanel(parent), m_label(new wxStaticText(this, wxID_ANY, "")) {
    Hide();
    SetBackgroundColour(colourOf(Colours::alert));
    m_label->SetForegroundColour(colourOf(Colours::alertText));
    SetSizer(new wxBoxSizer(wxVERTICAL));
    GetSizer()->Add(m_label, wxSizerFlags().Border(wxALL, scaled(margin)));
}

void NoticeLine::show(const wxString& text) {
    if (text == m_text) return;
    m_text = text;
    m_label->SetLabelText(text);
    m_label->Wrap(GetParent()->GetClientSize().x - 2 * scaled(margin));
    InvalidateBestSize();
    Show(!text.empty());
    GetParent()->Layout();
}
