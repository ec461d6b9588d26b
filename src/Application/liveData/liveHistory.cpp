/*
 * Keeps the newest gapless stretch of frames: a gap empties it, and beyond 30 s, 750 frames, the
 * oldest one goes.
 */
#include "Application/liveData/liveHistory.h"

#include "Application/liveData/frameGaps.h"

void LiveHistory::add(const eLogFrame& frame) {
    const int distance = empty() ? 0 : FrameGaps(m_liveMap).framesBetween(ago(0), frame);
    if (distance > 1) m_frames.clear();
    if (distance == 0 && !empty()) m_frames.pop_back(); // the same one again
    m_frames.push_back(frame);
    if (size() > longest) m_frames.pop_front();
    ++m_clock;
}
