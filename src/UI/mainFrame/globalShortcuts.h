#pragma once

#include <wx/event.h>
#include <wx/eventfilter.h>

/// The shortcuts that work whichever window has the focus: F1, a marker in the running log, the history lines
/// of the 3D tables, and the menu commands that the user has put on a plain key.
///
/// For marker and lines a key that is held down counts once, and so does one that is up again before a busy
/// client gets to it. A letter that is typed into a text field is only a letter.
class GlobalShortcuts : private wxEventFilter {
public:
    GlobalShortcuts() { wxEvtHandler::AddFilter(this); }
    ~GlobalShortcuts() override { wxEvtHandler::RemoveFilter(this); }

private:
    int FilterEvent(wxEvent& event) override;
    /// False for the repeats of a key that is held down.
    bool goesDown(int keyCode);

    int m_heldKey = 0; ///< 0: none
};
