#pragma once

#include "Application/memoryMap/memoryMap.h"
#include "Project/files/partialProject.h"
#include "Project/values/projectReader.h"

#include <memory>

/// Another project, loaded beside the open one to take parts of it over.
struct ImportSource {
    eMemoryMap map{eMemoryMap::Use::scratch}; ///< under the open project's definition, converted to it
    ProjectSelection content;                 ///< what the file holds and the map has taken
    LoadedProject loaded;                     ///< what the user should hear of
};

/// Reads a project or a partial project. The failure has words for the user.
Result<std::unique_ptr<ImportSource>> readImportSource(const wxString& path, int firmwareVersion);

/// Copies the selected values into the open project, as one undo step. The axis tables of selected tables
/// come along when the file holds them; a selected function replaces the one with its number. Names that the
/// open project lacks are passed over.
///
/// Fails, and changes nothing, when the operators of the functions find no room. Sending the project to the
/// ECU is up to the caller.
Result<void> applySelectedData(eMemoryMap& map, ImportSource& source, const ProjectSelection& selection);
