#include "Core/logs/frameRecorder.h"

#include "Application/liveData/liveData.h"
#include "Core/logs/logJournal.h"
#include "Foundation/settings/appSettings.h"

#include <wx/log.h>

#include <utility>

namespace {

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
    m_live.liveMap.layoutChanged = [this] {
        m_live.history.clear();
        // What a log file holds is the user's to know.
        if (m_live.frames.hasLiveFrames) putLogAway();
    };
}

FrameRecorder::~FrameRecorder() {
    m_live.liveMap.layoutChanged = [] {};
    endJournal();
}

bool FrameRecorder::isAutosaving() const {
    return m_journal && !m_journalFailed;
}

void FrameRecorder::recoverLogs(const wxString& productFolder) {
    finishInBackground(findJournals(productFolder));
}

void FrameRecorder::beginLiveLog(const wxString& logsFolder) {
    m_journalFailed = false;
    followLink(true);
    const bool isOtherDevice = m_live.frames.hasLiveFrames && logsFolder != m_logsFolder;
    if (isOtherDevice || !m_live.frames.hasPresentLayout()) putLogAway();
    m_logsFolder = logsFolder;
}

wxString FrameRecorder::liveLogsFolder() const {
    return m_live.frames.hasLiveFrames ? m_logsFolder : wxString();
}

void FrameRecorder::resumeLiveLog(const wxString& logsFolder) {
    m_live.frames.hasLiveFrames = true;
    m_logsFolder = logsFolder;
}

void FrameRecorder::putLogAway() {
    saveUnsavedFrames();
    m_live.frames.clearStoredFrames();
}

void FrameRecorder::saveUnsavedFrames() {
    endJournal();
    const bool isUnsaved = m_live.frames.hasLiveFrames && m_live.frames.hasUnsavedFrames;
    m_journalFailed = false;
    for (int first = m_live.frames.loadedFrames; isUnsaved && first < m_live.frames.recordedFrameCount();) {
        const auto run = m_live.frames.recordedRun(first);
        appendToJournal(run);
        first += static_cast<int>(run.size());
    }
    endJournal();
    m_live.frames.hasUnsavedFrames = false;
}

void FrameRecorder::endLiveLog() {
    m_live.history.clear();
    endJournal();
}

void FrameRecorder::toggleLogging(bool isConnected) {
    m_logRunning = !m_logRunning;
    if (isConnected || m_logRunning) m_followsLink = m_logRunning;
}

bool FrameRecorder::isRecorded(const eLogFrame& frame) {
    m_filtering = !isFrameInLoggingWindow(frame, m_live.liveMap);
    const bool paused = !m_logRunning && appSettings().getValue(Option::stopLoggingWhenPaused) != 0;
    return !m_filtering && !paused;
}

void FrameRecorder::add(std::span<const eLogFrame> frames) {
    if (frames.empty()) return;
    const eFrameStore::Drain drain(m_live.frames);
    if (std::exchange(m_markerRequested, false)) m_live.frames.startNextMarker();

    std::vector<eLogFrame> recorded;
    eLogFrame newest;
    bool newestRecorded = false;
    for (const eLogFrame& frame : frames) {
        newest = frame;
        newest.setMarker(m_live.frames.logMarker());
        m_live.history.add(newest);
        newestRecorded = isRecorded(newest);
        if (newestRecorded) recorded.push_back(newest);
    }

    const bool beginsLog = m_live.frames.recordedFrameCount() == 0;
    const std::size_t taken = m_live.frames.record(recorded);
    m_live.frames.hasLiveFrames = true;
    if (taken > 0) writeJournal(std::span(recorded).first(taken), beginsLog);
    if (!recorded.empty()) m_full = taken < recorded.size();
    if (!newestRecorded || m_full) m_live.frames.showProvisional(newest);
    if (m_processor) m_processor->process(newest);
}

void FrameRecorder::writeJournal(std::span<const eLogFrame> frames, bool beginsLog) {
    // The user has cleared the log: what the journal holds is another one.
    if (beginsLog || !wantsAutosave()) endJournal();
    if (wantsAutosave()) appendToJournal(frames);
    m_live.frames.hasUnsavedFrames |= !isAutosaving();
}

void FrameRecorder::appendToJournal(std::span<const eLogFrame> frames) {
    if (m_journalFailed) return;
    if (!m_journal) {
        auto created = LogJournal::create(m_logsFolder);
        if (created)
            m_journal = std::move(*created);
        else
            wxLogStatus("%s", created.error());
    }
    m_journalFailed = !m_journal || !m_journal->append(frames);
    if (m_journalFailed) wxLogStatus("The live log is not saved automatically until the next connection.");
}

void FrameRecorder::endJournal() {
    if (!m_journal) return;
    const wxString path = m_journal->path();
    m_journal.reset();
    finishInBackground({path});
}

void FrameRecorder::finishInBackground(std::vector<wxString> journals) {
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
