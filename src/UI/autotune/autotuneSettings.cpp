/*
 * Asks for the limits, analyses the log straight into the shared record, and takes the results
 * back if the user does not want them. The child windows are updated at the end, when it is
 * settled which results stay.
 */
#include "UI/autotune/autotuneSettings.h"

#include "Application/autotune/autotuneRecord.h"
#include "Application/configTree/configTree.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/texts/textNames.h"
#include "UI/desktops/childrenManager.h"
#include "UI/framework/messageBoxes.h"
#include "UI/properties/measureRow.h"
#include "UI/properties/propertyWindow.h"

bool showAutotuneSettings(wxWindow* parent) {
    eAutotuneRecord& record = autotuneRecord();
    AutotuneLimits& limits = record.limits;
    ePropertyWindow window(parent, localizedText(Text::autotune), [&] {
        PropertyRows rows{infoRow("Log", liveData().logTitle()),
                          numberRow("Minimum RPM", limits.minRpm, {500, 14900, 10}),
                          numberRow("Maximum RPM", limits.maxRpm, {1000, 15000, 10}),
                          measureRow("Minimum TPS", "TPS", limits.minTps, {0, 99}),
                          measureRow("Maximum TPS", "TPS", limits.maxTps, {1, 100}),
                          measureRow("Minimum MAP", "MAP", limits.minMap, {20, 399}),
                          measureRow("Maximum MAP", "MAP", limits.maxMap, {21, 400}),
                          numberRow("Transients delay (ms)", limits.transientDelayMs, {100, 1000}),
                          numberRow("VE table", record.veTableNumber, {1, 2})};
        return rows;
    });
    if (!window.layoutAndShow(460, 220)) return false;
    // The copy is made after the dialog, so going back to it restores the results but keeps the
    // limits just entered.
    const eAutotuneRecord before = record;
    const auto analysed = record.runFromLog(liveData(), mainMemoryMap(), configTree());
    const wxString question =
        localizedText(Text::logOfOtherTable) + "\n\n" + localizedText(Text::askContinue);
    // The order spares needless questions: a failure is reported and ends the test, and only a log
    // of another table needs the user's consent.
    const bool isWanted =
        !showFailure(parent, analysed, "Autotune") &&
        (!record.isLogOfOtherTable() || confirm(parent, {.text = question, .caption = Text::autotune}));
    // Only an analysis that succeeded and was then turned down is undone.
    if (analysed && !isWanted) record = before;
    // Updating any earlier would show results that may be withdrawn a moment later.
    childrenManager().updateAllChildren(); // the results, and in log graphs why frames were left out
    return isWanted;
}
