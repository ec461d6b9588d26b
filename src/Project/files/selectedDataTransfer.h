#pragma once

#include "Application/memoryMap/memoryMap.h"
#include "Project/files/partialProject.h"
#include "Project/values/projectReader.h"

#include <memory>

class eLogMap;

/// Another project, loaded beside the open one to take parts of it over.
struct ImportSource {
    explicit ImportSource(const eMemoryMap& project) : map(project) {}

    eMemoryMap map;           ///< the open project, with what the file holds in place of its values
    ProjectSelection content; ///< what the file holds and the map has taken
    LoadedProject loaded;     ///< what the user should hear of
};

/// Reads a project or a partial project. The failure has words for the user.
Result<std::unique_ptr<ImportSource>> readImportSource(const wxString& path, const eMemoryMap& project);

/// The functions that selected functions and settings read and that are not selected: in the open project
/// others may have their numbers.
std::set<int> functionsLeftBehind(ImportSource& source, const ProjectSelection& selection,
                                  const eLogMap& channels);
/// The settings of the open project that stay, and listen to a function that is replaced.
std::set<wxString> settingsOfReplacedFunctions(const eMemoryMap& map, const ProjectSelection& selection);

/// Copies the selected values into the open project, as one undo step. The axis tables of selected tables
/// come along when the file holds them; a selected function replaces the one with its number. The number of
/// cylinders only comes with their firing order. Names that the open project lacks are passed over.
///
/// Returns what the user should check, mostly nothing. Fails, and changes nothing, when the operators of the
/// functions find no room, the trigger angle does not fit the trigger, or a table's axes measure something
/// else here. Sending the project to the ECU is up to the caller.
Result<wxString> applySelectedData(eMemoryMap& map, const eConfigTreeStructure& tree, ImportSource& source,
                                   const ProjectSelection& selection);
