#pragma once

#include <concepts>
#include <cstdint>
#include <span>
#include <type_traits>

/// Numbers in files, on the wire and in the ECU's images are little-endian, whatever the machine is.
/// Callers have checked that the number lies inside the bytes.

template <std::integral T>
constexpr T readLittleEndian(std::span<const std::uint8_t> bytes, std::size_t offset) {
    std::make_unsigned_t<T> value = 0;
    for (std::size_t i = 0; i < sizeof(T); ++i)
        value |= static_cast<std::make_unsigned_t<T>>(std::make_unsigned_t<T>{bytes[offset + i]} << (8 * i));
    return static_cast<T>(value);
}

template <std::integral T>
constexpr void writeLittleEndian(std::span<std::uint8_t> bytes, std::size_t offset, T value) {
    for (std::size_t i = 0; i < sizeof(T); ++i)
        bytes[offset + i] = static_cast<std::uint8_t>(static_cast<std::make_unsigned_t<T>>(value) >> (8 * i));
}
