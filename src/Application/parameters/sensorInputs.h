#pragma once

#include <wx/string.h>

class eConfigTreeStructure;
class eLogMapEntry;
class eMemoryMap;
class eMemoryMapEntry;

/// The setting that picks the input of the sensor or switch behind a live channel: 0 while there is none, and
/// the channel tells nothing then. Null for a channel that needs no such setting.
const eMemoryMapEntry* inputOfSensor(const wxString& channel, const eMemoryMap& map);

/// Why such a channel tells nothing, in words for the user. Else empty.
wxString missingInput(const eLogMapEntry& channel, const eMemoryMap& map, const eConfigTreeStructure& tree);
