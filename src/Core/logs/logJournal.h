#pragma once

#include "Application/liveData/logFrame.h"
#include "Foundation/helpers/result.h"

#include <wx/string.h>

#include <memory>
#include <span>
#include <vector>

#include <sys/types.h>

/// The live log on its way to the disk, so that it outlives the program.
///
/// Frames are appended as they come: a killed program loses nothing. The file lies in the device's "Logs"
/// folder under the time at which the log began, ends in ".part" and holds the head of a log file and then
/// the frames, not compressed. Whoever writes it keeps it locked, and other instances of the program leave it
/// alone.
class LogJournal {
public:
    /// What a log is called that begins now: its path without an extension.
    static wxString nameOfNewLog(const wxString& logsFolder);
    /// With a number behind the name where a file has it.
    static Result<std::unique_ptr<LogJournal>> create(const wxString& logName);

    /// Closes the file. It stays, unless it was removed or made a log before.
    ~LogJournal();
    LogJournal(const LogJournal&) = delete;
    LogJournal& operator=(const LogJournal&) = delete;

    /// False when the disk takes no more; the file then ends with the frames before.
    bool append(std::span<const eLogFrame> frames);
    void remove();
    /// To another "Logs" folder, if that is possible.
    void moveTo(const wxString& logsFolder);
    const wxString& path() const { return m_path; }

private:
    LogJournal(const wxString& path, int descriptor) : m_path(path), m_descriptor(descriptor) {}

    wxString m_path;
    int m_descriptor;
    off_t m_size = 0;
};

/// Makes a log file of a journal that nobody writes any more, and removes it. A log that has its name already
/// stays: the new one gets a number. Returns the log's path; empty when the journal held no frame or belongs
/// to somebody. After a failure the journal stays for another time.
Result<wxString> finishJournal(const wxString& path);

/// The journals below a folder: those that killed programs have left, and those that are being written.
std::vector<wxString> findJournals(const wxString& folder);
