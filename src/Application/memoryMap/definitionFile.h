#pragma once

#include "Foundation/helpers/result.h"

#include <wx/xml/xml.h>

#include <memory>

/// Loads a definition file. The failure tells the file and the line where it stops making sense, for whoever
/// edits these files.
Result<std::unique_ptr<wxXmlDocument>> loadDefinitionFile(const wxString& path);
