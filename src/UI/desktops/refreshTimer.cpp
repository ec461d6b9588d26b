/*
 * Slows a periodic tick down while only routine events arrive, and brings it back to full pace
 * with the first other one.
 */
#include "UI/desktops/refreshTimer.h"

#include <algorithm>

namespace {

constexpr int period = 47; ///< milliseconds
constexpr int restingPace = 8;
constexpr int ticksUntilRest = 2000 / period;

} // namespace

void RefreshTimer::start() {
    m_quietTicks = 0;
    Start(period);
}

void RefreshTimer::wake() {
    if (isResting() && IsRunning()) start();
    m_quietTicks = 0;
}

bool RefreshTimer::isResting() const {
    return m_quietTicks == ticksUntilRest;
}

void RefreshTimer::Notify() {
    if (!isResting() && ++m_quietTicks == ticksUntilRest) Start(restingPace * period);
    // At rest the count jumps to the next multiple of 8, as from 43 to 48, because one slow tick
    // lasts eight quick ones.
    m_beat = isResting() ? (m_beat / restingPace + 1) * restingPace : m_beat + 1;
    m_tick();
}

int RefreshTimer::FilterEvent(wxEvent& event) {
    // The timer's own event has to be among these, or each tick would wake it.
    const wxEventType routine[] = {wxEVT_IDLE,  wxEVT_TIMER,    wxEVT_ASYNC_METHOD_CALL,
                                   wxEVT_PAINT, wxEVT_NC_PAINT, wxEVT_ERASE_BACKGROUND};
    if (std::ranges::count(routine, event.GetEventType()) == 0) wake();
    return Event_Skip;
}
