#pragma once

#include <cstdint>
#include <vector>

class eMemoryMapEntry;
class eMemoryMapTblEntry;

/// Which part of the ECU's firmware has to start anew when a value changes.
///
/// Some parameters carry an init mask, and so do the tables that are no maps but programs. After its bytes
/// were written, the ECU is sent the mask, and takes the value into use; without it the ECU goes on with the
/// old one. Whoever puts an image back only knows which bits have changed, so the masks of variables are kept
/// per bit.
class InitMaskMap {
public:
    static constexpr std::uint32_t all = 0xFFFF;

    InitMaskMap();

    /// Adds the mask to every bit that the variable occupies.
    void add(const eMemoryMapEntry& variable, std::uint32_t mask);
    /// Forgets the masks of all variables.
    void clear();

    std::uint32_t of(const eMemoryMapEntry& variable) const;
    static std::uint32_t ofTable(const eMemoryMapTblEntry& table);
    /// All masks of those bits of one image byte that are set in `bits`.
    std::uint32_t ofChangedBits(int byteIndex, std::uint8_t bits) const;

private:
    std::vector<std::uint32_t> m_masks; ///< one per bit: byte × 8 + bit
};
