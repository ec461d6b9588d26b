/*
 * Finds the checksum variables by name, leaving out those the map lacks, and spoils a match on
 * request.
 */
#include "Application/memoryMap/checksumVariables.h"

#include "Application/memoryMap/memoryMap.h"

std::vector<const eMemoryMapEntry*> checksumVariables(const eMemoryMap& map) {
    std::vector variables{map.getVariable("variablesChecksum"), map.getVariable("tablesChecksum")};
    std::erase(variables, nullptr);
    return variables;
}

void outdateChecksums(eMemoryMap& map) {
    // Flipping the lowest bit gives a number other than the computed checksum.
    if (map.areChecksumsCurrent()) map.setRawValueByName("variablesChecksum", map.variablesChecksum() ^ 1);
}
