#include "UI/mainFrame/frameCommands.h"

#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/shell/commandTable.h"
#include "Core/link/communication.h"
#include "UI/childWindows/childFrame.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/desktops/tabbedView.h"
#include "UI/framework/dialogHelp.h"
#include "UI/framework/typedEntry.h"
#include "UI/help/showHelp.h"
#include "UI/mainFrame/mainFrame.h"

#include <wx/toolbar.h>

#include <algorithm>

namespace {

/// These take the project's values elsewhere, or its windows away: what stands typed has to be stored first.
/// No other command touches it. Most open a dialog, and the number may be half typed; Undo would undo it at
/// once; and stopping the engine waits for nothing. The text stays in its field, and is gone on with. Only a
/// command that leads to another window ends the edit, as a click there does.
bool needsTypedValues(int command) {
    using namespace Command;
    constexpr int commands[] = {saveProject,    saveProjectAsXml, savePackage, exportSelectedData,
                                compareProject, makePermanent,    openLayout,  restoreDesktops};
    return std::ranges::count(commands, command);
}

} // namespace

FrameCommands::FrameCommands(QorFrame& frame, std::span<const CommandHandler> handlers)
    : m_frame(frame), m_handlers(handlers), m_menus(frame), m_toolBar(createToolBar(frame)) {
    frame.Bind(wxEVT_MENU, &FrameCommands::onCommand, this);
    wxEvtHandler::AddFilter(this);
}

FrameCommands::~FrameCommands() {
    wxEvtHandler::RemoveFilter(this);
}

CommandSituation FrameCommands::situation() const {
    const eCommunication& link = communication();
    const eUndo& undo = mainMemoryMap().undo;
    return {.isConnected = link.isConnected(),
            .isLoggingMode = link.isLoggingMode(),
            .isEcuLocked = link.isLocked(),
            .isUpgradeRunning = link.isUpgradeRunning(),
            .hasLiveFrames = frameStore().hasFrames(),
            .canUndo = undo.canUndo(),
            .canRedo = undo.canRedo(),
            .firmwareVersion = link.firmware().version};
}

const CommandHandler* FrameCommands::findHandler(int command) const {
    const auto found = std::ranges::find_if(
        m_handlers, [=](const CommandHandler& row) { return command >= row.first && command <= row.last; });
    return found == m_handlers.end() ? nullptr : &*found;
}

bool FrameCommands::isEnabled(int command) const {
    return isCommandEnabled(command, situation());
}

int FrameCommands::FilterEvent(wxEvent& event) {
    return event.GetEventType() == wxEVT_MENU && !isEnabled(event.GetId()) ? Event_Processed : Event_Skip;
}

void FrameCommands::onCommand(wxCommandEvent& event) {
    const CommandHandler* handler = findHandler(event.GetId());
    if (!handler) return event.Skip();
    if (needsTypedValues(event.GetId()) && !commitTypedEntries(m_frame.area())) return;
    const DialogHelp help(helpTopicOf(event.GetId()));
    handler->run(m_frame, event.GetId() - handler->first);
}

void FrameCommands::refresh() {
    const CommandSituation now = situation();
    for (eChildFrame* child : m_frame.area().children())
        child->setEnabled(!now.isBlocked());
    m_frame.area().refreshWindowList();
    if (m_shown == now) return;
    m_shown = now;

    m_menus.enable([this](int command) { return isEnabled(command); });
    for (const ToolRow& tool : toolTable())
        if (tool.id && m_toolBar->FindById(tool.id))
            m_toolBar->EnableTool(tool.id, isEnabled(tool.id) && (now.isConnected || !tool.needsConnection));
    relabel();
}

void FrameCommands::relabel() {
    m_menus.relabel(communication().isConnected());
    m_frame.desktopBar().updateMenu();
}
