#pragma once

#include "Application/liveData/logFrame.h"

#include <deque>

class eLogMap;

/// What the connected ECU has sent lately, without a gap.
///
/// Whatever decides about the engine as it runs now asks here. The frame store is for looking: it may end
/// with a loaded log, and lacks what the user did not want to record.
class LiveHistory {
public:
    static constexpr int longest = 30 * logFrameRate;

    explicit LiveHistory(const eLogMap& liveMap) : m_liveMap(liveMap) {}

    /// On every connected tick. A frame behind a gap begins anew.
    void add(const eLogFrame& frame);
    /// The connection ends.
    void clear() { m_frames.clear(); }

    int size() const { return static_cast<int>(m_frames.size()); }
    bool empty() const { return m_frames.empty(); }
    /// The newest frame is 0 frames ago, the oldest `size() - 1`.
    const eLogFrame& ago(int frames) const { return m_frames[m_frames.size() - 1 - frames]; }
    /// Counts all frames that ever came: the clock of those who look from time to time.
    int clock() const { return m_clock; }

private:
    const eLogMap& m_liveMap;
    std::deque<eLogFrame> m_frames; ///< oldest first
    int m_clock = 0;
};
