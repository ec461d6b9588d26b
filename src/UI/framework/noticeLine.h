#pragma once

#include <wx/panel.h>
#include <wx/timer.h>

#include <functional>

class wxStaticText;

/// What a child window has to say, see `eChildFrame::showNotice`, or why a field does not take what was
/// entered.
///
/// It lies over what is there, and takes no room: rows and cells stay below the mouse whenever it comes or
/// goes. A click puts it away.
class NoticeLine : public wxPanel {
public:
    explicit NoticeLine(wxWindow* parent);

    /// Shows the text until the next one. An empty text takes it away; a text that `stays` can be read first,
    /// whatever the user does meanwhile.
    void show(const wxString& text, bool stays = false);
    /// At once, read or not: what has just been accepted must not look refused.
    void takeAway();
    const wxString& text() const { return m_text; }

    /// For whoever knows what the user means that lies below.
    std::function<void()> onClick;

    /// Covers the title, or all that is above the content when the text needs more.
    void place(const wxRect& title, int contentTop);
    /// Lies below a field of its parent, or above it when there is no room.
    void placeBeside(const wxRect& field);

private:
    wxString m_text;
    wxStaticText* m_label;
    wxTimer m_reading; ///< runs while the text stays
};
