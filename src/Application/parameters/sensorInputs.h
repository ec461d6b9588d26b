#pragma once

#include <wx/string.h>

class eMemoryMap;
class eMemoryMapEntry;

/// The setting that picks the input of the sensor behind a live channel: 0 while there is none, and the
/// channel tells nothing then. Null for a channel that needs no such setting.
const eMemoryMapEntry* inputOfSensor(const wxString& channel, const eMemoryMap& map);
