#pragma once

#include "Foundation/helpers/runMode.h"

#include <array>
#include <chrono>
#include <cstdint>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

/// The bytes between client and ECU, in both directions, for the client and the simulated ECU alike.
///
/// All numbers are little-endian. The ECU sends frames:
///
///     A5 5A | type (1) | payload length n (2) | payload (n) | check (2) | E7
///
/// The check is crc16Ccitt from the type to the end of the payload. The client sends three lower-case
/// letters, without a terminator. Commands that carry data wait for the ECU's "ready" acknowledge before they
/// send the data block, and count as done only when the "done" acknowledge has come with the check of exactly
/// that block. A command that asks for data is answered by its frame, or by a "done" acknowledge that says
/// why not.
///
/// Live frames come by themselves, one every 40 ms, from the first firmware record until a reset. The ECU
/// leaves them out while it sends another answer or receives a data block.
///
/// None of this has been compared with the firmware's own interface description. Before the client may write
/// to real hardware it has to be; everything that such a comparison can change stands in this file and in
/// firmwareInfo.h.

/// 8 data bits, no parity, 1 stop bit, no flow control; the speed depends on the edition.
constexpr int linkBaudRate(Edition edition) {
    return edition == Edition::nerox ? 160000 : 115200;
}

/// An ECU waits so long for a data block, from the letters on. What comes later it takes for commands.
constexpr std::chrono::milliseconds blockTimeout{100};

/// What a frame from the ECU holds.
enum class FrameType : std::uint8_t {
    none = 0,
    live = 1,        ///< channel data, laid out by the live-channel definition
    firmware = 2,    ///< the firmware record (eFirmwareInfo)
    variables = 3,   ///< the whole variables image in use
    tables = 4,      ///< the whole tables image in use
    acknowledge = 5, ///< Acknowledge
    scope = 6,       ///< a scope capture
    logbook = 7,     ///< the logbook record in its first 32 bytes
    eepromPages = 8, ///< first page (1), page count (1), 32 bytes per page
    checksums = 9    ///< checks of the variables and the tables image in the ECU's RAM (2 + 2)
};

enum class AckStage : std::uint8_t {
    ready = 0, ///< the ECU waits for the data block
    done = 1
};

enum class AckStatus : std::uint8_t {
    accepted = 0,
    locked = 1,        ///< refused: locked by the device password
    outOfRange = 2,    ///< refused: offset, length, page or code
    incomplete = 3,    ///< the data block did not come whole; nothing was applied
    engineRunning = 4, ///< refused
    unknownCommand = 5,
    notStored = 6, ///< flash or EEPROM could not be written
    wrongKey = 7
};

struct Acknowledge {
    std::array<char, 3> letters{};
    AckStage stage = AckStage::ready;
    AckStatus status = AckStatus::accepted;
    std::uint16_t check = 0; ///< of the data block as the ECU received it; 0 at stage ready

    bool isFor(std::string_view command) const {
        return command == std::string_view(letters.data(), letters.size());
    }
};

/// One row of the list of commands.
struct EcuCommand {
    enum class KnownTo { firmware, bootloader, both };

    std::string_view letters;
    FrameType answer;       ///< acknowledge: the command ends with a "done" acknowledge
    int blockSize = 0;      ///< bytes of the data block, or of its head when `hasLength` is set; 0: no block
    bool hasLength = false; ///< bytes 2 and 3 of the block say how many follow its head
    KnownTo knownTo = KnownTo::firmware;
    int milliseconds = 500; ///< how long the ECU may take to answer
};

/// The client's custom commands: code, marker byte (the setting `customCommandMarker`), 16 bytes of
/// parameters.
constexpr int customCommandSize = 18;
constexpr std::uint8_t customCommandMarkerDefault = 0x5A;
enum class CustomCode : std::uint8_t {
    clock = 1,          ///< year - 2000, month, day, hour, minute, second, day of the week (0 = Sunday), 0
    permanentStamp = 2, ///< packed time of the last make-permanent (4)
    outputTest = 4,
    actuatorTest = 8
};

constexpr int eepromPageSize = 32;
constexpr int eepromPageCount = 64;
constexpr int firmwareBlockSize = 256;

namespace eWireFormat {

/// Every command there is.
std::span<const EcuCommand> commands();

/// The row of these letters; null when there is none.
const EcuCommand* findCommand(std::string_view letters);

/// The size of the whole data block, once its head has come; until then nothing.
std::optional<std::size_t> blockSize(const EcuCommand& command, std::span<const std::uint8_t> begun);

/// The data block that writes a range of an image: offset (2), length (2), the bytes.
std::vector<std::uint8_t> encodeRange(std::span<const std::uint8_t> image, int offset, int length);

std::vector<std::uint8_t> encodeFrame(FrameType type, std::span<const std::uint8_t> payload);

/// What stands at the start of received bytes.
struct Cut {
    enum class Kind {
        frame,      ///< a good frame
        moreNeeded, ///< nothing can be said before more bytes come
        noise,      ///< bytes that belong to no frame
        badCheck ///< looked like a frame up to its end byte or check: only its two start bytes are dropped,
                 ///< since a good frame may begin inside
    };
    Kind kind = Kind::moreNeeded;
    std::size_t size = 0;             ///< bytes that are done with: take them off the front; 0 for moreNeeded
    FrameType type = FrameType::none; ///< of the frame, also while it is still coming in
    std::span<const std::uint8_t> payload{}; ///< of a good frame; points into the received bytes
};
Cut nextFrame(std::span<const std::uint8_t> received);

/// An acknowledge as the payload of its frame, and back; nothing when these are not its 8 bytes.
std::array<std::uint8_t, 8> encodeAck(std::string_view letters, AckStage stage, AckStatus status,
                                      std::uint16_t check = 0);
std::optional<Acknowledge> decodeAck(std::span<const std::uint8_t> payload);

} // namespace eWireFormat
