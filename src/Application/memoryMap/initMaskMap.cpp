#include "Application/memoryMap/initMaskMap.h"

#include "Application/memoryMap/memoryMap.h"

namespace {
constexpr int bitCount = eMemoryMap::variablesCapacity * 8;
}

InitMaskMap::InitMaskMap() : m_masks(bitCount) {}

void InitMaskMap::add(const eMemoryMapEntry& variable, std::uint32_t mask) {
    const int containerBits = variable.getStorageSize() * 8;
    const int count = variable.bitWidth() ? variable.bitWidth() : containerBits;
    const int first = variable.byteOffset * 8 + variable.bitPosition;
    if (variable.byteOffset < 0 || variable.bitPosition + count > containerBits || first + count > bitCount)
        return;
    for (int bit = first; bit < first + count; ++bit)
        m_masks[bit] |= mask;
}

void InitMaskMap::clear() {
    std::ranges::fill(m_masks, 0);
}

std::uint32_t InitMaskMap::ofChangedBits(int byteIndex, std::uint8_t bits) const {
    if (byteIndex < 0 || byteIndex >= eMemoryMap::variablesCapacity) return 0;
    std::uint32_t masks = 0;
    for (int bit = 0; bit < 8; ++bit)
        if (bits >> bit & 1) masks |= m_masks[byteIndex * 8 + bit];
    return masks;
}
