#pragma once

#include <wx/sizer.h>

#include <functional>

class wxButton;
class wxDialog;

wxButton* createButton(wxWindow* parent, const wxString& label, std::function<void()> action);

/// "OK" and "Cancel" in the language of the run.
wxString okLabel();
wxString cancelLabel();

/// The words on the buttons that end a dialog. An empty one is left out.
struct DialogLabels {
    wxString ok = okLabel();
    wxString cancel = cancelLabel();
};

/// The row at the foot of every dialog, to be added with `wxEXPAND`:
///
///     [further buttons]                    [Cancel] [OK]
///
/// This is the order of the desktop's own message boxes and file dialogs. The two have the ids wxID_CANCEL
/// and wxID_OK; Return presses OK, and Tab reaches it first.
class DialogButtons : public wxBoxSizer {
public:
    explicit DialogButtons(wxDialog& dialog, const DialogLabels& labels = {});

    /// A further button, behind those at the left.
    wxButton* addButton(const wxString& label, std::function<void()> action);

private:
    wxDialog& m_dialog;
    int m_further = 0;
};

/// Lets OK and Cancel of a dialog that the toolkit has built speak the client's language, and Tab reach OK
/// first, too.
void translateButtons(wxDialog& dialog);
