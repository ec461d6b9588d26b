#pragma once

#include "Application/memoryMap/mapEdit.h"
#include "Project/files/projectFile.h"
#include "Project/files/projectXml.h"
#include "Project/values/projectReader.h"

#include <wx/xml/xml.h>

/// Reads a project file into a map that has its definition already, without the client's questions.
inline Result<void> openProject(eMemoryMap& map, const wxString& path) {
    wxXmlDocument document;
    if (const auto read = readCryptedProject(path, document); !read) return read;
    const auto origin = ValuesHome::Origin::fromFile(path, projectDocumentVersion(document));
    const auto loaded = replaceSafeProject(map, origin, [&] { return loadProjectValues(map, document); });
    if (!loaded) return Failure{loaded.error()};
    return {};
}
