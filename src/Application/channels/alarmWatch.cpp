/*
 * Keeps, for each channel, the clock of its latest frame in alarm, and drops it once that is four
 * seconds old. Only follow changes this state; channels just lists it.
 */
#include "Application/channels/alarmWatch.h"

#include "Application/channels/logChannelSettings.h"

#include <algorithm>

namespace {

constexpr int standsFor = 4 * logFrameRate;

} // namespace

AlarmWatch::AlarmWatch(const LogChannelSettings& settings, const LiveData& live)
    : m_settings(settings), m_live(live), m_clock(live.history.clock()) {}

void AlarmWatch::follow() {
    const LiveHistory& history = m_live.history;
    const int clock = history.clock();
    // From clock 100 to 110, ago runs from 9 down to 0. Oldest first, so the latest alarm's clock
    // remains.
    for (int ago = std::min(clock - m_clock, history.size()) - 1; ago >= 0; --ago)
        for (const int channel : m_settings.channelsInAlarm(history.ago(ago)))
            m_alarms[channel] = clock - ago;
    m_clock = clock;
    std::erase_if(m_alarms, [=](const auto& alarm) { return clock - alarm.second >= standsFor; });
    if (history.empty()) m_alarms.clear();
}

std::vector<int> AlarmWatch::channels() const {
    std::vector<int> channels;
    for (const auto& [channel, clock] : m_alarms)
        channels.push_back(channel);
    return channels;
}
