#pragma once

class wxWindow;

/// The shortcut editor: the user chooses a function, presses Assign, and then the keys for it.
///
/// It works on a copy of the shortcuts, which OK puts in force and into the options file. Answers whether it
/// has.
bool editShortcuts(wxWindow* parent);
