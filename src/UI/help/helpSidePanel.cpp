#include "UI/help/helpSidePanel.h"

#include "Application/shell/frameLayout.h"
#include "UI/childWindows/childToolBar.h"
#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/iconStore.h"
#include "UI/help/helpPage.h"
#include "UI/help/helpViewer.h"

#include <wx/bmpbuttn.h>
#include <wx/dcbuffer.h>
#include <wx/sizer.h>

namespace {

constexpr char toggleLabel[] = "Expand/collapse";

} // namespace

eHelpSidePanel::eHelpSidePanel(wxWindow* parent, std::function<void()> layOutFrame)
    : wxPanel(parent), m_layOutFrame(std::move(layOutFrame)), m_sash(new wxWindow(this, wxID_ANY)),
      m_viewer(new eHelpViewer(
          this, {{.label = toggleLabel, .icon = "collapseHelp", .run = [this] { setOpen(false); }}})),
      m_expandButton(new wxBitmapButton(this, wxID_ANY, iconStore().getBitmap("help"), wxDefaultPosition,
                                        wxDefaultSize, wxBORDER_NONE)) {
    if (isDarkScheme()) SetBackgroundColour(colourOf(Colours::panel));
    createSash();
    m_expandButton->SetToolTip(toggleLabel);
    m_expandButton->SetMinSize({1, 1});
    m_expandButton->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { setOpen(true); });

    auto* const row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(m_sash, wxSizerFlags().Expand());
    row->Add(m_viewer, wxSizerFlags(1).Expand());
    row->Add(m_expandButton, wxSizerFlags(1).Expand());
    SetSizer(row);
    showState();
}

bool eHelpSidePanel::isOpen() const {
    return appSettings().helpPanelShow;
}

int eHelpSidePanel::wantedWidth() const {
    return isOpen() ? std::max(appSettings().helpPanelWidth, collapsedHelpWidth + 1) : collapsedHelpWidth;
}

void eHelpSidePanel::setOpen(bool open) {
    if (open == isOpen()) return;
    const bool hadFocus = IsDescendant(FindFocus());
    appSettings().helpPanelShow = open;
    showState();
    if (open) setWidth(appSettings().helpPanelWidth);
    m_layOutFrame();
    Layout();
    if (hadFocus) SetFocus(); // for what shows now
}

void eHelpSidePanel::showState() {
    m_sash->Show(isOpen());
    m_viewer->Show(isOpen());
    m_expandButton->Show(!isOpen());
}

void eHelpSidePanel::setWidth(int width) {
    eAppSettings& settings = appSettings();
    const int allowed = allowedHelpPanelWidth(width, GetParent()->GetClientSize().x, settings.panelSize);
    if (std::exchange(settings.helpPanelWidth, allowed) == allowed) return;
    const wxPoint scrolled = m_viewer->page().GetViewStart();
    m_layOutFrame();
    m_viewer->page().Scroll(scrolled);
}

void eHelpSidePanel::createSash() {
    m_sash->SetMinSize({scaled(10), wxDefaultCoord});
    m_sash->SetCursor(wxCursor(wxCURSOR_SIZEWE));
    m_sash->SetBackgroundStyle(wxBG_STYLE_PAINT);
    m_sash->DisableFocusFromKeyboard();
    m_sash->Bind(wxEVT_PAINT, [this](wxPaintEvent&) { paintSash(); });
    for (const auto press : {wxEVT_LEFT_DOWN, wxEVT_LEFT_DCLICK}) // a quick second grip comes as the latter
        m_sash->Bind(press, [this](wxMouseEvent& event) {
            if (m_drag) return;
            m_drag = Drag{m_sash->ClientToScreen(event.GetPosition()).x, GetSize().x};
            m_sash->CaptureMouse();
        });
    m_sash->Bind(wxEVT_MOTION, &eHelpSidePanel::onSashMotion, this);
    m_sash->Bind(wxEVT_LEFT_UP, [this](wxMouseEvent&) { endDrag(); });
    m_sash->Bind(wxEVT_MOUSE_CAPTURE_LOST, [this](wxMouseCaptureLostEvent&) { endDrag(); });
}

void eHelpSidePanel::paintSash() {
    wxAutoBufferedPaintDC dc(m_sash);
    const wxSize size = m_sash->GetClientSize();
    dc.SetBackground(colourOf(isDarkScheme() ? Colours::ground : Colours::panel));
    dc.Clear();
    const int line = std::max(1, (size.x + 5) / 10);
    dc.SetPen(*wxTRANSPARENT_PEN);
    dc.SetBrush(colourOf(Colours::divider));
    dc.DrawRectangle((size.x - line) / 2, 0, line, size.y);
}

void eHelpSidePanel::onSashMotion(wxMouseEvent& event) {
    if (!m_drag) return;
    if (!event.LeftIsDown()) return endDrag();
    // The sash moves under the mouse, so that a place within it says little.
    setWidth(m_drag->startWidth + m_drag->startX - wxGetMousePosition().x);
}

void eHelpSidePanel::endDrag() {
    m_drag.reset();
    if (m_sash->HasCapture()) m_sash->ReleaseMouse();
}
