/*
 * Fills a tree control from nested help entries and maps its items to help topics and back. While
 * appending, it records a row for each entry that has a topic, and the lookups in both directions
 * search these rows, so an entry that merely groups others yields no topic. A new selection is
 * reported through onSelected, except while the tree is being refilled.
 */
#include "UI/help/helpTree.h"

#include "UI/framework/iconStore.h"

#include <wx/scopeguard.h>

HelpTree::HelpTree(wxWindow* parent, bool withMarks)
    : wxTreeCtrl(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                 wxTR_HAS_BUTTONS | wxTR_NO_LINES | wxTR_LINES_AT_ROOT | wxTR_HIDE_ROOT | wxBORDER_NONE) {
    Images marks;
    // The order counts: showMarksBelow uses the number of a mark as image index, so 0 shows the
    // cross, 1 the tick and 2 the question mark.
    for (const char* icon : {"cross", "tick", "question"})
        marks.push_back(iconStore().getBitmap(icon));
    if (withMarks) SetImages(marks);
    Bind(wxEVT_TREE_SEL_CHANGED, [this](wxTreeEvent&) {
        if (!m_isFilling && !IsBeingDeleted()) onSelected();
    });
}

void HelpTree::fill(const HelpEntries& entries) {
    m_isFilling = true;
    wxON_BLOCK_EXIT_SET(m_isFilling, false);
    // Read before the rows are cleared, since the topic is looked up in them.
    const auto selected = selectedTopic();
    m_rows.clear();
    DeleteAllItems();
    append(AddRoot(wxString()), entries);
    showMarks(entries);
    if (selected) selectTopic(*selected);
}

void HelpTree::append(const wxTreeItemId& parent, const HelpEntries& entries) {
    for (const HelpEntry& entry : entries) {
        const wxTreeItemId item = AppendItem(parent, entry.label);
        if (!entry.topic.itemId.empty()) m_rows.push_back({item, entry.topic, entry.label});
        append(item, entry.children);
    }
}

void HelpTree::showMarks(const HelpEntries& entries) {
    if (HasImages()) showMarksBelow(GetRootItem(), entries);
}

void HelpTree::showMarksBelow(const wxTreeItemId& parent, const HelpEntries& entries) {
    wxTreeItemIdValue cookie;
    wxTreeItemId item = GetFirstChild(parent, cookie);
    // Items and entries are paired by position, not by topic, and the walk ends when either side
    // runs out.
    for (auto entry = entries.begin(); item && entry != entries.end(); ++entry, item = GetNextSibling(item)) {
        SetItemImage(item, static_cast<int>(entry->mark));
        showMarksBelow(item, entry->children);
    }
}

void HelpTree::markChanged(const HelpTopic& topic, bool changed) {
    // Built from the label kept in the row, so marking a topic twice still gives one star.
    if (const Row* row = findHelpTreeItem(topic)) SetItemText(row->item, row->label + (changed ? "*" : ""));
}

void HelpTree::selectTopic(const HelpTopic& topic) {
    const Row* const row = findHelpTreeItem(topic);
    if (!row) return;
    SelectItem(row->item);
    EnsureVisible(row->item);
}

std::optional<HelpTopic> HelpTree::topicOf(const wxTreeItemId& item) const {
    const auto row = std::ranges::find(m_rows, item, &Row::item);
    return row == m_rows.end() ? std::nullopt : std::optional(row->topic);
}

wxString HelpTree::labelOf(const HelpTopic& topic) const {
    const Row* const row = findHelpTreeItem(topic);
    return row ? GetItemText(row->item) : topic.itemId;
}

const HelpTree::Row* HelpTree::findHelpTreeItem(const HelpTopic& topic) const {
    const auto row = std::ranges::find(m_rows, topic, &Row::topic);
    return row == m_rows.end() ? nullptr : &*row;
}
