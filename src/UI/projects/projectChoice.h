#pragma once

#include "Application/shell/commandTable.h"
#include "UI/framework/fileDialogs.h"

/// Asks for a project file of either edition; empty when the user cancelled.
inline wxString askProjectToOpen(wxWindow* parent) {
    return askFileToOpen(parent, {.title = commandTitle(Command::openProject, "Open Project"),
                                  .filters = "V3 project files (*.qor3;*.qorn3)|*.qor3;*.qorn3"});
}
