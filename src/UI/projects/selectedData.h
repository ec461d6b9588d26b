#pragma once

#include <vector>

#include <wx/string.h>

class wxWindow;
struct ChildTool;
struct eTreeNode;

/// Moves parts of a calibration between projects: the user ticks parameters, tables and user functions. What
/// `node` edits is ticked already, for the buttons of its window; the menu passes null.

/// Writes the selection to a partial project file.
void exportSelectedData(wxWindow* parent, const eTreeNode* node);

/// Takes the selection from a project or partial project into the open project and the connected ECU.
void importSelectedData(wxWindow* parent, const eTreeNode* node);
/// The same for a file that is chosen already.
void importSelectedDataFile(wxWindow* parent, const wxString& path, const eTreeNode* node = nullptr);

/// Both, as the first tools of a window that edits this node.
std::vector<ChildTool> partialProjectTools(wxWindow* window, const eTreeNode& node);
