#pragma once

class eStatusBar;
class wxString;

/// Tells the status bar what the link and the newest live frame say.
class LinkDisplay {
public:
    explicit LinkDisplay(eStatusBar& bar) : m_bar(bar) {}

    void refresh();

    /// Shows at once that something takes its time, until the next refresh.
    void announce(const wxString& text);

private:
    void showLink();
    void showLiveValues();

    eStatusBar& m_bar;
};
