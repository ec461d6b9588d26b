/*
 * Reads and writes single 12-bit cells in a packed row, where an even cell starts on a byte and an
 * odd one in the middle of the byte before its last.
 */
#include "Application/memoryMap/packedCells12.h"

namespace PackedCells12 {

int read(std::span<const std::uint8_t> row, int x) {
    const int first = x * 12 / 8;
    return x % 2 == 0 ? row[first] | row[first + 1] >> 4 << 8 : (row[first] & 0x0F) << 8 | row[first + 1];
}

void write(std::span<std::uint8_t> row, int x, int value) {
    const int first = x * 12 / 8;
    const int high = value >> 8 & 0x0F;
    const int low = value & 0xFF;
    // The neighbour's half of the shared byte is kept; bits of the value above the twelfth are
    // dropped.
    if (x % 2 == 0) {
        row[first] = static_cast<std::uint8_t>(low);
        row[first + 1] = static_cast<std::uint8_t>((row[first + 1] & 0x0F) | high << 4);
    } else {
        row[first] = static_cast<std::uint8_t>((row[first] & 0xF0) | high);
        row[first + 1] = static_cast<std::uint8_t>(low);
    }
}

} // namespace PackedCells12
