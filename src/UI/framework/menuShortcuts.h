#pragma once

#include "Foundation/shortcuts/shortcutTable.h"

class wxKeyEvent;
class wxMenuBar;
class wxMenuItem;

/// The keys of a key event, as the shortcut table compares them:
///
///     if (shortcutTable().matches(KeyFunction::zoomIn, keysOf(event))) …
///
/// Keys go by what they type without Shift. Keyboards that have "=" above the 0 have no such key for it:
/// there their "+" key counts as "=", and so does "=" as it is typed.
KeyCombination keysOf(const wxKeyEvent& event);

/// Writes the keys of every function that has a menu command behind that command's menu item, in all menus
/// and submenus, so that they work as its accelerator.
void updateMenuLabels(wxMenuBar& menuBar, const eShortcutTable& shortcuts);

/// Names Tab where other items have their keys. It cannot be an accelerator.
void showTabAsKeyOf(wxMenuItem& item);
