#include "UI/autotune/autotuneSettings.h"

#include "Application/autotune/autotuneRecord.h"
#include "Application/configTree/configTree.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/texts/textNames.h"
#include "UI/desktops/childrenManager.h"
#include "UI/framework/messageBoxes.h"
#include "UI/properties/propertyWindow.h"

void showAutotuneSettings(wxWindow* parent) {
    eAutotuneRecord& record = autotuneRecord();
    AutotuneLimits& limits = record.limits;
    const bool asksForLog = hasTwoLogs(frameStore());
    ePropertyWindow window(parent, localizedText(Text::autotune), [&] {
        PropertyRows rows{numberRow("Minimum RPM", limits.minRpm, {500, 14900, 10}),
                          numberRow("Maximum RPM", limits.maxRpm, {1000, 15000, 10}),
                          numberRow("Minimum TPS(%)", limits.minTps, {0, 99}),
                          numberRow("Maximum TPS(%)", limits.maxTps, {1, 100}),
                          numberRow("Minimum MAP(kPa)", limits.minMap, {20, 399}),
                          numberRow("Maximum MAP(kPa)", limits.maxMap, {21, 400}),
                          numberRow("Transients delay(ms)", limits.transientDelayMs, {100, 1000}),
                          numberRow("VE table", record.veTableNumber, {1, 2})};
        if (asksForLog)
            rows.push_back(
                choiceRow("Learn from", limits.onlyLiveFrames, {{"Opened log", 0}, {"Live log", 1}}));
        return rows;
    });
    if (!window.layoutAndShow(340, 220)) return;
    const auto analysed = record.runFromLog(liveData(), mainMemoryMap(), configTree());
    childrenManager().updateAllChildren(); // the results, and in log graphs why frames were left out
    showFailure(parent, analysed, "Autotune");
}
