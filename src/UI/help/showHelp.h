#pragma once

class eChildFrame;
struct HelpTopic;
struct eTreeNode;

/// The windows that have help of their own without being a node of the configuration tree.
enum class ToolHelp { graphLog, scope, scatter, dyno, autotune };

/// All that a window's help tool does: opens the side panel, and shows the help there.
void showHelp(const eTreeNode& node);
void showHelp(ToolHelp tool);

/// What F1 does in a child window: shows its help like the help tool, and opens the book when that is shown
/// already. False for a window without help of its own.
bool showHelpOf(const eChildFrame& window);

/// Opens what a topic is about, as the explorer does. False for a topic without a window or wizard.
bool openSubjectOf(const HelpTopic& topic);
