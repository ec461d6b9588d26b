#pragma once

#include "Foundation/helpers/result.h"
#include "Foundation/helpers/runMode.h"

#include <array>
#include <cstdint>
#include <span>
#include <vector>

/// What stands before a firmware image, in the file and on the wire.
///
/// | offset | size | field |
/// |---|---|---|
/// | 0 | 4 | "QFW3" |
/// | 4 | 1 | edition, then a zero |
/// | 6 | 2 | version × 1000 |
/// | 8 | 4 | length of the data |
/// | 12 | 2 | crc16Ccitt of the data, then zeros |
struct FirmwareHead {
    static constexpr std::size_t encodedSize = 32;
    static constexpr std::size_t largestImage = 8 << 20;

    Edition edition = Edition::nerox;
    std::uint16_t version = 0;
    std::uint32_t length = 0;
    std::uint16_t check = 0;

    std::array<std::uint8_t, encodedSize> encode() const;
    /// Reads the beginning of the bytes; nothing when that is no sound head.
    static std::optional<FirmwareHead> decode(std::span<const std::uint8_t> bytes);
};

struct FirmwareImage {
    FirmwareHead head;
    std::vector<std::uint8_t> data;
};

/// A firmware file holds one version: for each edition a head with its data.
///
/// All of it has to be sound, also the image of the other edition: one fault shows that the file has
/// suffered.
Result<FirmwareImage> readFirmwareImage(const wxString& path, Edition edition);
/// Writes a file in which both editions have this data.
Result<void> writeFirmwareFile(const wxString& path, int version, std::span<const std::uint8_t> data);

/// "qorV3_3_075.bin"
wxString firmwareFileName(int version);
