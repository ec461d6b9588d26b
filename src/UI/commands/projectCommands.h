#pragma once

#include <wx/string.h>

class QorFrame;

/// The commands for the open project and its files. They tell the user what went wrong, and a command that
/// fails leaves the open project as it was.

void createProject(QorFrame& frame);
void openProject(QorFrame& frame);
void openBaseMap(QorFrame& frame);
void saveProject(QorFrame& frame);
void saveProjectAsXml(QorFrame& frame);

/// Opens a project file in place of the open project, after the user has said what shall happen when the
/// firmware versions differ. A connected ECU gets the project as well. False when it was not loaded, or did
/// not reach the ECU. A copy that the client has made of another file goes on under the name of that one.
bool openProjectFile(QorFrame& frame, const wxString& path, const wxString& original = {});

/// Asks for a file to save the open values in, by the name of their file or else of their car. `kind` says
/// what files with this extension are.
wxString askWhereToSave(QorFrame& frame, const wxString& title, const wxString& kind,
                        const wxString& extension);
