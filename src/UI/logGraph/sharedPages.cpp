/*
 * Changes the log graphs' common list of pages first, then has the children manager adjust the
 * stored state of each graph, so that both number the pages alike. A refused change leaves the
 * states alone.
 */
#include "UI/logGraph/sharedPages.h"

#include "Application/desktops/sharedChannels.h"
#include "Application/logView/graphLogState.h"
#include "UI/desktops/childrenManager.h"

void insertOrRemoveGraphPage(eChildrenManager& children, int page, bool insert, const wxString& name) {
    GraphPages& pages = graphPages();
    // With three pages only page 3 can be inserted. `pages.count` further down is already the new
    // count.
    if (insert ? page != pages.count || !pages.append(name) : !pages.remove(page)) return;
    children.changeStates(eChildKind::graphLog, [&](eChildState& state) {
        eGraphLogState::insertOrRemovePage(state, page, insert, pages.count);
    });
}

void moveGraphPage(eChildrenManager& children, int from, int to) {
    if (!graphPages().move(from, to)) return;
    children.changeStates(eChildKind::graphLog,
                          [&](eChildState& state) { eGraphLogState::movePage(state, from, to); });
}
