#include "UI/connection/infoPanel.h"

#include "Application/channels/logChannelSettings.h"
#include "Application/liveData/channelReferences.h"
#include "Core/link/communication.h"
#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"

#include <wx/frame.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

InfoPanel::InfoPanel(wxWindow* frame)
    : wxPopupWindow(frame, wxBORDER_SIMPLE), m_list(new wxStaticText(this, wxID_ANY, "")) {
    SetBackgroundColour(colourOf(Colours::alert));
    m_list->SetForegroundColour(colourOf(Colours::alertText));
    m_list->SetFont(GetFont().Bold());
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(m_list, 0, wxALL, scaled(8));
    SetSizer(sizer);
}

void InfoPanel::refresh() {
    wxString names;
    if (communication().isConnected())
        for (const int channel : logChannelSettings().channelsInAlarm())
            names += (names.empty() ? "" : "\n") + getChannelName(liveLogMap(), channel);
    const bool isSeen = !names.empty() && static_cast<wxFrame*>(GetParent())->IsActive();
    if (names != m_shown) {
        m_shown = names;
        m_list->SetLabelText(names);
        Fit();
    }
    if (isSeen) {
        const wxRect frame = GetParent()->GetScreenRect();
        const int margin = scaled(30);
        SetPosition(frame.GetBottomRight() - GetSize() - wxSize(margin, margin));
    }
    Show(isSeen);
}
