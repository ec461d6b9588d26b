#include "UI/autotune/autotuneCommands.h"

#include "Application/configTree/configTree.h"
#include "Application/configTree/windowSubject.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/texts/textNames.h"
#include "UI/autotune/autotuneSettings.h"
#include "UI/autotune/autotuneWindow.h"
#include "UI/explorer/windowOpener.h"
#include "UI/framework/messageBoxes.h"

void runAutotune(wxWindow* parent) {
    if (!frameStore().hasFrames()) return showInformation(parent, Text::autotuneNeedsLog, "Autotune");
    showAutotuneSettings(parent);
    windowOpener().bringToFront({.kind = eChildKind::autotune});
}

eChildFrame* openAutotuneWindow(MdiArea& area, const WindowSubject&) {
    const eParamBlock* tuned = autotuneRecord().tunedNode(mainMemoryMap(), configTree());
    if (!tuned || !frameStore().hasFrames()) return nullptr;
    return openChild<eChildTable3DAutoTune>(area, std::make_unique<ResultTable>(*tuned, autotuneRecord()));
}
