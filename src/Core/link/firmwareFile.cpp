/*
 * Encodes and checks firmware heads, and reads and writes files in which each edition's head is
 * followed by its data. Reading goes through the file one head and image at a time and gives up at
 * the first fault; the wanted edition is picked out only after the last byte has been checked.
 * Unsound content always gets the same refusal, while a file that cannot be read keeps its own
 * error.
 */
#include "Core/link/firmwareFile.h"

#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/crc16.h"
#include "Foundation/helpers/littleEndian.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>
#include <map>

std::array<std::uint8_t, FirmwareHead::encodedSize> FirmwareHead::encode() const {
    // The bytes that are not set here are zero, and decode compares them too.
    std::array<std::uint8_t, encodedSize> bytes{'Q', 'F', 'W', '3', static_cast<std::uint8_t>(edition)};
    writeLittleEndian(bytes, 6, version);
    writeLittleEndian(bytes, 8, length);
    writeLittleEndian(bytes, 12, check);
    return bytes;
}

std::optional<FirmwareHead> FirmwareHead::decode(std::span<const std::uint8_t> bytes) {
    if (bytes.size() < encodedSize) return std::nullopt;
    const FirmwareHead head{.edition = bytes[4] ? Edition::vetrano : Edition::nerox,
                            .version = readLittleEndian<std::uint16_t>(bytes, 6),
                            .length = readLittleEndian<std::uint32_t>(bytes, 8),
                            .check = readLittleEndian<std::uint16_t>(bytes, 12)};
    // Encoding the decoded head again and comparing all 32 bytes checks the letters and the zeros
    // in one go. An edition byte of 2, for example, is read as Vetrano, comes back as 1 and is
    // rejected.
    const bool isSound = std::ranges::equal(head.encode(), bytes.first(encodedSize)) && head.version > 0 &&
                         head.length > 0 && head.length <= largestImage;
    return isSound ? std::optional(head) : std::nullopt;
}

Result<FirmwareImage> readFirmwareImage(const wxString& path, Edition edition) {
    const auto file = readWholeFile(path, FirmwareHead::largestImage);
    if (!file) return Failure{file.error()};
    const Failure refusal{localizedText(Text::notAFirmwareFile)};
    std::map<Edition, FirmwareImage> images;
    for (std::span<const std::uint8_t> rest = *file; !rest.empty();) {
        const auto head = FirmwareHead::decode(rest);
        // A decoded head proves that at least 32 bytes are left, so the subtraction cannot wrap
        // around.
        if (!head || head->length > rest.size() - head->encodedSize) return refusal;
        const auto data = rest.subspan(head->encodedSize, head->length);
        if (crc16Ccitt(data) != head->check || images.contains(head->edition)) return refusal;
        if (!images.empty() && images.begin()->second.head.version != head->version) return refusal;
        images[head->edition] = {*head, {data.begin(), data.end()}};
        rest = rest.subspan(head->encodedSize + head->length);
    }
    if (!images.contains(edition)) return refusal;
    return images[edition];
}

// Needs data that is not empty and a version above zero, because decode refuses a head in which
// either is zero.
Result<void> writeFirmwareFile(const wxString& path, int version, std::span<const std::uint8_t> data) {
    std::vector<std::uint8_t> file;
    for (const Edition edition : {Edition::nerox, Edition::vetrano}) {
        const FirmwareHead head{edition, static_cast<std::uint16_t>(version),
                                static_cast<std::uint32_t>(data.size()), crc16Ccitt(data)};
        std::ranges::copy(head.encode(), std::back_inserter(file));
        std::ranges::copy(data, std::back_inserter(file));
    }
    return writeWholeFile(path, file);
}

wxString firmwareFileName(int version) {
    // 3075 is split into 3 and 75, and the padding makes 075 of the latter.
    return wxString::Format("qorV3_%d_%03d.bin", version / 1000, version % 1000);
}
