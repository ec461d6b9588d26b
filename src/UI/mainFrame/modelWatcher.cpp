/*
 * Passes changes of the main memory map on to the frame's windows. The object enters itself as the
 * map's watcher for its lifetime and also listens to the map's home, so calls reach it on two
 * paths. Both update the child windows; changed values may also bring a note to the status bar.
 */
#include "UI/mainFrame/modelWatcher.h"

#include "Application/autotune/autotuneRecord.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/axisSources.h"
#include "Core/link/communication.h"
#include "Foundation/texts/textNames.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/framework/typedEntry.h"
#include "UI/mainFrame/frameCommands.h"
#include "UI/mainFrame/frameLink.h"
#include "UI/mainFrame/mainFrame.h"
#include "UI/mainFrame/statusBar.h"

ModelWatcher::ModelWatcher(QorFrame& frame)
    : m_frame(frame), m_listener(mainMemoryMap().home, [this](auto) { valuesReplaced(); }) {
    mainMemoryMap().watcher = this;
}

ModelWatcher::~ModelWatcher() {
    mainMemoryMap().watcher = nullptr;
}

void ModelWatcher::undoHistoryChanged() {
    m_undoGuard.historyChanged(mainMemoryMap().undo);
    m_frame.commands().refresh();
    m_frame.desktops().updateAllChildren();
}

void ModelWatcher::valuesChanged() {
    autotuneRecord().followFuelSettings(mainMemoryMap());
    selectFuelTrimAxes(mainMemoryMap()); // an undo may have given them another sign, which files depend on
    m_frame.desktops().updateAllChildren();
    m_frame.explorer().refreshFunctionLabels();
    tellWhatStaysHere();
}

/// Once, of the first edit.
void ModelWatcher::tellWhatStaysHere() {
    if (!communication().isOnlyWatched()) return;
    const std::pair now(mainMemoryMap().home.stays(), m_frame.link().reasonToWatch());
    // The exchange stores the new pair and compares the old one, so the same stay with the same
    // reason is told once, and a change of either is told again. An empty reason returns before
    // the exchange and leaves m_told as it was.
    if (now.second.empty() || std::exchange(m_told, now) == now) return;
    m_frame.statusBar().say(localizedText(Text::editStaysInClient) + " " + now.second);
}

// The label refresh is put off to the event loop. Its lambda holds the frame and not this watcher,
// so it does not depend on the watcher when it runs.
void ModelWatcher::valuesReplaced() {
    autotuneRecord().followFuelSettings(mainMemoryMap());
    forgetTypedEntries(m_frame.area());
    m_frame.desktops().updateAllChildren();
    // The values may be on their way still, and with them other definitions.
    m_frame.CallAfter([&frame = m_frame] { frame.explorer().refreshFunctionLabels(); });
}
