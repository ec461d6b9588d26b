#pragma once

#include "Application/liveData/logFrame.h"
#include "Core/logs/logFiles.h"

#include <span>

/// Puts the frames of a file into the frame store. The first ones replace what was there, unless they are to
/// be appended; a file without frames changes nothing.
class LogLoading {
public:
    LogLoading(LiveData& live, const wxString& path, bool append)
        : m_live(live), m_path(path), m_append(append) {}

    int firmware = 0; ///< see `eFrameStore::logVersion`
    /// False when the store takes no more.
    bool add(std::span<const eLogFrame> frames);
    /// What has come of it. `damaged`: the file has frames that cannot be read.
    Result<LoadedLog> outcome(bool damaged) const;

private:
    LiveData& m_live;
    wxString m_path;
    bool m_append;
    int m_frameCount = 0;
    bool m_full = false;
};
