#pragma once

#include "UI/framework/textField.h"

/// A text field whose text is masked until the user wants to see it.
class PasswordField : public TextField {
public:
    explicit PasswordField(wxWindow* parent, const wxString& text = {});
    /// Leaves nothing of the password in the field's memory.
    ~PasswordField() override { Clear(); }

    void setVisible(bool visible);
};

/// Overwrites a copy of a password before its memory is given back.
void wipe(wxString& text);
