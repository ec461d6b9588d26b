/*
 * Holds the dialogs around a protected package: one collects a password and a description for
 * saving, one shows a description, and one asks for the password on opening. They share the layout
 * helper `fit`, and the password entries use `PasswordField`.
 */
#include "UI/projects/packageDialogs.h"

#include "Foundation/helpers/firmwareVersions.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/dialogButtons.h"
#include "UI/framework/dialogFitting.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/errorWindow.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/passwordField.h"

#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

namespace {

// Unscaled sizes: `border` goes through `scaled` at each use, while `width` is handed to
// `fitFrameToSizer` as it is.
constexpr int border = 10, width = 380;

/// The texts of a package come from a stranger: nothing in them but what a page of text has.
wxString printable(const wxString& text) {
    wxString result;
    for (const wxUniChar character : text)
        result += character < 32 && character != '\n' && character != '\t' ? wxUniChar(' ') : character;
    return result;
}

void fit(wxDialog& dialog, wxSizer* rows) {
    dialog.SetSizer(rows);
    fitFrameToSizer(dialog, width);
}

} // namespace

eCryptedPackageDialog::eCryptedPackageDialog(wxWindow* parent, int firmwareVersion)
    : wxDialog(parent, wxID_ANY, localizedText(Text::savePackage)), m_password(new PasswordField(this)),
      m_repeated(new PasswordField(this)),
      m_description(
          new wxTextCtrl(this, wxID_ANY, "", wxDefaultPosition, scaled(wxSize(width, 120)), wxTE_MULTILINE)) {
    auto* rows = new wxBoxSizer(wxVERTICAL);
    // Adds a label with its field below; a null field gives a line of text alone, as for the
    // firmware version.
    const auto addRow = [&](const wxString& label, wxWindow* field, int proportion = 0) {
        rows->Add(new wxStaticText(this, wxID_ANY, label), 0, wxLEFT | wxRIGHT | wxTOP, scaled(border));
        if (field) rows->Add(field, proportion, wxEXPAND | wxLEFT | wxRIGHT, scaled(border));
    };
    addRow("Firmware " + firmwareVersionText(firmwareVersion), nullptr);
    addRow(localizedText(Text::password), m_password);
    addRow(localizedText(Text::repeatPassword), m_repeated);
    auto* show = new wxCheckBox(this, wxID_ANY, localizedText(Text::showPassword));
    show->Bind(wxEVT_CHECKBOX, [this](wxCommandEvent& event) {
        m_password->setVisible(event.IsChecked());
        m_repeated->setVisible(event.IsChecked());
    });
    rows->Add(show, 0, wxLEFT | wxRIGHT | wxTOP, scaled(border));
    // The description was created before the check box and would come first in the tab order, so
    // it is moved behind it.
    m_description->MoveAfterInTabOrder(show);
    addRow(localizedText(Text::description), m_description, 1);
    rows->Add(new DialogButtons(*this), 0, wxEXPAND | wxALL, scaled(border));
    fit(*this, rows);
    m_password->SetFocus();
    // Bound to the button itself, so `accept` runs before the dialog's own handling of OK. The
    // event is not skipped, so the dialog stays open until the entries pass.
    FindWindow(wxID_OK)->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { accept(); });
}

void eCryptedPackageDialog::accept() {
    const bool isEmpty = m_password->IsEmpty();
    // Two empty fields would be equal, so emptiness is tested as well. On refusal the focus goes
    // to the field that needs typing: the first if it is empty, otherwise the repeated one.
    if (!isEmpty && m_password->GetValue() == m_repeated->GetValue()) return EndModal(wxID_OK);
    showWarning(this, isEmpty ? Text::enterPassword : Text::passwordsDiffer, GetTitle());
    (isEmpty ? m_password : m_repeated)->SetFocus();
}

wxString eCryptedPackageDialog::password() const {
    return m_password->GetValue();
}

wxString eCryptedPackageDialog::description() const {
    return m_description->GetValue();
}

void showPackageDescription(wxWindow* parent, const wxString& description) {
    // Uses the error window merely as a text viewer, after control characters have been replaced.
    showErrorWindow(parent, "Package description", printable(description));
}

std::optional<wxString> askPackagePassword(wxWindow* parent) {
    wxDialog dialog(parent, wxID_ANY, localizedText(Text::openPackage));
    auto* password = new PasswordField(&dialog);
    auto* rows = new wxBoxSizer(wxVERTICAL);
    rows->Add(new wxStaticText(&dialog, wxID_ANY, localizedText(Text::password)), 0, wxLEFT | wxRIGHT | wxTOP,
              scaled(border));
    rows->Add(password, 0, wxEXPAND | wxLEFT | wxRIGHT, scaled(border));
    rows->Add(new DialogButtons(dialog), 0, wxEXPAND | wxALL, scaled(border));
    fit(dialog, rows);
    password->SetFocus();
    // Cancelling gives no value, whereas OK on an empty field gives an empty string; callers can
    // tell the two apart.
    if (dialog.ShowModal() != wxID_OK) return std::nullopt;
    return password->GetValue();
}
