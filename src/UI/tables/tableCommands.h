#pragma once

#include "Foundation/shortcuts/shortcutTable.h"

#include <initializer_list>

class EditedTable;
class wxWindow;

/// Commands that stand together in a context menu.
enum class TableMenu { none, cells, apply, clipboard, locks, axes };

/// Runs the command for the selected cells that is on these keys. False when there is none, or when it is not
/// possible now.
bool runTableCommand(const KeyCombination& keys, EditedTable& table, wxWindow* parent);

/// Shows a context menu at the mouse and runs what the user chooses.
void showTableMenu(std::initializer_list<TableMenu> groups, EditedTable& table, wxWindow* parent);
