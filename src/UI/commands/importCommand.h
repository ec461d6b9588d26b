#pragma once

#include <wx/string.h>

class QorFrame;

/// Makes a project of an earlier generation the open one, writes it to a connected ECU, and shows the report.
/// Without a path the user chooses the file.
void importOldProject(QorFrame& frame, const wxString& path = {});
