#pragma once

#include "Application/memoryMap/nameIndex.h"

#include <cstdint>
#include <vector>

class eMemoryMap;
class eMemoryMapTblEntry;

/// Both images and the user names of a memory map as they were at one moment.
struct MapImages {
    MapImages() = default;
    explicit MapImages(const eMemoryMap& map);
    bool operator==(const MapImages&) const = default;

    /// Whether a table has other cells now.
    bool differsIn(const eMemoryMapTblEntry& table) const;
    /// Whether a variable has another value now. One that the definition lacks has none.
    bool differsIn(const eMemoryMap& map, SymbolName variable) const;

    /// Takes over what has changed in the map since `before`: whole values, since half of a 16-bit number
    /// means nothing.
    void takeChanges(const eMemoryMap& map, const MapImages& before);

    std::vector<std::uint8_t> variables;
    std::vector<std::uint8_t> tables;
    std::vector<std::uint8_t> names;
};
