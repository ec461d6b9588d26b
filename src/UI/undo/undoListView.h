#pragma once

#include "UI/childWindows/childFrame.h"

class wxListCtrl;

/// Lists the recorded edits, the newest on top. Undone ones are grey, and the one that the next undo takes
/// back is marked.
class eUndoListView : public eChildFrame {
public:
    eUndoListView(MdiArea& area, std::function<void()> buildMemoryMap);

    void rebuild() override;

private:
    wxListCtrl* m_list;
    std::vector<wxString> m_steps; ///< as shown
    int m_position = 0;
};

/// Opens the list, or brings it to the front. In developer mode it has a tool for `buildMemoryMap`.
void showUndoList(std::function<void()> buildMemoryMap);
