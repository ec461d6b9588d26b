/*
 * Builds a password dialog in one of two layouts and checks the input before it closes. The
 * constructor lays out either an explanation with one entry or, through buildSetMode(), two
 * entries and a comment. Both end with the buttons from addButtons(), whose OK leads to accept().
 * After the dialog has ended with wxID_OK, the caller fetches the result with password() or key().
 */
#include "UI/device/devicePasswordDialog.h"

#include "Core/link/deviceManager.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/fileCiphers.h"
#include "UI/framework/dialogButtons.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/labelWrapping.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/passwordField.h"
#include "UI/framework/textField.h"

#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

namespace {

constexpr int border = 10, textWidth = 380;

} // namespace

eSetPasswordDialog::eSetPasswordDialog(wxWindow* parent, const wxString& text, Mode mode,
                                       const wxString& firstCharacter)
    : wxDialog(parent, wxID_ANY, localizedText(Text::devicePassword)), m_entry(new PasswordField(this)) {
    auto* rows = new wxBoxSizer(wxVERTICAL);
    if (mode == Mode::set) {
        buildSetMode(*rows, text, firstCharacter);
    } else {
        auto* explanation = new wxStaticText(this, wxID_ANY, "");
        // SetLabelText() shows an ampersand in the text as it is, where a label given to the
        // constructor would take it for a mnemonic. Wrapping comes before the sizer measures the
        // control.
        explanation->SetLabelText(text);
        wrapLabel(*explanation, scaled(textWidth));
        rows->Add(explanation, 0, wxALL, scaled(border));
        rows->Add(m_entry, 0, wxEXPAND | wxLEFT | wxRIGHT, scaled(border));
    }
    addButtons(*rows, mode == Mode::set ? Text::cancel : Text::loggingMode);
    rows->SetMinSize(scaled(textWidth), -1);
    SetSizerAndFit(rows);
    m_entry->SetFocus();
    // Comes after SetFocus(), which may select the text on some platforms; the next key would then
    // replace a first character already entered.
    m_entry->SetInsertionPointEnd();
}

void eSetPasswordDialog::buildSetMode(wxSizer& rows, const wxString& password,
                                      const wxString& firstCharacter) {
    const auto addRow = [&](Text label, wxWindow* field) {
        rows.Add(new wxStaticText(this, wxID_ANY, localizedText(label)), 0, wxLEFT | wxRIGHT | wxTOP,
                 scaled(border));
        rows.Add(field, 0, wxEXPAND | wxLEFT | wxRIGHT, scaled(border));
    };
    // With the password "1234" and the first character "7", the entries start as "7" and "1234",
    // so accept() refuses them until they agree. Without a first character both start equal.
    m_entry->ChangeValue(firstCharacter.empty() ? password : firstCharacter);
    addRow(Text::password, m_entry);
    m_repeated = new PasswordField(this, password);
    addRow(Text::repeatPassword, m_repeated);

    auto* show = new wxCheckBox(this, wxID_ANY, localizedText(Text::showDevicePassword));
    show->Bind(wxEVT_CHECKBOX, [this](wxCommandEvent& event) {
        m_entry->setVisible(event.IsChecked());
        m_repeated->setVisible(event.IsChecked());
    });
    rows.Add(show, 0, wxALL, scaled(border));

    m_comment = new TextField(this, deviceManager().currentComment());
    addRow(Text::publicComment, m_comment);
}

void eSetPasswordDialog::addButtons(wxSizer& rows, Text cancel) {
    rows.Add(new DialogButtons(*this, {.cancel = localizedText(cancel)}), 0, wxEXPAND | wxALL,
             scaled(border));
    // The button exists only once DialogButtons is made. As the handler does not skip the event,
    // the dialog's own OK handling does not run, and accept() alone decides whether to close.
    FindWindow(wxID_OK)->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { accept(); });
}

// A null m_repeated marks the mode `enter`, where there is nothing to compare. If the entries
// differ, the dialog stays open and the comment is not stored.
void eSetPasswordDialog::accept() {
    if (m_repeated) {
        if (m_entry->GetValue() != m_repeated->GetValue()) {
            showWarning(this, Text::entriesDiffer, GetTitle());
            return;
        }
        deviceManager().setCurrentComment(m_comment->GetValue());
    }
    EndModal(wxID_OK);
}

bool eSetPasswordDialog::isEmpty() const {
    return m_entry->IsEmpty();
}

wxString eSetPasswordDialog::password() const {
    return m_entry->GetValue();
}

// The copy of the password made here is wiped once the key has been derived from it.
SecretBytes eSetPasswordDialog::key() const {
    wxString text = password();
    SecretBytes key = hexToKeyBytes(text);
    wipe(text);
    return key;
}
