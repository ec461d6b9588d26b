#pragma once

#include "Application/tables/axisRules.h"

class EditedTable;
class wxWindow;

/// Asks for the ends of an axis and how its breakpoints are spread between them, and places them anew. All
/// tables over that axis keep their shape; the dialog names them.
void showBinsWizard(wxWindow* parent, EditedTable& table, TableSide side);

/// Lists the other tables over the axes of a table. Whoever moves a breakpoint moves it there as well.
void showAxisUsage(wxWindow* parent, const EditedTable& table);

/// Where the user finds the other tables over an axis, as in "Fueling / VE table 2".
std::vector<wxString> otherUsersOfAxis(const EditedTable& table, TableSide side);
