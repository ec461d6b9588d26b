/*
 * Folds or unfolds the selected row with the arrow keys; other keys, and arrows without a
 * selection, are passed on.
 */
#include "UI/framework/treeKeys.h"

#include <wx/treelist.h>

void foldWithArrows(wxTreeListCtrl& tree) {
    tree.Bind(wxEVT_CHAR_HOOK, [&tree](wxKeyEvent& event) {
        const wxTreeListItem row = tree.GetSelection();
        const int key = event.GetKeyCode();
        if (!row.IsOk() || (key != WXK_RIGHT && key != WXK_LEFT)) return event.Skip();
        key == WXK_RIGHT ? tree.Expand(row) : tree.Collapse(row);
    });
}
