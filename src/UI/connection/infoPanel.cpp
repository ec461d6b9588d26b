/*
 * Shows the names of the alarming channels in a popup at the upper right of the frame. A regular
 * call of refresh follows the alarms and decides whether the panel shows; place breaks the names
 * into lines and fits the popup to them. The text is kept for the paint handler, which draws it
 * centred.
 */
#include "UI/connection/infoPanel.h"

#include "Application/channels/logChannelSettings.h"
#include "Application/liveData/channelReferences.h"
#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/inputGrab.h"

#include <wx/dcclient.h>
#include <wx/display.h>
#include <wx/frame.h>
#include <wx/menu.h>
#include <wx/toolbar.h>

#include <algorithm>

namespace {

constexpr int margin = 6;

/// Puts as many names into a line as have room there.
wxString inLines(const std::vector<wxString>& names, const wxDC& dc, int width) {
    // If two names fit, A, B and C give "A  ·  B" and below it C. A name that is too wide by
    // itself still gets its own line.
    wxString text, line;
    for (const wxString& name : names) {
        const wxString longer = line.empty() ? name : line + L"  ·  " + name;
        const bool fits = line.empty() || dc.GetTextExtent(longer).x <= width;
        if (!fits) text += line + "\n";
        line = fits ? longer : name;
    }
    return text + line;
}

} // namespace

InfoPanel::InfoPanel(wxFrame* frame) : wxPopupWindow(frame, wxBORDER_NONE), m_frame(frame) {
    SetBackgroundColour(colourOf(Colours::alert));
    SetForegroundColour(colourOf(Colours::alertText));
    SetFont(GetFont().Bold());
    Bind(wxEVT_PAINT, [this](wxPaintEvent&) {
        wxPaintDC dc(this);
        dc.DrawLabel(m_text, GetClientRect(), wxALIGN_CENTRE);
    });
}

void InfoPanel::refresh() {
    m_alarms.follow();
    const std::vector<int> channels = isProgramInFront() ? m_alarms.channels() : std::vector<int>();
    constexpr long pause = 500; // milliseconds: the frame may have been moved meanwhile
    // With unchanged channels the panel is placed again only after the pause: a call after 200 ms
    // returns here, one after 600 ms follows the frame.
    if (channels == m_channels && m_sincePlaced.Time() < pause) return;
    m_channels = channels;
    m_sincePlaced.Start();

    std::vector<wxString> names;
    for (const int channel : channels)
        names.push_back(getChannelName(liveLogMap(), channel));
    if (!names.empty()) place(names);
    Show(!names.empty());
}

void InfoPanel::place(const std::vector<wxString>& names) {
    const wxWindow* const toolBar = m_frame->GetToolBar();
    const wxWindow* const taken = toolBar->IsShown() ? toolBar : m_frame->GetMenuBar();
    const wxPoint content = m_frame->ClientToScreen(wxPoint(0, 0));
    const int border = scaled(margin), width = m_frame->GetClientSize().x - taken->GetBestSize().x;

    const wxClientDC dc(this);
    // Of the four borders two pad the text, one keeps the panel off the right edge and one stays
    // free towards the tools.
    m_text = inLines(names, dc, width - 4 * border);
    const wxSize size = dc.GetMultiLineTextExtent(m_text) + wxSize(2 * border, border);
    const int screen = wxDisplay(m_frame).GetClientArea().y; // in full screen the frame begins above it
    // With the content at 30 and a panel 50 high the top would be -20; the limits hold it on the
    // screen, and it then covers some content.
    const int top = std::max({content.y - size.y, m_frame->GetScreenPosition().y, screen});
    SetSize({content.x + m_frame->GetClientSize().x - size.x - border, top, size.x, size.y});
    Refresh();
}
