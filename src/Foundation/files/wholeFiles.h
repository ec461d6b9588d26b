#pragma once

#include "Foundation/helpers/result.h"

#include <wx/dir.h>
#include <wx/stream.h>

#include <cstdint>
#include <cstdio>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

class wxXmlDocument;

/// The new content of a file, written beside the old one, which it replaces as a whole or not at all.
///
/// Write to it like to any stream, close the streams on top of it, then `commit()`: the content is flushed to
/// the disk and the new file renamed over the target. Until then, and when any step fails or the program
/// ends, the target keeps its old content. Permissions of an existing target stay, and a link is followed.
class ReplacingFile : public wxOutputStream {
public:
    explicit ReplacingFile(const wxString& target);
    ~ReplacingFile() override;

    /// False when the target cannot be written, or no file created beside it.
    bool isOpen() const { return m_file != nullptr; }

    /// True once the target holds everything that was written. False leaves the target as it was.
    bool commit();

protected:
    size_t OnSysWrite(const void* data, size_t size) override;
    wxFileOffset OnSysTell() const override;

private:
    std::string m_target;
    std::string m_newFile;
    std::FILE* m_file = nullptr;
};

/// Clears away the new files that killed programs have left below a folder. Each `commit` does the same
/// beside its target.
void removeUnfinishedFiles(const wxString& folder);

/// Replaces a file by what `write` puts into the stream; false from it, or from the disk, leaves the old
/// content. The failure names the file in the user's language.
Result<void> replaceFile(const wxString& path, const std::function<bool(wxOutputStream&)>& write);

/// Writes a whole file through `ReplacingFile`. The failure names the file in the user's language.
Result<void> writeWholeFile(const wxString& path, std::span<const std::uint8_t> content);
Result<void> writeWholeFile(const wxString& path, std::string_view utf8);

/// The same for a document, indented by two blanks.
Result<void> writeXmlFile(const wxString& path, const wxXmlDocument& document);

/// Reads a whole file. A file larger than `largest` is refused before anything is read.
Result<std::vector<std::uint8_t>> readWholeFile(const wxString& path, wxFileOffset largest = 256 << 20);

/// The paths of the files in a folder that match a pattern, or of all; none without the folder. `where` has
/// the toolkit's flags.
wxArrayString filesIn(const wxString& folder, const wxString& pattern = {}, int where = wxDIR_FILES);

/// Held from reading a file to writing it again, when the change is meant to keep what other running clients
/// have put into it. They wait meanwhile, so no question is asked in between.
class SharedFileLock {
public:
    explicit SharedFileLock(const wxString& path);
    ~SharedFileLock();
    SharedFileLock(const SharedFileLock&) = delete;
    SharedFileLock& operator=(const SharedFileLock&) = delete;

private:
    int m_folder;
};

/// Renames a file whose content makes no sense, with ".bad" behind its name, so that the next save does not
/// destroy what the user may want to mend. A missing file is fine.
void setAsideUnreadableFile(const wxString& path);
/// The new names of those files since the last call, a line each. The user has to hear of them at the start:
/// without its file, no channel has an alarm.
wxString takeFilesSetAside();
