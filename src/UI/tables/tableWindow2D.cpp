/*
 * Builds the window of a one-row table as a splitter with the curve above and the grid below,
 * sized so that the grid gets the height its numbers need. The sash position is all that these
 * methods save and restore. A mouse edit in the graph may be under way when the window is
 * deactivated, destroyed or barred from editing, so each of those paths ends it before the base
 * class goes on.
 */
#include "UI/tables/tableWindow2D.h"

#include "Foundation/texts/textNames.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/messageBoxes.h"
#include "UI/tables/curveGraph.h"
#include "UI/tables/tableGrid.h"
#include "UI/tables/thinSplitter.h"

#include <algorithm>

eChildTable2D::eChildTable2D(MdiArea& area, const eParamBlock& node, eMemoryMapTblEntry& table)
    : TableChild(area, {.icon = "table2D"}, node, table),
      m_graph(new eGraph2D(m_splitter, m_table, *m_grid)) {
    // Of any extra height, 80 % goes to the curve, as the upper pane.
    m_splitter->SetSashGravity(0.8);
    m_splitter->SetMinimumPaneSize(20);
    m_splitter->SplitHorizontally(m_graph, m_grid);
    setTools({importTool(),
              exportTool(),
              {.label = "Restore to defaults",
               .icon = "default",
               .run =
                   [this] {
                       if (confirm(wxGetTopLevelParent(this),
                                   {.text = Text::askRestorePageDefaults, .caption = Text::pleaseConfirm}))
                           tableEdited(m_table.edits.restoreDefaults());
                   },
               .isPossible = [this] { return !m_table.isReadOnly; },
               .edits = true},
              {},
              helpTool()});
}

void eChildTable2D::fitToContents() {
    const wxSize grid = m_grid->preferredSize();
    // Even the shortest curve needs room for its name, tools and labels.
    const int width = std::max({grid.x, scaled(240), captionWidth(false)});
    // At a scale of 1, a width of 900 gives the curve 900 / 3 = 300 pixels, while a width of 300
    // gives it the lower limit of 180.
    const wxSize size(width, std::max(scaled(180), width / 3) + grid.y);
    SetMinSize(size / (1.2 * getDpiScale()) + (GetSize() - GetClientSize()));
    setContentSize(size);
    // Must follow setContentSize, because it reads the client height that the window really got.
    m_splitter->SetSashPosition(m_splitter->GetClientSize().y - grid.y - m_splitter->GetSashSize());
}

void eChildTable2D::getState(eChildState& state) {
    state[0] = m_splitter->GetSashPosition();
}

void eChildTable2D::setState(const eChildState& state) {
    Layout();
    if (const int sash = state.within(0, 0, 1 << 15, 0)) m_splitter->SetSashPosition(sash);
}

void eChildTable2D::onActivate(bool active) {
    if (!active) m_graph->endMouseEdit(true);
    TableChild::onActivate(active);
}

bool eChildTable2D::Destroy() {
    m_graph->endMouseEdit(true);
    return TableChild::Destroy();
}

void eChildTable2D::refreshGraph() {
    m_graph->Refresh(false);
}

void eChildTable2D::enableEditing(bool enabled) {
    if (!enabled) m_graph->endMouseEdit(false);
    TableChild::enableEditing(enabled);
}
