/*
 * Carries commands to the ECU through the serial port and matches them with the answers that the
 * worker thread hands over. exchange() repeats attempt() until the ECU confirms or refuses, or the
 * attempts run out. A command with a block takes two steps: getReady() sends the letters and waits
 * for "ready", then the block follows and its checksum is compared with the one in the
 * acknowledge. waitForReply() passes over whatever does not belong to the command.
 */
#include "Core/link/ecuLine.h"

#include "Core/converter/serialConverter.h"
#include "Core/link/commThread.h"
#include "Core/link/firmwareInfo.h"
#include "Foundation/helpers/crc16.h"
#include "Foundation/helpers/trace.h"

#include <wx/log.h>
#include <wx/stopwatch.h>

#include <thread>
#include <utility>

using namespace std::chrono_literals;
using Outcome = EcuReply::Outcome;

namespace {

constexpr int readyMilliseconds = 500;
// A "ready" older than this leaves too little of the block timeout for the block to arrive.
constexpr auto oldestReady = blockTimeout - 20ms; ///< leaves the block time for its way
constexpr auto patienceWithLateReadies = 700ms;
// Longer than the block timeout, so that an ECU still waiting for a block has given up before new
// letters come, which it could take for the block.
constexpr auto pauseAfterLoss = blockTimeout + 50ms;

wxString textOf(std::string_view letters) {
    return wxString::FromAscii(letters.data(), letters.size());
}

} // namespace

// The worker is given the port itself, so m_port has to be set up before m_worker.
EcuLine::EcuLine(std::unique_ptr<eSerialConverter> openPort)
    : m_port(std::move(openPort)), m_worker(std::make_unique<eCommThread>(*m_port)) {}

EcuLine::~EcuLine() = default;

EcuReply EcuLine::exchange(std::string_view letters, std::span<const std::uint8_t> block, int attempts) {
    // The letters must be those of a command in eWireFormat, as the result is used without a
    // check.
    const EcuCommand& command = *eWireFormat::findCommand(letters);
    const wxStopWatch time;
    EcuReply reply;
    for (; attempts > 0 && !m_worker->isGone(); --attempts) {
        // Both flags are carried over from earlier attempts. If the first one altered the block
        // and the second is confirmed, the reply still says so, and EcuEeprom::write() knows that
        // it has to repair.
        const EcuReply before = std::exchange(reply, attempt(command, block));
        reply.doubtful |= before.doubtful;
        reply.altered |= before.altered;
        if (reply) {
            printfToFile("ECU: \"%s\" took %ld ms\n", textOf(letters), time.Time());
            return reply;
        }
        // A refusal is the ECU's decision and is not tried again, unlike a loss or damage.
        if (reply.outcome == Outcome::refused) {
            wxLogStatus("ECU: \"%s\" was refused with status %d", textOf(letters),
                        static_cast<int>(reply.status));
            return reply;
        }
        std::this_thread::sleep_for(pauseAfterLoss);
    }
    wxLogStatus("ECU: \"%s\" was not confirmed", textOf(letters));
    return reply;
}

EcuReply EcuLine::attempt(const EcuCommand& command, std::span<const std::uint8_t> block) {
    if (block.empty()) {
        ask(command.letters);
        return waitForReply(command, AckStage::done, command.milliseconds);
    }
    EcuReply reply = getReady(command);
    // No block has been sent yet, so neither flag is set.
    if (!reply) return reply;
    m_port->write(block);
    reply = waitForReply(command, AckStage::done, command.milliseconds, crc16Ccitt(block));
    // A complete block with another checksum means that the ECU received other bytes than were
    // sent. Without any answer it is open whether the block was carried out, which makes the reply
    // doubtful but not altered.
    reply.altered = reply.outcome == Outcome::damaged && reply.status != AckStatus::incomplete;
    reply.doubtful = reply.altered || reply.outcome == Outcome::noAnswer;
    return reply;
}

/// A "ready" that came late is let pass, and asked for anew: nothing has happened yet, and a busy PC is
/// likely to be quicker the next time.
EcuReply EcuLine::getReady(const EcuCommand& command) {
    using Clock = eCommThread::Clock;
    for (const auto end = Clock::now() + patienceWithLateReadies;;) {
        const auto asked = Clock::now();
        ask(command.letters);
        const EcuReply reply = waitForReply(command, AckStage::ready, readyMilliseconds);
        // Only a late "ready" leads to another round; a failure goes back at once. The time runs
        // from before the letters are sent, so it covers their way too.
        if (!reply || Clock::now() - asked <= oldestReady) return reply;
        if (Clock::now() > end) return {};
        std::this_thread::sleep_for(pauseAfterLoss);
    }
}

wxString EcuLine::identityOf(const eFirmwareInfo& ecu) const {
    return ecuIdentity(m_port->info().serial, ecu.deviceIdText());
}

void EcuLine::ask(std::string_view letters) {
    // Cleared before sending: an old answer could otherwise pass for this one, and clearing
    // afterwards could drop a quick reply.
    m_worker->clearAnswers();
    m_port->write({reinterpret_cast<const std::uint8_t*>(letters.data()), letters.size()});
}

EcuReply EcuLine::lookForReply(std::string_view letters) {
    // Sends nothing and waits 0 ms, so it finds only an answer that is already there.
    return waitForReply(*eWireFormat::findCommand(letters), AckStage::done, 0);
}

EcuReply EcuLine::waitForReply(const EcuCommand& command, AckStage stage, int milliseconds,
                               std::uint16_t check) {
    // The end is fixed once, so that passed-over frames do not prolong the wait.
    const auto end = eCommThread::Clock::now() + std::chrono::milliseconds(milliseconds);
    while (true) {
        // Rounded up, so that a remaining 0.4 ms is waited as 1 ms and not as 0.
        const auto left = std::chrono::ceil<std::chrono::milliseconds>(end - eCommThread::Clock::now());
        auto answer = m_worker->waitForAnswer(command.answer, std::max(left, 0ms));
        if (!answer) return {};
        if (answer->type != FrameType::acknowledge) {
            // A data frame is itself the confirmation. While "ready" is awaited it cannot belong
            // to this step and is skipped.
            if (stage == AckStage::done)
                return {.outcome = Outcome::confirmed, .payload = std::move(answer->payload)};
            continue;
        }
        const auto ack = eWireFormat::decodeAck(answer->payload);
        // A refusal ends the wait for "ready" too, since the ECU may turn the command down before
        // any block.
        const bool refusal = ack && ack->stage == AckStage::done && ack->status != AckStatus::accepted;
        if (!ack || !ack->isFor(command.letters) || (ack->stage != stage && !refusal)) {
            printfToFile("ECU: an acknowledge came that \"%s\" does not wait for\n", textOf(command.letters));
            continue;
        }
        // An incomplete block counts as damaged rather than refused, so exchange() tries again.
        // The checksum of a refusal is not compared.
        const bool damaged = ack->status == AckStatus::incomplete || (!refusal && ack->check != check);
        return {.outcome = damaged   ? Outcome::damaged
                           : refusal ? Outcome::refused
                                     : Outcome::confirmed,
                .status = ack->status};
    }
}
