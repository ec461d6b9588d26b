#include "UI/help/showHelp.h"

#include "Application/configTree/configTree.h"
#include "Application/configTree/explorerRecords.h"
#include "Application/configTree/windowTitles.h"
#include "Application/desktops/windowKinds.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/helpers/programObject.h"
#include "UI/childWindows/childFrame.h"
#include "UI/explorer/windowOpener.h"
#include "UI/help/helpBookWindow.h"
#include "UI/help/helpSidePanel.h"
#include "UI/help/helpViewer.h"

namespace {

constexpr std::pair<ToolHelp, const char*> toolItems[] = {
    {ToolHelp::graphLog, "log_Graph_1"},  {ToolHelp::scope, "log_Scope"},
    {ToolHelp::scatter, "log_Scatter_1"}, {ToolHelp::dyno, "log_Dyno"},
    {ToolHelp::autotune, "log_Autotune"},
};

ExplorerRecords allEntries() {
    ExplorerRecords entries;
    entries.build(configTree(), liveLogMap());
    return entries;
}

void showInPanel(const HelpTopic& topic) {
    eHelpSidePanel& panel = ProgramObject<eHelpSidePanel>::get();
    panel.setOpen(true);
    panel.viewer().showHelp(topic);
}

} // namespace

void showHelp(const eTreeNode& node) {
    showInPanel(helpTopicOf(node));
}

void showHelp(ToolHelp tool) {
    for (const auto& [candidate, itemId] : toolItems)
        if (candidate == tool) showInPanel(miscHelpTopic(itemId));
}

bool showHelpOf(const eChildFrame& window) {
    const auto isShownIn = [&](const ExplorerRecord& entry) {
        const auto subject = subjectOf(entry, mainMemoryMap());
        if (!subject || subject->kind != window.source().kind) return false;
        return windowKind(subject->kind).isNumbered() || windowOpener().find(*subject) == &window;
    };
    const ExplorerRecords entries = allEntries();
    const auto entry = std::ranges::find_if(entries.all(), isShownIn);
    if (entry == entries.all().end()) return false;
    const HelpTopic topic{entry->helpScope, entry->helpId};
    const eHelpSidePanel& panel = ProgramObject<eHelpSidePanel>::get();
    if (panel.isOpen() && panel.viewer().topic() == topic)
        showChmHelp(*wxGetTopLevelParent(const_cast<eChildFrame*>(&window)), wxString());
    else
        showInPanel(topic);
    return true;
}

bool openSubjectOf(const HelpTopic& topic) {
    const ExplorerRecords entries = allEntries();
    for (const ExplorerRecord& entry : entries.all()) {
        if (HelpTopic{entry.helpScope, entry.helpId} != topic) continue;
        if (entry.node && !entry.node->isGroup() &&
            windowOpener().showDialog(static_cast<const eParamBlock&>(*entry.node)))
            return true;
        const auto subject = subjectOf(entry, mainMemoryMap());
        if (subject) windowOpener().bringToFront(*subject);
        return subject.has_value();
    }
    return false;
}
