#pragma once

#include <wx/string.h>

class eConfigTreeStructure;
class eMemoryMap;
class eMemoryMapEntry;

/// Finds the other settings that use the same pin of the ECU as a variable. The result lists their places in
/// the configuration tree for the user; it is empty when the pin is free.
///
/// Four value lists number the same outputs differently. Counted as in "auxOutputs", outputs 1 to 6 are
/// Aux 1 to 6, 7 to 12 the injectors, 13 to 16 the H-bridges, 17 to 22 the ignition outputs. Cylinders may
/// share an ignition output.
wxString findPinConflicts(const eMemoryMapEntry& variable, const eMemoryMap& map,
                          const eConfigTreeStructure& tree);
