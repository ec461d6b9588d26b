#pragma once

#include "Core/link/connection.h"

#include <wx/timer.h>

/// Ticks a connection as often as it asks for, outside of the timer's own handler, in which no window may
/// open.
class eCommTimer : public wxTimer {
public:
    explicit eCommTimer(Connection& connection) : m_connection(connection) { StartOnce(firstTick); }
    ~eCommTimer() override { Stop(); }

    void Notify() override { CallAfter(&eCommTimer::tick); }

private:
    static constexpr int firstTick = 100;

    void tick() { StartOnce(static_cast<int>(m_connection.tick().count())); }

    Connection& m_connection;
};
