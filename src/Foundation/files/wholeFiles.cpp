/*
 * Reads files whole and replaces them through a new file beside the target, which is renamed over
 * it once its content is on the disk. Two kinds of lock work together: one on each new file shows
 * that its writer is alive, so that leftovers can be told from files in use, and one on the folder
 * spans a caller's reading and writing. Unreadable files are renamed and their names collected
 * until somebody asks for them.
 */
#include "Foundation/files/wholeFiles.h"

#include "Foundation/helpers/xmlHelpers.h"
#include "Foundation/texts/textNames.h"

#include <wx/file.h>
#include <wx/filefn.h>
#include <wx/log.h>

#include <algorithm>
#include <cerrno>
#include <climits>
#include <cstdlib>
#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>
#include <utility>

namespace {

wxString& filesSetAside() {
    static wxString names;
    return names;
}

Failure failure(Text text, const wxString& path) {
    return {localizedText(text, path)};
}

/// Where a link leads to; the path itself when it is none or leads nowhere.
std::string behindLinks(const wxString& path) {
    const std::string plain(path.fn_str());
    // With a null buffer realpath allocates the result, which is freed below; it returns null for
    // a path that does not exist, such as a file yet to be created.
    char* resolved = realpath(plain.c_str(), nullptr);
    const std::string target = resolved ? resolved : plain;
    std::free(resolved);
    return target;
}

std::string folderOf(const std::string& path) {
    const size_t slash = path.rfind('/');
    // The slash is kept, so that "/a" gives "/" and not an empty path; a bare name gives the
    // current folder.
    return slash == std::string::npos ? "." : path.substr(0, slash + 1);
}

/// Makes a rename in this folder survive a power failure.
void flushFolderOf(const std::string& path) {
    const int descriptor = open(folderOf(path).c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (descriptor < 0) return;
    fsync(descriptor);
    close(descriptor);
}

/// Opens a new file for this writer alone. What a killed client has left under that name is taken over; a
/// file that another one is writing, or has just renamed, is left alone.
std::FILE* openNewFile(const std::string& path) {
    // Opening must not truncate, since another writer may be using the file; it is emptied only
    // after the checks below.
    const int descriptor = open(path.c_str(), O_CREAT | O_WRONLY | O_NOFOLLOW | O_CLOEXEC, 0666);
    if (descriptor < 0) return nullptr;
    struct stat opened, named;
    // Between opening and locking, the previous writer may have renamed the file to its target.
    // The name then leads to another inode or to none, and truncating would empty the finished
    // file. Where locking fails for a reason other than a rival, writing goes on without it.
    const bool alone = (flock(descriptor, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) &&
                       fstat(descriptor, &opened) == 0 && stat(path.c_str(), &named) == 0 &&
                       opened.st_ino == named.st_ino && ftruncate(descriptor, 0) == 0;
    if (alone) return fdopen(descriptor, "w");
    close(descriptor);
    return nullptr;
}

/// Whoever still writes such a file has it locked.
void removeUnfinishedFiles(const wxString& folder, int where) {
    const wxLogNull quiet;
    for (const wxString& path : filesIn(folder, "*.unfinished?", where | wxDIR_FILES | wxDIR_NO_FOLLOW)) {
        // The pattern's last character stands for anything, but the names made here end in a
        // digit.
        if (!wxIsdigit(path.Last())) continue;
        // Opening a named pipe would otherwise wait for a writer.
        const int descriptor = open(path.fn_str(), O_RDONLY | O_NOFOLLOW | O_NONBLOCK | O_CLOEXEC);
        if (descriptor < 0) continue;
        // The name is removed while the lock is held, so a writer that has just opened the file
        // fails its own check and takes another name.
        if (flock(descriptor, LOCK_EX | LOCK_NB) == 0) unlink(path.fn_str());
        close(descriptor);
    }
}

} // namespace

void removeUnfinishedFiles(const wxString& folder) {
    // The flag makes the search descend into subfolders; a commit passes 0 and clears just the one
    // folder.
    removeUnfinishedFiles(folder, wxDIR_DIRS);
}

ReplacingFile::ReplacingFile(const wxString& target) : m_target(behindLinks(target)) {
    struct stat old;
    const bool exists = stat(m_target.c_str(), &old) == 0;
    // A rename needs write access to the folder only and would replace a read-only file, hence the
    // explicit check.
    const bool isProtected = exists && access(m_target.c_str(), W_OK) != 0;
    // Writers of the same target at the same time get different names, from ".unfinished0" to
    // ".unfinished4"; when all five are taken, the file stays closed.
    for (int attempt = 0; !isProtected && !m_file && attempt < 5; ++attempt) {
        m_newFile = m_target + ".unfinished" + std::to_string(attempt);
        m_file = openNewFile(m_newFile);
    }
    // The mask keeps the permission bits and drops the file type: 0100644 becomes 0644.
    if (m_file && exists) fchmod(fileno(m_file), old.st_mode & 07777);
    if (!m_file) m_lasterror = wxSTREAM_WRITE_ERROR;
}

ReplacingFile::~ReplacingFile() {
    if (!m_file) return;
    // After a commit there is no file and nothing to remove. Otherwise the name goes before
    // closing releases the lock, while it still belongs to this writer.
    unlink(m_newFile.c_str());
    std::fclose(m_file);
}

size_t ReplacingFile::OnSysWrite(const void* data, size_t size) {
    const size_t written = m_file ? std::fwrite(data, 1, size, m_file) : 0;
    if (written < size) m_lasterror = wxSTREAM_WRITE_ERROR;
    return written;
}

wxFileOffset ReplacingFile::OnSysTell() const {
    return m_file ? ftello(m_file) : wxInvalidOffset;
}

bool ReplacingFile::commit() {
    if (!m_file) return false;
    // The duplicate shares the lock of the original descriptor, so the lock outlasts fclose.
    const int lock = dup(fileno(m_file)); // nobody may take the new file over before it has its final name
    // The content has to reach the disk before the rename; otherwise a power failure could leave
    // the final name on an incomplete file.
    bool saved = !std::ferror(m_file) && std::fflush(m_file) == 0 && fsync(fileno(m_file)) == 0;
    // Closing stands first in the condition, so that it happens even after an error.
    saved = std::fclose(m_file) == 0 && saved;
    m_file = nullptr;
    saved = saved && std::rename(m_newFile.c_str(), m_target.c_str()) == 0;
    if (saved)
        flushFolderOf(m_target);
    else
        unlink(m_newFile.c_str());
    close(lock);
    removeUnfinishedFiles(wxString(folderOf(m_target).c_str(), *wxConvFileName), 0);
    return saved;
}

Result<void> replaceFile(const wxString& path, const std::function<bool(wxOutputStream&)>& write) {
    ReplacingFile file(path);
    if (!file.isOpen()) return failure(Text::fileNotCreated, path);
    if (!write(file) || !file.commit()) return failure(Text::fileNotSaved, path);
    return {};
}

Result<void> writeWholeFile(const wxString& path, std::span<const std::uint8_t> content) {
    return replaceFile(path,
                       [&](wxOutputStream& file) { return file.WriteAll(content.data(), content.size()); });
}

Result<void> writeWholeFile(const wxString& path, std::string_view utf8) {
    return writeWholeFile(path, {reinterpret_cast<const std::uint8_t*>(utf8.data()), utf8.size()});
}

Result<void> writeXmlFile(const wxString& path, const wxXmlDocument& document) {
    return replaceFile(path, [&](wxOutputStream& file) { return writeXml(document, file); });
}

Result<std::vector<std::uint8_t>> readWholeFile(const wxString& path, wxFileOffset largest) {
    wxFile file;
    if (!wxFile::Exists(path) || !file.Open(path)) return failure(Text::fileNotOpened, path);
    const wxFileOffset size = file.Length();
    if (size < 0) return failure(Text::fileNotRead, path);
    if (size > largest) {
        const auto shown = [](wxFileOffset bytes) {
            // The message takes int values: a file of 3 GiB, 3221225472 bytes, is shown as
            // 2147483647 instead of a negative number.
            return static_cast<int>(std::min<wxFileOffset>(bytes, INT_MAX));
        };
        return Failure{localizedText(Text::fileTooBig, path, shown(size), shown(largest))};
    }
    std::vector<std::uint8_t> content(size);
    // A file that has shrunk since its length was taken is a failure, not a shorter result.
    if (file.Read(content.data(), content.size()) != size) return failure(Text::fileNotRead, path);
    return content;
}

wxArrayString filesIn(const wxString& folder, const wxString& pattern, int where) {
    wxArrayString paths;
    if (wxDir::Exists(folder)) wxDir::GetAllFiles(folder, &paths, pattern, where);
    return paths;
}

// The file itself is replaced by each writer, so its folder is locked.
SharedFileLock::SharedFileLock(const wxString& path)
    : m_folder(open(folderOf(std::string(path.fn_str())).c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
    // A signal may interrupt the wait, which then starts again. The lock covers every file in the
    // folder, so a thread that holds one must not ask for a second there: it would wait for itself
    // forever.
    while (m_folder >= 0 && flock(m_folder, LOCK_EX) != 0 && errno == EINTR) {
    }
}

SharedFileLock::~SharedFileLock() {
    if (m_folder >= 0) close(m_folder);
}

void setAsideUnreadableFile(const wxString& path) {
    if (!wxFile::Access(path, wxFile::read) || !wxRenameFile(path, path + ".bad")) return;
    wxLogWarning("%s is unreadable and now has the name %s.bad", path, path);
    filesSetAside() += path + ".bad\n";
}

wxString takeFilesSetAside() {
    // Handing the names over also empties the list, so each is reported once.
    return std::exchange(filesSetAside(), {});
}
