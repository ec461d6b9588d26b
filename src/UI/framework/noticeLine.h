#pragma once

#include <wx/panel.h>

class wxStaticText;

/// A strip in a child window's sizer for what the user must know but need not answer, such as an edit that
/// the ECU did not take. It takes no room while there is nothing to say.
class NoticeLine : public wxPanel {
public:
    explicit NoticeLine(wxWindow* parent);

    /// Shows the text until the next call. An empty one takes the strip away.
    void show(const wxString& text);

    const wxString& text() const { return m_text; }

private:
    wxString m_text;
    wxStaticText* m_label;
};
