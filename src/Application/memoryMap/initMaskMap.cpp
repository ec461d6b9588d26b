/*
 * Keeps a mask for each bit of the variables image, so that masks can be looked up for a variable
 * as well as for changed bits of a byte. Both add and of translate a variable into bit numbers
 * through bitsOf. Tables are not part of this store: their masks come from a fixed list by name.
 */
#include "Application/memoryMap/initMaskMap.h"

#include "Application/memoryMap/memoryMap.h"

namespace {

constexpr int bitCount = eMemoryMap::variablesCapacity * 8;

struct TableMask {
    const char* table;
    std::uint32_t mask;
};
constexpr TableMask tableMasks[] = {
    {"userCANStream", 0x400},
    {"userFunctions", 0x4000},
};

struct BitRange {
    int first;
    int count;
};

/// Empty for a variable that does not lie in the image.
BitRange bitsOf(const eMemoryMapEntry& variable) {
    const int containerBits = variable.getStorageSize() * 8;
    const int count = variable.bitWidth() ? variable.bitWidth() : containerBits;
    // A field of 3 bits at byte 3, bit position 2, starts at 3 × 8 + 2 = 26 and covers bits 26 to
    // 28.
    const int first = variable.byteOffset * 8 + variable.bitPosition;
    // Keeps the loops over m_masks within its bounds; a variable that fails gets the count 0, so
    // they do nothing.
    const bool isInside = variable.byteOffset >= 0 && variable.bitPosition + count <= containerBits &&
                          first + count <= bitCount;
    return isInside ? BitRange{first, count} : BitRange{0, 0};
}

} // namespace

InitMaskMap::InitMaskMap() : m_masks(bitCount) {}

void InitMaskMap::add(const eMemoryMapEntry& variable, std::uint32_t mask) {
    const auto [first, count] = bitsOf(variable);
    // Masks are joined, so variables that share bits do not erase each other's.
    for (int bit = first; bit < first + count; ++bit)
        m_masks[bit] |= mask;
}

void InitMaskMap::clear() {
    std::ranges::fill(m_masks, 0);
}

std::uint32_t InitMaskMap::of(const eMemoryMapEntry& variable) const {
    std::uint32_t masks = 0;
    const auto [first, count] = bitsOf(variable);
    for (int bit = first; bit < first + count; ++bit)
        masks |= m_masks[bit];
    return masks;
}

std::uint32_t InitMaskMap::ofTable(const eMemoryMapTblEntry& table) {
    const auto row =
        std::ranges::find_if(tableMasks, [&](const TableMask& each) { return table.name == each.table; });
    return row == std::end(tableMasks) ? 0 : row->mask;
}

std::uint32_t InitMaskMap::ofChangedBits(int byteIndex, std::uint8_t bits) const {
    if (byteIndex < 0 || byteIndex >= eMemoryMap::variablesCapacity) return 0;
    std::uint32_t masks = 0;
    // For bits = 5 in byte 2, the masks of bits 16 and 18 are joined.
    for (int bit = 0; bit < 8; ++bit)
        if (bits >> bit & 1) masks |= m_masks[byteIndex * 8 + bit];
    return masks;
}
