#include "UI/desktops/refreshTimer.h"

namespace {

constexpr int period = 47, restingPeriod = 500; ///< milliseconds
constexpr int ticksUntilRest = 2000 / period;

} // namespace

RefreshTimer::RefreshTimer(std::function<void()> tick) : m_tick(std::move(tick)) {
    AddFilter(this);
}

RefreshTimer::~RefreshTimer() {
    RemoveFilter(this);
}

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
    if (!isResting() && ++m_quietTicks == ticksUntilRest) Start(restingPeriod);
    m_tick();
}

int RefreshTimer::FilterEvent(wxEvent& event) {
    const wxEventType type = event.GetEventType();
    if (type != wxEVT_IDLE && type != wxEVT_TIMER && type != wxEVT_ASYNC_METHOD_CALL) wake();
    return Event_Skip;
}
