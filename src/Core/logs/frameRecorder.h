#pragma once

#include "Application/liveData/logFrame.h"

#include <wx/string.h>

#include <memory>
#include <span>

class eFrameStore;
class LogJournal;

/// Whoever wants the newest live frame of each tick: the scope capture and the throttle calibration.
class eILogProcessor {
public:
    virtual ~eILogProcessor() = default;
    virtual void process(const eLogFrame& frame) = 0;
};

/// Takes the live frames from the link into the frame store.
///
/// A frame is recorded while logging runs and the frame lies inside the user's logging window (RPM, TPS,
/// MAP). Otherwise it only shows in live views, and the next one takes its place.
///
/// Recorded live frames also go to a journal on disk, written out once a second, so that a log outlives a
/// killed program. With the autosave option the journal becomes a log file of the device at the end of each
/// connection; without it the journal only lives as long as the program does, and what a crash has left
/// behind becomes a log file at the next start (`recoverLogs`).
class FrameRecorder {
public:
    explicit FrameRecorder(eFrameStore& store);
    ~FrameRecorder();

    /// A connection begins. The frames stored so far stay in front of the live ones, unless the live-channel
    /// definition has changed since they were recorded: then unsaved live frames are saved to a log file
    /// first. `logsFolder` is the "Logs" folder of the connected device.
    void beginLiveLog(const wxString& logsFolder);

    /// What has come in since the last tick, oldest first. On the GUI thread, on every connected tick.
    void add(std::span<const eLogFrame> frames);

    /// The link is gone or about to close. The stored frames stay.
    void endLiveLog();

    /// The user's start and pause. While paused, frames are still recorded unless the option says otherwise.
    void setLogRunning(bool running) { m_logRunning = running; }
    bool isLogRunning() const { return m_logRunning; }

    /// The next frame starts a new log marker.
    void requestMarker() { m_markerRequested = true; }

    /// The one receiver of live frames; null: nobody.
    void setProcessor(eILogProcessor* processor) { m_processor = processor; }
    eILogProcessor* processor() const { return m_processor; }

    /// The newest frame of the log does not pass the user's logging window.
    bool isFiltering() const { return m_filtering; }
    /// The autosave log is being written.
    bool isAutosaving() const;

private:
    void journal(std::span<const eLogFrame> frames);

    eFrameStore& m_store;
    std::unique_ptr<LogJournal> m_journal;
    wxString m_logsFolder;
    std::size_t m_layout = 0; ///< tells the live-channel definitions apart
    bool m_journalFailed = false;
    bool m_logRunning = true;
    bool m_markerRequested = false;
    bool m_filtering = false;
    bool m_limitReported = false;
    eILogProcessor* m_processor = nullptr;
};

/// Is the frame inside the user's logging window? Always, with conditional logging off. A channel that the
/// definition lacks passes.
bool isFrameInLoggingWindow(const eLogFrame& frame);

/// Turns what a killed program has left in a device's "Logs" folder into a log file. Returns its path, or
/// nothing when there was none. When the disk has no room for it, the journal stays for another time.
wxString recoverLog(const wxString& logsFolder);
