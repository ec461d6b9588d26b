#pragma once

#include "Project/files/projectFile.h"
#include "Project/values/projectReader.h"

#include <wx/xml/xml.h>

/// Reads a project file into a map that has its definition already, without the client's questions.
inline Result<void> openProject(eMemoryMap& map, const wxString& path) {
    wxXmlDocument document;
    if (const auto read = readCryptedProject(path, document); !read) return read;
    const auto loaded = loadProjectValues(map, document, path);
    if (!loaded) return Failure{loaded.error()};
    return {};
}
