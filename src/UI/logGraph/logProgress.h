#pragma once

#include "Core/link/communication.h"

#include <wx/progdlg.h>
#include <wx/stopwatch.h>
#include <wx/utils.h>

/// Keeps the windows alive while a log is read or written, and shows how far that is once it takes longer
/// than a moment. No live frame is stored meanwhile.
class LogProgress {
public:
    LogProgress(wxWindow* parent, const wxString& title, const wxString& path, bool canCancel = false);

    /// `done` runs from 0 to 1. False when the user has cancelled.
    bool operator()(double done);

private:
    wxWindow* m_parent;
    wxString m_title;
    wxString m_path;
    bool m_canCancel;
    eCommunication::Pause m_pause{communication(), eCommunication::Pause::For::log};
    wxBusyCursor m_busy;
    wxStopWatch m_sinceShown;
    std::unique_ptr<wxProgressDialog> m_dialog;
};
