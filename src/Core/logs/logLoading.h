#pragma once

#include "Application/liveData/channelPlaces.h"
#include "Core/logs/logFiles.h"

#include <optional>
#include <span>

/// Puts the frames of a file into the frame store. The first ones replace what was there, unless they are to
/// be appended; a file without frames changes nothing.
///
/// The log keeps the channels of the firmware that it was recorded with; what is appended takes those of the
/// log before it. Files do not name that firmware. But only where it has its frame counter does a byte count
/// up by one.
class LogLoading {
public:
    LogLoading(LiveData& live, const wxString& path, bool append)
        : m_live(live), m_path(path), m_append(append) {}

    /// Changes the frames on their way. False when the store takes no more.
    bool add(std::span<eLogFrame> frames);
    /// What has come of it. `damaged`: the file has frames that cannot be read.
    Result<LoadedLog> outcome(bool damaged) const;

private:
    void begin(std::span<const eLogFrame> frames);

    LiveData& m_live;
    wxString m_path;
    bool m_append;
    std::optional<FrameConversion> m_conversion;
    int m_frameCount = 0;
    bool m_full = false;
};
