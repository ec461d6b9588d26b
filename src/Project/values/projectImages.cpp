/*
 * Copies the used part of each live image into a vector for saving.
 */
#include "Project/values/projectImages.h"

#include "Application/memoryMap/memoryMap.h"

std::vector<std::uint8_t> copyVariablesForFile(const eMemoryMap& map) {
    std::vector<std::uint8_t> copy(map.variablesImage.begin(),
                                   map.variablesImage.begin() + map.variableSize());
    for (const eMemoryMapEntry& variable : map.variables()) {
        if (!isDevicePassword(variable)) continue;
        // The copied entry is pointed at the new buffer, so `setDefault` overwrites the password
        // there and leaves the live image alone.
        eMemoryMapEntry inCopy = variable;
        inCopy.setImage(copy);
        inCopy.setDefault();
    }
    return copy;
}

std::vector<std::uint8_t> copyTablesForFile(const eMemoryMap& map) {
    return {map.tablesImage.begin(), map.tablesImage.begin() + map.tablesSize()};
}
