/*
 * Computes a 16-bit CRC a byte at a time, highest bit first and starting from 0, with a table of
 * remainders built at compile time.
 */
#include "Foundation/helpers/crc16.h"

#include <array>

namespace {

constexpr std::array<std::uint16_t, 256> remainders = [] {
    std::array<std::uint16_t, 256> table{};
    for (int byte = 0; byte < 256; ++byte) {
        int crc = byte << 8;
        // Bits above the lowest 16 pile up here and are cut off by the cast; byte 1 reaches 0x8000
        // after seven shifts and ends as 0x1021.
        for (int bit = 0; bit < 8; ++bit)
            crc = (crc << 1) ^ (crc & 0x8000 ? 0x1021 : 0);
        table[byte] = static_cast<std::uint16_t>(crc);
    }
    return table;
}();

} // namespace

std::uint16_t crc16Ccitt(std::span<const std::uint8_t> data) {
    std::uint16_t crc = 0;
    for (std::uint8_t byte : data)
        crc = static_cast<std::uint16_t>(crc << 8) ^ remainders[(crc >> 8) ^ byte];
    return crc;
}
