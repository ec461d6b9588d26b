#pragma once

#include <cstdint>
#include <span>

/// Rows of 12-bit cells. Two neighbours share three bytes: 0xABC and 0x123 lie as BC A1 23, the first one's
/// high bits in the upper half of the middle byte.
namespace PackedCells12 {

/// Every row starts with a byte of its own.
constexpr int rowBytes(int width) {
    return (width * 12 + 4) / 8;
}

/// The row holds the cell; both only touch the cell's own bits.
int read(std::span<const std::uint8_t> row, int x);
void write(std::span<std::uint8_t> row, int x, int value);

} // namespace PackedCells12
