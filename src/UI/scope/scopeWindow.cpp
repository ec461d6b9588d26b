/*
 * Joins the scope graph to its two scroll bars, its tools and its keys, and carries captures
 * between the ECU, files and the graph. Tools, keys and bars change the view through `m_graph`,
 * which reports back by `onViewChanged`, and the bars are then set anew. The capture itself lives
 * in `scopeData()`. A new one reaches the graph only through `update`, which compares the
 * capture's revision with `m_revision`, so whoever loads data need not know the window.
 */
#include "UI/scope/scopeWindow.h"

#include "Application/memoryMap/memoryMap.h"
#include "Application/scope/scopeData.h"
#include "Application/scope/scopeTexts.h"
#include "Core/link/communication.h"
#include "Core/logs/scopeFile.h"
#include "Foundation/files/fileNames.h"
#include "Foundation/texts/textNames.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/fileDialogs.h"
#include "UI/framework/menuShortcuts.h"
#include "UI/framework/messageBoxes.h"
#include "UI/help/showHelp.h"
#include "UI/plot/timeScrollBar.h"
#include "UI/scope/scopeGraph.h"
#include "UI/scope/scopeProgressDialog.h"

#include <wx/datetime.h>
#include <wx/scrolbar.h>
#include <wx/sizer.h>

namespace {

// Left and Right move the view by 2, which is 0.2 ms, and with Shift by 10, which is 1 ms.
constexpr int keyStep = 2, longKeyStep = 10; ///< in tenths of a millisecond

wxString scopeFilter() {
    return wxString::Format("Scope data files (*%s)|*%s", scopeExtension, scopeExtension);
}

} // namespace

// The last two calls need the finished graph: `rebuild` assigns the injectors, and `update` shows
// a capture that was there before the window. As `m_revision` starts at -1, a capture with any
// other revision counts as new.
eScopeWindow::eScopeWindow(MdiArea& area)
    : eChildFrame(area, {.title = localizedText(Text::scopeTitle), .minimumSize = {300, 200}}),
      m_graph(new eScopeGraph(this)),
      m_timeBar(new eGraphLogHScrollBar(
          this,
          [this](int position) { m_graph->move([&](ScopeViewport& view) { view.scrollTo(position); }); })),
      m_laneBar(new wxScrollBar(this, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxSB_VERTICAL)) {
    setTools(tools());
    auto* beside = new wxBoxSizer(wxHORIZONTAL);
    beside->Add(m_graph, wxSizerFlags(1).Expand());
    beside->Add(m_laneBar, wxSizerFlags().Expand());
    auto* rows = new wxBoxSizer(wxVERTICAL);
    rows->Add(beside, wxSizerFlags(1).Expand());
    rows->Add(m_timeBar, wxSizerFlags().Expand());
    SetSizer(rows);

    // Not in the middle of a layout: a bar that GTK sees changed there never moves its thumb again.
    m_graph->onViewChanged = [this] { CallAfter(&eScopeWindow::showScrollBars); };
    // The first event comes while the thumb is dragged, the second when a movement has ended,
    // which also covers clicks on the bar.
    for (const auto& type : {wxEVT_SCROLL_THUMBTRACK, wxEVT_SCROLL_CHANGED})
        m_laneBar->Bind(type, [this](wxScrollEvent& event) { m_graph->scrollDownTo(event.GetPosition()); });
    // The hook sees a key before the focused child does, so the shortcuts work wherever the focus
    // is within the window.
    Bind(wxEVT_CHAR_HOOK, &eScopeWindow::onKey, this);
    rebuild();
    update();
}

std::vector<ChildTool> eScopeWindow::tools() {
    // Makes an action from a method of the viewport. `how` is captured by value, because the
    // action runs long after this function has returned.
    const auto zoom = [this](void (ScopeViewport::*how)()) { return [this, how] { m_graph->move(how); }; };
    return {{.label = "Save scope", .icon = "save", .run = [this] { save(); }},
            {.label = "Open scope", .icon = "open", .run = [this] { open(); }},
            {},
            {.label = "Zoom In", .icon = "zoomIn", .run = zoom(&ScopeViewport::zoomIn)},
            {.label = "Zoom Out", .icon = "zoomOut", .run = zoom(&ScopeViewport::zoomOut)},
            {.label = "Zoom full out", .icon = "zoomFullOut", .run = zoom(&ScopeViewport::zoomFullOut)},
            {.label = "Zoom extent", .icon = "zoomExtent", .run = [this] { zoomToCursors(); }},
            {},
            {.label = "Get scope data",
             .icon = "blueArrowDown",
             .run = [this] { getData(); },
             .isPossible = [] { return communication().isConnected(); }},
            {},
            {.label = "Help", .icon = "help", .run = [] { showHelp(ToolHelp::scope); }}};
}

// Reads which injector belongs to each cylinder. The names count from 1 and the array from 0, so
// "injCyl1" goes into slot 0. The size of the array sets the number of cylinders. The graph is
// repainted afterwards, without erasing its background first.
void eScopeWindow::rebuild() {
    InjectorsOfCylinders injectors;
    for (int cylinder = 1; cylinder <= std::ssize(injectors); ++cylinder)
        injectors[cylinder - 1] = mainMemoryMap().getRawValueByName(wxString::Format("injCyl%d", cylinder));
    scopeData().assignInjectors(injectors);
    m_graph->Refresh(false);
}

void eScopeWindow::update() {
    ScopeData& scope = scopeData();
    using enum ScopeData::Fetch;
    // A failed or empty fetch is reported, but does not end the update: the revision is still
    // checked below.
    if (scope.fetch == failed || scope.fetch == empty) {
        // The exchange resets the state while it is read, so the next update does not report the
        // same failure again.
        const Text reason =
            std::exchange(scope.fetch, none) == failed ? Text::ecuDidNotConfirm : Text::scopeSawNoSignal;
        // Put off until the event loop is back, so that this update is finished before the message
        // appears. `reason` is copied into the call.
        CallAfter([=, this] { showError(this, reason, Text::error); });
    }
    // Stores the new revision and compares the old one in a single step. With -1 stored and
    // revision 0, the capture is shown; at the next call 0 equals 0 and nothing is done.
    if (std::exchange(m_revision, scope.revision) == scope.revision) return;
    SetTitle(scopeTitle(scope));
    m_graph->showCapture(scope.decoded);
}

/// Nearly as wide as the workspace and half as high, but with room for all lanes where that is to be had.
void eScopeWindow::fitToContents() {
    // In a workspace 800 high where all lanes need 500, the window becomes 500 high rather than
    // 400. If the workspace has only 450, it becomes 450. `allLanes` counts the frame and the time
    // bar too, since `SetSize` takes the outer size.
    const PixelRect room = area().view();
    const int allLanes =
        GetSize().y - GetClientSize().y + m_timeBar->GetMinSize().y + scaled(ScopeView::leastHeight);
    const int height = std::min(std::max(room.height / 2, allLanes), room.height);
    SetSize(room.width - scaled(30), height);
}

// The shortcut table is asked first, so an arrow key that is assigned there does what the table
// says. The plain arrows come after it. Shift does not stop a key from being an arrow, but Ctrl
// and Alt do.
void eScopeWindow::onKey(wxKeyEvent& event) {
    const KeyCombination keys = keysOf(event);
    using enum KeyFunction;
    const auto is = [&](KeyFunction function) { return shortcutTable().matches(function, keys); };
    const auto isArrow = [&](int key) { return keys.keyCode == key && !keys.ctrl && !keys.alt; };
    if (is(captureScope) || is(captureScopeAgain)) return getData();
    if (is(zoomIn)) return m_graph->move(&ScopeViewport::zoomIn);
    if (is(zoomOut)) return m_graph->move(&ScopeViewport::zoomOut);
    if (is(zoomExtent)) return zoomToCursors();
    if (isArrow(WXK_UP)) return m_graph->move(&ScopeViewport::zoomIn);
    if (isArrow(WXK_DOWN)) return m_graph->move(&ScopeViewport::zoomOut);
    // Other keys must be skipped, or the focused control would never get them.
    if (!isArrow(WXK_LEFT) && !isArrow(WXK_RIGHT)) return event.Skip();
    const int step = (keys.shift ? longKeyStep : keyStep) * (keys.keyCode == WXK_LEFT ? -1 : 1);
    m_graph->move([&](ScopeViewport& view) { view.scrollTo(view.position() + step); });
}

void eScopeWindow::showScrollBars() {
    // The thumb reaches from the time at the left edge to that at the right edge: with 100 and 350
    // it starts at 100 and is 250 long.
    const ScopeView& view = m_graph->view();
    const int first = view.viewport.position();
    m_timeBar->setThumb(first, static_cast<int>(view.viewport.timeAt(view.width)) - first,
                        view.viewport.length());
    const bool isLow = view.height < ScopeView::leastHeight;
    // If the lanes need 400 and the graph has 250, the thumb is 250 of 400 and the last position
    // is 150, where the lowest lane touches the bottom.
    if (isLow) m_laneBar->SetScrollbar(view.scrolledDown, view.height, ScopeView::leastHeight, view.height);
    // `Show` answers true only if the visibility has changed, so the layout is not redone at every
    // scroll.
    if (m_laneBar->Show(isLow)) Layout();
}

void eScopeWindow::getData() {
    // The connection is checked here as well, because the shortcuts do not pass through the tool's
    // `isPossible`.
    if (communication().isConnected()) captureScope(this);
}

void eScopeWindow::save() {
    const wxString path = askFileToSave(this, {.title = localizedText(Text::saveScopeTitle),
                                               .filters = scopeFilter(),
                                               .fileName = scopeFileName(wxDateTime::Now())});
    if (!path.empty()) showFailure(this, saveScopeFile(scopeData(), path));
}

void eScopeWindow::open() {
    const wxString path =
        askFileToOpen(this, {.title = localizedText(Text::openScopeTitle), .filters = scopeFilter()});
    if (!path.empty()) showFailure(this, loadScopeFile(scopeData(), path));
    // Shows the opened capture at once. If no file was chosen, the revision is unchanged and the
    // graph stays as it is.
    update();
}

void eScopeWindow::zoomToCursors() {
    const ScopeView& shown = m_graph->view();
    m_graph->move([&](ScopeViewport& view) { view.zoomTo(shown.cursorStart, shown.cursorEnd); });
}
