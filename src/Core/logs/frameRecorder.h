#pragma once

#include "Application/liveData/logFrame.h"
#include "Foundation/helpers/programObject.h"

#include <wx/string.h>

#include <future>
#include <memory>
#include <span>
#include <vector>

class LogJournal;
class eLogMap;
struct LiveData;

/// Whoever wants the newest live frame of each tick: the scope capture, and the tools that move parts.
class eILogProcessor {
public:
    virtual ~eILogProcessor() = default;
    virtual void process(const eLogFrame& frame) = 0;
    /// The link is lost, or the program ends: the last chance for requests.
    virtual void linkEnds() {}
};

/// Takes the live frames from the link into the frame store.
///
/// A frame is recorded while logging runs and the frame lies inside the user's logging window (RPM, TPS,
/// MAP). Otherwise it only shows in live views, and the next one takes its place.
///
/// With the autosave option, and whenever the user looks at another log meanwhile, recorded frames also go to
/// a journal on the disk, which becomes a log file of the device when the connection or the live log ends.
/// What a killed program has left behind becomes one at the next start.
///
/// A log is one drive of one car in one layout. When another device connects, or another live-channel
/// definition is loaded, what was recorded so far is saved as a log file, and a new log begins.
///
/// Log files are made of journals in the background: hours of recording take seconds.
class FrameRecorder {
public:
    explicit FrameRecorder(LiveData& live);
    ~FrameRecorder();

    const LiveData& live() const { return m_live; }

    /// Makes log files of what killed programs have left in the folders of all devices.
    void recoverLogs(const wxString& productFolder);

    /// A connection begins. The frames recorded so far stay in front of the new ones, unless they are another
    /// device's. `logsFolder` is the "Logs" folder of the connected device.
    void beginLiveLog(const wxString& logsFolder);
    /// The device has got its name, and the log that has begun without one belongs to this folder.
    void moveLiveLog(const wxString& logsFolder);
    /// The "Logs" folder of the device that the recorded frames are from; empty when there are none.
    wxString liveLogsFolder() const;

    /// What has come in since the last tick, oldest first, from an ECU with these fuel settings. On the GUI
    /// thread, on every connected tick.
    void add(std::span<const eLogFrame> frames, const FuelScale& settings = {});

    /// The link is gone or about to close. The stored frames stay.
    void endLiveLog();

    /// Saves live frames that no file holds yet as a log of the device.
    void saveUnsavedFrames();
    /// Before the live log ends: the same, unless it is shorter than ten seconds.
    void keepLog();
    /// The user's clear: an opened log gives way to the live one, and the live one begins anew.
    void clearLog();

    /// Live frames come, and the user has not paused the log. In a pause a log graph stands still; frames are
    /// still recorded unless the option says otherwise.
    bool isLogRunning() const;
    /// The user's start and pause. Once he has paused, only he starts the log again.
    void toggleLogging() { m_isPaused = isLogRunning(); }
    void restartLogging() { m_isPaused = false; }

    /// The next frame starts a new log marker. False while none is recorded.
    bool requestMarker();

    /// The one receiver of live frames; null: nobody.
    void setProcessor(eILogProcessor* processor) { m_processor = processor; }
    eILogProcessor* processor() const { return m_processor; }

    /// The newest frame lies outside the user's logging window.
    bool isFiltering() const { return m_filtering; }
    /// The store takes no more: live frames only show.
    bool isFull() const { return m_full; }
    /// The autosave log is being written.
    bool isAutosaving() const;

private:
    bool isRecorded(const eLogFrame& frame);
    void putLogAway();
    void writeJournal(bool beginsLog);
    void appendToJournal();
    void endJournal();
    void finishInBackground(std::vector<wxString> journals);

    LiveData& m_live;
    wxString m_logsFolder;
    std::unique_ptr<LogJournal> m_journal;
    bool m_journalFailed = false; ///< told once per connection
    bool m_wasOutOfSight = false; ///< the present log, behind an opened one
    std::vector<std::future<void>> m_finishing;
    bool m_isPaused = false;
    bool m_markerRequested = false;
    bool m_filtering = false;
    bool m_full = false;
    eILogProcessor* m_processor = nullptr;
};

/// The program's one recorder.
inline FrameRecorder& frameRecorder() {
    return ProgramObject<FrameRecorder>::get();
}

/// Is the frame inside the user's logging window? Always, with conditional logging off. A channel that the
/// definition lacks passes.
bool isFrameInLoggingWindow(const eLogFrame& frame, const eLogMap& channels);
