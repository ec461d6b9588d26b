#include "Core/logs/logLoading.h"

#include "Application/liveData/liveData.h"

bool LogLoading::add(std::span<const eLogFrame> frames) {
    if (frames.empty()) return true;
    if (m_frameCount == 0) begin();
    const int taken = m_live.frames.record(frames);
    m_frameCount += taken;
    return taken == std::ssize(frames);
}

void LogLoading::begin() {
    if (!m_append) m_live.frames.clearStoredFrames();
    m_live.frames.logFileName = m_path;
    m_live.liveMap.resetObservedRanges();
}
