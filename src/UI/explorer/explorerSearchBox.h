#pragma once

#include "UI/framework/textField.h"

#include <wx/timer.h>

class eMainTreeView;

/// The line above the explorer: what the user types here narrows the explorer to the entries with these
/// words.
///
/// The search runs when he stops typing for a moment. Down, Tab and Enter lead to the best match.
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
