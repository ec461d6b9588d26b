#pragma once

#include "Foundation/shortcuts/shortcutTable.h"

class wxKeyEvent;
class wxMenuBar;
class wxMenuItem;

/// The keys of a key event, as the shortcut table compares them:
///
///     if (shortcutTable().matches(KeyFunction::zoomIn, keysOf(event))) …
///
/// Keys go by what they type without Shift; digits and the signs + - = by what they type, on whatever key the
/// user's keyboard has them. "+" counts as the key of "=". The key of "-" stays that with Shift, unless it
/// types a digit then.
KeyCombination keysOf(const wxKeyEvent& event);

/// With Ctrl or Alt a Cyrillic or Greek letter stands for the Latin one of its key, as it does for the menu.
/// The toolkit gives it no code at all.
void readAsLatin(wxKeyEvent& event);

/// A letter that ran a command may have been meant for something else: the status bar of the main frame says
/// what it has done.
void sayWhatLetterDid(KeyFunction function);

/// Writes the keys of every function that has a menu command behind that command's menu item, in all menus
/// and submenus, so that they work as its accelerator.
void updateMenuLabels(wxMenuBar& menuBar, const eShortcutTable& shortcuts);

/// Names Ctrl+Tab where other items have their keys. It cannot be an accelerator.
void showTabAsKeyOf(wxMenuItem& item);
