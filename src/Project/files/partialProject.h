#pragma once

#include "Foundation/helpers/result.h"

#include <wx/string.h>

#include <set>

class eConfigTreeStructure;
class eMemoryMap;
class wxOutputStream;

/// What the user picked from a project: names as the definition spells them, user functions 0 to 11.
struct ProjectSelection {
    std::set<wxString> variables;
    std::set<wxString> tables;
    std::set<int> functions;
    /// Variables that say what the tables mean. They go with them, but nobody takes them over.
    std::set<wxString> context{};
};

/// Writes a partial project (.qorn3part, .qor3part): plain project XML that holds only the selection, in
/// definition order, so that equal selections give equal files. An element `context` like `variables` follows
/// where there is one. The device password is left out even when it is named. False when the stream did not
/// take all of it.
bool writePartialProject(const eMemoryMap& map, const ProjectSelection& selection, wxOutputStream& stream);

/// The same into a file. Whatever fails, the text names the export.
Result<void> writePartialProjectFile(const eMemoryMap& map, const ProjectSelection& selection,
                                     const wxString& path);

/// Adds to `tables` the axis tables over which they lie now, the axes of axes too, as far as `offered` holds
/// them.
void addAxisTables(eMemoryMap& map, const eConfigTreeStructure& tree, std::set<wxString>& tables,
                   const std::set<wxString>& offered);

/// The same for an export: with all axis tables and their context.
void addAxes(eMemoryMap& map, const eConfigTreeStructure& tree, ProjectSelection& selection);
