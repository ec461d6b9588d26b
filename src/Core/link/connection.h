#pragma once

#include "Core/link/synchronisation.h"

#include <chrono>
#include <memory>
#include <optional>
#include <set>

/// Finds the ECU, brings the client in step with it, and keeps the live data flowing.
///
///     search → identify → synchronise → connected → (lost, reset) → search
///
/// It moves on by ticks. None of them takes longer than a request, except the one that synchronises: it reads
/// the whole ECU. A port gets no byte but the question for the firmware record until it has answered it, and
/// none at all once it has answered something else each time.
class Connection {
public:
    using Milliseconds = std::chrono::milliseconds;

    /// `wantedPorts`: see Core/converter/converterList.h.
    Connection(const ConnectionParts& parts, const wxString& wantedPorts);
    ~Connection();

    /// Does what is due, and returns how long to wait until the next tick.
    Milliseconds tick();
    /// True from the start to the end of a tick, with every question that it asks.
    bool isInTick() const { return m_inTick; }

    /// What is wrong with the last port, in words for the user; mostly empty.
    const wxString& portProblem() const { return m_portProblem; }

private:
    Milliseconds step();
    Milliseconds search();
    Milliseconds identify();
    Milliseconds getInStep();
    Milliseconds stayConnected();
    Milliseconds endConnection();
    bool isLinkAlive();
    void takeLiveFrames();
    void closeLink();
    void putProjectBack();
    void reportPort(const wxString& problem);

    ConnectionParts m_parts;
    wxString m_wantedPorts;
    bool m_inTick = false;

    std::set<wxString> m_leftAlone; ///< foreign devices and refused ECUs, until they disappear
    wxString m_lastPort;            ///< the search goes on behind it
    wxString m_portProblem;
    std::set<wxString> m_reportedProblems; ///< each stands once in the log
    int m_failures = 0;                    ///< synchronisations in a row that the ECU broke off

    std::optional<CarriedProject> m_carried; ///< to go back to, see `synchronise`
    std::pair<int, int> m_valuesAtStart;     ///< checksums of the project when the connection began

    // While connected: when the last live frame was seen, and how many ticks ago.
    int m_liveFrames = 0;
    int m_ticksWithoutFrame = 0;
    std::chrono::steady_clock::time_point m_lastFrame;

    // A port that is open, while nobody has answered yet or the user is busy.
    std::unique_ptr<EcuLine> m_candidate;
    std::optional<eFirmwareInfo> m_identified;
    int m_questions = 0;
    int m_strangeAnswers = 0; ///< something came, but never a frame
    std::chrono::steady_clock::time_point m_lastQuestion;
};
