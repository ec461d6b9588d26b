/*
 * Builds and takes apart the bytes of the link, and holds the table of commands that describes
 * each exchange. Received bytes go through nextFrame, which judges only the front of the buffer;
 * the caller removes the reported size and calls again until more bytes are needed. Payloads of
 * acknowledge frames then go to decodeAck. In the other direction encodeFrame wraps a payload,
 * such as one from encodeAck, while encodeRange builds a bare data block without a frame. Nothing
 * here keeps state between calls.
 */
#include "Core/link/wireFormat.h"

#include "Foundation/helpers/crc16.h"
#include "Foundation/helpers/littleEndian.h"

#include <algorithm>

namespace {

constexpr std::uint8_t startBytes[] = {0xA5, 0x5A};
constexpr std::uint8_t endByte = 0xE7;
// Two start bytes, the type and two length bytes. The tail is two check bytes and the end byte, so
// a payload of 4 bytes makes a frame of 12.
constexpr std::size_t headSize = 5;
constexpr std::size_t tailSize = 3;

struct PayloadRange {
    FrameType type;
    std::size_t least;
    std::size_t most;
};

// Both limits are inclusive. nextFrame takes a type without a row here for noise, so a new frame
// type needs one. The limits for eepromPages are 2 bytes of head plus 1 to 64 pages of 32 bytes:
// 34 to 2050.
constexpr PayloadRange payloadRanges[] = {
    {FrameType::live, 1, 516},     {FrameType::firmware, 32, 32},      {FrameType::variables, 1, 4096},
    {FrameType::tables, 1, 16384}, {FrameType::acknowledge, 8, 8},     {FrameType::scope, 654, 654},
    {FrameType::logbook, 32, 64},  {FrameType::eepromPages, 34, 2050}, {FrameType::checksums, 4, 4},
};

using enum EcuCommand::KnownTo;
constexpr FrameType done = FrameType::acknowledge;

// Fields left out take their defaults from EcuCommand: no data block, known to the firmware only,
// 500 ms to answer. Where hasLength is set, blockSize covers only the head.
constexpr EcuCommand commandRows[] = {
    // What answers with data; "gep" wants to know the first page and the page count.
    {.letters = "gfv", .answer = FrameType::firmware, .knownTo = both},
    {.letters = "gvr", .answer = FrameType::variables},
    {.letters = "gtb", .answer = FrameType::tables},
    {.letters = "gsc", .answer = FrameType::scope},
    {.letters = "glb", .answer = FrameType::logbook},
    {.letters = "gcr", .answer = FrameType::checksums},
    {.letters = "gep", .answer = FrameType::eepromPages, .blockSize = 2},

    // Writes of variables and tables: offset, length, bytes
    {.letters = "wvr", .answer = done, .blockSize = 4, .hasLength = true},
    {.letters = "wtb", .answer = done, .blockSize = 4, .hasLength = true},
    // Init mask, custom command, EEPROM page behind its number, key of the device password
    {.letters = "wim", .answer = done, .blockSize = 4},
    {.letters = "wcc", .answer = done, .blockSize = customCommandSize},
    {.letters = "wep", .answer = done, .blockSize = 1 + eepromPageSize},
    {.letters = "upw", .answer = done, .blockSize = 16},

    {.letters = "mkp", .answer = done, .milliseconds = 3000}, // make permanent
    {.letters = "rlb", .answer = done},                       // reset the logbook
    {.letters = "rlm", .answer = done},                       // clear the error codes
    {.letters = "ssc", .answer = done},                       // start a scope capture
    {.letters = "cwb", .answer = done},                       // calibrate the wideband circuit
    {.letters = "fkl", .answer = done},                       // kill the engine
    {.letters = "rde", .answer = done, .knownTo = both},      // reset the ECU
    {.letters = "ebl", .answer = done},                       // enter the bootloader

    // Firmware: its head (the flash is erased), blocks of number, length, bytes; then check and start
    {.letters = "wfh", .answer = done, .blockSize = 32, .knownTo = bootloader, .milliseconds = 15000},
    {.letters = "wfb", .answer = done, .blockSize = 4, .hasLength = true, .knownTo = bootloader},
    {.letters = "efw", .answer = done, .knownTo = bootloader, .milliseconds = 5000},
};

std::uint16_t frameCheck(std::span<const std::uint8_t> frame, std::size_t payloadSize) {
    // Skips the start bytes and covers type, length and payload. With a payload of 4 bytes these
    // are the 7 bytes from index 2 to 8, and the check itself follows at index 9.
    return crc16Ccitt(frame.subspan(2, headSize - 2 + payloadSize));
}

} // namespace

namespace eWireFormat {

std::span<const EcuCommand> commands() {
    return commandRows;
}

const EcuCommand* findCommand(std::string_view letters) {
    const auto row = std::ranges::find(commandRows, letters, &EcuCommand::letters);
    // The pointer leads into the constant table, so it stays valid for the whole run.
    return row == std::end(commandRows) ? nullptr : &*row;
}

std::optional<std::size_t> blockSize(const EcuCommand& command, std::span<const std::uint8_t> begun) {
    const std::size_t size = command.blockSize;
    if (!command.hasLength) return size;
    // The length stands in bytes 2 and 3, so it must not be read before the whole head is there. A
    // head with length 256 then gives 4 + 256 = 260.
    if (begun.size() < size) return std::nullopt;
    return size + readLittleEndian<std::uint16_t>(begun, 2);
}

std::vector<std::uint8_t> encodeRange(std::span<const std::uint8_t> image, int offset, int length) {
    // Offset and length must lie within the image and fit 16 bits each. Offset 0x0120 with length
    // 2 gives 20 01 02 00, followed by the two bytes.
    std::vector<std::uint8_t> block(4 + length);
    writeLittleEndian(block, 0, static_cast<std::uint16_t>(offset));
    writeLittleEndian(block, 2, static_cast<std::uint16_t>(length));
    std::ranges::copy(image.subspan(offset, length), block.begin() + 4);
    return block;
}

std::vector<std::uint8_t> encodeFrame(FrameType type, std::span<const std::uint8_t> payload) {
    std::vector<std::uint8_t> frame(headSize + payload.size() + tailSize);
    std::ranges::copy(startBytes, frame.begin());
    frame[2] = static_cast<std::uint8_t>(type);
    writeLittleEndian(frame, 3, static_cast<std::uint16_t>(payload.size()));
    std::ranges::copy(payload, frame.begin() + headSize);
    // The check comes after type, length and payload are in place, since it is computed from the
    // frame itself.
    writeLittleEndian(frame, headSize + payload.size(), frameCheck(frame, payload.size()));
    frame.back() = endByte;
    return frame;
}

Cut nextFrame(std::span<const std::uint8_t> received) {
    // Finds the first complete pair of start bytes; whatever stands before it is noise.
    const auto start = std::ranges::search(received, startBytes).begin();
    if (start != received.begin()) {
        // The first start byte may be the last byte that has come.
        const bool halfStart = start == received.end() && received.back() == startBytes[0];
        // A lone A5 at the end is held back, as its 5A may still come. After "00 A5" one byte is
        // noise; a buffer of just A5 gives 0 and falls through to waiting for more.
        const std::size_t noise = start - received.begin() - (halfStart ? 1 : 0);
        if (noise > 0) return {.kind = Cut::Kind::noise, .size = noise};
    }
    if (received.size() < headSize) return {};

    const auto type = static_cast<FrameType>(received[2]);
    const std::size_t payloadSize = readLittleEndian<std::uint16_t>(received, 3);
    const auto range = std::ranges::find(payloadRanges, type, &PayloadRange::type);
    // Checked before waiting for the payload, because a chance pair of start bytes could otherwise
    // announce up to 65535 bytes and hold up the good frames behind it. Dropping one byte is
    // enough to make the next search move on.
    if (range == std::end(payloadRanges) || payloadSize < range->least || payloadSize > range->most)
        return {.kind = Cut::Kind::noise, .size = 1};

    const std::size_t size = headSize + payloadSize + tailSize;
    // The type is already reported here, with size 0, so the caller can tell what is on its way.
    if (received.size() < size) return {.type = type};
    // The length was checked above, so these reads stay inside the buffer. The end byte is
    // compared first and spares the checksum when it is wrong.
    if (received[size - 1] != endByte || readLittleEndian<std::uint16_t>(received, headSize + payloadSize) !=
                                             frameCheck(received, payloadSize))
        return {.kind = Cut::Kind::badCheck, .size = 2};
    return {.kind = Cut::Kind::frame,
            .size = size,
            .type = type,
            .payload = received.subspan(headSize, payloadSize)};
}

std::array<std::uint8_t, 8> encodeAck(std::string_view letters, AckStage stage, AckStatus status,
                                      std::uint16_t check) {
    // Byte 5 stays 0, as do the places of missing letters. "wvr", done, accepted, with check
    // 0x1234 gives 77 76 72 01 00 00 34 12.
    std::array<std::uint8_t, 8> payload{};
    std::copy_n(letters.begin(), std::min<std::size_t>(letters.size(), 3), payload.begin());
    payload[3] = static_cast<std::uint8_t>(stage);
    payload[4] = static_cast<std::uint8_t>(status);
    writeLittleEndian(payload, 6, check);
    return payload;
}

std::optional<Acknowledge> decodeAck(std::span<const std::uint8_t> payload) {
    // The size is tested first so that byte 3 exists; a stage above 1 has no meaning in AckStage
    // and voids the whole acknowledge.
    if (payload.size() != 8 || payload[3] > 1) return std::nullopt;
    Acknowledge ack;
    std::copy_n(payload.begin(), ack.letters.size(), ack.letters.begin());
    ack.stage = static_cast<AckStage>(payload[3]);
    ack.status = static_cast<AckStatus>(payload[4]);
    ack.check = readLittleEndian<std::uint16_t>(payload, 6);
    return ack;
}

} // namespace eWireFormat
