#include "UI/tables/tableWindow3D.h"

#include "Application/autotune/cellLocks.h"
#include "Application/configTree/windowTitles.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/settings/appSettings.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/noticeLine.h"
#include "UI/projects/selectedData.h"
#include "UI/tables/tableGrid.h"
#include "UI/tables/tableWindows.h"
#include "UI/tables/thinSplitter.h"

#include <wx/sizer.h>

#include <algorithm>

namespace {

/// As much of a window as can be seen at once, moved to where it is.
PixelRect within(const PixelRect& view, PixelRect window) {
    window.width = std::min(window.width, view.width);
    window.height = std::min(window.height, view.height);
    window.x = std::clamp(window.x, view.x, view.right() - window.width);
    window.y = std::clamp(window.y, view.y, view.bottom() - window.height);
    return window;
}

} // namespace

eChildTable3D::eChildTable3D(MdiArea& area, const eParamBlock& node)
    : eChildFrame(area, {}), m_table(node, *this), m_splitter(new eThinTableSplitter(this)),
      m_grid(new eTable3D(m_splitter, m_table)), m_graph(new wxPanel(m_splitter)),
      m_notice(new NoticeLine(this)) {
    auto* content = new wxBoxSizer(wxVERTICAL);
    content->Add(m_splitter, wxSizerFlags(1).Expand());
    content->Add(m_notice, wxSizerFlags().Expand());
    SetSizer(content);

    const eTable3DCfg& model = m_table.model;
    SetMinSize(scaled(wxSize((model.getColumnCount() + 2) * 16, (model.getRowCount() + 2) * 12)));
    m_table.isReadOnly = model.table().isReadOnly;
    buildToolBar();
    arrange(appSettings().tablesApperance == 1 ? View::table : View::sideBySide);
}

void eChildTable3D::buildToolBar() {
    const eParamBlock* node = &m_table.model.node();
    std::vector<ChildTool> tools{
        {.label = "Import partial project",
         .icon = "open",
         .run = [=, this] { importSelectedData(this, node); },
         .edits = true},
        {.label = "Export partial project",
         .icon = "save",
         .run = [=, this] { exportSelectedData(this, node); }},
        {},
        {.label = "Only 3D table", .icon = "tableView", .run = [this] { show(View::table); }},
        {.label = "Only 3D graph", .icon = "3dGraphView", .run = [this] { show(View::graph); }},
        {.label = "Split vertically", .icon = "splitHorizontal", .run = [this] { show(View::sideBySide); }},
        {.label = "Split horizontally", .icon = "splitVertical", .run = [this] { show(View::stacked); }},
        {},
        {.label = "Show history lines",
         .icon = "historyLines",
         .run = [] { setHistoryLines(!historyLinesShown()); },
         .isOn = historyLinesShown},
        {.label = "Follow cursor",
         .icon = "followCursor",
         .run = [this] { m_table.setCursorFollow(!m_table.followsCursor()); },
         .isOn = [this] { return m_table.followsCursor(); }},
        {.label = "Automodify above",
         .icon = "automodify",
         .run = [this] { m_table.setAutomodify(!m_table.edits.automodifyAbove); },
         .isOn = [this] { return m_table.edits.automodifyAbove; },
         .edits = true}};
    if (eRtaCellLocks::covers(m_table.model.table())) {
        tools.emplace_back();
        tools.push_back({.label = "Show locked cells",
                         .icon = "rtaShowLock",
                         .run = [this] { toggleLocks(); },
                         .isOn = [this] { return m_table.showsLocks; }});
    }
    setTools(std::move(tools));
}

void eChildTable3D::toggleLocks() {
    m_table.showsLocks = !m_table.showsLocks;
    refreshViews();
}

void eChildTable3D::show(View view) {
    wxSize pane = m_splitter->GetSize();
    if (m_view == View::sideBySide) pane.x /= 2;
    if (m_view == View::stacked) pane.y /= 2;
    arrange(view);
    setPaneSize(pane);
    (view == View::graph ? m_graph : m_grid)->SetFocus();
}

void eChildTable3D::arrange(View view) {
    m_view = view;
    if (m_splitter->IsSplit()) m_splitter->Unsplit();
    m_grid->Show(view != View::graph);
    m_graph->Show(view != View::table);
    if (view == View::sideBySide)
        m_splitter->SplitVertically(m_grid, m_graph);
    else if (view == View::stacked)
        m_splitter->SplitHorizontally(m_grid, m_graph);
    else
        m_splitter->Initialize(view == View::graph ? m_graph : m_grid);
}

void eChildTable3D::setPaneSize(const wxSize& size) {
    if (!isMaximized() && !isFixed()) {
        SetClientSize(m_view == View::sideBySide ? 2 * size.x : size.x,
                      m_view == View::stacked ? 2 * size.y : size.y);
        setPlace(within(area().view(), place()));
        area().fitScrollBars();
    }
    Layout();
    const wxSize whole = m_splitter->GetClientSize();
    m_splitter->SetSashPosition((m_view == View::stacked ? whole.y : whole.x) / 2);
}

void eChildTable3D::fitToContents() {
    wxSize pane = m_grid->preferredSize();
    const eTable3DCfg& model = m_table.model;
    if (appSettings().squareTables)
        pane.y = static_cast<int>(pane.y *
                                  std::clamp(double(model.getColumnCount()) / model.getRowCount(), 1.0, 2.0));
    setPaneSize(pane);
}

void eChildTable3D::getState(eChildState& state) {
    state[0] = static_cast<int>(m_view);
    state[1] = m_splitter->GetSashPosition();
}

void eChildTable3D::setState(const eChildState& state) {
    constexpr int lastView = static_cast<int>(View::stacked);
    const auto view = static_cast<View>(state.within(0, 0, lastView, static_cast<int>(m_view)));
    if (view != m_view) arrange(view);
    Layout();
    m_splitter->SetSashPosition(state.within(1, 0, 1 << 15, 0));
}

void eChildTable3D::rebuild() {
    m_notice->show({}); // all cells may be others, and those in the ECU, too
    SetTitle(windowTitle(m_table.model.node(), m_table.model.map())); // the units may have changed
    tableChanged();
}

void eChildTable3D::update() {
    const bool cursorMoved =
        std::exchange(m_seenCursorFrame, liveData().cursorFrame) != liveData().cursorFrame;
    if (m_table.isLive() || cursorMoved) refreshViews();
}

void eChildTable3D::onActivate(bool active) {
    m_table.showsSelection = active;
    if (active && m_view != View::graph) m_grid->SetFocus();
    refreshViews();
}

void eChildTable3D::enableEditing(bool enabled) {
    m_table.isReadOnly = !enabled || m_table.model.table().isReadOnly;
    if (!enabled) m_table.setAutomodify(false);
    m_grid->cancelEdit();
    refreshViews();
}

void eChildTable3D::refreshViews() {
    m_grid->Refresh(false);
    m_graph->Refresh(false);
}

void eChildTable3D::tableChanged() {
    refreshViews();
}

void eChildTable3D::tableEdited(const Result<void>& outcome) {
    catchUp();
    m_notice->show(outcome ? wxString() : outcome.error());
    refreshViews();
}
