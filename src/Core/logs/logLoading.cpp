#include "Core/logs/logLoading.h"

#include "Application/liveData/liveData.h"
#include "Foundation/texts/textNames.h"

#include <wx/filefn.h>

bool LogLoading::add(std::span<const eLogFrame> frames) {
    if (frames.empty()) return true;
    const bool isFirst = m_frameCount == 0;
    if (isFirst) m_live.openLog(0, m_append ? m_live.frames.recordedFrameCount() : 0);
    const int taken = m_live.frames.record(frames);
    m_frameCount += taken;
    m_full = taken < std::ssize(frames);
    if (isFirst && taken > 0) {
        wxString& name = m_live.frames.logName;
        name += name.empty() ? m_path : " + " + wxFileNameFromPath(m_path);
        if (!m_append) m_live.frames.logVersion = firmware;
        m_live.logMap().resetObservedRanges();
    }
    return !m_full;
}

Result<LoadedLog> LogLoading::outcome(bool damaged) const {
    if (m_full) return LoadedLog{m_frameCount, localizedText(Text::logDoesNotFit, m_frameCount)};
    if (damaged) return LoadedLog{m_frameCount, localizedText(Text::logFileDamaged, m_frameCount)};
    if (m_frameCount == 0) return Failure{localizedText(Text::logFileEmpty, m_path)};
    return LoadedLog{m_frameCount, {}};
}
