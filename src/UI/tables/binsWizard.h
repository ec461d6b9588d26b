#pragma once

#include "Application/tables/axisRules.h"

class EditedTable;
class wxWindow;

/// Asks for the ends of an axis and how its breakpoints are spread between them, and places them anew. All
/// tables over that axis keep their shape; the dialog names them.
void showBinsWizard(wxWindow* parent, EditedTable& table, TableSide side);

/// Lists all tables over the axes of a table, itself among them. Whoever moves a breakpoint moves it in each.
void showAxisUsage(wxWindow* parent, const EditedTable& table);

/// Where the user finds the other tables over an axis, as in "Fueling / VE table 2".
std::vector<wxString> otherUsersOfAxis(const EditedTable& table, TableSide side);
