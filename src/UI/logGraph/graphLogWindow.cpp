/*
 * Joins a graph, its page tabs and a scroll bar into one child window and carries changes between
 * them. A change of view runs from the graph through `onViewChanged` to the scroll bar, and a
 * moved thumb runs back as a relative scroll. Switching tabs changes the page of this graph alone,
 * while moving, inserting, removing or renaming a tab goes to the pages shared with other windows.
 * `update()` lets the graph catch up with the stored frames and renews the title.
 */
#include "UI/logGraph/graphLogWindow.h"

#include "Application/desktops/sharedChannels.h"
#include "Application/liveData/liveData.h"
#include "Core/logs/frameRecorder.h"
#include "Foundation/texts/textNames.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/desktops/childrenManager.h"
#include "UI/desktops/tabbedView.h"
#include "UI/framework/displayScale.h"
#include "UI/logGraph/graphLog.h"
#include "UI/logGraph/pageDialogs.h"
#include "UI/logGraph/sharedPages.h"
#include "UI/plot/timeScrollBar.h"

#include <wx/sizer.h>

eGraphLogWindow::eGraphLogWindow(MdiArea& area, int number)
    : eChildFrame(area, {.minimumSize = {200, 300}}), m_number(number),
      m_tabs(new eTabbedView(this, eTabbedView::Mode::graphPages)), m_graph(new eGraphLog(this)),
      m_scrollBar(new eGraphLogHScrollBar(this, [this](int firstFrame) {
          // The thumb's frame becomes a distance from the present first frame: with 400 in front,
          // a thumb at 450 scrolls by 50. While the view follows the drive the thumb has no
          // effect, as the next update would return to the end.
          if (!followsDrive()) m_graph->scrollBy(firstFrame - m_graph->viewport().firstFrame());
      })) {
    setTools(tools());
    m_tabs->SetMinSize({1, m_tabs->barHeight()});
    auto* column = new wxBoxSizer(wxVERTICAL);
    column->Add(m_tabs, 0, wxEXPAND);
    column->Add(m_graph, 1, wxEXPAND);
    column->Add(m_scrollBar, 0, wxEXPAND);
    SetSizer(column);
    const wxSize room = area.GetClientSize();
    SetSize(std::max(room.x - scaled(30), GetMinWidth()), std::max(room.y * 3 / 5, GetMinHeight()));

    m_tabs->setOwner(this);
    // Set before the first calls that move the view, so that these already reach the scroll bar.
    m_graph->onViewChanged = [this] { showPosition(); };
    m_graph->onContextMenu = [this](int slot) { showPopupMenu(*m_graph, contextMenu(slot)); };
    m_graph->onDoubleClick = [this](int slot) { configureSlot(m_graph->page(), slot); };
    m_graph->Bind(wxEVT_KEY_DOWN, &eGraphLogWindow::onKey, this);

    frameRecorder().restartLogging();
    // Windows count from 1 and pages from 0. A number beyond the last page gets the last one: with
    // 4 pages, window 6 begins on index 3.
    m_graph->showPage(std::clamp(number, 1, graphPages().count) - 1);
    m_graph->follow(true);
    // After `follow`, which has just gone to the end; an opened log begins where it was last read.
    if (liveData().isLogOpened()) m_graph->scrollTo(liveData().lastFrameRead);
    showTabs();
    update();
}

void eGraphLogWindow::getState(eChildState& state) {
    state = m_graph->state();
}

void eGraphLogWindow::setState(const eChildState& state) {
    m_graph->setState(state);
    showTabs();
}

void eGraphLogWindow::rebuild() {
    showTabs();
    m_graph->repaint();
}

void eGraphLogWindow::update() {
    m_graph->follow(followsDrive());
    SetTitle(localizedText(Text::graphLogTitle, m_number) + " - [" + liveData().logTitle() + "]");
}

void eGraphLogWindow::onActivate(bool active) {
    if (active) SetFocus();
}

void eGraphLogWindow::SetFocus() {
    m_graph->SetFocus();
}

bool eGraphLogWindow::Show(bool show) {
    // When the base answers false, the mouse and the view stay as they are.
    if (!eChildFrame::Show(show)) return false;
    m_graph->forgetMouse();
    // What was recorded while the window was hidden at the log's end, it would have followed.
    if (show) m_graph->follow(m_graph->viewport().showsNewest());
    return true;
}

void eGraphLogWindow::showPosition() {
    const LogViewport& viewport = m_graph->viewport();
    const int first = viewport.firstFrame();
    // Both ends belong to the thumb, hence the 1: from frame 100 to position 299 it is 200 long.
    m_scrollBar->setThumb(first, viewport.position() + 1 - first, viewport.range());
}

void eGraphLogWindow::showTabs() {
    std::vector<DesktopTab> tabs;
    // The tabs are loaded again only when count, active tab or a name differs. A differing count
    // makes this false from the start, and then the loop never asks for a tab that is not there.
    bool isShown = m_tabs->tabCount() == graphPages().count && m_tabs->activeTab() == m_graph->page();
    for (int page = 0; page < graphPages().count; ++page) {
        tabs.push_back({graphPages().pages[page].name});
        isShown = isShown && m_tabs->tab(page).name == tabs.back().name;
    }
    if (!isShown) m_tabs->loadTabs(tabs, m_graph->page());
}

void eGraphLogWindow::setActiveTab(int page, bool) {
    m_graph->showPage(page);
    m_graph->SetFocus();
}

void eGraphLogWindow::onTabMoved(int from, int to) {
    moveGraphPage(childrenManager(), from, to);
}

void eGraphLogWindow::onTabInserted(int page) {
    insertOrRemoveGraphPage(childrenManager(), page, true, m_tabs->tab(page).name);
}

void eGraphLogWindow::onTabRemoved(int page) {
    insertOrRemoveGraphPage(childrenManager(), page, false);
}

void eGraphLogWindow::onTabRenamed(int page, const wxString& name) {
    // The shared name has to be stored first, so that the children find it when they are updated.
    graphPages().pages[page].name = name;
    childrenManager().updateAllChildren();
}
