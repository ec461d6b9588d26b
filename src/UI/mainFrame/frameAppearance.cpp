/*
 * Places the main frame's parts and keeps panel widths, visibility and colours in step with the
 * settings. `measure` collects the present state, `layOutFrame` computes rectangles from it, and
 * `applyDpiLayout` moves the windows there; whatever changes a width or shows a panel ends in that
 * last step. The same computation, fed with the size of a maximized frame, tells how large the
 * area for child windows would be.
 */
#include "Foundation/settings/appSettings.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/desktops/tabbedView.h"
#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/dragBar.h"
#include "UI/help/helpSidePanel.h"
#include "UI/mainFrame/mainFrame.h"
#include "UI/mainFrame/statusBar.h"

#include <wx/display.h>
#include <wx/statbmp.h>
#include <wx/textctrl.h>
#include <wx/toolbar.h>

namespace {

constexpr Rgb logGround{0, 0, 0}, logText{0, 255, 0};

void place(wxWindow& window, const PixelRect& rect) {
    window.SetSize(rect.x, rect.y, rect.width, rect.height);
}

} // namespace

// Starts from freshly made settings, hence from the defaults and not from the user's widths. The
// limit of 600 applies after scaling: 700 scaled pixels become 600. On a work area 1600 wide the
// help panel gets at most 400.
PanelWidths firstPanelWidths() {
    constexpr int widestExplorer = 600;
    const eAppSettings delivered;
    return {.explorer = std::min(widestExplorer, scaled(delivered.panelSize)),
            .help = std::min(scaled(delivered.helpPanelWidth), workArea().width / 4)};
}

FrameMeasures QorFrame::measure() const {
    const wxSize size = GetClientSize();
    const eAppSettings& settings = appSettings();
    return {.width = size.x,
            .height = size.y,
            .displayScale = getDpiScale(),
            .explorerShown = m_explorerShown,
            .explorerHidesItself = settings.panelAutohide,
            .explorerWidth = settings.panelSize,
            .desktopBarHeight = m_desktopBar->barHeight(),
            .statusBarHeight = IsFullScreen() ? 0 : m_statusBar->layoutHeight(),
            .eventLogShown = m_eventLogShown,
            .helpPanelShown = m_helpPanel->isOpen(),
            .helpPanelWidth = m_helpPanel->wantedWidth()};
}

void QorFrame::applyDpiLayout() {
    const FrameLayout layout = layOutFrame(measure());
    place(*m_searchIcon, layout.searchIcon);
    place(*m_searchBox, layout.searchBox);
    place(*m_explorer, layout.explorer);
    place(*m_spacer, layout.splitter);
    place(*m_desktopBar, layout.desktopBar);
    place(*m_area, layout.mdiArea);
    place(*m_helpPanel, layout.helpPanel);
    place(*m_eventLog, layout.eventLog);
    PixelRect bar = layout.statusBar;
    // In full screen `measure` reports a height of 0, so the bar is laid over the bottom edge: at
    // y = 1080 with a real height of 22 it moves to 1058. Otherwise both heights are equal and y
    // stays.
    bar.y += bar.height - m_statusBar->layoutHeight(); // in full screen it takes no room of its own
    bar.height = m_statusBar->layoutHeight();
    place(*m_statusBar, bar);
}

void QorFrame::settingsChanged() {
    GetToolBar()->Show(appSettings().getValue(Option::enableToolbar) != 0);
    // The toolbar may have come or gone, which changes the room for the rest; the size event has
    // the layout done again.
    SendSizeEvent();
    m_explorer->applyColourScheme();
    for (eChildFrame* child : m_area->children())
        child->applyColourScheme();
    m_children.updateAllChildren();
    Refresh();
}

void QorFrame::onSize(wxSizeEvent&) {
    // While it is built or minimized, the frame reports sizes that say nothing.
    if (!IsShown() || IsIconized() || GetClientSize().x < minMdiWidth) return;
    eAppSettings& settings = appSettings();
    const PanelSpace space =
        fitPanels(GetClientSize().x, {settings.panelSize, m_helpPanel->isOpen()}, m_helpPanel->wantedWidth());
    // The fitted width is stored before the layout, which reads it back through `measure`. The
    // help panel is closed here too if it no longer fits.
    settings.panelSize = space.explorerWidth;
    m_helpPanel->setOpen(space.helpPanelShown);
    applyDpiLayout();
}

// The requested width is cut to what frame, splitter and open help panel allow. If that leaves the
// width as it was, nothing is laid out again.
void QorFrame::setExplorerWidth(int width) {
    const int help = m_helpPanel->isOpen() ? m_helpPanel->wantedWidth() : 0;
    const int allowed = allowedExplorerWidth(width, GetClientSize().x, m_spacer->GetSize().x, help);
    if (allowed == appSettings().panelSize) return;
    appSettings().panelSize = allowed;
    applyDpiLayout();
    // Repaints at once instead of waiting for the event loop, so the panels keep up with quick
    // successive changes.
    Update();
}

void QorFrame::showExplorer(bool show) {
    m_explorerShown = show;
    m_explorer->Show(show);
    m_searchBox->Show(show);
    applyDpiLayout();
}

// Acts only if the explorer hides itself, and only on a real change, which spares a needless
// layout.
void QorFrame::showExplorerPanel(bool show) {
    if (appSettings().panelAutohide && show != m_explorerShown) showExplorer(show);
}

void QorFrame::toggleExplorer() {
    showExplorer(!m_explorerShown);
    if (!FindFocus()) focusLastChild(); // the explorer had it
}

void QorFrame::toggleEventLog() {
    m_eventLogShown = !m_eventLogShown;
    m_eventLog->Show(m_eventLogShown);
    applyDpiLayout();
    // Hiding the log may have taken the focus with it; a child window then gets it, so that keys
    // still arrive somewhere.
    if (!FindFocus()) focusLastChild();
}

void QorFrame::focusSearchBox(const wxString& typed) {
    if (!m_explorerShown) return;
    m_searchBox->SetFocus();
    m_searchBox->SelectAll();
    // `WriteText` replaces the selection, so typed text takes the place of the old search. Without
    // typed text the old one stays selected.
    if (!typed.empty()) m_searchBox->WriteText(typed);
}

/// In full screen the size from before it.
wxSize QorFrame::maximizedClientSize() const {
    // While the timer runs, the change to or from full screen may not be finished, so the
    // remembered size is used then as well.
    if (IsFullScreen() || m_fullScreenTimer.IsRunning()) return m_maximized;
    const wxSize screen = wxDisplay(this).GetClientArea().GetSize();
    // With large letters the first size is higher than the screen, and stays for a moment.
    const bool isTooHigh = GetSize().y > screen.y * 11 / 10;
    // If the frame is not maximized, or too high, the screen's client area less the frame's
    // borders is taken. On a screen 1040 high the limit is 1144; a frame of 1200 with a client
    // height of 1150 gives 1040 − 50 = 990.
    return IsMaximized() && !isTooHigh ? GetClientSize() : screen - (GetSize() - GetClientSize());
}

eScreenInfo QorFrame::maximizedMdiArea() const {
    const wxSize screen = wxDisplay(this).GetGeometry().GetSize(), client = maximizedClientSize();
    FrameMeasures measures = measure();
    measures.width = client.x;
    measures.height = client.y;
    // `measure` gives 0 for this in full screen, but the maximized frame has the bar, so its
    // height is put back.
    measures.statusBarHeight = m_statusBar->layoutHeight();
    const PixelRect area = layOutFrame(measures).mdiArea;
    return {screen.x, screen.y, area.width, area.height};
}

void QorFrame::makeRoomForDesktops(bool ofLargerScreen) {
    if (!eHelpSidePanel::hasRoomOnScreen()) m_helpPanel->setOpen(false);
    if (!ofLargerScreen) return;
    eAppSettings& settings = appSettings();
    const PanelWidths first = firstPanelWidths();
    // The widths can only shrink here: a panel the user made narrower than the default keeps its
    // width.
    settings.panelSize = std::min(settings.panelSize, first.explorer);
    settings.helpPanelWidth = std::min(settings.helpPanelWidth, first.help);
    applyDpiLayout();
}

void QorFrame::colourPanels() {
    // Outside the dark scheme the windows keep the colours they have.
    if (!isDarkScheme()) return;
    const wxColour ground = colourOf(Colours::ground);
    SetBackgroundColour(ground);
    m_searchIcon->SetBackgroundColour(ground);
    m_searchBox->SetBackgroundColour(ground);
    m_searchBox->SetForegroundColour(colourOf(Colours::text));
    GetToolBar()->SetBackgroundColour(colourOf(Colours::panel));
    m_eventLog->SetBackgroundColour(colourOf(logGround));
    m_eventLog->SetForegroundColour(colourOf(logText));
}
