/*
 * Plays the ECU's side of the serial link. `receive` feeds bytes into a state machine that
 * collects three letters and, for some commands, a block; `advance` does whatever depends on time:
 * timeouts, starting and finishing the work, resets and live frames. A command passes from
 * letters, through block and settling if it has a block, to working, where its handler from the
 * table of actions runs once its duration is over. Handlers read the block and the time from
 * members, and `Faults` can disturb nearly every step for tests.
 */
#include "Simulator/ecuModel.h"

#include "Foundation/helpers/crc16.h"
#include "Foundation/helpers/littleEndian.h"

#include <wx/log.h>

#include <algorithm>
#include <utility>

using namespace std::chrono_literals;

namespace {

constexpr SimDuration framePeriod = 40ms;
// Counted in frames: 25 × 40 ms is one second at normal speed.
constexpr int longestCatchUp = 25;
constexpr int framesAtOnce = 3; ///< commands do not wait while frames are made up for
constexpr auto lettersTimeout = 20ms;
// The line must be quiet this long after the last byte of a block before the work begins.
constexpr auto settlingTime = 1ms;
constexpr auto startUpTime = 50ms;

// Places in the logbook record.
constexpr int errorBits = 10;
// Two bytes, directly before the four of the permanent stamp.
constexpr int widebandCalibration = 18;
constexpr int permanentStamp = 20;

} // namespace

// Each command that `findCommand` knows needs a row here, because `beginCommand` uses the row it
// finds without testing for the end. The lock is tested before a block is asked for; a handler
// whose row says false has to test it itself if some of its uses need it.
const EcuModel::Action EcuModel::actions[] = {
    // letters, refused when locked, how long it takes, what it does
    {"gfv", false, 0ms, &EcuModel::sendFirmwareRecord},
    {"gvr", true, 0ms, &EcuModel::sendVariables},
    {"gtb", true, 0ms, &EcuModel::sendTables},
    {"gsc", false, 0ms, &EcuModel::sendScope},
    {"glb", false, 0ms, &EcuModel::sendLogbook},
    {"gcr", false, 2ms, &EcuModel::sendChecksums},
    {"gep", true, 2ms, &EcuModel::sendEepromPages},
    {"wvr", true, 0ms, &EcuModel::writeVariables},
    {"wtb", true, 0ms, &EcuModel::writeTables},
    {"wim", true, 0ms, &EcuModel::accept},
    {"wcc", false, 0ms, &EcuModel::customCommand},
    {"wep", true, 10ms, &EcuModel::writeEepromPage},
    {"upw", false, 0ms, &EcuModel::unlock},
    {"mkp", true, 300ms, &EcuModel::makePermanent},
    {"rlb", true, 10ms, &EcuModel::resetLogbook},
    {"rlm", true, 0ms, &EcuModel::clearErrorCodes},
    {"ssc", true, 0ms, &EcuModel::startScope},
    {"cwb", false, 50ms, &EcuModel::calibrateWideband},
    {"fkl", false, 0ms, &EcuModel::killEngine},
    {"rde", false, 0ms, &EcuModel::resetAfterAnswer},
    {"ebl", true, 0ms, &EcuModel::enterBootloader},
    {"wfh", false, 500ms, &EcuModel::beginFirmware},
    {"wfb", false, 1ms, &EcuModel::takeFirmwareBlock},
    {"efw", false, 100ms, &EcuModel::finishFirmware},
};

// A speed of 4 shortens the period of live frames from 40 to 10 ms. An ECU whose firmware was
// erased starts in the bootloader whatever the identity says.
EcuModel::EcuModel(const Identity& identity, EcuMemory& memory, EcuHardware& hardware, Faults& faults,
                   OutputLine& line)
    : m_identity(identity), m_memory(memory), m_hardware(hardware), m_faults(faults), m_line(line),
      m_inBootloader(identity.inBootloader || memory.isFirmwareErased()),
      m_framePeriod(framePeriod / identity.speed) {}

// Version and sizes come from the installed memory, the rest from the identity. A read-only ECU
// reports a password even when its EEPROM holds none.
eFirmwareInfo EcuModel::firmwareRecord() {
    eFirmwareInfo info = m_identity.record;
    info.version = static_cast<std::uint16_t>(m_memory.firmwareVersion());
    info.variablesSize = static_cast<std::uint16_t>(m_memory.variables().size());
    info.tablesSize = static_cast<std::uint16_t>(m_memory.tables().size());
    if (m_identity.readOnly || m_memory.hasPassword()) info.flags |= eFirmwareInfo::passwordSet;
    if (isLocked()) info.flags |= eFirmwareInfo::locked;
    if (m_inBootloader) info.flags |= eFirmwareInfo::bootloaderOnly;
    return info;
}

// Whatever was written to RAM but not made permanent is lost here. The ECU is locked again if it
// has a password, and live frames stay off until the firmware record is asked for. Statistics and
// pending faults survive.
void EcuModel::reset(SimTime now) {
    m_line.cut();
    m_memory.copyFlashToRam();
    m_unlocked = false;
    m_state = State::letters;
    m_letters.clear();
    m_afterAnswer = AfterAnswer::nothing;
    m_live = false;
    m_inBootloader = m_memory.isFirmwareErased();
    m_awake = now + startUpTime;
    m_hardware.reset();
}

void EcuModel::receive(std::span<const std::uint8_t> bytes, SimTime now) {
    m_now = now;
    for (std::uint8_t byte : bytes) {
        // Both counters start at 1 for the next byte: a value of 3 leaves two bytes alone and hits
        // the third. They also count bytes that arrive while the ECU is still starting up.
        if (m_faults.dropIncoming > 0 && --m_faults.dropIncoming == 0) continue;
        if (m_faults.flipIncoming > 0 && --m_faults.flipIncoming == 0) byte ^= 1;
        // Tested for each byte, since a reset in the middle of a block moves `m_awake` and the
        // rest of the bytes must then be lost.
        if (now >= m_awake) takeByte(byte, now);
    }
}

void EcuModel::takeByte(std::uint8_t byte, SimTime now) {
    // Set in every state. Bytes that come while a command is ignored, settling or working are
    // dropped, yet they still prolong the silence that `advance` waits for.
    m_lastByte = std::max(m_lastByte, now);
    if (m_state == State::letters) {
        m_letters += static_cast<char>(byte);
        if (m_letters.size() == 3) beginCommand(now);
    } else if (m_state == State::block) {
        m_block.push_back(byte);
        // As long as no size is known the bytes just pile up.
        const auto size = eWireFormat::blockSize(*m_command, m_block);
        // Half of the block, rounded up: a block of 7 bytes is cut off by the reset at its fourth.
        if (size && m_faults.resetInBlockOf == m_letters && m_block.size() >= (*size + 1) / 2) {
            m_faults.resetInBlockOf.clear();
            reset(now);
        } else if (size && m_block.size() == *size) {
            m_state = State::settling;
        }
    }
}

void EcuModel::beginCommand(SimTime now) {
    m_command = eWireFormat::findCommand(m_letters);
    m_action = std::ranges::find(actions, m_letters, &Action::letters);
    m_block.clear();
    // The bootloader refuses what belongs to the firmware alone, and the firmware what belongs to
    // the bootloader alone.
    const auto unknownHere = m_inBootloader ? EcuCommand::KnownTo::firmware : EcuCommand::KnownTo::bootloader;
    if (!m_command || m_command->knownTo == unknownHere) {
        acknowledge(AckStage::done, AckStatus::unknownCommand);
        // Bytes that follow an unknown command would otherwise be taken for the letters of new
        // ones. `advance` listens again after 20 ms of silence.
        m_state = State::ignoring;
        return;
    }
    // Counted before any refusal, so the statistics also hold commands that were turned away.
    ++m_counts[m_letters];
    // Acts like a restart that happened unnoticed before the command: RAM falls back to flash and
    // live frames end, but the command itself is still carried out.
    if (m_faults.resetBefore == m_letters) {
        m_faults.resetBefore.clear();
        m_memory.copyFlashToRam();
        m_live = false;
    }

    // A refusal set as a fault goes before the lock, so a test gets the status it chose.
    std::optional<AckStatus> refusal;
    if (const auto refused = m_faults.refused.find(m_letters); refused != m_faults.refused.end())
        refusal = refused->second;
    else if (m_action->refusedWhenLocked && isLocked())
        refusal = AckStatus::locked;
    if (refusal) {
        acknowledge(AckStage::done, *refusal);
        m_letters.clear();
    } else if (m_command->blockSize > 0) {
        m_state = State::block;
        acknowledge(AckStage::ready, AckStatus::accepted);
    } else {
        beginWork(now);
    }
}

// Starts the clock only; the handler runs in `finishCommand`, so its effect and its answer come
// after the duration.
void EcuModel::beginWork(SimTime now) {
    m_state = State::working;
    m_workDone = now + m_action->duration;
    // A command without a block has no middle to be cut off in, so the fault strikes here. The
    // reset returns the state to letters and the handler never runs.
    if (m_command->blockSize == 0 && m_faults.resetInBlockOf == m_letters) {
        m_faults.resetInBlockOf.clear();
        reset(now);
    }
}

void EcuModel::finishCommand(SimTime now) {
    // The state is still working here, which `answer` needs to tell this answer from the earlier
    // one that asks for the block.
    const AckStatus status = (this->*m_action->carryOut)();
    // A command that answers with data has sent it in its handler and gets an acknowledgement only
    // on failure. The checksum is that of the received block, so the sender can compare it with
    // what it sent.
    if (m_command->answer == FrameType::acknowledge || status != AckStatus::accepted)
        acknowledge(AckStage::done, status, crc16Ccitt(m_block));
    m_state = State::letters;
    // Not earlier, because the acknowledgement carries the letters and the faults are looked up by
    // them.
    m_letters.clear();
    m_lastByte = now;
}

void EcuModel::advance(SimTime now) {
    m_now = now;
    // The exchange clears the fault, so that it strikes once.
    if (std::exchange(m_faults.resetNow, false)) reset(now);
    if (m_faults.silence > 0ms) m_silentUntil = now + std::exchange(m_faults.silence, 0ms);
    if (now < m_awake) return;

    const SimDuration silence = now - m_lastByte;
    // Forgets one or two stray letters, so that a lost byte spoils one command and not all that
    // follow.
    if ((m_state == State::letters || m_state == State::ignoring) && silence >= lettersTimeout) {
        m_state = State::letters;
        m_letters.clear();
    }
    if (m_state == State::block && silence >= blockTimeout) {
        acknowledge(AckStage::done, AckStatus::incomplete, crc16Ccitt(m_block));
        m_state = State::letters;
        m_letters.clear();
    }
    // Starting comes before finishing, so a command with a duration of 0 ms is done within the
    // same call.
    if (m_state == State::settling && silence >= settlingTime) beginWork(now);
    if (m_state == State::working && now >= m_workDone) finishCommand(now);

    // A reset cuts the line, so it waits until the answer has gone out.
    if (m_afterAnswer != AfterAnswer::nothing && !m_line.isAnswering()) {
        const AfterAnswer next = m_afterAnswer;
        // The new firmware starts before the reset, which looks at the erased mark to decide
        // whether the ECU stays in the bootloader.
        if (next == AfterAnswer::startNewFirmware) {
            m_hardware.startFirmware(m_bootloader.version());
            if (const auto saved = m_memory.save(); !saved) wxLogError("%s", saved.error());
        }
        reset(now);
        // Set after the reset, which would overwrite it from the erased mark.
        if (next == AfterAnswer::resetIntoBootloader) m_inBootloader = true;
    }
    sendLiveFrames(now);
}

// While a block comes in or a silence is wanted, frames are still made and counted but not sent:
// engine and stamp go on, and the receiver sees a gap.
void EcuModel::sendLiveFrames(SimTime now) {
    const bool receiving = m_state == State::block || m_state == State::settling;
    // After a long sleep of the whole program only the last moments are made up for.
    m_nextFrame = std::max(m_nextFrame, now - longestCatchUp * m_framePeriod);
    // What is left over after three frames stays due. With six frames due, three are made now and
    // three in the next call.
    for (int made = 0; m_live && now >= m_nextFrame && made < framesAtOnce;
         ++made, m_nextFrame += m_framePeriod) {
        const std::vector<std::uint8_t> data = m_hardware.liveFrame(++m_stamp);
        if (!receiving && now >= m_silentUntil)
            m_line.sendLiveFrame(eWireFormat::encodeFrame(FrameType::live, data), now);
    }
}

// Returns accepted even when a fault swallows the frame, so the command takes its normal course
// and only the other side misses something. `muted` drops all answers to a command, `unconfirmed`
// those sent while it is working; the request for its block still goes out.
AckStatus EcuModel::answer(FrameType type, std::span<const std::uint8_t> payload) {
    if (m_faults.muted.contains(m_letters)) return AckStatus::accepted;
    if (m_state == State::working && m_faults.unconfirmed.contains(m_letters)) return AckStatus::accepted;
    std::vector<std::uint8_t> frame = eWireFormat::encodeFrame(type, payload);
    // Sends the first half of the frame and then marks the line as broken.
    if (m_faults.hangUpInAnswerTo == m_letters) {
        m_faults.hangUpInAnswerTo.clear();
        m_faults.hangUp = true;
        frame.resize(frame.size() / 2);
    }
    m_line.sendAnswer(std::move(frame), m_now + m_faults.late);
    return AckStatus::accepted;
}

void EcuModel::acknowledge(AckStage stage, AckStatus status, std::uint16_t check) {
    answer(FrameType::acknowledge, eWireFormat::encodeAck(m_letters, stage, status, check));
}

// Gives words such as `gfv=1 gtb=2`, and an empty text before the first command.
std::string EcuModel::statistics() const {
    std::string text;
    for (const auto& [letters, count] : m_counts)
        text += (text.empty() ? "" : " ") + letters + "=" + std::to_string(count);
    return text;
}

AckStatus EcuModel::sendFirmwareRecord() {
    answer(FrameType::firmware, firmwareRecord().encode());
    // Asking for the record switches the live frames on, the first one period later. Asking again
    // leaves their timing alone, and the bootloader sends none.
    if (!m_live && !m_inBootloader) {
        m_live = true;
        m_nextFrame = m_now + m_framePeriod;
    }
    return AckStatus::accepted;
}

AckStatus EcuModel::sendChecksums() {
    std::array<std::uint8_t, 4> checks;
    // The first four bytes of the variables are left out of the check, so a difference there does
    // not show.
    writeLittleEndian(checks, 0, crc16Ccitt(m_memory.variables().subspan(4)));
    writeLittleEndian(checks, 2, crc16Ccitt(m_memory.tables()));
    return answer(FrameType::checksums, checks);
}

AckStatus EcuModel::sendEepromPages() {
    const int first = m_block[0];
    const int count = m_block[1];
    if (count == 0 || first + count > eepromPageCount) return AckStatus::outOfRange;
    // The answer begins with the two bytes of the request, page and count, followed by the pages.
    std::vector<std::uint8_t> payload = m_block;
    for (int page = first; page < first + count; ++page) {
        // The password page is sent as zeros, with its full size so that the pages after it keep
        // their places.
        if (page == EcuMemory::passwordPage)
            payload.resize(payload.size() + eepromPageSize);
        else
            std::ranges::copy(m_memory.eepromPage(page), std::back_inserter(payload));
    }
    return answer(FrameType::eepromPages, payload);
}

// Changes RAM alone; `makePermanent` takes it over into flash. The range is tested before copying,
// so a block is written whole or not at all: 4 bytes at offset 98 of a 100-byte image are refused.
AckStatus EcuModel::writeImage(std::span<std::uint8_t> image) {
    const std::size_t offset = readLittleEndian<std::uint16_t>(m_block, 0);
    const std::span<const std::uint8_t> data = std::span(m_block).subspan(4);
    if (data.empty() || offset + data.size() > image.size()) return AckStatus::outOfRange;
    std::ranges::copy(data, image.begin() + offset);
    return AckStatus::accepted;
}

AckStatus EcuModel::customCommand() {
    const std::span<const std::uint8_t> parameters = std::span(m_block).subspan(2);
    const auto code = static_cast<CustomCode>(m_block[0]);
    if (m_block[1] != customCommandMarkerDefault) return AckStatus::outOfRange;
    // The clock is accepted before the lock is tested, so it also works on a locked ECU. All other
    // codes need it open, which is why the table does not refuse the whole command.
    if (code == CustomCode::clock) return AckStatus::accepted;
    if (isLocked()) return AckStatus::locked;
    switch (code) {
    case CustomCode::permanentStamp:
        std::copy_n(parameters.begin(), 4, m_memory.logbook.begin() + permanentStamp);
        return stored();
    case CustomCode::outputTest: {
        // From version 3062 on the times arrive as quarters of a millisecond: 400 means 100 ms.
        const int scale = m_memory.firmwareVersion() >= 3062 ? 4 : 1;
        // The high byte of the cycles stands apart from the low one: 44 in byte 1 and 1 in byte 6
        // make 300.
        m_hardware.testOutput({.output = parameters[0],
                               .cycles = parameters[1] + 256 * parameters[6],
                               .onMilliseconds = readLittleEndian<std::uint16_t>(parameters, 2) / scale,
                               .offMilliseconds = readLittleEndian<std::uint16_t>(parameters, 4) / scale});
        return AckStatus::accepted;
    }
    case CustomCode::actuatorTest:
        return AckStatus::accepted;
    default:
        return AckStatus::outOfRange;
    }
}

AckStatus EcuModel::writeEepromPage() {
    const int page = m_block[0];
    if (page >= eepromPageCount) return AckStatus::outOfRange;
    const bool setsPassword = page == EcuMemory::passwordPage;
    std::ranges::copy(std::span(m_block).subspan(1), m_memory.eepromPage(page).begin());
    // Whoever sets a password stays unlocked until the next reset instead of being shut out by it
    // at once.
    if (setsPassword) m_unlocked = true;
    return stored();
}

AckStatus EcuModel::unlock() {
    // Without a password any key opens the ECU; a read-only one refuses even the right key.
    if (m_identity.readOnly || (m_memory.hasPassword() && !m_memory.isPassword(m_block)))
        return AckStatus::wrongKey;
    m_unlocked = true;
    return AckStatus::accepted;
}

// A state file that cannot be written shows up as notStored, but the change in memory stays.
AckStatus EcuModel::stored() {
    return m_memory.save() ? AckStatus::accepted : AckStatus::notStored;
}

AckStatus EcuModel::makePermanent() {
    m_memory.copyRamToFlash();
    return stored();
}

AckStatus EcuModel::resetLogbook() {
    // Clears bytes 0 to 17; the wideband calibration at 18 and the permanent stamp at 20 are kept.
    std::fill_n(m_memory.logbook.begin(), widebandCalibration, 0);
    return stored();
}

AckStatus EcuModel::clearErrorCodes() {
    // Not saved at once: the state file learns of it with the next command that stores.
    std::fill_n(m_memory.logbook.begin() + errorBits, 2, 0);
    return AckStatus::accepted;
}

AckStatus EcuModel::startScope() {
    m_hardware.startScope();
    return AckStatus::accepted;
}

AckStatus EcuModel::calibrateWideband() {
    // The simulation measures nothing here and records a fixed number.
    writeLittleEndian<std::uint16_t>(m_memory.logbook, widebandCalibration, 1003);
    return stored();
}

AckStatus EcuModel::killEngine() {
    m_hardware.killEngine();
    return AckStatus::accepted;
}

AckStatus EcuModel::resetAfterAnswer() {
    // Only noted here, since an immediate reset would cut off the acknowledgement.
    m_afterAnswer = AfterAnswer::reset;
    return AckStatus::accepted;
}

AckStatus EcuModel::enterBootloader() {
    if (m_hardware.isEngineRunning()) return AckStatus::engineRunning;
    m_afterAnswer = AfterAnswer::resetIntoBootloader;
    return AckStatus::accepted;
}

AckStatus EcuModel::beginFirmware() {
    const int version = Bootloader::versionOf(m_block, m_identity.record.edition);
    // Tested before anything is erased, so a firmware that cannot run leaves the present one in
    // place. It also guarantees that `begin` gets a head it can decode.
    if (version == 0 || !m_hardware.canRun(version)) return AckStatus::outOfRange;
    m_memory.eraseFirmware();
    m_bootloader.begin(m_block);
    // Saves the erased mark, so that an ECU stopped during the transfer comes back in the
    // bootloader.
    return stored();
}

AckStatus EcuModel::finishFirmware() {
    const AckStatus status = m_bootloader.finish();
    // An incomplete or damaged image changes nothing: the bootloader stays and can take missing
    // blocks or a new head.
    if (status == AckStatus::accepted) m_afterAnswer = AfterAnswer::startNewFirmware;
    return status;
}
