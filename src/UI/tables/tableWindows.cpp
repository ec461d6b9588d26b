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
#include "UI/tables/tableWindow2D.h"
#include "UI/tables/tableWindow3D.h"

#include <wx/log.h>

eChildFrame* openTable(MdiArea& area, const WindowSubject& subject) {
    const eParamBlock& node = *subject.node;
    eMemoryMapTblEntry* table = mainMemoryMap().getTable(node.variable);
    if (!table) return nullptr;
    eChildFrame* window = table->height == 1
                              ? static_cast<eChildFrame*>(openChild<eChildTable2D>(area, node, *table))
                              : openChild<eChildTable3D>(area, node, *table);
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
