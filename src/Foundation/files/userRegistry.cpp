/*
 * Looks a value up in the user's file first and in the delivered file next, parsing the file again
 * for each lookup. Writes go to the user's file alone: it is read, changed in memory and replaced
 * as a whole while its folder is locked.
 */
#include "Foundation/files/userRegistry.h"

#include "Foundation/files/documentPaths.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/numberParsing.h"

#include <wx/fileconf.h>
#include <wx/filename.h>
#include <wx/mstream.h>
#include <wx/stdpaths.h>

#include <memory>

namespace {

/// The values in a file; none when it cannot be read.
std::unique_ptr<wxFileConfig> readValues(const wxString& path) {
    std::vector<std::uint8_t> content;
    if (wxFileName::FileExists(path))
        if (auto read = readWholeFile(path)) content = std::move(*read);
    // Without content the stream is empty, which gives a configuration without entries, so callers
    // need no case of their own for a missing file.
    wxMemoryInputStream stream(content.data(), content.size());
    auto values = std::make_unique<wxFileConfig>(stream, wxConvUTF8);
    // A value with a dollar sign comes back as it was stored.
    values->SetExpandEnvVars(false);
    return values;
}

} // namespace

wxString UserRegistry::standardFile() {
    wxStandardPaths& paths = wxStandardPaths::Get();
    paths.SetFileLayout(wxStandardPaths::FileLayout_XDG);
    return paths.GetUserConfigDir() + "/Varnostek/Qor V3.conf";
}

wxString UserRegistry::text(const wxString& name) const {
    wxString value;
    // Only a missing entry leads to the delivered value; one that the user's file holds as empty
    // text counts.
    return readValues(m_userFile)->Read(name, &value) ? value : deliveredText(name);
}

long UserRegistry::number(const wxString& name) const {
    return toLongOr(text(name), 0);
}

wxString UserRegistry::deliveredText(const wxString& name) const {
    return readValues(m_deliveredFile)->Read(name, wxString());
}

Result<void> UserRegistry::setTexts(std::initializer_list<NamedText> texts) {
    // The lock opens this folder, so the folder has to exist first.
    ensureFolder(wxFileName(m_userFile).GetPath());
    const SharedFileLock lock(m_userFile);
    // Read under the lock, so that values another client has just written are kept.
    const auto values = readValues(m_userFile);
    for (const NamedText& text : texts)
        values->Write(text.name, text.value);
    wxMemoryOutputStream stream;
    values->Save(stream, wxConvUTF8);
    const auto* content = static_cast<const std::uint8_t*>(stream.GetOutputStreamBuffer()->GetBufferStart());
    return writeWholeFile(m_userFile, {content, static_cast<size_t>(stream.GetLength())});
}

Result<void> UserRegistry::setNumber(const wxString& name, long value) {
    return setText(name, wxString::Format("%ld", value));
}
