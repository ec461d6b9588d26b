#include "Application/liveData/frameGaps.h"

#include "Application/liveData/logFrame.h"
#include "Application/liveData/logMap.h"

#include <algorithm>
#include <cmath>

FrameGaps::FrameGaps(const eLogMap& channels) : m_stamp(channels.findChannel("frameStamp")) {}

/// The stamp counts exactly, but only to 256. The clock tells how often it has begun anew meanwhile.
int FrameGaps::framesBetween(const eLogFrame& earlier, const eLogFrame& later) const {
    if (!m_stamp) return 0;
    constexpr int stamps = 256;
    const int counted =
        static_cast<std::uint8_t>(m_stamp->rawValueIn(later.bytes) - m_stamp->rawValueIn(earlier.bytes));
    constexpr int day = 24 * 3600;
    const int seconds = std::abs(later.timeOfDay() - earlier.timeOfDay()) % day;
    const int timed = std::min(seconds, day - seconds) * logFrameRate;
    return counted + stamps * static_cast<int>(std::lround(std::max(timed - counted, 0) / double(stamps)));
}
