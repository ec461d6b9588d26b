/*
 * Answers questions about help items from a cache of parsed files, keyed by path and checked
 * against the time of the last writing. Changes bypass it: `changeItem` loads the file afresh,
 * alters one item, drops the cached copy and saves. A pointer from `scope` or `findItem` therefore
 * ends with a change to its file.
 */
#include "Application/help/helpFiles.h"

#include "Foundation/texts/textNames.h"

const HelpScopeFile* HelpFiles::scope(const wxString& scopeFile) {
    const wxString path = m_folders.scopePath(scopeFile);
    std::error_code error;
    const auto written = std::filesystem::last_write_time(path.utf8_string(), error);
    if (error) return nullptr;
    const auto [entry, isNew] = m_read.try_emplace(path);
    ReadFile& read = entry->second;
    // A file that failed to load is remembered too, and is not parsed again until its time
    // changes.
    if (isNew || read.written != written) read = {written, HelpScopeFile::load(path)};
    return read.file ? &*read.file : nullptr;
}

const wxXmlNode* HelpFiles::findItem(const HelpTopic& topic) {
    const HelpScopeFile* const file = scope(topic.scopeFile);
    return file ? file->findItemById(topic.itemId) : nullptr;
}

wxString HelpFiles::footerText() {
    if (m_folders.language() == 0) return {};
    return loadScope(miscHelpTopic("footer_for_internal_use"), HelpReading::display).body;
}

Result<void> HelpFiles::saveItem(const HelpTopic& topic, const wxString& body, const HelpRows& rows) {
    return changeItem(topic, [&](wxXmlNode& item) {
        writeItemBody(item, body);
        writeItemRows(item, rows);
    });
}

Result<void> HelpFiles::removeItem(const HelpTopic& topic) {
    return changeItem(topic, [](wxXmlNode& item) { removeNode(&item); });
}

Result<void> HelpFiles::changeItem(const HelpTopic& topic, const std::function<void(wxXmlNode&)>& change) {
    const wxString path = m_folders.scopePath(topic.scopeFile);
    const auto file = HelpScopeFile::load(path);
    wxXmlNode* const item = file ? file->findItemById(topic.itemId) : nullptr;
    if (!item) return Failure{localizedText(Text::fileNotSaved, path)};
    change(*item);
    // Needed although `scope` compares times: a save within the same clock tick would leave the
    // time equal and the old texts in use.
    m_read.erase(path);
    return file->save();
}
