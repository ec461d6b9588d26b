#pragma once

#include <cstdint>
#include <span>

/// The checksum of the ECU's memory images and of everything on the wire: CRC-16 with the polynomial 0x1021,
/// start value 0, most significant bit first, not inverted. "123456789" gives 0x31C3.
std::uint16_t crc16Ccitt(std::span<const std::uint8_t> data);
