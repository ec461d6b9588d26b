#pragma once

class wxWindow;

/// Whether a dialog, a menu, a list that drops down or a drag has taken the user's input for itself.
bool isInputGrabbed();

/// Does what the close box of a modal dialog does. As long as others stand over it, nothing happens, and the
/// result is false.
bool closeOnlyDialog();

/// Whether the user works with this program, be it in a dialog or a menu, and not with another one.
bool isProgramInFront();

/// For a dialog that works with the connected ECU, and with nothing that a new connection replaces: a lost
/// ECU may come back under it.
void letEcuReturnUnder(wxWindow& dialog);
/// Whether such a dialog has the user's input.
bool mayEcuReturn();
