/*
 * Holds unsaved edits beside the stored items. Both setters start from the draft, or from the
 * stored item if there is none, change one half and hand the whole to `keep`, which stores or
 * drops it. A successful save ends by dropping the draft.
 */
#include "Application/help/helpDrafts.h"

namespace {

wxString withLineFeeds(wxString text) {
    text.Replace("\r\n", "\n");
    return text;
}

} // namespace

HelpItemTexts HelpDrafts::texts(const HelpTopic& topic) const {
    const auto draft = m_drafts.find(topic);
    return draft == m_drafts.end() ? stored(topic) : draft->second;
}

void HelpDrafts::setBody(const HelpTopic& topic, const wxString& body) {
    HelpItemTexts draft = texts(topic);
    draft.body = withLineFeeds(body);
    keep(topic, draft);
}

void HelpDrafts::setRows(const HelpTopic& topic, const HelpRows& rows) {
    HelpItemTexts draft = texts(topic);
    draft.rows = rows;
    for (eHelpDescriptionEntry& row : draft.rows)
        row.description = withLineFeeds(row.description);
    keep(topic, draft);
}

void HelpDrafts::keep(const HelpTopic& topic, const HelpItemTexts& texts) {
    // Compares with the file as it is now, not as it was when editing began, so typing a change
    // and taking it back leaves no draft.
    const HelpItemTexts original = stored(topic);
    if (texts.body == withLineFeeds(original.body) && texts.rows == original.rows)
        revert(topic);
    else
        m_drafts[topic] = texts;
}

std::vector<HelpTopic> HelpDrafts::getChangedItems() const {
    std::vector<HelpTopic> topics;
    for (const auto& [topic, draft] : m_drafts)
        topics.push_back(topic);
    return topics;
}

Result<void> HelpDrafts::save(const HelpTopic& topic) {
    const HelpItemTexts draft = texts(topic);
    const auto saved = m_files.saveItem(topic, draft.body, draft.rows);
    if (saved) revert(topic);
    return saved;
}

Result<void> HelpDrafts::saveAll() {
    Result<void> all;
    // `getChangedItems` returns a list of its own, so `save` may erase drafts during the loop.
    for (const HelpTopic& topic : getChangedItems())
        if (const auto saved = save(topic); !saved && all) all = saved;
    return all;
}
