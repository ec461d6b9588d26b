/*
 * Keeps a live log in an unpacked file while it grows and later turns that file into a packed log.
 * Creating a journal reserves a free name, locks the file and writes the head; appending then adds
 * whole frames behind it. Finishing needs the lock for itself, so it works only after the writer
 * has closed the file, and it removes the journal only after the log is complete. The frame count
 * in the journal's head stays 0, and the file size tells the real number.
 */
#include "Core/logs/logJournal.h"

#include "Core/logs/logFormat.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/files/fileNames.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/texts/textNames.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>
#include <wx/datetime.h>
#include <wx/filename.h>

#include <cerrno>

namespace {

constexpr char journalExtension[] = ".part";
// Also read backwards in finishJournal, which gets the start time of a log from the file name.
constexpr char nameFormat[] = "%Y%m%d_%H%M_%S"; ///< of its start

/// What is tried for a drive, one after the other, until no file has it.
wxString numberedName(const wxString& name, int number) {
    return number == 1 ? name : wxString::Format("%s_%d", name, number);
}

// Does not wait: false at once if the lock is held. flock belongs to one opening of the file, so a
// second open() in the same program is kept out as well.
bool lock(int descriptor) {
    return flock(descriptor, LOCK_EX | LOCK_NB) == 0;
}

bool writeAll(int descriptor, std::span<const std::byte> bytes) {
    // write() may take only a part: of 1040 bytes it may accept 600, and the next round offers the
    // other 440. An interrupted call is simply repeated.
    while (!bytes.empty()) {
        const ssize_t written = write(descriptor, bytes.data(), bytes.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        bytes = bytes.subspan(written);
    }
    return true;
}

/// A file that is closed at the end of its scope, which also gives up the lock.
struct OpenFile {
    explicit OpenFile(const wxString& path) : descriptor(open(path.fn_str(), O_RDONLY | O_CLOEXEC)) {}
    ~OpenFile() {
        if (descriptor >= 0) close(descriptor);
    }
    OpenFile(const OpenFile&) = delete;
    OpenFile& operator=(const OpenFile&) = delete;

    int descriptor;
};

} // namespace

wxString LogJournal::nameOfNewLog(const wxString& logsFolder) {
    return logsFolder + "/" + wxDateTime::Now().Format(nameFormat);
}

Result<std::unique_ptr<LogJournal>> LogJournal::create(const wxString& logName) {
    ensureFolder(wxPathOnly(logName));
    wxString path;
    int descriptor = -1;
    for (int number = 1; descriptor < 0; ++number) {
        path = numberedName(logName, number) + journalExtension;
        // O_EXCL makes looking for the name and taking it one step, so two programs cannot get the
        // same file. A taken name leads to the next number; any other error ends the search.
        descriptor = open(path.fn_str(), O_CREAT | O_EXCL | O_WRONLY | O_CLOEXEC, 0666);
        if (descriptor < 0 && errno != EEXIST) return Failure{localizedText(Text::fileNotCreated, path)};
    }
    // The object owns the descriptor from here on, so the failure path below closes it too.
    std::unique_ptr<LogJournal> journal(new LogJournal(path, descriptor));
    const LogHead::Bytes head = LogHead().encode();
    if (!lock(descriptor) || !writeAll(descriptor, std::as_bytes(std::span(head)))) {
        journal->remove();
        return Failure{localizedText(Text::fileNotCreated, path)};
    }
    journal->m_size = head.size();
    return journal;
}

LogJournal::~LogJournal() {
    close(m_descriptor);
}

bool LogJournal::append(std::span<const eLogFrame> frames) {
    const bool written = writeAll(m_descriptor, std::as_bytes(frames));
    // Half a frame left in the file would shift all frames behind it. So the file is cut back to
    // m_size, and the write position, which truncating does not move, is set back as well.
    if (written)
        m_size += frames.size_bytes();
    else if (ftruncate(m_descriptor, m_size) == 0)
        lseek(m_descriptor, m_size, SEEK_SET);
    return written;
}

void LogJournal::remove() {
    unlink(m_path.fn_str());
}

// A renamed file stays open and locked, so appending goes on undisturbed. If the name is taken or
// the rename fails, the journal stays where it is and m_path remains right.
void LogJournal::moveTo(const wxString& logsFolder) {
    const wxString path = logsFolder + "/" + wxFileNameFromPath(m_path);
    ensureFolder(logsFolder);
    if (!wxFileExists(path) && rename(m_path.fn_str(), path.fn_str()) == 0) m_path = path;
}

Result<wxString> finishJournal(const wxString& path) {
    const OpenFile journal(path);
    struct stat status;
    // Without the lock somebody is still writing or finishing it. A link count of 0 means that the
    // file was removed between opening and locking it here, so its log has been dealt with.
    if (journal.descriptor < 0 || !lock(journal.descriptor) || fstat(journal.descriptor, &status) != 0 ||
        status.st_nlink == 0)
        return wxString();

    LogHead::Bytes head{};
    if (read(journal.descriptor, head.data(), head.size()) != std::ssize(head) || !LogHead::decode(head))
        return wxString();

    // Rounds down, so an incomplete last frame is dropped: 1672 bytes less the head of 12 are
    // 1660, which is 3 frames of 520 and a rest.
    const int count = static_cast<int>((status.st_size - head.size()) / sizeof(eLogFrame));
    wxString logPath;
    if (count > 0) {
        int done = 0;
        std::vector<eLogFrame> frames(256);
        const auto next = [&]() -> std::span<const eLogFrame> {
            // Multiplying as off_t keeps long logs from overflowing an int. After 256 frames the
            // place is 12 + 256 * 520 = 133132.
            const off_t place = head.size() + done * off_t{sizeof(eLogFrame)};
            const ssize_t size =
                pread(journal.descriptor, frames.data(), frames.size() * sizeof(eLogFrame), place);
            // A read error and the end of the file both give an empty piece, which ends the
            // writing; comparing done with count afterwards tells them apart.
            const std::size_t read = size > 0 ? size / sizeof(eLogFrame) : 0;
            done += static_cast<int>(read);
            return std::span(frames).first(read);
        };
        // The empty path forces the first round; then the numbers go up until no file has the
        // name.
        for (int number = 1; logPath.empty() || wxFileName::FileExists(logPath); ++number)
            logPath = numberedName(path.BeforeLast('.'), number) + logExtension;
        if (const auto written = writeLogFile(logPath, count, next); !written)
            return Failure{written.error()};
        if (done < count) {
            unlink(logPath.fn_str()); // the next attempt would leave another one
            return Failure{localizedText(Text::fileNotRead, path)};
        }
        // A log is as old as its drive: what was changed on the way came later.
        wxDateTime start;
        wxString::const_iterator end;
        // Parsing may stop before the end of the name, so a number such as "_2" and the extension
        // do no harm. Only the modification time is set.
        if (start.ParseFormat(wxFileNameFromPath(path), nameFormat, &end))
            wxFileName(logPath).SetTimes(nullptr, &start, nullptr);
    }
    // Reached with a complete log or with no frame at all; in the second case the journal goes too
    // and the returned path is empty.
    unlink(path.fn_str());
    return logPath;
}

std::vector<wxString> findJournals(const wxString& folder) {
    const auto found = filesIn(folder, wxString("*") + journalExtension, wxDIR_FILES | wxDIR_DIRS);
    return {found.begin(), found.end()};
}
