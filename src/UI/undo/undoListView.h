#pragma once

#include "UI/childWindows/childFrame.h"

class wxListCtrl;

/// Lists the recorded edits, the newest on top. Undone ones are grey, and the one that the next undo takes
/// back is marked.
class eUndoListView : public eChildFrame {
public:
    explicit eUndoListView(MdiArea& area);

    void rebuild() override;

private:
    wxListCtrl* m_list;
};

/// Opens the list, or brings it to the front.
void showUndoList();
/// An open list follows the history.
void refreshUndoList(const MdiArea& area);
