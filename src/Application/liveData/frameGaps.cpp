#include "Application/liveData/frameGaps.h"

#include "Application/liveData/frameStore.h"
#include "Application/liveData/logFrame.h"
#include "Application/liveData/logMap.h"

#include <algorithm>
#include <cstdlib>

FrameGaps::FrameGaps(const eLogMap& channels) : m_stamp(channels.findChannel("frameStamp")) {}

namespace {

/// So many frames `find` takes at once.
constexpr int stretch = 32;

struct Moment {
    int stamp;
    int timeOfDay;
};

/// The stamp counts exactly, but only to 256. The clock tells how often it has begun anew meanwhile. It also
/// begins anew with the ECU: where both disagree, the clock counts, and no stretch looks whole.
int distance(Moment earlier, Moment later) {
    constexpr int stamps = 256;
    const int counted = static_cast<std::uint8_t>(later.stamp - earlier.stamp);
    constexpr int day = 24 * 3600;
    const int seconds = std::abs(later.timeOfDay - earlier.timeOfDay) % day;
    const int timed = std::min(seconds, day - seconds) * logFrameRate;
    const int stamped = counted + (std::max(timed - counted, 0) + stamps / 2) / stamps * stamps;
    constexpr int tolerance = 2 * logFrameRate;
    return std::abs(stamped - timed) > tolerance ? std::max(timed, stretch + 1) : stamped;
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
    const auto between = [&](int earlier, int later) {
        return framesBetween(frames.getLogFrame(std::max(earlier, 0)), frames.getLogFrame(later));
    };
    // Where the ends of a stretch are as far apart as they should, none is missing in between.
    const int end = first + static_cast<int>(isBehindGap.size());
    for (int start = first; start < end; start += stretch) {
        const int last = std::min(start + stretch, end) - 1;
        if (between(start - 1, last) == last - std::max(start - 1, 0)) continue;
        for (int frame = start; frame <= last; ++frame)
            isBehindGap[frame - first] = between(frame - 1, frame) > 1;
    }
}
