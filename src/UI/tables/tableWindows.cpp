#include "UI/tables/tableWindows.h"

#include "Application/configTree/treeNodes.h"
#include "Application/configTree/windowSubject.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/windowClass.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/settings/optionsFile.h"
#include "Foundation/texts/textNames.h"
#include "UI/desktops/childrenManager.h"
#include "UI/framework/messageBoxes.h"
#include "UI/tables/tableWindow3D.h"

#include <wx/log.h>

eChildFrame* openTable(MdiArea& area, const WindowSubject& subject) {
    const eParamBlock& node = *subject.node;
    const eMemoryMapTblEntry* table = mainMemoryMap().getTable(node.variable);
    if (!table || table->height == 1) return nullptr;
    auto* window = openChild<eChildTable3D>(area, node);
    if (!isKnownWindowClass(node.wndClass))
        window->CallAfter([wndClass = node.wndClass] {
            showInformation(nullptr, localizedText(Text::unknownWindowClass, wndClass), Text::loadingXmlFile);
        });
    return window;
}

bool historyLinesShown() {
    return appSettings().getValue(Option::table3dHistoryLinesVisible) != 0;
}

void setHistoryLines(bool show) {
    if (show == historyLinesShown()) return;
    appSettings().setValue(Option::table3dHistoryLinesVisible, show);
    childrenManager().updateAllChildren();
    if (const auto saved = saveConfig(); !saved) wxLogError("%s", saved.error());
}
