#pragma once

#include "support/windows/windowTest.h"

#include <wx/uiaction.h>

/// Keys as the window system delivers them, to whatever has the focus.
inline void typeText(const char* text) {
    wxUIActionSimulator().Text(text);
    settle();
}
inline void pressKey(int key, int modifiers = wxMOD_NONE) {
    wxUIActionSimulator().Char(key, modifiers);
    settle();
}

/// What the user has copied in another program.
void copyText(const wxString& text);

/// The mouse likewise. Places are those within the window.
void moveMouseTo(const wxWindow& window, const wxPoint& place);
void clickAt(const wxWindow& window, const wxPoint& place, int button = wxMOUSE_BTN_LEFT);

/// Turns the wheel down by one notch where the mouse is.
void turnWheel();

/// Two clicks where the mouse is. However slow the machine, they belong together.
void doubleClick();

/// The same for sessions of thousands of keys: hands a key to the toolkit as if the window system had sent
/// it, and is done when all of that is. `key` is a character or one of the toolkit's key codes, `modifiers`
/// are wxMOD_… A key that is held down repeats itself.
void strikeKey(wxWindow& frame, int key, int modifiers = 0, int repeats = 1);
