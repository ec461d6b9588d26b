#pragma once

#include "UI/framework/passwordField.h"
#include "support/windows/windowTest.h"

/// For `TestUser::works`: types the password wherever the dialog asks for it.
inline auto enter(const wxString& password) {
    return [password](wxDialog& dialog) {
        for (wxWindow* child : dialog.GetChildren())
            if (auto* field = dynamic_cast<PasswordField*>(child)) field->ChangeValue(password);
        press(dialog, wxID_OK);
    };
}
