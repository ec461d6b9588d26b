#include "UI/tables/tableChild.h"

#include "Application/configTree/windowTitles.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/help/showHelp.h"
#include "UI/tables/tableGrid.h"
#include "UI/tables/thinSplitter.h"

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

TableChild::TableChild(MdiArea& area, const ChildTraits& traits, const eParamBlock& node,
                       eMemoryMapTblEntry& table)
    : eChildFrame(area, traits), m_table(node, table, *this), m_splitter(new eThinTableSplitter(this)),
      m_grid(new eTable3D(m_splitter, m_table)) {
    m_table.allowEdits(true);
    wxEvtHandler::AddFilter(this);
}

int TableChild::FilterEvent(wxEvent& event) {
    const wxEventType type = event.GetEventType();
    const bool isAct = type == wxEVT_CHAR_HOOK || type == wxEVT_LEFT_DOWN || type == wxEVT_RIGHT_DOWN;
    if (isAct && !m_failure.empty() && IsDescendant(dynamic_cast<wxWindow*>(event.GetEventObject()))) {
        m_failure.clear();
        refreshNotice();
    }
    return Event_Skip;
}

ChildTool TableChild::helpTool() {
    return {.label = "Help", .icon = "help", .run = [this] { showHelp(m_table.model.node()); }};
}

void TableChild::setContentSize(const wxSize& size) {
    if (!isMaximized() && !isFixed()) {
        SetClientSize(size);
        setPlace(within(area().view(), place()));
        area().fitScrollBars();
    }
    Layout();
}

void TableChild::rebuild() {
    m_table.model.refresh(); // the title names the unit that the cells have now
    m_failure.clear();       // all cells may be others, and those in the ECU, too
    refreshNotice();
    if (!m_table.model.autotuneView) // the units may have changed
        SetTitle(windowTitle(m_table.model.node(), m_table.model.map()));
    tableChanged();
}

void TableChild::update() {
    refreshNotice();
    const ShownFrame shown{liveData().cursorFrame, frameStore().storedFrameCount(), frameStore().generation(),
                           liveData().history.clock(), liveData().hasValues()};
    const bool showsOtherFrame = std::exchange(m_shownFrame, shown) != shown;
    if (!m_table.isLive() && !showsOtherFrame) return;
    // The engine's marks are in the grid. A graph has at most a selection that follows them.
    m_grid->Refresh(false);
    if (m_table.followsCursor()) refreshGraph();
}

void TableChild::onActivate(bool active) {
    m_table.showsSelection = active;
    m_table.tuner.stopRealTimeAutotune();
    if (active && m_grid->IsShown()) m_grid->SetFocus();
    tableChanged();
}

void TableChild::enableEditing(bool enabled) {
    m_table.allowEdits(enabled); // a number that is being typed waits: the link may be back in a moment
    tableChanged();
}

void TableChild::tableChanged() {
    m_grid->Refresh(false);
    refreshGraph();
}

void TableChild::refreshNotice() {
    const wxString obstacle = m_table.tuner.obstacle();
    showNotice(!m_failure.empty() ? m_failure : obstacle.empty() ? m_table.model.reasonToRest() : obstacle);
}

void TableChild::tableEdited(const Result<void>& outcome) {
    catchUp();
    m_failure = outcome ? wxString() : outcome.error();
    refreshNotice();
    if (outcome && notice().empty()) takeNoticeAway();
    tableChanged();
}
