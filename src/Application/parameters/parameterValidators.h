#pragma once

#include <wx/string.h>

#include <map>

class eMemoryMap;
class eMemoryMapEntry;

/// Finds combinations of engine parameters that the ECU cannot run, as far as the variable takes part in
/// them: injection timing, trigger angle, trigger teeth, the first tooth and the second cam input. The result
/// says to the user what is wrong; it is empty when all is well.
wxString validateParameter(const eMemoryMapEntry& variable, const eMemoryMap& map);

/// All of them, each with the name of the variable that it is about.
std::map<wxString, wxString> findInvalidParameters(const eMemoryMap& map);
