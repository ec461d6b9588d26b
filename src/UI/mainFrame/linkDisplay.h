#pragma once

#include <wx/string.h>

class eStatusBar;

/// Tells the status bar what the link and the newest live frame say.
class LinkDisplay {
public:
    explicit LinkDisplay(eStatusBar& bar) : m_bar(bar) {}

    /// `portProblem` tells why there is no connection, if the reason is a port that cannot be opened.
    void refresh(const wxString& portProblem = {});

    /// Shows at once that something takes its time, until the next refresh.
    void announce(const wxString& text);

private:
    void showLink(const wxString& portProblem);
    void showLiveValues();

    eStatusBar& m_bar;
};
