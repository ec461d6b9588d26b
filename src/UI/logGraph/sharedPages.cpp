#include "UI/logGraph/sharedPages.h"

#include "Application/desktops/sharedChannels.h"
#include "Application/logView/graphLogState.h"
#include "UI/childWindows/childFrame.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/desktops/childrenManager.h"

void insertOrRemoveGraphPage(eChildrenManager& children, int page, bool insert, const wxString& name,
                             const eTabChanged* source) {
    GraphPages& pages = graphPages();
    if (insert ? page != pages.count || !pages.append(name) : !pages.remove(page)) return;
    children.changeStoredStates(eChildKind::graphLog, [&](eChildState& state) {
        eGraphLogState::insertOrRemovePage(state, page, insert, pages.count);
    });
    for (eChildFrame* child : children.area().children())
        if (auto* view = dynamic_cast<GraphPagesView*>(child))
            view->onPageInsertedOrRemoved(page, insert, source);
}

void moveGraphPage(eChildrenManager& children, int from, int to, const eTabChanged* source) {
    if (!graphPages().move(from, to)) return;
    children.changeStoredStates(eChildKind::graphLog,
                                [&](eChildState& state) { eGraphLogState::movePage(state, from, to); });
    for (eChildFrame* child : children.area().children())
        if (auto* view = dynamic_cast<GraphPagesView*>(child)) view->onPageMoved(from, to, source);
}
