/*
 * Shows a table over two axes as a grid, a graph or both, and lets the toolbar switch between
 * these views. A switch measures the present pane, rearranges the splitter and then resizes the
 * window, so that a pane keeps its size whether one or two are shown. The periodic update first
 * lets live autotune take its step, then mirrors the selection published by autotune, and then
 * runs the base class. Edits are reported through tableEdited, changes of mere appearance through
 * tableChanged.
 */
#include "UI/tables/tableWindow3D.h"

#include "Application/autotune/autotuneRecord.h"
#include "Application/autotune/cellLocks.h"
#include "Application/configTree/treeNodes.h"
#include "Application/memoryMap/memoryMap.h"
#include "Core/link/communication.h"
#include "Foundation/settings/appSettings.h"
#include "UI/projects/selectedData.h"
#include "UI/tables/surfaceGraph.h"
#include "UI/tables/tableGrid.h"
#include "UI/tables/tableWindows.h"
#include "UI/tables/thinSplitter.h"

#include <algorithm>
#include <cmath>

eChildTable3D::eChildTable3D(MdiArea& area, const eParamBlock& node, eMemoryMapTblEntry& table)
    : TableChild(area, {}, node, table), m_graph(new eGraph3D(m_splitter, m_table, *m_grid)) {
    const eTable3DCfg& model = m_table.model;
    // Allows 16 by 12 pixels per cell, with two columns and rows to spare: a table of 16 by 16
    // cells gets at least 18 * 16 = 288 by 18 * 12 = 216.
    SetMinSize(wxSize((model.getColumnCount() + 2) * 16, (model.getRowCount() + 2) * 12));
    buildToolBar();
    arrange(appSettings().tablesApperance == 1 ? View::table : View::sideBySide);
}

std::vector<ChildTool> eChildTable3D::viewTools() {
    return {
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
         .isOn = [this] { return m_table.followsCursor(); }}};
}

void eChildTable3D::buildToolBar() {
    std::vector<ChildTool> tools = partialProjectTools(this, m_table.model.node());
    tools.emplace_back();
    std::ranges::move(viewTools(), std::back_inserter(tools));
    tools.push_back({.label = "Automodify above",
                     .icon = "automodify",
                     .run = [this] { m_table.setAutomodify(!m_table.edits.automodifyAbove); },
                     .isOn = [this] { return m_table.edits.automodifyAbove; },
                     .edits = true});
    if (eRtaCellLocks::covers(m_table.model.table())) {
        tools.emplace_back();
        tools.push_back({.label = "Show locked cells",
                         .icon = "rtaShowLock",
                         .run = [this] { toggleLocks(); },
                         .isOn = [this] { return m_table.showsLocks; }});
    }
    tools.insert(tools.end(), {{}, helpTool()});
    setTools(std::move(tools));
}

void eChildTable3D::toggleLocks() {
    m_table.showsLocks = !m_table.showsLocks;
    tableChanged();
}

void eChildTable3D::show(View view) {
    // The pane has to be measured before arrange changes m_view. Side by side in a splitter 800
    // wide, a pane counts as 400, so that switching to the grid alone asks for a window with 400
    // of content.
    wxSize pane = m_splitter->GetSize();
    if (m_view == View::sideBySide) pane.x /= 2;
    if (m_view == View::stacked) pane.y /= 2;
    // While the window still has the size that setPaneSize got for it, the size once wanted
    // counts, not the measured one. Otherwise an area too small for two panes would shrink them
    // further with every switch.
    if (GetSize() == m_sizeForPane) pane = m_wantedPane;
    arrange(view);
    setPaneSize(pane);
    view == View::graph ? m_graph->SetFocus() : m_grid->SetFocus();
}

void eChildTable3D::arrange(View view) {
    m_view = view;
    // wxSplitterWindow refuses to split while it is split, and unsplitting hides the removed pane.
    // So this comes first, and the visibility of both panes is set afterwards.
    if (m_splitter->IsSplit()) m_splitter->Unsplit();
    m_grid->Show(view != View::graph);
    m_graph->Show(view != View::table);
    if (view == View::sideBySide)
        m_splitter->SplitVertically(m_grid, m_graph);
    else if (view == View::stacked)
        m_splitter->SplitHorizontally(m_grid, m_graph);
    else
        m_splitter->Initialize(view == View::graph ? static_cast<wxWindow*>(m_graph) : m_grid);
}

void eChildTable3D::setPaneSize(const wxSize& size) {
    setContentSize(
        {m_view == View::sideBySide ? 2 * size.x : size.x, m_view == View::stacked ? 2 * size.y : size.y});
    m_wantedPane = size;
    // Read back after the resize, as the area may have granted less than was asked; show()
    // compares against it.
    m_sizeForPane = GetSize();
    // Where the area has no room for two such panes, the graph gives way: the numbers have to be readable.
    const auto along = m_view == View::stacked ? &wxSize::y : &wxSize::x;
    const int whole = m_splitter->GetClientSize().*along;
    // The grid gets its wanted size within a half to three quarters of the whole. For a wanted
    // 400, a whole of 600 leaves the graph 200; a whole of 500 limits the grid to 375.
    m_splitter->SetSashPosition(std::clamp(size.*along, whole / 2, whole * 3 / 4));
}

void eChildTable3D::fitToContents() {
    wxSize pane = m_grid->preferredSize();
    const eTable3DCfg& model = m_table.model;
    // Stretches tables that are wider than high, at most to double height: 16 columns by 8 rows
    // give a factor of 2, while 8 by 16 give 0.5, which is raised to 1 and changes nothing.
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
    // Has to name the last enumerator of View, since it is the upper bound for the number read
    // from the state.
    constexpr int lastView = static_cast<int>(View::stacked);
    const auto view = static_cast<View>(state.within(0, 0, lastView, static_cast<int>(m_view)));
    if (view != m_view) arrange(view);
    Layout();
    m_splitter->SetSashPosition(state.within(1, 0, 1 << 15, 0));
}

/// Both panes keep their shares.
void eChildTable3D::fitState(eChildState& state, const PixelRect& before, const PixelRect& now) const {
    const wxSize frame = GetSize() - GetClientSize();
    // Goes by the view in the state and not by m_view, because the state need not be the one now
    // shown.
    const bool isStacked = state[0] == static_cast<int>(View::stacked);
    const int roomBefore = isStacked ? before.height - frame.y : before.width - frame.x;
    const int room = isStacked ? now.height - frame.y : now.width - frame.x;
    // Only the room inside the frame is shared out. With a frame of 10, a width going from 810 to
    // 410 moves a sash at 400 to 400 * 400 / 800 = 200. Without any room before, the position
    // stays, which also avoids a division by zero.
    if (roomBefore > 0) state[1] = std::lround(static_cast<double>(state[1]) * room / roomBefore);
}

void eChildTable3D::update() {
    if (!communication().isPaused()) stepLiveAutotune(); // the table may be about to be replaced
    mirrorAutotuneSelection();
    TableChild::update();
}

void eChildTable3D::onActivate(bool active) {
    // Drops the mirrored selection at once; mirrorAutotuneSelection sets it again at a later
    // update if it still applies.
    m_table.pointedAt.reset();
    TableChild::onActivate(active);
    // The grid is hidden in this view, so the keyboard has to go to the graph.
    if (active && m_view == View::graph) m_graph->SetFocus();
}

void eChildTable3D::refreshGraph() {
    m_graph->followTable();
}

void eChildTable3D::stepLiveAutotune() {
    const LiveTuner::Step step = m_table.tuner.realTimeAutotuneStep();
    // Only a step that has sent something counts as an edit. One that merely judged or stopped
    // needs no more than a new display.
    if (step.sent)
        tableEdited(*step.sent);
    else if (step.hasJudged || step.stop)
        tableChanged();
}

/// While the user selects among autotune's proposals, the VE table shows which of its cells are meant.
void eChildTable3D::mirrorAutotuneSelection() {
    const eAutotuneRecord& record = autotuneRecord();
    // An active window shows its own selection, so only an inactive one whose table is named in
    // the record takes over the published one.
    const bool isMeant = !isActive() && m_table.model.table().name == record.tableName();
    const auto published = isMeant ? record.publishedSelection : std::nullopt;
    const bool shows = published || isActive();
    // This runs at every update, so it returns unless something differs, sparing a needless
    // tableChanged.
    if (shows == m_table.showsSelection && published == m_table.pointedAt) return;
    m_table.showsSelection = shows;
    m_table.pointedAt = published;
    tableChanged();
}
