#pragma once

struct HelpTopic;
struct eTreeNode;
class wxWindow;

/// The windows that have help of their own without being a node of the configuration tree.
enum class ToolHelp { graphLog, scope, scatter, dyno, autotune };

/// All that a window's help tool does: opens the side panel, and shows the help there.
void showHelp(const eTreeNode& node);
void showHelp(ToolHelp tool);

/// What F1 does: shows the page of the window, dialog or explorer entry that has the keyboard. False for one
/// without a page of its own.
bool showHelpOfFocus();

/// The page about what a command opens; else that of the general help.
HelpTopic helpTopicOf(int command);

/// Opens what a topic is about, as the explorer does, and moves the guide aside that leads there. False for a
/// topic without a window or wizard.
bool openSubjectOf(const HelpTopic& topic, wxWindow& guide);
