#pragma once

#include <cstdint>
#include <vector>

class eMemoryMapEntry;

/// Which part of the ECU's firmware has to start anew when a bit of the variables image changes.
///
/// A parameter may carry an init mask. After its bytes were written, the ECU is sent the mask, and applies
/// the setting. Undo only knows which bits changed, so the masks are kept per bit.
class InitMaskMap {
public:
    InitMaskMap();

    /// Adds the mask to every bit that the variable occupies.
    void add(const eMemoryMapEntry& variable, std::uint32_t mask);
    void clear();
    /// All masks of those bits of one image byte that are set in `bits`.
    std::uint32_t ofChangedBits(int byteIndex, std::uint8_t bits) const;

private:
    std::vector<std::uint32_t> m_masks; ///< one per bit: byte × 8 + bit
};
