#pragma once

#include "Core/link/connection.h"

#include <wx/timer.h>

/// Ticks a connection as often as it asks for.
///
/// The timer only posts its tick: a question that is asked inside a timer's own handler would stop the timer.
class eCommTimer : public wxTimer {
public:
    explicit eCommTimer(Connection& connection) : m_connection(connection) { StartOnce(firstTick); }
    ~eCommTimer() override { Stop(); }

    void Notify() override { CallAfter(&eCommTimer::tick); }

private:
    static constexpr int firstTick = 100, behindQuestion = 15;

    void tick() {
        StartOnce(behindQuestion); // which this tick may ask
        StartOnce(static_cast<int>(m_connection.tick().count()));
    }

    Connection& m_connection;
};
