/*
 * Carries out the commands on the stored log: open or append, save, clear and export. Reading and
 * writing run under a `LogProgress`, which the file functions call with the share done. For saving
 * and exporting, a `WantedLog` notes which log was meant and gives no path if another has taken
 * its place during the dialogs. `mayUseLog()` compares the owners of the log's paths with the open
 * car and remembers the last consent.
 */
#include "UI/logGraph/logCommands.h"

#include "Application/liveData/liveData.h"
#include "Application/logView/timeScale.h"
#include "Application/memoryMap/memoryMap.h"
#include "Core/link/communication.h"
#include "Core/logs/frameRecorder.h"
#include "Core/logs/loggerImport.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/files/fileNames.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/fileDialogs.h"
#include "UI/framework/messageBoxes.h"
#include "UI/properties/propertyRows.h"
#include "UI/properties/propertyWindow.h"

#include <wx/datetime.h>
#include <wx/dir.h>
#include <wx/filename.h>
#include <wx/progdlg.h>
#include <wx/stopwatch.h>
#include <wx/tokenzr.h>
#include <wx/utils.h>

#include <algorithm>
#include <memory>

namespace {

/// Keeps the windows alive while a log is read or written, and shows how far that is once it takes longer
/// than a moment. No live frame is stored meanwhile.
class LogProgress {
public:
    LogProgress(wxWindow* parent, const wxString& title, const wxString& path, bool canCancel = false)
        : m_parent(parent), m_title(title), m_path(path), m_canCancel(canCancel) {}

    /// `done` runs from 0 to 1. False when the user has cancelled.
    bool operator()(double done) {
        // `done` is spread over 0 to 999, so 0.5 gives 499 and 1 stays one short of the dialog's
        // maximum.
        constexpr int steps = 1000;
        constexpr int moment = 200, showPeriod = 80; // milliseconds
        // The watch runs from construction, so work done within 200 ms never opens the dialog.
        // Later calls reach it at most every 80 ms; those between answer true, and a cancel is
        // noticed at the next update.
        if (m_sinceShown.Time() < (m_dialog ? showPeriod : moment)) return true;
        if (!m_dialog)
            m_dialog =
                std::make_unique<wxProgressDialog>(m_title, wxFileName(m_path).GetFullName(), steps, m_parent,
                                                   wxPD_APP_MODAL | (m_canCancel ? wxPD_CAN_ABORT : 0));
        // At its last step the dialog would wait to be closed.
        const bool goesOn = m_dialog->Update(static_cast<int>(std::clamp(done, 0.0, 1.0) * (steps - 1)));
        // Started again after the update, so that the time spent in the dialog does not count
        // towards the next period.
        m_sinceShown.Start();
        return goesOn;
    }

private:
    wxWindow* m_parent;
    wxString m_title;
    wxString m_path;
    bool m_canCancel;
    // Lasts as long as the object, like the busy cursor, so a `LogProgress` should live no longer
    // than the reading or writing itself.
    eCommunication::Pause m_pause{communication(), eCommunication::Pause::For::log};
    wxBusyCursor m_busy;
    wxStopWatch m_sinceShown;
    std::unique_ptr<wxProgressDialog> m_dialog;
};

wxString estimatedSize(const CsvOptions& options, bool onlyShown) {
    // First index: all channels or only the shown ones. Second: 1, 2 or 4 rows per frame, which
    // halving turns into 0, 1 and 2.
    constexpr int framesPerMegabyte[2][3] = {{592, 434, 293}, {12000, 8000, 5168}};
    const int marked = std::abs(options.selectionEnd - options.selectionStart);
    const int frames = marked ? marked : liveData().frames.recordedFrameCount();
    // Whole megabytes, rounded down: 3000 frames of all channels at 2 rows per frame give 3000 /
    // 434 = 6 MB.
    const int megabytes = frames / framesPerMegabyte[onlyShown][options.rowsPerFrame / 2];
    return megabytes ? wxString::Format("%d MB", megabytes) : wxString("< 1 MB");
}

/// From the log's start, as the time axis counts.
wxString exportedTime(const CsvOptions& options) {
    // A selection may run backwards, so its ends are sorted. Equal ends mean that nothing is
    // marked, and the whole log is meant.
    const auto [start, end] = std::minmax(options.selectionStart, options.selectionEnd);
    const auto textAt = [](int frame) { return formatLogTime(liveData().times.at(frame) / logFrameRate, 1); };
    if (start == end) return "All, " + textAt(liveData().frames.recordedFrameCount());
    return textAt(start) + " - " + textAt(end);
}

/// The log that the user wants in a file. Behind his dialogs another car can begin one of its own.
class WantedLog {
public:
    /// The path; empty when he has cancelled, or the log has gone. What is made of an opened log goes beside
    /// it, and the live one to its car, whoever's values are open.
    wxString askWhereToSave(wxWindow* parent, const wxString& title, const wxString& filters) const {
        // `logName` can hold several paths, one to a line; the first gives the folder.
        const bool isOpened = liveData().isLogOpened();
        if (!isOpened && !m_liveLogs.empty()) ensureFolder(m_liveLogs); // else the dialog begins above it
        const wxString path = askFileToSave(
            parent, {.title = title,
                     .filters = filters,
                     .folder = isOpened ? wxPathOnly(frameStore().logName.BeforeFirst('\n')) : wxString(),
                     .fileName = wxDateTime::Now().Format("%Y%m%d_%H%M"),
                     .home = m_liveLogs});
        // A cancelled dialog ends here without a warning, even if the log has changed meanwhile.
        if (path.empty() || m_generation == frameStore().generation()) return path;
        showWarning(parent, localizedText(Text::logWasPutAway, documentPaths().nameWithCar(m_liveLogs)),
                    title);
        return {};
    }

private:
    // Read at construction, so the object has to exist before the first dialog opens. `exportLog`
    // therefore makes it ahead of its options window.
    const int m_generation = frameStore().generation();
    const wxString m_liveLogs = frameRecorder().liveLogsFolder();
};

/// Without a car he has to choose one first.
wxString folderOfLogs() {
    const DocumentPaths paths = mainMemoryMap().home.folders();
    const wxString logs = paths.logsFolder();
    const bool hasCar = paths.deviceName() != DocumentPaths::defaultDeviceName;
    // Without a car, the logs folder is offered only if files lie in it. Its existence is tested
    // first, because `wxDir` reports an error for a folder that it cannot open.
    return hasCar || (wxDir::Exists(logs) && wxDir(logs).HasFiles()) ? logs : paths.productFolder();
}

} // namespace

Result<LoadedLog> readLog(wxWindow* parent, const wxString& path, bool append) {
    LogProgress progress(parent, localizedText(Text::loadLog), path);
    // The ending picks the reader, whatever its case. The progress goes by reference, since its
    // `unique_ptr` keeps it from being copied.
    const auto read = path.Lower().EndsWith(loggerLogExtension) ? importNq3Log : loadLogFile;
    return read(liveData(), path, append, std::ref(progress));
}

bool openLog(wxWindow* parent, bool append) {
    constexpr char filters[] = "V3 Log files (*.qornlog3;*.nq3)|*.qornlog3;*.nq3|"
                               "Qor Nerox V3 log files (*.qornlog3)|*.qornlog3|"
                               "Qor Nerox KX1 V3 log files (*.nq3)|*.nq3";
    const wxString path =
        askFileToOpen(parent, {.title = localizedText(append ? Text::appendLogTitle : Text::openLogTitle),
                               .filters = filters,
                               .home = folderOfLogs()});
    if (path.empty()) return false;
    // Comes after the file dialog, so that cancelling changes nothing, and is left out when
    // appending to the present log.
    if (!append) liveData().followProject();
    const Result<LoadedLog> log = readLog(parent, path, append);
    // A log can be read and still bring a warning. That is shown like an error, but the answer
    // remains true.
    const wxString problem = log ? log->warning : log.error();
    if (!problem.empty()) showWarning(parent, problem, Text::loadLog);
    return bool(log);
}

bool mayUseLog(wxWindow* parent) {
    // One consent for the whole program, tied to log generation and car. Another log or another
    // car brings the question again, and so does going back to an earlier pair.
    static std::pair<int, wxString> accepted;
    const wxString car = mainMemoryMap().home.folders().deviceName();
    const std::pair present(frameStore().generation(), car);
    // Paths without an owner, or of the default device, count as nobody's. Names are compared
    // without regard to case.
    const auto isOthers = [&](const wxString& path) {
        const wxString owner = documentPaths().deviceOf(path);
        return !owner.empty() && owner != DocumentPaths::defaultDeviceName && !owner.IsSameAs(car, false);
    };
    const wxString places = frameStore().logName + frameStore().drivesBeside;
    // The remembered consent spares the search. Otherwise a single path of another car is enough
    // to ask.
    if (accepted == present || std::ranges::none_of(wxStringTokenize(places, "\n"), isOthers)) return true;
    const wxString question =
        localizedText(Text::logOfOtherCar, liveData().logTitle()) + "\n\n" + localizedText(Text::askContinue);
    // A refusal is not remembered, so the next call asks again.
    if (!confirm(parent, {.text = question, .caption = Text::pleaseConfirm})) return false;
    accepted = present;
    return true;
}

void saveLog(wxWindow* parent) {
    const wxString pattern = wxString("*") + logExtension;
    const wxString path = WantedLog().askWhereToSave(parent, localizedText(Text::saveLogTitle),
                                                     "Data log files (" + pattern + ")|" + pattern);
    if (path.empty()) return;
    // The progress lives inside the lambda, so its dialog is closed and the pause over before a
    // failure is shown.
    const Result<void> saved = [&] {
        LogProgress progress(parent, localizedText(Text::saveLogTitle), path);
        return saveLogFile(liveData(), path, std::ref(progress));
    }();
    // After a failure the frames still count as unsaved.
    if (!showFailure(parent, saved)) liveData().frames.unsavedFrames = 0;
}

bool clearLog(wxWindow* parent) {
    if (!confirm(parent, {.text = Text::askClearLog, .caption = Text::pleaseConfirm, .isHarmless = true}))
        return false;
    frameRecorder().clearLog();
    return true;
}

void exportLog(wxWindow* parent, CsvOptions options) {
    const WantedLog log;
    bool onlyShown = false;
    // Built from the present choices at each call, so time and estimated size go with them. The
    // choices are written to the local flag and to this function's own copy of the options.
    const auto rows = [&] {
        return PropertyRows{
            choiceRow("Export", onlyShown, {{"All channels", 0}, {"Only visible channels", 1}}),
            choiceRow("Frequency", options.rowsPerFrame, {{"25 Hz", 1}, {"50 Hz", 2}, {"100 Hz", 4}}),
            infoRow("Time", exportedTime(options)),
            infoRow("Estimated file size", estimatedSize(options, onlyShown))};
    };
    if (!ePropertyWindow(parent, localizedText(Text::exportCsvTitle), rows).layoutAndShow(330, 170)) return;
    const wxString path =
        log.askWhereToSave(parent, localizedText(Text::exportCsvTitle), "CSV files (*.csv)|*.csv");
    if (path.empty()) return;

    // No channel list means all channels.
    if (!onlyShown) options.channels.reset();
    // The export alone lets the user cancel; the progress then answers false to the writer.
    const Result<void> written = [&] {
        LogProgress progress(parent, "Exporting to CSV", path, true);
        return exportCsv(liveData(), path, options, std::ref(progress));
    }();
    showFailure(parent, written);
}
