/*
 * Collects a firmware image in numbered blocks and tells whether it is whole and undamaged.
 * `begin` sizes the image from its head, `takeBlock` fills it in any order, and `finish` looks for
 * gaps before it compares the checksum.
 */
#include "Simulator/bootloader.h"

#include "Core/link/firmwareFile.h"
#include "Foundation/helpers/crc16.h"
#include "Foundation/helpers/littleEndian.h"

#include <algorithm>

int Bootloader::versionOf(std::span<const std::uint8_t> head, int edition) {
    const auto read = FirmwareHead::decode(head);
    return read && read->edition == static_cast<Edition>(edition) ? read->version : 0;
}

void Bootloader::begin(std::span<const std::uint8_t> head) {
    // Throws for a head that cannot be decoded, so `versionOf` has to accept it first.
    const FirmwareHead read = FirmwareHead::decode(head).value();
    m_version = read.version;
    m_check = read.check;
    m_image.assign(read.length, 0xFF);
    m_received.assign((m_image.size() + firmwareBlockSize - 1) / firmwareBlockSize, false);
}

AckStatus Bootloader::takeBlock(std::span<const std::uint8_t> block) {
    const std::size_t number = readLittleEndian<std::uint16_t>(block, 0);
    const std::span<const std::uint8_t> data = block.subspan(4);
    const std::size_t offset = number * firmwareBlockSize;
    // The number is tested first, since an offset past the image would make the subtraction wrap
    // around.
    if (number >= m_received.size() ||
        data.size() != std::min<std::size_t>(firmwareBlockSize, m_image.size() - offset))
        return AckStatus::outOfRange;
    std::ranges::copy(data, m_image.begin() + offset);
    m_received[number] = true;
    return AckStatus::accepted;
}

AckStatus Bootloader::finish() {
    // Without a head there are no flags to count, hence the test of the version.
    if (m_version == 0 || std::ranges::count(m_received, false) > 0) return AckStatus::incomplete;
    return crc16Ccitt(m_image) == m_check ? AckStatus::accepted : AckStatus::notStored;
}
