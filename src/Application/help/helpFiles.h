#pragma once

#include "Application/help/helpFolders.h"
#include "Application/help/helpItemTexts.h"
#include "Application/help/helpScopeFile.h"
#include "Application/help/helpTopic.h"

#include <filesystem>
#include <map>

/// The help items of one language.
///
/// A file is read when it is first needed, and again after it has changed on the disk. One that is missing or
/// broken has no items.
class HelpFiles {
public:
    explicit HelpFiles(const HelpFolders& folders) : m_folders(folders) {}

    const HelpFolders& folders() const { return m_folders; }

    /// Null when it cannot be read. Valid until the next question about the same file.
    const HelpScopeFile* scope(const wxString& scopeFile);
    /// Null when there is none. Valid as long as its file is.
    const wxXmlNode* findItem(const HelpTopic& topic);

    HelpItemTexts loadScope(const HelpTopic& topic, HelpReading reading) {
        return extractItemTexts(findItem(topic), reading, m_folders.language());
    }
    HelpState helpState(const HelpTopic& topic) { return helpStateOf(findItem(topic)); }

    /// What stands below every item of a translation.
    wxString footerText();

    /// Writes an edited body and the descriptions of the item's rows: both, or nothing.
    Result<void> saveItem(const HelpTopic& topic, const wxString& body, const HelpRows& rows = {});
    Result<void> removeItem(const HelpTopic& topic);

    /// For whoever has written files himself, within the same tick of the disk's clock perhaps.
    void forget() { m_read.clear(); }

private:
    struct ReadFile {
        std::filesystem::file_time_type written;
        std::optional<HelpScopeFile> file;
    };

    Result<void> changeItem(const HelpTopic& topic, const std::function<void(wxXmlNode&)>& change);

    HelpFolders m_folders;
    std::map<wxString, ReadFile> m_read; ///< by path
};
