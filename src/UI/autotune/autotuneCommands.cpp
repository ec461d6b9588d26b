/*
 * Checks whether tuning is possible, asks for the limits, analyses the log and shows the proposals
 * in a 3D table window. The command and the window meet in the shared autotune record: the
 * analysis writes its results there, and the window takes its marks and the tuned table from it
 * and publishes the selected cells in it. The window can start the analysis again through its own
 * tool, and an update of the child windows then brings in the new results.
 */
#include "UI/autotune/autotuneCommands.h"

#include "Application/autotune/autotuneRecord.h"
#include "Application/autotune/resultTable.h"
#include "Application/configTree/configTree.h"
#include "Application/configTree/windowSubject.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Core/link/communication.h"
#include "Foundation/texts/textNames.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/desktops/childrenManager.h"
#include "UI/explorer/windowOpener.h"
#include "UI/framework/messageBoxes.h"
#include "UI/help/showHelp.h"
#include "UI/logGraph/logCommands.h"
#include "UI/properties/measureRow.h"
#include "UI/properties/propertyWindow.h"
#include "UI/tables/tableWindow3D.h"

#include <memory>

namespace {

/// Asks which frames of the log count and which VE table is tuned. OK runs the analysis; what was entered
/// stays after Cancel, too. Answers whether there are new results; else the old ones stay.
bool showAutotuneSettings(wxWindow* parent) {
    eAutotuneRecord& record = autotuneRecord();
    AutotuneLimits& limits = record.limits;
    // The rows work on the record itself and not on a copy, which is why entries outlast a Cancel.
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
    // Whether the log may be used is asked only after OK; Cancel ends the matter without a further
    // question.
    if (!window.layoutAndShow(460, 220) || !mayUseLog(parent)) return false;
    const auto analysed = record.runFromLog(liveData(), mainMemoryMap(), configTree());
    // This comes before the failure is reported, so the windows are already up to date behind the
    // message.
    childrenManager().updateAllChildren(); // the results, and in log graphs why frames were left out
    return !showFailure(parent, analysed, "Autotune");
}

/// Shows what autotune has made of a log, in one view at a time. Nothing in it can be edited; its commands
/// apply the selected proposals to the VE table.
class eChildTable3DAutoTune : public eChildTable3D {
public:
    eChildTable3DAutoTune(MdiArea& area, std::unique_ptr<ResultTable> results)
        : eChildTable3D(area, results->node, results->table), m_results(std::move(results)) {
        m_table.model.autotuneView = true;
        // The model gets only the address of the marks, so the record has to outlive the window.
        m_table.model.marks = &autotuneRecord().marks();
        m_table.allowEdits(true);

        std::vector<ChildTool> tools = viewTools();
        tools.emplace_back();
        tools.push_back({.label = "Refresh autotune",
                         .icon = "refresh",
                         .run = [this] { showAutotuneSettings(this); },
                         .isPossible = [] { return frameStore().hasFrames(); }});
        tools.emplace_back();
        // The tools keep references to entries of resultViews, not to a loop copy. That makes the
        // comparison of addresses in isOn a valid test for the view in use.
        for (const ResultView& view : resultViews)
            tools.push_back({.label = view.label,
                             .icon = view.icon,
                             .run = [this, &view] { showView(view); },
                             .isOn = [this, &view] { return m_shown == &view; }});
        tools.emplace_back();
        tools.push_back({.label = "Help", .icon = "help", .run = [] { showHelp(ToolHelp::autotune); }});
        setTools(std::move(tools));
        // The first call fills the table and sets the title; m_shown starts at the first view.
        showView(*m_shown);
    }

    // The record follows the memory map before the base class rebuilds, so both work from the same
    // table. Filling the view comes last and keeps the one the user had chosen.
    void rebuild() override {
        autotuneRecord().followTable(mainMemoryMap());
        eChildTable3D::rebuild();
        showView(*m_shown);
    }

    void onActivate(bool active) override {
        eChildTable3D::onActivate(active);
        // The selection counts only while this window is active. The reset follows the base class,
        // so that anything published during its call is cleared as well.
        if (!active) autotuneRecord().publishedSelection.reset();
    }

    bool Destroy() override {
        // Here the reset comes first, because the window may no longer exist after the base class
        // has destroyed it.
        autotuneRecord().publishedSelection.reset();
        return eChildTable3D::Destroy();
    }

private:
    void tableChanged() override {
        // A selection that is not shown is not published, and what was published before stays.
        if (m_table.showsSelection) autotuneRecord().publishedSelection = m_table.selection.cells();
        eChildTable3D::tableChanged();
    }

    void showView(const ResultView& view) {
        m_shown = &view;
        // Without a tuned table the old contents stay, though the title and the marked tool
        // change.
        if (const eParamBlock* tuned = autotuneRecord().tunedNode(mainMemoryMap(), configTree()))
            m_results->show(*tuned, view);
        SetTitle(localizedText(view.title));
        // The contents may have changed under an unchanged selection, so the change is announced
        // by hand.
        tableChanged();
    }

    std::unique_ptr<ResultTable> m_results;
    const ResultView* m_shown = resultViews;
};

/// Why the user cannot tune now; none when he can.
Text obstacle() {
    // The lock is tested first: with a locked ECU and no log, the user hears of the lock.
    if (communication().isLocked()) return Text::ecuIsLocked;
    return frameStore().hasFrames() ? Text::none : Text::autotuneNeedsLog;
}

} // namespace

void runAutotune(wxWindow* parent) {
    if (obstacle() != Text::none) return showInformation(parent, obstacle(), "Autotune");
    // After Cancel or a failed analysis no window is raised.
    if (showAutotuneSettings(parent)) windowOpener().bringToFront({.kind = eChildKind::autotune});
}

eChildFrame* openAutotuneWindow(MdiArea& area, const WindowSubject&) {
    if (obstacle() != Text::none) {
        // While desktops load, the program itself reopens the window, so it stays away without a
        // message.
        if (!area.desktops().desktopsLoading())
            showInformation(wxGetTopLevelParent(&area), obstacle(), "Autotune");
        return nullptr;
    }
    const eParamBlock* tuned = autotuneRecord().tunedNode(mainMemoryMap(), configTree());
    // A null node has to end here, since the result table is built from a reference to it.
    if (!tuned) return nullptr;
    // The window takes over the result table and keeps it as long as it lives.
    return openChild<eChildTable3DAutoTune>(
        area, std::make_unique<ResultTable>(*tuned, mainMemoryMap(), autotuneRecord()));
}
