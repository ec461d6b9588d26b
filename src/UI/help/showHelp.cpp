/*
 * Finds the help page for a tree node, a tool, a command or whatever has the keyboard, and shows
 * it in the side panel, or in a separate window when a dialog has the focus. Windows are traced to
 * their page through the explorer's records, which are built anew for each such search. The way
 * back, from a topic to the window or dialog it describes, uses the same records and then moves
 * the guide out of the way.
 */
#include "UI/help/showHelp.h"

#include "Application/configTree/configTree.h"
#include "Application/configTree/explorerRecords.h"
#include "Application/configTree/windowTitles.h"
#include "Application/desktops/windowKinds.h"
#include "Application/help/helpDatabase.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/shell/commandTable.h"
#include "Foundation/helpers/programObject.h"
#include "UI/childWindows/childFrame.h"
#include "UI/explorer/mainTreeView.h"
#include "UI/explorer/windowOpener.h"
#include "UI/framework/dialogHelp.h"
#include "UI/framework/displayScale.h"
#include "UI/help/generalHelpWindow.h"
#include "UI/help/helpSidePanel.h"
#include "UI/help/helpViewer.h"
#include "UI/help/singleWindow.h"

namespace {

constexpr std::pair<ToolHelp, const char*> toolItems[] = {
    {ToolHelp::graphLog, "log_Graph_1"},  {ToolHelp::scope, "log_Scope"},
    {ToolHelp::scatter, "log_Scatter_1"}, {ToolHelp::dyno, "log_Dyno"},
    {ToolHelp::autotune, "log_Autotune"},
};

struct CommandPage {
    int command;
    const char* scope;
    const char* itemId;
};
// Several commands may share a page. The pair of scope and item is resolved by the help database
// when a command is looked up.
constexpr CommandPage commandPages[] = {
    {Command::openProject, generalHelpScope, "projects"},
    {Command::openBaseMap, generalHelpScope, "projects"},
    {Command::exportSelectedData, generalHelpScope, "projects"},
    {Command::importSelectedData, generalHelpScope, "projects"},
    {Command::importOldProject, generalHelpScope, "oldProjects"},
    {Command::openPackage, generalHelpScope, "packages"},
    {Command::savePackage, generalHelpScope, "packages"},
    {Command::customizeKeys, generalHelpScope, "keys"},
    {Command::mathChannels, generalHelpScope, "mathChannels"},
    {Command::autotune, generalHelpScope, "autotune"},
    {Command::calibrateThrottle, "DBW", "DBWcalibrationtool"},
    {Command::userCanStream, "Other", "CANbus/UserCANstream"},
    {Command::projectComment, "Other", "Comment"},
};

ExplorerRecords allEntries() {
    ExplorerRecords entries;
    entries.build(configTree(), liveLogMap());
    return entries;
}

// A null entry and an entry without an item both give no page. The topic is copied, so it outlives
// the records it was found in.
std::optional<HelpTopic> pageOf(const ExplorerRecord* entry) {
    return entry && !entry->help.itemId.empty() ? std::optional(entry->help) : std::nullopt;
}

std::optional<HelpTopic> pageOf(const eChildFrame& window) {
    const auto isShownIn = [&](const ExplorerRecord& entry) {
        const auto subject = subjectOf(entry, mainMemoryMap());
        if (!subject || subject->kind != window.source().kind) return false;
        // For a numbered kind, any window of that kind matches the entry. For the others it must
        // be the very window that the opener finds for the subject.
        return windowKind(subject->kind).isNumbered() || windowOpener().find(*subject) == &window;
    };
    const ExplorerRecords entries = allEntries();
    const auto entry = std::ranges::find_if(entries.all(), isShownIn);
    return pageOf(entry == entries.all().end() ? nullptr : &*entry);
}

void showOver(wxWindow& dialog, const HelpTopic& topic) {
    auto& window = showSingleWindow<eCustomHelpWindow>(dialog);
    eHelpViewer& viewer = window.viewer();
    // The window may be one that was already open, so its link handler is set each time: links
    // then stay inside the viewer.
    viewer.openInstead = [](const HelpTopic&) { return false; };
    viewer.showHelp(topic);
}

void showInPanel(const HelpTopic& topic) {
    eHelpSidePanel& panel = ProgramObject<eHelpSidePanel>::get();
    panel.setOpen(true);
    panel.viewer().showHelp(topic);
}

/// To the side where there is more room, and as narrow as that is.
void moveAside(wxWindow& guide, const wxRect& page) {
    wxRect place = guide.GetScreenRect();
    // A guide that does not cover the page keeps its place and size.
    if (!place.Intersects(page)) return;
    const wxRect screen = wxGetClientDisplayRect();
    const int left = page.x - screen.x, right = screen.GetRight() - page.GetRight();
    // With a screen from 0 to 1919 and a page from 500 to 1499, left is 500 and right is 420, so a
    // guide 600 wide shrinks to 500 and goes to x 0. With the page from 100 to 1099, right is 820,
    // the guide keeps its 600 and goes to 1320. The lower limit of 300, before scaling, keeps it
    // readable even if it then overlaps the page.
    place.width = std::min(place.width, std::max({left, right, scaled(300)}));
    place.x = left > right ? screen.x : screen.GetRight() + 1 - place.width;
    guide.SetSize(place);
}

} // namespace

void showHelp(const eTreeNode& node) {
    showInPanel(helpTopicOf(node));
}

void showHelp(ToolHelp tool) {
    for (const auto& [candidate, itemId] : toolItems)
        if (candidate == tool) showInPanel(miscHelpTopic(itemId));
}

bool showHelpOfFocus() {
    // Without a focused window both pointers are null, the loop below does not run, and the answer
    // is false.
    wxWindow* const focus = wxWindow::FindFocus();
    wxWindow* const top = wxGetTopLevelParent(focus);
    if (dynamic_cast<wxDialog*>(top)) {
        showOver(*top, DialogHelp::topic());
        return true;
    }
    // Climbs from the focused control towards the top level window, which is itself not examined.
    // The innermost window with a page wins; an explorer whose selected entry has none lets the
    // search go on to its parents.
    for (const wxWindow* window = focus; window != top; window = window->GetParent()) {
        std::optional<HelpTopic> page;
        if (const auto* const child = dynamic_cast<const eChildFrame*>(window)) page = pageOf(*child);
        if (const auto* const explorer = dynamic_cast<const eMainTreeView*>(window))
            page = pageOf(explorer->selectedEntry());
        if (!page) continue;
        showInPanel(*page);
        return true;
    }
    return false;
}

HelpTopic helpTopicOf(int command) {
    // A command that is not in the table gets the introduction.
    const auto row = std::ranges::find(commandPages, command, &CommandPage::command);
    return row == std::end(commandPages) ? generalHelpTopic(introductionItem)
                                         : helpDatabase().resolve({row->scope, row->itemId});
}

bool openSubjectOf(const HelpTopic& topic, wxWindow& guide) {
    const ExplorerRecords entries = allEntries();
    for (const ExplorerRecord& entry : entries.all()) {
        // The first entry with this topic decides; later ones with the same topic are not tried,
        // even if this one opens nothing.
        if (entry.help != topic) continue;
        // The group test must come before the cast, which takes the node for an eParamBlock
        // without checking. If showDialog answers false, the entry is treated as one with a
        // window.
        if (entry.node && !entry.node->isGroup() &&
            windowOpener().showDialog(guide, static_cast<const eParamBlock&>(*entry.node)))
            return true;
        const auto subject = subjectOf(entry, mainMemoryMap());
        if (!subject) return false;
        windowOpener().bringToFront(*subject);
        // Asked after bringToFront, because the place of the window is needed. If none is found
        // the guide stays where it is, and the topic still counts as opened.
        if (const eChildFrame* const page = windowOpener().find(*subject))
            moveAside(guide, page->GetScreenRect());
        return true;
    }
    return false;
}
