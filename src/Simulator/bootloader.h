#pragma once

#include "Core/link/wireFormat.h"

#include <cstdint>
#include <span>
#include <vector>

/// Takes a new firmware image block by block and checks it.
/// Its head is a `FirmwareHead`.
class Bootloader {
public:
    /// The version that the head announces; 0 for a head that this ECU cannot take.
    static int versionOf(std::span<const std::uint8_t> head, int edition);

    void begin(std::span<const std::uint8_t> head);
    AckStatus takeBlock(std::span<const std::uint8_t> block);
    AckStatus finish();
    int version() const { return m_version; }

private:
    int m_version = 0; ///< 0: no head has come yet
    std::uint16_t m_check = 0;
    std::vector<std::uint8_t> m_image;
    std::vector<bool> m_received; ///< per block
};
