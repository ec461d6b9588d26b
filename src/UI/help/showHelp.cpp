#include "UI/help/showHelp.h"

#include "Foundation/helpers/programObject.h"
#include "UI/help/helpBookWindow.h"
#include "UI/help/helpSidePanel.h"
#include "UI/help/helpViewer.h"

namespace {

constexpr std::pair<ToolHelp, const char*> toolItems[] = {
    {ToolHelp::graphLog, "log_Graph_1"},  {ToolHelp::scope, "log_Scope"},
    {ToolHelp::scatter, "log_Scatter_1"}, {ToolHelp::dyno, "log_Dyno"},
    {ToolHelp::autotune, "log_Autotune"},
};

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

void openHelpBookOnF1(wxWindow& window) {
    window.Bind(wxEVT_CHAR_HOOK, [&window](wxKeyEvent& event) {
        if (event.GetKeyCode() != WXK_F1 || event.HasAnyModifiers()) return event.Skip();
        showChmHelp(*wxGetTopLevelParent(&window), window.GetLabel());
    });
}
