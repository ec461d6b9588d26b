#pragma once

#include <wx/msgdlg.h>

/// A message box whose buttons speak the client's language instead of the desktop's.
///
/// A caller that needs words of its own on the buttons builds one, replaces the labels (`SetYesNoLabels` and
/// its like) and calls `ShowModal`. Closing the box with Escape or by its frame answers the mildest button it
/// has: Cancel, else No, else OK.
class LocalizedMessageDialog : public wxMessageDialog {
public:
    LocalizedMessageDialog(wxWindow* parent, const wxString& message, const wxString& caption,
                           long style = wxOK | wxCENTRE);

    /// Returns wxID_YES, wxID_NO, wxID_OK, wxID_CANCEL or wxID_HELP.
    int ShowModal() override;
};

/// Shows a message or asks a question, and returns the pressed button as a style flag: wxYES, wxNO, wxOK,
/// wxCANCEL or wxHELP. Every message box of the client comes through here; in tests a `TestUser` answers it.
int localizedMessageBox(const wxString& message, const wxString& caption, long style = wxOK | wxCENTRE,
                        wxWindow* parent = nullptr);
