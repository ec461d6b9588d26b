#pragma once

class wxWindow;
struct eTreeNode;

/// The windows that have help of their own without being a node of the configuration tree.
enum class ToolHelp { graphLog, scope, scatter, dyno, autotune };

/// All that a window's help tool does: opens the side panel, and shows the help there.
void showHelp(const eTreeNode& node);
void showHelp(ToolHelp tool);

/// From now on F1 in this window opens the book, and no longer reaches the menu's General Help.
void openHelpBookOnF1(wxWindow& window);
