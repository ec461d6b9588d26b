#include "Application/memoryMap/bitFieldPacker.h"

#include "Application/memoryMap/memoryMapEntry.h"

void BitFieldPacker::place(eMemoryMapEntry& entry) {
    const int size = entry.getStorageSize() * entry.elementCount;
    const int width = entry.bitWidth();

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
    if (m_containerBits > m_usedBits)
        m_lastField->freeBits = static_cast<std::uint8_t>(m_containerBits - m_usedBits);
    m_cursor += m_containerBits / 8;
    m_containerBits = 0;
    m_usedBits = 0;
}
