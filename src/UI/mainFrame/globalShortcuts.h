#pragma once

#include <wx/event.h>
#include <wx/eventfilter.h>

/// The shortcuts that work whichever window has the focus: a marker in the running log, and the history lines
/// of the 3D tables.
///
/// A key that is held down counts once.
class GlobalShortcuts : private wxEventFilter {
public:
    GlobalShortcuts() { wxEvtHandler::AddFilter(this); }
    ~GlobalShortcuts() override { wxEvtHandler::RemoveFilter(this); }

private:
    int FilterEvent(wxEvent& event) override;
    bool toggleHistoryLines(const wxKeyEvent& event);

    bool m_markerKeyDown = false;
    int m_historyKey = 0; ///< the key that is held down, or 0
};
