#pragma once

#include "Core/link/ecuSearch.h"
#include "Core/link/synchronisation.h"

#include <chrono>

/// Finds the ECU, brings the client in step with it, and keeps the live data flowing.
///
///     search → identify → synchronise → connected → (lost, reset) → search
///
/// It moves on by ticks. None of them takes longer than a request, except the one that synchronises: it reads
/// the whole ECU.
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
    wxString portProblem() const { return m_parts.link.line() ? wxString() : m_search.portProblem(); }
    /// The first look for an ECU is over, whatever came of it.
    bool hasLooked() const { return m_hasLooked; }

private:
    bool isUserBusy() const;
    Milliseconds step();
    Milliseconds followEngine(bool isBehindQuestion);
    Milliseconds begin();
    bool mayWatch(const eFirmwareInfo& ecu);
    Milliseconds getInStep();
    Milliseconds stayConnected();
    Milliseconds endConnection();
    bool isLinkAlive();
    void expectLiveFrames();
    void takeLiveFrames();
    void closeLink();

    ConnectionParts m_parts;
    EcuSearch m_search;
    bool m_inTick = false;
    bool m_hasLooked = false;
    /// The ECU only shows its engine, until the user's dialog closes or the engine stands.
    bool m_isWatching = false;
    bool m_waitsForEngine = false;
    int m_failures = 0; ///< synchronisations in a row that the ECU broke off

    // While connected: when the last live frame was seen, and how many ticks ago.
    int m_liveFrames = 0;
    int m_ticksWithoutFrame = 0;
    std::chrono::steady_clock::time_point m_lastFrame;
};
