#pragma once

#include <vector>

class eMemoryMap;
class eMemoryMapEntry;

/// The two variables that hold the checksums of an ECU's values, as far as the definition has them.
///
/// They are the one sign by which a client that knows nothing of the past can tell whether the ECU's RAM
/// equals its flash (`eMemoryMap::areChecksumsCurrent`). So they may fit the values only when these have been
/// made permanent: an undo leaves them alone, and whoever else sends them outdates them first.
std::vector<const eMemoryMapEntry*> checksumVariables(const eMemoryMap& map);

/// Makes sure that they do not fit the map's values.
void outdateChecksums(eMemoryMap& map);
