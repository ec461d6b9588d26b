/*
 * Answers which help text belongs to a topic or link, and renders it as a page. files() picks the
 * folder by language and edit mode, and the other methods read through it. reload() checks the
 * meta file before anything is added to the content, and can end the edit mode, after which
 * files() turns to the delivered folder.
 */
#include "Application/help/helpDatabase.h"

#include "Application/configTree/configTree.h"
#include "Application/help/helpLinks.h"
#include "Application/help/helpSkeletons.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/firmwareVersions.h"
#include "Foundation/helpers/runMode.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/texts/textNames.h"

#include <set>

std::vector<ExplorerRecord> HelpSubjects::windowEntries() const {
    ExplorerRecords records;
    records.build(tree, liveMap, false);
    std::vector<ExplorerRecord> entries;
    std::set<wxString> ids;
    // Records without an id are skipped, and of those that share one the first stands for all.
    for (const ExplorerRecord& record : records.all())
        if (!record.help.itemId.empty() && ids.insert(record.help.itemId).second) entries.push_back(record);
    return entries;
}

eHelpDatabase::eHelpDatabase(const HelpSubjects& subjects, const eAppSettings& settings,
                             const wxString& deliveredFolder, const wxString& sourceFolder)
    : m_subjects(subjects), m_settings(settings), m_deliveredFolder(deliveredFolder),
      m_sourceFolder(sourceFolder), m_editMode(runMode().helpEditor) {}

int eHelpDatabase::language() const {
    const int option = m_settings.getValue(Option::helpLanguage);
    // A setting outside the list of languages falls back to the first, so the result can be used
    // as an index.
    return option > 0 && option < std::ssize(helpLanguages()) ? option : 0;
}

HelpFiles& eHelpDatabase::files() {
    const bool inSource = m_editMode && !m_sourceFolder.empty();
    const HelpFolders folders(inSource ? m_sourceFolder : m_deliveredFolder, language(), inSource);
    // The files are kept until the language folder changes. Replacing them destroys the old
    // object, so a reference from an earlier call must not be held across a change of language or
    // mode.
    if (!m_files || m_files->folders().languageFolder() != folders.languageFolder()) m_files.emplace(folders);
    return *m_files;
}

std::vector<wxString> eHelpDatabase::reload() {
    // Comes first, so that content which needs a newer client gets no items added. On failure the
    // edit mode ends and the error is the only message.
    if (const auto accepted = loadMeta(); !accepted) {
        m_editMode = false;
        return {accepted.error()};
    }
    return m_editMode ? addMissingHelpItems(files(), m_subjects) : std::vector<wxString>();
}

/// The meta file names the oldest client that may edit the content. A newer one that does raises the number.
Result<void> eHelpDatabase::loadMeta() {
    constexpr char attribute[] = "minimumProjectVersion";
    const wxString path = files().folders().scopePath(helpMetaFile);
    const auto meta = loadXmlFile(path);
    if (!meta) return Failure{localizedText(Text::helpMetaFileMissing)};
    // The fallback 65535 is the largest number of 16 bits, so a meta file without the attribute
    // counts as newer than a client with any lower version.
    const int version = static_cast<std::uint16_t>(attributeAsLong(meta->GetRoot(), attribute, 65535));
    if (version > newestFirmwareVersion)
        return Failure{localizedText(Text::helpEditingNeedsNewerClient, version, newestFirmwareVersion)};
    // Outside the edit mode the file is only checked, never written.
    if (version == newestFirmwareVersion || !m_editMode) return {};
    setAttribute(*meta->GetRoot(), attribute, wxString::Format("%d", newestFirmwareVersion));
    return writeXmlFile(path, *meta);
}

HelpTopic eHelpDatabase::resolve(const HelpAddress& address) const {
    // A top-level item knows its own help file, so it takes precedence; the name built from the
    // scope serves for scopes without one, such as the general help.
    for (const auto& item : m_subjects.tree.allItems())
        if (item->path.IsSameAs(address.scope, false)) return {item->helpScope, address.itemId};
    return {"\\" + address.scope + ".xml", address.itemId};
}

wxString eHelpDatabase::itemHtml(const HelpTopic& topic) {
    HelpItemTexts texts = files().loadScope(topic, HelpReading::display);
    // An include replaces header and body together. It is followed once: the text it leads to is
    // not searched for a further include.
    if (const auto included = expandHelpIncludes(texts.body))
        texts = files().loadScope(resolve(*included), HelpReading::display);
    return pageMarkup(texts, files().footerText())
        .value_or(runMode().developer
                      ? "No help node found for this item. Use -help command line argument to update help."
                      : "Work in progress...");
}

std::optional<wxString> eHelpDatabase::titleOf(const HelpAddress& address) {
    // The tree is asked first, as it needs no help file. The window entries are built anew on each
    // call, so they are consulted only for their own scope.
    if (const eTreeNode* node = m_subjects.tree.findItemByLink(address.scope, address.itemId))
        return node->name;
    if (address.scope == miscElementsScope)
        for (const ExplorerRecord& entry : m_subjects.windowEntries())
            if (entry.help.itemId == address.itemId) return entry.label;
    if (address.scope == generalHelpScope)
        if (const wxXmlNode* item = files().findItem(resolve(address))) return item->GetAttribute("name");
    return {};
}

std::optional<wxString> pageMarkup(const HelpItemTexts& texts, const wxString& footer) {
    // A footer alone makes no page; the empty result lets itemHtml show its placeholder text
    // instead.
    if (texts.header.empty() && texts.body.empty()) return {};
    const wxString page = texts.header + "--\n" + texts.body;
    return footer.empty() ? page : page + "\n<br> <br>--__" + footer + "__";
}
