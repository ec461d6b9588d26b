/*
 * Builds the trees of help items that the editor shows and sums them up as text. The general help
 * follows its table of contents, the configuration follows the tree's nodes, and the explorer's
 * windows are gathered under two rows. `editorEntries` joins the three. The states of the items
 * become marks while the rows are made, and `helpReport` counts from those marks alone.
 */
#include "Application/help/helpEntries.h"

#include "Application/configTree/configTree.h"
#include "Application/help/helpDatabase.h"
#include "Foundation/helpers/xmlHelpers.h"

#include <wx/log.h>

namespace {

HelpMark markOf(HelpState state) {
    if (state == HelpState::generated) return HelpMark::cross;
    return state == HelpState::edited ? HelpMark::tick : HelpMark::question;
}

HelpEntries readContents(const wxXmlNode& parent, const HelpScopeFile& generalHelp) {
    HelpEntries entries;
    for (const wxXmlNode& element : XmlChildren(&parent, "entry")) {
        const wxString id = element.GetAttribute("id");
        // An id without an item still gets a row, with the id as its label.
        const wxXmlNode* const item = generalHelp.findItemById(id);
        entries.push_back({item ? item->GetAttribute("name", id) : id, generalHelpTopic(id),
                           helpStateOf(item) == HelpState::edited ? HelpMark::tick : HelpMark::cross,
                           readContents(element, generalHelp)});
    }
    return entries;
}

/// Gives a node its row among `siblings`. True when it and all below it are written.
bool addNode(const eTreeNode& node, HelpEntries& siblings, HelpFiles& files) {
    const HelpTopic topic = helpTopicOf(node);
    // `entry` points into `siblings`. The recursion below adds only to `entry->children`, so it
    // stays valid.
    auto entry = std::ranges::find(siblings, topic, &HelpEntry::topic);
    if (entry == siblings.end()) entry = siblings.insert(entry, {node.name, topic});

    const HelpState state = files.helpState(topic);
    bool isComplete = state == HelpState::edited;
    if (node.isGroup()) {
        // A child with its group's own path is passed over unless it is a group itself. `&=` does
        // not short-circuit, so the other children get their rows even after one has turned out
        // incomplete.
        for (const auto& child : static_cast<const eTreeGroup&>(node).children)
            if (child->isGroup() || child->path != node.path)
                isComplete &= addNode(*child, entry->children, files);
        // An edited group with one unedited child gets a question mark. A group that is itself
        // unedited gets a cross, whatever is below it.
        entry->mark = isComplete                   ? HelpMark::tick
                      : state == HelpState::edited ? HelpMark::question
                                                   : HelpMark::cross;
    } else {
        // Only `generated` puts a cross on a leaf, whereas the groups above it ask for `edited`.
        entry->mark = state == HelpState::generated ? HelpMark::cross : HelpMark::tick;
    }
    return isComplete;
}

HelpEntry miscEntry(HelpFiles& files, const HelpSubjects& subjects) {
    HelpEntry log{"Log", miscHelpTopic({})}, gauge{"Gauge", miscHelpTopic({})};
    std::vector<ExplorerRecord> windows = subjects.windowEntries();
    std::ranges::sort(windows, {}, [](const ExplorerRecord& window) { return window.help.itemId; });
    for (const ExplorerRecord& window : windows)
        (window.tool.kind == eChildKind::gauge ? gauge : log)
            .children.push_back({window.label, window.help, markOf(files.helpState(window.help))});
    // The list copies both rows, so they must be filled by now. No mark is set here, so all three
    // keep the default cross.
    return {.label = "MISC", .topic = miscHelpTopic({}), .children = {log, gauge}};
}

struct Progress {
    wxString label;
    int done = 0;
    int total = 0;

    // Counts the entry itself too, so `total` is at least 1 before `percent` divides by it. A
    // question mark counts as done.
    void count(const HelpEntry& entry) {
        ++total;
        done += entry.mark != HelpMark::cross;
        for (const HelpEntry& child : entry.children)
            count(child);
    }
    // Rounds down: 2 of 3 give 66.
    int percent() const { return done * 100 / total; }
};

} // namespace

HelpEntries generalHelpEntries(HelpFiles& files) {
    const wxString scopeFile = generalHelpTopic({}).scopeFile;
    const auto contents = loadXmlFile(files.folders().scopePath(helpContentsFile));
    // The pointer lasts until the next question about this file, so nothing may ask `files` for it
    // while `readContents` is at work.
    const HelpScopeFile* const generalHelp = files.scope(scopeFile);
    if (!contents)
        wxLogError("Failed to load TOC XML");
    else if (!generalHelp)
        wxLogError("Failed to load Help XML: %s", files.folders().scopePath(scopeFile));
    else if (!generalHelp->items())
        wxLogError("Invalid XML structure in TOC or Help file.");
    else
        return readContents(*contents->GetRoot(), *generalHelp);
    return {};
}

HelpEntries configurationEntries(HelpFiles& files, const HelpSubjects& subjects) {
    HelpEntries entries;
    for (const eItem* item : subjects.tree.items())
        addNode(*item, entries, files);
    return entries;
}

HelpEntries editorEntries(HelpFiles& files, const HelpSubjects& subjects) {
    HelpEntries entries = configurationEntries(files, subjects);
    entries.push_back(miscEntry(files, subjects));
    entries.push_back(
        {.label = "GENERAL HELP", .topic = generalHelpTopic({}), .children = generalHelpEntries(files)});
    return entries;
}

wxString helpReport(const HelpEntries& entries) {
    std::vector<Progress> lines;
    for (const HelpEntry& entry : entries)
        lines.emplace_back(Progress{entry.label}).count(entry);
    // Stable, so that entries of equal percentage keep the order of the tree.
    std::ranges::stable_sort(lines, std::greater(), &Progress::percent);

    wxString report;
    for (const Progress& line : lines) {
        // Rounds to the nearest ten: 66% gives 71 / 10 = 7 signs, and then 3 * 27 / 10 = 8 blanks.
        const int bar = (line.percent() + 5) / 10;
        const int blanks = (10 - bar) * 27 / 10; // as wide as the missing signs are in a message box
        report << "[" << wxString('=', bar) << wxString(' ', blanks) << "] "
               << wxString::Format("  %s  %d%%  %i / %i \n", line.label, line.percent(), line.done,
                                   line.total);
    }
    return report;
}
