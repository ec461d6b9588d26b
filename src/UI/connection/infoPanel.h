#pragma once

#include "Application/channels/alarmWatch.h"
#include "Application/channels/logChannelSettings.h"

#include <wx/popupwin.h>
#include <wx/stopwatch.h>

#include <vector>

class wxFrame;

/// Names the channels that are in alarm, in the room that menus and tools leave free at the upper right of
/// the main frame, so that it hides no reading. It never takes the keyboard, and is there only while there is
/// an alarm.
class InfoPanel : public wxPopupWindow {
public:
    explicit InfoPanel(wxFrame* frame);

    /// On every tick: it misses no frame. Without a connection there is no alarm.
    void refresh();
    const wxString& text() const { return m_text; }

private:
    void place(const std::vector<wxString>& names);

    wxFrame* m_frame;
    AlarmWatch m_alarms{logChannelSettings(), liveData()};
    std::vector<int> m_channels; ///< that are named
    wxStopWatch m_sincePlaced;
    wxString m_text;
};
