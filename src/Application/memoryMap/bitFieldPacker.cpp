/*
 * Lays entries out one after another with a byte cursor and at most one open container of bits.
 * The cursor stays at the start of the open container and moves past it only when it is closed, so
 * finish must be called after the last entry to get the full size. layoutVariables picks the order
 * in which the entries reach the packer.
 */
#include "Application/memoryMap/bitFieldPacker.h"

#include "Application/memoryMap/memoryMapEntry.h"

namespace {

enum class PackingGroup { inPlace, wordFields, byteFields, switches };

/// A few fields that are no switches stand among them, because the firmware placed them there.
bool isPackedLikeSwitch(const eMemoryMapEntry& variable) {
    return variable.getType() == L"bool" || (variable.name == L"dsgBlipUseRPM" && variable.bitWidth() == 1) ||
           (variable.name == L"dbwCorrTimer" && variable.bitWidth() == 2) ||
           variable.name.StartsWith(L"driveMode8HP");
}

PackingGroup groupOf(const eMemoryMapEntry& variable) {
    // Asked first, so a bit field that must not move keeps its place among the whole values.
    if (variable.bitWidth() == 0 || !variable.movable) return PackingGroup::inPlace;
    if (variable.getStorageSize() == 2) return PackingGroup::wordFields;
    return isPackedLikeSwitch(variable) ? PackingGroup::switches : PackingGroup::byteFields;
}

} // namespace

void BitFieldPacker::place(eMemoryMapEntry& entry) {
    const int size = entry.getStorageSize() * entry.elementCount;
    const int width = entry.bitWidth();

    // With bytes of 8 bits, a field of 3 bits followed by one of 6 needs 9. The first byte closes
    // with 5 bits free, and the second field starts at bit 0 of the next byte.
    if (width == 0) {
        closeContainer();
    } else if (m_containerBits != size * 8 || m_containerBits - m_usedBits < width) {
        closeContainer();
        m_containerBits = size * 8;
    }

    entry.byteOffset = m_cursor;
    entry.bitPosition = static_cast<std::uint8_t>(m_usedBits);
    entry.freeBits = 0;
    if (width == 0) {
        m_cursor += size;
    } else {
        m_usedBits += width;
        m_lastField = &entry;
    }
}

int BitFieldPacker::finish() {
    closeContainer();
    return m_cursor;
}

void BitFieldPacker::closeContainer() {
    // Without an open container both counts are 0, so m_lastField is not touched while it is still
    // null.
    if (m_containerBits > m_usedBits)
        m_lastField->freeBits = static_cast<std::uint8_t>(m_containerBits - m_usedBits);
    m_cursor += m_containerBits / 8;
    m_containerBits = 0;
    m_usedBits = 0;
}

int layoutVariables(std::span<eMemoryMapEntry> variables, int firmwareVersion) {
    BitFieldPacker packer;
    if (firmwareVersion < 2097) {
        for (eMemoryMapEntry& variable : variables)
            packer.place(variable);
        return packer.finish();
    }
    // One pass for each group keeps the order of definition within it.
    for (const PackingGroup group :
         {PackingGroup::inPlace, PackingGroup::wordFields, PackingGroup::byteFields, PackingGroup::switches})
        for (eMemoryMapEntry& variable : variables)
            if (groupOf(variable) == group) packer.place(variable);
    return packer.finish();
}
