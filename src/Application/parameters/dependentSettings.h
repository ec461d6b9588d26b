#pragma once

#include <wx/string.h>

class EcuSender;
class eMemoryMap;
class eMemoryMapEntry;

/// Changes what follows from a variable that the user has just edited, and sends it: the number of teeth of a
/// trigger type, the tables of a fuel rail, the torque scale of a gearbox, the axes of the fuel trim tables.
void applyDependentSettings(const eMemoryMapEntry& edited, eMemoryMap& map, EcuSender& ecu);

/// The unit of a variable, for the few whose unit depends on another setting; all others keep their own.
wxString parameterUnit(const eMemoryMapEntry& variable, const eMemoryMap& map);
