/*
 * Shows autotune results in a 3D table window, one view at a time, and publishes the selected
 * cells in the shared record while the window is active. Changes of view and rebuilds both end in
 * showView, which fills the table, sets the title and announces the change.
 */
#include "UI/autotune/autotuneWindow.h"

#include "Application/configTree/configTree.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "UI/autotune/autotuneSettings.h"
#include "UI/help/showHelp.h"

// The base class takes node and table from results before the pointer moves into the member, as
// bases are built first.
eChildTable3DAutoTune::eChildTable3DAutoTune(MdiArea& area, std::unique_ptr<ResultTable> results)
    : eChildTable3D(area, results->node, results->table), m_results(std::move(results)) {
    m_table.model.autotuneView = true;
    m_table.model.marks = &autotuneRecord().marks();
    m_table.allowEdits(true);

    std::vector<ChildTool> tools = viewTools();
    tools.emplace_back();
    tools.push_back({.label = "Refresh autotune",
                     .icon = "refresh",
                     .run = [this] { showAutotuneSettings(this); },
                     .isPossible = [] { return frameStore().hasFrames(); }});
    tools.emplace_back();
    for (const ResultView& view : resultViews)
        tools.push_back({.label = view.label,
                         .icon = view.icon,
                         .run = [this, &view] { showView(view); },
                         .isOn = [this, &view] { return m_shown == &view; }});
    tools.emplace_back();
    tools.push_back({.label = "Help", .icon = "help", .run = [] { showHelp(ToolHelp::autotune); }});
    setTools(std::move(tools));
    showView(*m_shown);
}

void eChildTable3DAutoTune::showView(const ResultView& view) {
    m_shown = &view;
    // If no table can be tuned, the last contents remain.
    if (const eParamBlock* tuned = autotuneRecord().tunedNode(mainMemoryMap(), configTree()))
        m_results->show(*tuned, view);
    SetTitle(localizedText(view.title));
    tableChanged();
}

void eChildTable3DAutoTune::rebuild() {
    // The record must follow the memory map before the table is rebuilt and the current view
    // filled again.
    autotuneRecord().followTable(mainMemoryMap());
    eChildTable3D::rebuild();
    showView(*m_shown);
}

void eChildTable3DAutoTune::onActivate(bool active) {
    eChildTable3D::onActivate(active);
    // Clearing after the base call also removes a selection published during it.
    if (!active) autotuneRecord().publishedSelection.reset();
}

bool eChildTable3DAutoTune::Destroy() {
    // Nothing may touch the window after the base call, so the selection is withdrawn first.
    autotuneRecord().publishedSelection.reset();
    return eChildTable3D::Destroy();
}

void eChildTable3DAutoTune::tableChanged() {
    if (m_table.showsSelection) autotuneRecord().publishedSelection = m_table.selection.cells();
    eChildTable3D::tableChanged();
}
