#pragma once

#include "Foundation/helpers/result.h"

#include <optional>
#include <set>

class eMemoryMap;

/// Projects of the two earlier generations: plain XML in the layout of today's projects (projectXml.h), read
/// into a map that holds the definition of that generation.
///
/// Nothing is patched or refitted. A number that its storage cannot hold, or a table of another size, refuses
/// the project, and leaves the map partly loaded. `projectFirmwareVersion` is the version that the file
/// names.

/// The failure names the first problem. A project of version 0 has to hold exactly the definition's symbols.
Result<void> loadV1Project(eMemoryMap& map, const wxString& path);

/// The names of the tables that the file lacks, which hold their defaults; nothing when it is refused.
std::optional<std::set<wxString>> loadV2Project(eMemoryMap& map, const wxString& path);
