#pragma once

#include "Foundation/shortcuts/shortcutTable.h"

/// Whether the program keeps these keys from the function at this index of the table: those of the menu's
/// commands, those that lead through the main frame, and what the function's own windows have on fixed keys.
/// They would do both, or only one of the two: F12 stops the engine, also when it sets a marker, and C clears
/// the log.
///
/// A command that is a function itself has its keys from the shortcut table, and keeps none for the program.
bool isSystemKey(const KeyCombination& keys, const eShortcutTable& shortcuts, std::size_t function);

/// Takes back the system keys that functions have from an options file. Such a function gets its first keys
/// again, or none if another one has those by now. Returns a line about each for the user.
wxString takeSystemKeysBack(eShortcutTable& shortcuts);
