#pragma once

#include "UI/framework/eventFilter.h"
#include "UI/framework/typing.h"

/// The shortcuts that work whichever window has the focus: F1, a marker in the running log, the history lines
/// of the 3D tables, and the menu commands that the user has put on a plain key.
///
/// For marker and lines a key that is held down counts once, and so does one that is up again before a busy
/// client gets to it. A letter that is typed into a text field is only a letter.
class GlobalShortcuts : private EventFilter {
    int FilterEvent(wxEvent& event) override;

    KeyWatch m_keys;
};
