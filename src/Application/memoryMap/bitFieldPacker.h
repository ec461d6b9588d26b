#pragma once

#include <span>

class eMemoryMapEntry;

/// Gives entries their places in an image or a frame as the ECU's compiler does.
///
/// Consecutive bit fields share one byte or word until the next one does not fit or has another size; it
/// then opens a new container. Everything else follows without gaps. The last field of a container notes
/// the bits that stay free.
class BitFieldPacker {
public:
    /// Sets the entry's byte offset, bit position and free bits.
    void place(eMemoryMapEntry& entry);
    /// Closes the last container and returns the number of bytes used.
    int finish();

private:
    void closeContainer();

    int m_cursor = 0;
    int m_containerBits = 0; ///< 0 = none open
    int m_usedBits = 0;
    eMemoryMapEntry* m_lastField = nullptr;
};

/// Gives all variables of a firmware version (× 1000) their places in the variables image and returns the
/// number of bytes they use.
///
/// Up to 2.096 they lie in the order of their definition. Since then, movable bit fields stand behind
/// everything else: fields of words, then fields of bytes, and at last the switches, so that those fill the
/// gaps between the others.
int layoutVariables(std::span<eMemoryMapEntry> variables, int firmwareVersion);
