#pragma once

#include "Core/link/ecuSearch.h"
#include "Core/link/meeting.h"

#include <chrono>

/// Finds the ECU, brings the client in step with it, and keeps the live data flowing.
///
///     search → meeting → connected → (lost, reset, given up) → search
///
/// It moves on by ticks. None of them takes longer than a request, except one that loads other definitions.
/// The engine is in sight from the first moments of the meeting on, however long that waits for the user.
class Connection {
public:
    using Milliseconds = std::chrono::milliseconds;

    /// `wantedPorts`: see Core/converter/converterList.h.
    Connection(const ConnectionParts& parts, const wxString& wantedPorts);
    ~Connection();

    /// Does what is due, and returns how long to wait until the next tick.
    Milliseconds tick();
    /// True from the start to the end of a tick. Other windows may be loaded meanwhile.
    bool isInTick() const { return m_inTick; }

    /// Why there is no connection, in words for the user; mostly empty.
    wxString problem() const;
    /// Why the client only watches the ECU.
    Text watching() const { return m_meeting ? m_meeting->watching() : Text(); }
    /// Takes the user's "Only watch" back; false when he has not chosen it.
    bool askAgain() { return m_meeting && m_meeting->askAgain(); }
    /// The first look for an ECU is over, whatever came of it.
    bool hasLooked() const { return m_hasLooked; }

private:
    Milliseconds step();
    Milliseconds followEngine();
    Milliseconds begin();
    Milliseconds meet();
    Milliseconds endConnection();
    bool isLinkAlive();
    void expectLiveFrames();
    void takeLiveFrames();
    FuelScale fuelScaleOfEcu() const;
    void closeLink();

    ConnectionParts m_parts;
    EcuSearch m_search;
    std::optional<Meeting> m_meeting;
    bool m_inTick = false;
    bool m_hasLooked = false;
    int m_failures = 0; ///< meetings in a row that the ECU broke off

    // When the last live frame was seen, and how many ticks ago.
    int m_liveFrames = 0;
    int m_ticksWithoutFrame = 0;
    std::chrono::steady_clock::time_point m_lastFrame;
};
