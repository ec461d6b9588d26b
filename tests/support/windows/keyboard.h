#pragma once

#include "support/windows/windowTest.h"

#include <wx/uiaction.h>

/// Keys as the window system delivers them, to whatever has the focus.
inline void typeText(const char* text) {
    wxUIActionSimulator().Text(text);
    settle();
}
inline void pressKey(int key) {
    wxUIActionSimulator().Char(key);
    settle();
}
