/*
 * Holds the conversation with the bootloader and blocks the caller until it is over. The head goes
 * first, then the data in numbered blocks, and the first one that the ECU does not confirm ends
 * the flashing. The commands that restart the ECU are judged mainly by what answers afterwards.
 * flashFirmware does not look whether the bootloader is running, so enterBootloader has to come
 * before it.
 */
#include "Core/link/firmwareFlashing.h"

#include "Core/converter/serialConverter.h"
#include "Core/link/commThread.h"
#include "Core/link/communication.h"
#include "Core/link/ecuLine.h"
#include "Foundation/helpers/littleEndian.h"

#include <filesystem>
#include <thread>

using namespace std::chrono_literals;

namespace {

/// Waits for an ECU that restarts, until its bootloader answers, or its firmware.
bool awaitRestart(eCommunication& link, bool intoBootloader) {
    const auto limit = std::chrono::steady_clock::now() + 10s;
    while (std::chrono::steady_clock::now() < limit && !link.line()->worker().isGone()) {
        std::this_thread::sleep_for(100ms);
        // An ECU that has not restarted yet may still answer with its old record. The flag has to
        // match as well, so that this is not taken for the end of the restart.
        if (link.receiveFirmware() && link.firmware().has(eFirmwareInfo::bootloaderOnly) == intoBootloader)
            return true;
    }
    return false;
}

/// For the two commands that restart the ECU. When their answer is lost, they are repeated to a program that
/// does not know them: that is no refusal.
bool isRefusal(const EcuReply& reply) {
    return reply.outcome == EcuReply::Outcome::refused && reply.status != AckStatus::unknownCommand;
}

} // namespace

bool mayFlash(eCommunication& link) {
    std::error_code unknown;
    // Links are followed to the real device. When that fails the path is empty, its parent is not
    // the wanted folder, and flashing stays forbidden.
    const auto device = std::filesystem::canonical(link.line()->port().info().path.utf8_string(), unknown);
    return device.parent_path() == "/dev/pts";
}

BootloaderEntry enterBootloader(eCommunication& link) {
    if (link.firmware().has(eFirmwareInfo::bootloaderOnly)) return BootloaderEntry::entered;
    if (const EcuReply reply = link.line()->exchange("ebl"); isRefusal(reply))
        return reply.status == AckStatus::engineRunning ? BootloaderEntry::engineRunning
                                                        : BootloaderEntry::refused;
    // A lost answer gets here as well as a confirmed one: only the record that comes next decides.
    return awaitRestart(link, true) ? BootloaderEntry::entered : BootloaderEntry::unknown;
}

bool flashFirmware(eCommunication& link, const FirmwareImage& image,
                   const std::function<void(int percent)>& progress) {
    EcuLine& line = *link.line();
    if (!line.exchange("wfh", image.head.encode())) return false;
    for (std::size_t offset = 0; offset < image.data.size(); offset += firmwareBlockSize) {
        // Tells what was sent before this block, so the last call stays below 100.
        progress(static_cast<int>(100 * offset / image.data.size()));
        const std::size_t length = std::min<std::size_t>(firmwareBlockSize, image.data.size() - offset);
        std::vector<std::uint8_t> block(4 + length);
        // Block number and length take two bytes each in front of the data. The length is needed
        // because the last block may be shorter than the others.
        writeLittleEndian(block, 0, static_cast<std::uint16_t>(offset / firmwareBlockSize));
        writeLittleEndian(block, 2, static_cast<std::uint16_t>(length));
        std::copy_n(image.data.begin() + offset, length, block.begin() + 4);
        if (!line.exchange("wfb", block)) return false;
    }
    return !isRefusal(line.exchange("efw")) && awaitRestart(link, false) &&
           link.firmware().version == image.head.version;
}
