#pragma once

class wxTopLevelWindow;
class wxWindow;

/// Whether a dialog, a menu, a list that drops down or a drag has taken the user's input for itself.
bool isInputGrabbed();

/// A dialog keeps keys and mouse from all other windows, and what it opens has to take them from it. Does so
/// for a window whose owner has them, until it is closed.
void takeInputFrom(const wxWindow& owner, wxTopLevelWindow& window);

/// A text field selects its whole text when it gets the focus: half a number or word would be replaced by the
/// next key. Not so here.
void setFocusAsBefore(wxWindow& window);

/// For a dialog that asks for a key: meanwhile no key of the program works.
void letUserAssignKey(wxWindow& dialog, bool isAsking);
bool isKeyBeingAssigned();

/// Whether the user works with this program, be it in a dialog or a menu, and not with another one.
bool isProgramInFront();
