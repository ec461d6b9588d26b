/*
 * Sorts incoming live frames into those that are recorded and those that are only shown, and gets
 * the recorded ones to the disk. Each batch passes through the history, the logging window and the
 * store; unsavedFrames in the store counts the frames at its end that are in no journal yet, and
 * journal writing works that number down. Ending a journal closes it and hands its path to a
 * background task that makes the log file. Whatever clears the store or changes the logs folder
 * has to save first, because both the frames and the folder are needed for that.
 */
#include "Core/logs/frameRecorder.h"

#include "Application/liveData/liveData.h"
#include "Core/logs/logJournal.h"
#include "Foundation/settings/appSettings.h"

#include <wx/filefn.h>
#include <wx/log.h>

#include <utility>

namespace {

// Both limits belong to the window. A raw TPS of 505 becomes 505 / 10 = 50 in whole numbers and
// passes a highest value of 50.
struct WindowRow {
    const char* channel;
    int divider; ///< from the raw value to the option's unit
    Option lowest;
    Option highest;
};

constexpr WindowRow loggingWindow[] = {
    {"RPM", 1, Option::conditionalLoggingMinRPM, Option::conditionalLoggingMaxRPM},
    {"TPS", 10, Option::conditionalLoggingMinTPS, Option::conditionalLoggingMaxTPS},
    {"MAP", 1, Option::conditionalLoggingMinMAP, Option::conditionalLoggingMaxMAP},
};

bool wantsAutosave() {
    return appSettings().getValue(Option::autosaveLog) != 0;
}

} // namespace

bool isFrameInLoggingWindow(const eLogFrame& frame, const eLogMap& channels) {
    if (appSettings().getValue(Option::conditionalLoggingEnabled) == 0) return true;
    return std::ranges::all_of(loggingWindow, [&](const WindowRow& row) {
        const eLogMapEntry* channel = channels.findChannel(row.channel);
        if (!channel) return true;
        const int value = channel->rawValueIn(frame.bytes) / row.divider;
        return value >= appSettings().getValue(row.lowest) && value <= appSettings().getValue(row.highest);
    });
}

FrameRecorder::FrameRecorder(LiveData& live) : m_live(live) {
    // The frames stored so far belong to the layout before the change, so they are saved and
    // cleared before that map is handed on.
    m_live.liveMap.layoutChanged = [this](const eLogMap& before) {
        m_live.history.clear();
        putLogAway();
        m_live.keepLogMap(before);
    };
}

// The callback holds this object's address and has to be replaced before the object goes. The
// futures in m_finishing come from std::async, so their destruction waits until the last log files
// are written.
FrameRecorder::~FrameRecorder() {
    m_live.liveMap.layoutChanged = [](const eLogMap&) {};
    endJournal();
}

bool FrameRecorder::isAutosaving() const {
    return m_journal && !m_journalFailed;
}

// Journals that are still being written may be among those found; finishJournal cannot lock them
// and leaves them alone.
void FrameRecorder::recoverLogs(const wxString& productFolder) {
    finishInBackground(findJournals(productFolder));
}

void FrameRecorder::beginLiveLog(const wxString& logsFolder) {
    m_journalFailed = false;
    // This comes before the new folder is set, as a journal that is created while saving may take
    // its name from m_logsFolder.
    if (logsFolder != m_logsFolder) putLogAway();
    m_logsFolder = logsFolder;
}

void FrameRecorder::moveLiveLog(const wxString& logsFolder) {
    m_logsFolder = logsFolder;
    wxString& name = m_live.recording().logName;
    name = logsFolder + "/" + wxFileNameFromPath(name);
    if (m_journal) m_journal->moveTo(logsFolder);
}

wxString FrameRecorder::liveLogsFolder() const {
    return m_live.recording().hasFrames() ? m_logsFolder : wxString();
}

void FrameRecorder::putLogAway() {
    saveUnsavedFrames();
    m_live.recording().clearStoredFrames();
}

// Clearing the failure flag allows one more attempt, even if writing has failed earlier in this
// connection.
void FrameRecorder::saveUnsavedFrames() {
    m_journalFailed = false;
    appendToJournal();
    endJournal();
}

// Frames that autosave has put into the journal no longer count as unsaved, so a long log may do
// nothing here; ending the journal makes its file.
void FrameRecorder::keepLog() {
    constexpr int worthKeeping = 10 * logFrameRate;
    if (m_live.recording().unsavedFrames >= worthKeeping) saveUnsavedFrames();
}

void FrameRecorder::clearLog() {
    if (m_live.isLogOpened()) return m_live.closeLog();
    keepLog();
    endJournal();
    m_live.recording().clearStoredFrames();
}

void FrameRecorder::endLiveLog() {
    m_live.history.clear();
    endJournal();
}

bool FrameRecorder::isLogRunning() const {
    return !m_isPaused && !m_live.history.empty();
}

// Also refreshes m_filtering, so the newest frame asked about decides what isFiltering tells. A
// pause keeps frames out only with the option stopLoggingWhenPaused.
bool FrameRecorder::isRecorded(const eLogFrame& frame) {
    m_filtering = !isFrameInLoggingWindow(frame, m_live.liveMap);
    return !m_filtering && !(m_isPaused && appSettings().getValue(Option::stopLoggingWhenPaused) != 0);
}

bool FrameRecorder::requestMarker() {
    return m_markerRequested = !m_live.history.empty() && isRecorded(m_live.history.ago(0)) && !m_full;
}

void FrameRecorder::add(std::span<const eLogFrame> frames, const FuelScale& settings) {
    if (frames.empty()) return;
    eFrameStore& log = m_live.recording();
    // The marker moves on before the frames are stamped, so the whole batch already carries the
    // new one.
    if (std::exchange(m_markerRequested, false)) log.startNextMarker();

    std::vector<eLogFrame> recorded;
    eLogFrame newest;
    bool newestRecorded = false;
    for (const eLogFrame& frame : frames) {
        newest = frame;
        newest.setMarker(log.logMarker());
        newest.setFuelScale(settings);
        m_live.history.add(newest);
        newestRecorded = isRecorded(newest);
        if (newestRecorded) recorded.push_back(newest);
    }

    // Has to be read before record() fills the store. While nothing is recorded the name is made
    // anew, so it tells the time of the first recorded frame.
    const bool beginsLog = log.recordedFrameCount() == 0;
    if (beginsLog) log.logName = LogJournal::nameOfNewLog(m_logsFolder);
    const std::size_t taken = log.record(recorded);
    log.unsavedFrames += static_cast<int>(taken);
    if (taken > 0) writeJournal(beginsLog);
    // If 8 frames are offered and 5 taken, the store is full. A batch without recorded frames says
    // nothing about room and leaves the flag as it is.
    if (!recorded.empty()) m_full = taken < recorded.size();
    if (!newestRecorded || m_full) log.showProvisional(newest);
    if (m_processor) m_processor->process(newest);
}

void FrameRecorder::writeJournal(bool beginsLog) {
    if (beginsLog) { // what the journal holds is another log
        endJournal();
        m_wasOutOfSight = false;
    }
    // Stays set until the next log begins: once another log was opened, this one goes on into the
    // journal even after that log is closed.
    m_wasOutOfSight |= m_live.isLogOpened();
    if (m_wasOutOfSight || wantsAutosave())
        appendToJournal();
    else
        endJournal();
}

/// Whatever no file holds yet.
void FrameRecorder::appendToJournal() {
    eFrameStore& log = m_live.recording();
    while (log.unsavedFrames > 0 && !m_journalFailed) {
        if (!m_journal) {
            // If earlier frames are already in another file, the rest is a log of its own and is
            // named after the present time.
            const bool isWhole = log.unsavedFrames == log.recordedFrameCount();
            auto created = LogJournal::create(isWhole ? log.logName : LogJournal::nameOfNewLog(m_logsFolder));
            if (created)
                m_journal = std::move(*created);
            else
                wxLogStatus("%s", created.error());
        }
        // With 1000 recorded and 300 unsaved frames the run starts at 700. It may end before the
        // last frame, hence the loop; after a failure the count stays, so a later save can try the
        // same frames again.
        const auto run = log.recordedRun(log.recordedFrameCount() - log.unsavedFrames);
        m_journalFailed = !m_journal || !m_journal->append(run);
        if (m_journalFailed)
            wxLogStatus("The live log is not saved automatically until the next connection.");
        else
            log.unsavedFrames -= static_cast<int>(run.size());
    }
}

void FrameRecorder::endJournal() {
    if (!m_journal) return;
    // The path is copied first, because the journal goes with reset(). Closing it also gives up
    // the lock, without which finishJournal would take the file for somebody else's.
    const wxString path = m_journal->path();
    m_journal.reset();
    finishInBackground({path});
}

void FrameRecorder::finishInBackground(std::vector<wxString> journals) {
    // Only finished tasks are dropped, as destroying the future of a running one would block the
    // calling thread.
    std::erase_if(m_finishing, [](const std::future<void>& task) {
        return task.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    });
    if (journals.empty()) return;
    m_finishing.push_back(std::async(std::launch::async, [journals = std::move(journals)] {
        for (const wxString& journal : journals) {
            const auto finished = finishJournal(journal);
            if (!finished)
                wxLogStatus("%s", finished.error());
            else if (!finished->empty())
                wxLogStatus("Log saved: %s", *finished);
        }
    }));
}
