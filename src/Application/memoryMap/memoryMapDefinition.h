#pragma once

#include "Application/memoryMap/memoryMapEntry.h"
#include "Application/memoryMap/memoryMapTable.h"

#include <vector>

/// A record type of the definition file, for variables of the type "struct".
struct eMemoryMapStructure {
    wxString name;
    std::vector<eMemoryMapEntry> members;
    int size = 0; ///< bytes
};

/// What a definition file says about the memory of one firmware version.
struct MemoryMapDefinition {
    static constexpr int variablesCapacity = 4096; ///< bytes that an ECU has for variables
    static constexpr int tablesCapacity = 16384;   ///< likewise for tables

    int firmwareVersion = 0; ///< × 1000
    int variableSize = variablesCapacity;
    int tablesSize = tablesCapacity;
    int usedVariableBytes = 0;
    std::vector<eMemoryMapStructure> structures;
    std::vector<eMemoryMapEntry> variables;
    std::vector<eMemoryMapTblEntry> tables;
    /// What is odd but does no harm, in words for the user: list values that are defined twice.
    std::vector<wxString> warnings;
};
