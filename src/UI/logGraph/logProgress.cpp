/*
 * Limits how often progress reports reach the dialog, so that short work passes without one.
 */
#include "UI/logGraph/logProgress.h"

#include <wx/filename.h>

#include <algorithm>

LogProgress::LogProgress(wxWindow* parent, const wxString& title, const wxString& path, bool canCancel)
    : m_parent(parent), m_title(title), m_path(path), m_canCancel(canCancel) {}

bool LogProgress::operator()(double done) {
    constexpr int steps = 1000;
    constexpr int moment = 200, showPeriod = 80; // milliseconds
    // Calls that come too early answer true unasked, so a cancel takes effect only at the next
    // update, 80 ms or more after the last.
    if (m_sinceShown.Time() < (m_dialog ? showPeriod : moment)) return true;
    if (!m_dialog)
        m_dialog =
            std::make_unique<wxProgressDialog>(m_title, wxFileName(m_path).GetFullName(), steps, m_parent,
                                               wxPD_APP_MODAL | (m_canCancel ? wxPD_CAN_ABORT : 0));
    // At its last step the dialog would wait to be closed.
    const bool goesOn = m_dialog->Update(static_cast<int>(std::clamp(done, 0.0, 1.0) * (steps - 1)));
    // Counts from the end of the update, leaving out the time that it took.
    m_sinceShown.Start();
    return goesOn;
}
