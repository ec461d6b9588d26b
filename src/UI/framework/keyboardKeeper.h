#pragma once

#include <wx/modalhook.h>

/// Keeps the keyboard in the program when a dialog and the one below it close in one go, as a wizard does
/// after its summary. The desktop hands the keyboard to the lower one, which is gone by then, and some
/// desktops leave it nowhere. The application object holds one.
class KeyboardKeeper : private wxModalDialogHook {
public:
    KeyboardKeeper() { Register(); }

private:
    int Enter(wxDialog*) override { return wxID_NONE; }
    void Exit(wxDialog* dialog) override;
};
