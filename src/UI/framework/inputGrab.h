#pragma once

class wxWindow;

/// Whether a dialog, a menu, a list that drops down or a drag has taken the user's input for itself.
bool isInputGrabbed();

/// Does what the close box of the modal dialog does that lies over all others; once, however often it is
/// called.
void closeUppermostDialog();

/// For a dialog that asks for a key: meanwhile no key of the program works.
void letUserAssignKey(wxWindow& dialog, bool isAsking);
bool isKeyBeingAssigned();

/// Whether the user works with this program, be it in a dialog or a menu, and not with another one.
bool isProgramInFront();

/// For a dialog that works with the connected ECU, and with nothing that a new connection replaces: a lost
/// ECU may come back under it.
void letEcuReturnUnder(wxWindow& dialog);
/// Whether such a dialog has the user's input.
bool mayEcuReturn();
