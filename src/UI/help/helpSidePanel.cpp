/*
 * Switches the help panel between an open viewer with a sash and a single button. Whether it is
 * open, and how wide, is kept only in the program's settings; the panel reads them to show the
 * right children and to tell the frame its wanted width. A change is therefore written to the
 * settings first, and then the frame is laid out through the callback, which asks for that width.
 */
#include "UI/help/helpSidePanel.h"

#include "Application/shell/frameLayout.h"
#include "UI/childWindows/childToolBar.h"
#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/dragBar.h"
#include "UI/framework/iconStore.h"
#include "UI/help/helpPage.h"
#include "UI/help/helpViewer.h"

#include <wx/bmpbuttn.h>
#include <wx/sizer.h>

namespace {

constexpr char toggleLabel[] = "Expand/collapse";

} // namespace

eHelpSidePanel::eHelpSidePanel(wxWindow* parent, std::function<void()> layOutFrame)
    : wxPanel(parent), m_layOutFrame(std::move(layOutFrame)),
      m_sash(new DragBar(this,
                         {.side = DragBar::Side::right,
                          .width = [this] { return GetSize().x; },
                          .setWidth = [this](int width) { setWidth(width); }},
                         {Colours::panel.light, Colours::ground.dark}, Colours::divider)),
      m_viewer(new eHelpViewer(
          this, {{.label = toggleLabel, .icon = "collapseHelp", .run = [this] { setOpen(false); }}})),
      m_expandButton(new wxBitmapButton(this, wxID_ANY, iconStore().getBitmap("help"), wxDefaultPosition,
                                        wxDefaultSize, wxBORDER_NONE)) {
    if (isDarkScheme()) SetBackgroundColour(colourOf(Colours::panel));
    m_sash->SetMinSize({scaled(10), wxDefaultCoord});
    m_expandButton->SetToolTip(toggleLabel);
    // The tiny minimum lets the sizer press the button into the narrow collapsed panel, which its
    // icon's best size could prevent.
    m_expandButton->SetMinSize({1, 1});
    m_expandButton->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { setOpen(true); });

    auto* const row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(m_sash, wxSizerFlags().Expand());
    row->Add(m_viewer, wxSizerFlags(1).Expand());
    row->Add(m_expandButton, wxSizerFlags(1).Expand());
    SetSizer(row);
    showState();
}

bool eHelpSidePanel::hasRoomOnScreen() {
    return workArea().width >= scaled(1800);
}

bool eHelpSidePanel::isOpen() const {
    return appSettings().helpPanelShow;
}

int eHelpSidePanel::wantedWidth() const {
    // An open panel is at least one pixel wider than a collapsed one, even if the stored width is
    // smaller.
    return isOpen() ? std::max(appSettings().helpPanelWidth, collapsedHelpWidth + 1) : collapsedHelpWidth;
}

void eHelpSidePanel::setOpen(bool open) {
    if (open == isOpen()) return;
    // Asked before the children change, since hiding the one with the focus would take the focus
    // from it.
    const bool hadFocus = IsDescendant(FindFocus());
    appSettings().helpPanelShow = open;
    showState();
    // The frame may have shrunk since the width was stored, so it is limited anew. If it stays the
    // same, setWidth returns without a layout, which is why one follows here in any case.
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
    // The allowed width is stored and compared in one step. With 400 stored and 500 wanted but
    // only 400 allowed, nothing changes and the layout is spared.
    if (std::exchange(settings.helpPanelWidth, allowed) == allowed) return;
    // The layout gives the page a new width, which can lose its scroll position, so that is kept
    // and set again afterwards.
    const wxPoint scrolled = m_viewer->page().GetViewStart();
    m_layOutFrame();
    m_viewer->page().Scroll(scrolled);
}
