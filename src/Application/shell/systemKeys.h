#pragma once

#include "Foundation/shortcuts/shortcutTable.h"

/// Whether keys belong to the program: those of the menu's commands, and those that lead through the main
/// frame. No function can be put on them, since they would do both: F12 stops the engine, also when it sets a
/// marker.
///
/// A command that is a function itself has its keys from the shortcut table, and keeps none for the program.
bool isSystemKey(const KeyCombination& keys, const eShortcutTable& shortcuts);

/// Takes back the system keys that functions have from an options file. Such a function gets its first keys
/// again, or none if another one has those by now. Returns a line about each for the user.
wxString takeSystemKeysBack(eShortcutTable& shortcuts);
