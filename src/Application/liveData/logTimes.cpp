/*
 * Converts places in a log into times by keeping a sorted list of gaps, each with the total of
 * frames missing up to there. Both queries first call update, which examines only the frames
 * recorded since the last call, and then search the list by bisection.
 */
#include "Application/liveData/logTimes.h"

#include "Application/liveData/frameGaps.h"
#include "Application/liveData/liveData.h"

#include <algorithm>
#include <array>
#include <tuple>
#include <utility>

void LogTimes::update() {
    const eFrameStore& frames = m_live.frames;
    const eLogMap& channels = m_live.logMap();
    // Two separate statements, so that both revisions are stored; joined by || the second could be
    // skipped and clear the list again next time.
    const bool isOtherLog = std::exchange(m_log, frames.revision()) != frames.revision();
    const bool isOtherLayout = std::exchange(m_layout, channels.revision()) != channels.revision();
    if (isOtherLog || isOtherLayout) {
        m_gaps.clear();
        m_known = 0;
    }
    const int end = frames.recordedFrameCount();
    if (m_known == end) return;
    const FrameGaps gaps(channels);
    std::array<bool, 4096> isBehindGap;
    while (m_known < end) {
        const int count = std::min<int>(isBehindGap.size(), end - m_known);
        gaps.find(frames, m_known, std::span(isBehindGap).first(count));
        for (int frame = m_known; frame < m_known + count; ++frame) {
            if (!isBehindGap[frame - m_known]) continue;
            const int before = m_gaps.empty() ? 0 : m_gaps.back().missing;
            // Neighbours without a gap are 1 apart, hence the -1: a total of 10 and a distance of
            // 5 give 14.
            m_gaps.push_back(
                {frame,
                 before - 1 + gaps.framesBetween(frames.getLogFrame(frame - 1), frames.getLogFrame(frame))});
        }
        m_known += count;
    }
}

double LogTimes::at(double frame) {
    update();
    const auto next = std::ranges::upper_bound(m_gaps, frame, {}, &Gap::frame);
    return next == m_gaps.begin() ? frame : frame + (next - 1)->missing;
}

std::vector<LogTimes::Stretch> LogTimes::stretches(int first, int end) {
    update();
    std::vector<Stretch> all;
    // A gap at `first` itself already counts as passed, so no empty stretch arises. With 20 frames
    // missing at 100, the range 50 to 200 gives {50, 100, 0} and {100, 200, 20}.
    auto next = std::ranges::upper_bound(m_gaps, first, {}, &Gap::frame);
    int missing = next == m_gaps.begin() ? 0 : (next - 1)->missing;
    for (; next != m_gaps.end() && next->frame < end; ++next) {
        all.push_back({first, next->frame, missing});
        std::tie(first, missing) = std::pair(next->frame, next->missing);
    }
    all.push_back({first, end, missing});
    return all;
}
