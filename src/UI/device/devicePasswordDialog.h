#pragma once

#include "Project/files/secretBytes.h"

#include <wx/dialog.h>

enum class Text : int;

class PasswordField;
class wxTextCtrl;

/// Asks for a password of the ECU, to unlock it or to set a new one.
///
/// A new password is entered twice and can be looked at. Beside it the user may leave a comment, such as
/// whom to ask for the password: it is kept with the device, and shown to everybody whom the ECU locks out.
class eSetPasswordDialog : public wxDialog {
public:
    enum class Mode { enter, set };

    /// In the mode `set`, `text` is the password that both entries start with; a user who has begun to type
    /// gives his first character instead. In the mode `enter` it stands above the entry.
    eSetPasswordDialog(wxWindow* parent, const wxString& text, Mode mode,
                       const wxString& firstCharacter = {});

    bool isEmpty() const;
    /// Wipe it when it has served, see passwordField.h.
    wxString password() const;
    /// What the ECU knows the password by.
    SecretBytes key() const;

private:
    void buildSetMode(wxSizer& rows, const wxString& password, const wxString& firstCharacter);
    void addButtons(wxSizer& rows, Text cancel);
    void accept();

    PasswordField* m_entry;
    PasswordField* m_repeated = nullptr; ///< only in the mode `set`, as the next
    wxTextCtrl* m_comment = nullptr;
};
