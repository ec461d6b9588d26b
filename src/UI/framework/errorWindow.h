#pragma once

#include <wx/dialog.h>

class wxTextCtrl;

/// A dialog for reports that a message box cannot hold: many lines that the user can scroll, select and copy.
class eErrorWindow : public wxDialog {
public:
    eErrorWindow(wxWindow* parent, const wxString& title);

    void setText(const wxString& text);

private:
    wxTextCtrl* m_text;
};

/// Shows a report and waits until the user has closed it.
void showErrorWindow(wxWindow* parent, const wxString& title, const wxString& text);
