#include "UI/autotune/autotuneCommands.h"

#include "Application/configTree/configTree.h"
#include "Application/configTree/windowSubject.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Core/link/communication.h"
#include "Foundation/texts/textNames.h"
#include "UI/autotune/autotuneSettings.h"
#include "UI/autotune/autotuneWindow.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/explorer/windowOpener.h"
#include "UI/framework/messageBoxes.h"

namespace {

/// Why the user cannot tune now; none when he can.
Text obstacle() {
    if (communication().isLocked()) return Text::ecuIsLocked;
    return frameStore().hasFrames() ? Text::none : Text::autotuneNeedsLog;
}

} // namespace

void runAutotune(wxWindow* parent) {
    if (obstacle() != Text::none) return showInformation(parent, obstacle(), "Autotune");
    if (showAutotuneSettings(parent)) windowOpener().bringToFront({.kind = eChildKind::autotune});
}

eChildFrame* openAutotuneWindow(MdiArea& area, const WindowSubject&) {
    if (obstacle() != Text::none) {
        if (!area.desktops().desktopsLoading())
            showInformation(wxGetTopLevelParent(&area), obstacle(), "Autotune");
        return nullptr;
    }
    const eParamBlock* tuned = autotuneRecord().tunedNode(mainMemoryMap(), configTree());
    if (!tuned) return nullptr;
    return openChild<eChildTable3DAutoTune>(
        area, std::make_unique<ResultTable>(*tuned, mainMemoryMap(), autotuneRecord()));
}
