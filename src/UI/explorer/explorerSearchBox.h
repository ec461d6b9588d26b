#pragma once

#include "UI/framework/textField.h"

#include <wx/timer.h>

class eMainTreeView;

/// The line above the explorer: what the user types here narrows the explorer to the entries with these
/// words.
///
/// The search runs when he stops typing for a moment. Enter opens the best match, Down and Tab lead to it.
class ExplorerSearchBox : public TextField {
public:
    ExplorerSearchBox(wxWindow* parent, eMainTreeView& explorer);

private:
    void onText(wxCommandEvent& event);
    void onKey(wxKeyEvent& event);
    void search();

    eMainTreeView& m_explorer;
    wxTimer m_pause;
};
