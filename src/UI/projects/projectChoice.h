#pragma once

#include "Application/shell/commandTable.h"
#include "UI/framework/fileDialogs.h"

/// Asks for a project file of either edition; empty when the user cancelled. It begins with the car, whose
/// files may have the names of those that he looked at last.
inline wxString askProjectToOpen(wxWindow* parent) {
    return askFileToOpen(parent, {.title = commandTitle(Command::openProject, "Open Project"),
                                  .filters = "V3 project files (*.qor3;*.qorn3)|*.qor3;*.qorn3",
                                  .folder = folderOfValues()});
}
