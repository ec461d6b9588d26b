#pragma once

#include <wx/popupwin.h>

class wxStaticText;

/// Lists the channels that are in alarm, above everything else at the lower right of the main frame. It never
/// takes the keyboard, and is there only while there is an alarm.
class InfoPanel : public wxPopupWindow {
public:
    explicit InfoPanel(wxWindow* frame);

    /// Looks at the newest live values. Without a connection there is no alarm.
    void refresh();

private:
    wxStaticText* m_list;
    wxString m_shown;
};
