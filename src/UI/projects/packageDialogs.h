#pragma once

#include <wx/dialog.h>

#include <optional>

class PasswordField;
class wxTextCtrl;

/// What a new package needs to know: its password, entered twice, and a description that everybody can read.
class eCryptedPackageDialog : public wxDialog {
public:
    /// `firmwareVersion`, × 1000, is only shown.
    eCryptedPackageDialog(wxWindow* parent, int firmwareVersion);

    /// Wipe it when it has served, see passwordField.h.
    wxString password() const;
    wxString description() const;

private:
    void accept();

    PasswordField* m_password;
    PasswordField* m_repeated;
    wxTextCtrl* m_description;
};

/// Shows what the maker of a package says about it.
void showPackageDescription(wxWindow* parent, const wxString& description);

/// Nothing when the user does not want to open the package. Wipe it when it has served.
std::optional<wxString> askPackagePassword(wxWindow* parent);
