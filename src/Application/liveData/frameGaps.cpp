#include "Application/liveData/frameGaps.h"

#include "Application/liveData/frameStore.h"
#include "Application/liveData/logFrame.h"
#include "Application/liveData/logMap.h"
#include "Application/liveData/sampleReader.h"

#include <algorithm>
#include <cstdlib>
#include <vector>

FrameGaps::FrameGaps(const eLogMap& channels) : m_stamp(channels.findChannel("frameStamp")) {}

namespace {

struct Moment {
    int stamp;
    int timeOfDay;
};

/// The stamp counts exactly, but only to 256. The clock tells how often it has begun anew meanwhile.
int distance(Moment earlier, Moment later) {
    constexpr int stamps = 256;
    const int counted = static_cast<std::uint8_t>(later.stamp - earlier.stamp);
    constexpr int day = 24 * 3600;
    const int seconds = std::abs(later.timeOfDay - earlier.timeOfDay) % day;
    const int timed = std::min(seconds, day - seconds) * logFrameRate;
    return counted + (std::max(timed - counted, 0) + stamps / 2) / stamps * stamps;
}

} // namespace

int FrameGaps::framesBetween(const eLogFrame& earlier, const eLogFrame& later) const {
    if (!m_stamp) return 0;
    return distance({m_stamp->rawValueIn(earlier.bytes), earlier.timeOfDay()},
                    {m_stamp->rawValueIn(later.bytes), later.timeOfDay()});
}

void FrameGaps::find(const eFrameStore& frames, int first, std::span<bool> isBehindGap) const {
    std::ranges::fill(isBehindGap, false);
    if (!m_stamp) return;
    std::vector<float> stamps(isBehindGap.size());
    readSamples(frames, *m_stamp, first, stamps, false);
    const eLogFrame& before = frames.getLogFrame(std::max(first - 1, 0));
    Moment earlier{m_stamp->rawValueIn(before.bytes), before.timeOfDay()};
    for (std::size_t i = 0; i < stamps.size(); ++i) {
        const int frame = first + static_cast<int>(i);
        const Moment later{static_cast<int>(stamps[i]), frames.getLogFrame(frame).timeOfDay()};
        isBehindGap[i] = distance(earlier, later) > 1;
        earlier = later;
    }
}
