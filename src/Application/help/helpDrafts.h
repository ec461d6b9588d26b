#pragma once

#include "Application/help/helpFiles.h"

/// What a writer has typed and not yet saved. An item has a draft for as long as it differs from its file.
class HelpDrafts {
public:
    explicit HelpDrafts(HelpFiles& files) : m_files(files) {}

    /// An item as it is being edited: the draft, or else what is stored.
    HelpItemTexts texts(const HelpTopic& topic) const;
    HelpItemTexts stored(const HelpTopic& topic) const {
        return m_files.loadScope(topic, HelpReading::editing);
    }

    void setBody(const HelpTopic& topic, const wxString& body);
    void setRows(const HelpTopic& topic, const HelpRows& rows);

    bool isChanged(const HelpTopic& topic) const { return m_drafts.contains(topic); }
    std::vector<HelpTopic> getChangedItems() const;

    /// Writes an item, changed or not. A draft that could not be written stays.
    Result<void> save(const HelpTopic& topic);
    /// Writes all that can be written; the failure is the first.
    Result<void> saveAll();

    void revert(const HelpTopic& topic) { m_drafts.erase(topic); }

private:
    void keep(const HelpTopic& topic, const HelpItemTexts& texts);

    HelpFiles& m_files;
    std::map<HelpTopic, HelpItemTexts> m_drafts;
};
