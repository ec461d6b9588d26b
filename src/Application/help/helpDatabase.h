#pragma once

#include "Application/configTree/explorerRecords.h"
#include "Application/help/helpFiles.h"
#include "Foundation/helpers/programObject.h"

class eAppSettings;
class eMemoryMap;

/// The definitions that the help is about.
struct HelpSubjects {
    const eConfigTreeStructure& tree;
    const eMemoryMap& map;
    const eLogMap& liveMap;

    /// The explorer's log groups, tools and gauges; of those that share an item, the first.
    std::vector<ExplorerRecord> windowEntries() const;
};

/// The help of the run: finds the files of the language that the user has chosen, and makes pages of their
/// items.
///
/// In edit mode, which the command line asks for, it also keeps the files in step with the definitions, so
/// that the editor finds an item for everything.
class eHelpDatabase {
public:
    /// Edit mode works in `sourceFolder`, if one is given, and else on the delivered files.
    eHelpDatabase(const HelpSubjects& subjects, const eAppSettings& settings, const wxString& deliveredFolder,
                  const wxString& sourceFolder = wxString());

    const HelpSubjects& subjects() const { return m_subjects; }
    bool editMode() const { return m_editMode; }

    /// An index into `helpLanguages`. An option that is none means English.
    int language() const;
    /// Those of the help language of this moment; keep no reference across a change of it.
    HelpFiles& files();

    /// After other definitions were loaded. Returns what the user is to be warned of; a meta file that is
    /// missing or asks for a newer client also ends edit mode.
    std::vector<wxString> reload();

    /// The item that a link leads to in this edition.
    HelpTopic resolve(const HelpAddress& address) const;

    /// The markup of an item's page: header, body and footer, or a sentence that says that there is none.
    wxString itemHtml(const HelpTopic& topic);

    /// What an automatic link to an item shows.
    std::optional<wxString> titleOf(const HelpAddress& address);

private:
    Result<void> loadMeta();

    HelpSubjects m_subjects;
    const eAppSettings& m_settings;
    wxString m_deliveredFolder;
    wxString m_sourceFolder;
    bool m_editMode;
    std::optional<HelpFiles> m_files;
};

inline eHelpDatabase& helpDatabase() {
    return ProgramObject<eHelpDatabase>::get();
}

/// The markup of an item's page, or none without such an item.
std::optional<wxString> pageMarkup(const HelpItemTexts& texts, const wxString& footer);
