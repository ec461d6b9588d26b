#pragma once

#include "Application/help/helpEntries.h"

#include <wx/treectrl.h>

/// A tree of help items to choose from.
class HelpTree : public wxTreeCtrl {
public:
    /// `withMarks` shows before each entry how far it is written.
    HelpTree(wxWindow* parent, bool withMarks);

    /// The selected topic stays selected if it is still there, and nobody is told.
    void fill(const HelpEntries& entries);
    /// For the same entries, after their marks have changed.
    void showMarks(const HelpEntries& entries);
    /// Puts "*" behind the label of a topic, or takes it away.
    void markChanged(const HelpTopic& topic, bool changed);

    /// A topic without an entry changes nothing.
    void selectTopic(const HelpTopic& topic);
    /// None for an entry that only holds others, and for no entry.
    std::optional<HelpTopic> topicOf(const wxTreeItemId& item) const;
    std::optional<HelpTopic> selectedTopic() const { return topicOf(GetSelection()); }
    /// As it is shown.
    wxString labelOf(const HelpTopic& topic) const;

    std::function<void()> onSelected = [] {};

private:
    struct Row {
        wxTreeItemId item;
        HelpTopic topic;
        wxString label;
    };

    void append(const wxTreeItemId& parent, const HelpEntries& entries);
    void showMarksBelow(const wxTreeItemId& parent, const HelpEntries& entries);
    const Row* findHelpTreeItem(const HelpTopic& topic) const;

    std::vector<Row> m_rows;
    bool m_isFilling = false;
};
