#include "Application/liveData/liveData.h"

#include <algorithm>
#include <utility>

void LiveData::openLog(int firstKept, int kept) {
    lastFrameRead = eFrameStore::maxFrames;
    if (std::exchange(m_isLogOpened, true))
        return kept > 0 ? frames.copyFrames(firstKept, kept) : frames.clearStoredFrames();
    frames.swap(aside);
    if (kept > 0) frames.logName = aside.logName;
    while (kept > 0) {
        const auto run = aside.recordedRun(firstKept);
        const int taken = frames.record(run.first(std::min<std::size_t>(run.size(), kept)));
        if (taken == 0) return;
        firstKept += taken;
        kept -= taken;
    }
}

void LiveData::closeLog() {
    if (std::exchange(m_isLogOpened, false)) frames.swap(aside);
    aside.clearStoredFrames();
}

void LiveData::resumeLog() {
    m_isLogOpened = false;
    aside.clearStoredFrames();
}
