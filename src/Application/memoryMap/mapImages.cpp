/*
 * Keeps copies of a memory map's images and user names, tells whether a table or variable has
 * changed since, and merges changes into such a copy. The merge compares three states: what
 * differs between the live map and the copy `before` is written into this one, and the rest of it
 * stays. Variables are merged within shared bytes bit by bit, tables cell by cell unless the map's
 * follower has carried them over, and names one by one.
 */
#include "Application/memoryMap/mapImages.h"

#include "Application/memoryMap/editFollower.h"
#include "Application/memoryMap/memoryMap.h"

#include <algorithm>

namespace {

/// Which bits of its n-th byte belong to a variable.
std::uint8_t ownBits(const eMemoryMapEntry& variable, int n) {
    if (variable.bitWidth() == 0) return 0xFF;
    // A field of 3 bits at position 6 has the mask 0x1C0, which gives 0xC0 for byte 0 and 0x01 for
    // byte 1.
    return ((1U << variable.bitWidth()) - 1) << variable.bitPosition >> 8 * n & 0xFF;
}

/// For items of one size that lie one behind the other.
void takeChangedItems(std::span<std::uint8_t> target, std::span<const std::uint8_t> now,
                      std::span<const std::uint8_t> before, int size) {
    for (int i = 0; i < std::ssize(now); i += size)
        if (!std::ranges::equal(now.subspan(i, size), before.subspan(i, size)))
            std::ranges::copy(now.subspan(i, size), target.begin() + i);
}

} // namespace

MapImages::MapImages(const eMemoryMap& map)
    : variables(map.variablesImage.begin(), map.variablesImage.end()),
      tables(map.tablesImage.begin(), map.tablesImage.end()),
      names(map.userNames.image.begin(), map.userNames.image.end()) {}

bool MapImages::differsIn(const eMemoryMapTblEntry& table) const {
    return !std::ranges::equal(table.bytes(),
                               std::span(tables).subspan(table.byteOffset, table.bytes().size()));
}

bool MapImages::differsIn(const eMemoryMap& map, SymbolName variable) const {
    const eMemoryMapEntry* entry = map.getVariable(variable);
    return entry && entry->getRawValue() != entry->rawValueIn(variables);
}

void MapImages::takeChanges(const eMemoryMap& map, const MapImages& before) {
    for (const eMemoryMapEntry& variable : map.variables()) {
        const auto now = variable.elementBytes();
        const int count = static_cast<int>(now.size()), first = variable.byteOffset;
        // Two passes, since a byte that did not change may still differ from the one here: when
        // one byte of a 16-bit value has changed, both are taken.
        bool changed = false;
        for (int i = 0; i < count; ++i)
            changed |= ((now[i] ^ before.variables[first + i]) & ownBits(variable, i)) != 0;
        for (int i = 0; changed && i < count; ++i) {
            std::uint8_t& byte = variables[first + i];
            // Takes the variable's own bits from the map and keeps its neighbours': 0xA5 with 0x3C
            // under the mask 0x0F becomes 0xAC.
            byte ^= (byte ^ now[i]) & ownBits(variable, i);
        }
    }
    for (const eMemoryMapTblEntry& table : map.tables()) {
        if (!before.differsIn(table)) continue;
        if (map.follower && map.follower->carryOver(table, before, *this)) continue;
        constexpr int cellPair = 3; // 12-bit cells share their bytes
        const int cell = table.storage() == Storage::u12 ? cellPair : table.getStorageSize();
        const auto place = std::span(tables).subspan(table.byteOffset, table.bytes().size());
        takeChangedItems(place, table.bytes(), std::span(before.tables).subspan(table.byteOffset), cell);
    }
    takeChangedItems(names, map.userNames.image, before.names, eUserNames::nameLength);
}
