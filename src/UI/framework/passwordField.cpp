/*
 * Switches the masking through the GTK entry and erases password strings.
 */
#include "UI/framework/passwordField.h"

#include <gtk/gtk.h>

PasswordField::PasswordField(wxWindow* parent, const wxString& text)
    : TextField(parent, text, wxDefaultSize, wxTE_PASSWORD) {}

void PasswordField::setVisible(bool visible) {
    gtk_entry_set_visibility(GTK_ENTRY(GetHandle()), visible);
}

void wipe(wxString& text) {
    // Must precede `clear`, which sets the length to zero.
    explicit_bzero(const_cast<wchar_t*>(text.wc_str()), text.length() * sizeof(wchar_t));
    text.clear();
}
