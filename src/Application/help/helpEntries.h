#pragma once

#include "Application/help/helpTopic.h"

#include <vector>

class HelpFiles;
struct HelpSubjects;

/// How the editor's tree marks an entry. The numbers are those of its pictures.
enum class HelpMark {
    cross,   ///< not written
    tick,    ///< written, with all below it
    question ///< written, but not all below it
};

/// One row of a tree of help items.
struct HelpEntry {
    wxString label;
    HelpTopic topic; ///< without an item id for a row that only holds others
    HelpMark mark = HelpMark::cross;
    std::vector<HelpEntry> children{};
};
using HelpEntries = std::vector<HelpEntry>;

/// The topics of the general help, nested as the `entry` elements of its table of contents are. A file that
/// cannot be read gives none, and an error in the log.
HelpEntries generalHelpEntries(HelpFiles& files);

/// The configuration tree. Numbered siblings that share an item have one row.
HelpEntries configurationEntries(HelpFiles& files, const HelpSubjects& subjects);

/// All that the editor offers: the configuration tree, "MISC" and "GENERAL HELP".
HelpEntries editorEntries(HelpFiles& files, const HelpSubjects& subjects);

/// A line for each entry with a bar of how much of it is written, the most complete first.
wxString helpReport(const HelpEntries& entries);
