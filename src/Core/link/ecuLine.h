#pragma once

#include "Core/link/wireFormat.h"

#include <wx/string.h>

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

class eCommThread;
class eSerialConverter;
struct eFirmwareInfo;

/// What became of a request.
struct EcuReply {
    enum class Outcome {
        confirmed, ///< carried out, and the ECU said so
        refused,   ///< for the reason in `status`; nothing changed
        damaged,   ///< the ECU received less or something else than was meant
        noAnswer
    };
    Outcome outcome = Outcome::noAnswer;
    AckStatus status = AckStatus::accepted;
    std::vector<std::uint8_t> payload{}; ///< of the frame that was asked for

    /// A data block may have had another effect than meant, even if a later attempt succeeded.
    bool doubtful = false;
    /// One did: the ECU carried out other bytes than were sent.
    bool altered = false;

    explicit operator bool() const { return outcome == Outcome::confirmed; }
};

/// An open port with an ECU behind it: the client's side of the conversation.
///
/// One request runs at a time, on the GUI thread, until the ECU has confirmed or refused it. A command with a
/// data block sends its letters, waits until the ECU is ready, sends the block, and counts as done only when
/// the ECU returns the check of exactly that block. What got lost is repeated after a pause, in which late
/// answers come in and are dropped, so that none is taken for the next one. A block is never sent on a
/// "ready" that came late: the ECU may have given it up, and would run its bytes as commands.
class EcuLine {
public:
    explicit EcuLine(std::unique_ptr<eSerialConverter> openPort);
    ~EcuLine();

    /// Sends a command of the wire format's list, at most so many times, and blocks until it is settled.
    EcuReply exchange(std::string_view letters, std::span<const std::uint8_t> block = {}, int attempts = 3);

    /// Only sends the letters of a command without a data block; `lookForReply` tells whether the answer has
    /// come.
    void ask(std::string_view letters);
    EcuReply lookForReply(std::string_view letters);

    /// See `ecuIdentity`; the ECU behind the port has answered with this record.
    wxString identityOf(const eFirmwareInfo& ecu) const;

    eSerialConverter& port() { return *m_port; }
    eCommThread& worker() { return *m_worker; }

private:
    EcuReply attempt(const EcuCommand& command, std::span<const std::uint8_t> block);
    EcuReply getReady(const EcuCommand& command);
    EcuReply waitForReply(const EcuCommand& command, AckStage stage, int milliseconds,
                          std::uint16_t check = 0);

    std::unique_ptr<eSerialConverter> m_port;
    std::unique_ptr<eCommThread> m_worker;
};
