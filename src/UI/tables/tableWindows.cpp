/*
 * Opens the window that fits a table's shape: a table of height 1 gets the curve window defined
 * here, any other the window for two axes. The table is looked up by the variable of the
 * configuration node, and the node's window class only decides whether a notice follows. The
 * switch for history lines lives here too; it is one application setting, so changing it updates
 * all child windows and saves the options.
 */
#include "UI/tables/tableWindows.h"

#include "Application/configTree/treeNodes.h"
#include "Application/configTree/windowSubject.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/windowClass.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/settings/optionsFile.h"
#include "Foundation/texts/textNames.h"
#include "UI/desktops/childrenManager.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/messageBoxes.h"
#include "UI/projects/selectedData.h"
#include "UI/tables/curveGraph.h"
#include "UI/tables/tableChild.h"
#include "UI/tables/tableGrid.h"
#include "UI/tables/tableWindow3D.h"
#include "UI/tables/thinSplitter.h"

#include <wx/log.h>

#include <algorithm>

namespace {

/// The child window of a table with one row: its curve, and the grid below it.
class eChildTable2D : public TableChild {
public:
    eChildTable2D(MdiArea& area, const eParamBlock& node, eMemoryMapTblEntry& table)
        : TableChild(area, {.icon = "table2D"}, node, table),
          m_graph(new eGraph2D(m_splitter, m_table, *m_grid)) {
        // As the window grows, the curve above takes four fifths of the added height and the grid
        // the rest.
        m_splitter->SetSashGravity(0.8);
        m_splitter->SetMinimumPaneSize(20);
        m_splitter->SplitHorizontally(m_graph, m_grid);
        std::vector<ChildTool> tools = partialProjectTools(this, node);
        tools.insert(tools.end(),
                     {{.label = "Restore to defaults",
                       .icon = "default",
                       .run =
                           [this] {
                               if (confirm(wxGetTopLevelParent(this), {.text = Text::askRestorePageDefaults,
                                                                       .caption = Text::pleaseConfirm}))
                                   tableEdited(m_table.edits.restoreDefaults());
                           },
                       .isPossible = [this] { return !m_table.isReadOnly; },
                       .edits = true},
                      {},
                      helpTool()});
        setTools(std::move(tools));
    }

    void getState(eChildState& state) override { state[0] = m_splitter->GetSashPosition(); }

    void setState(const eChildState& state) override {
        Layout();
        // The splitter needs its final size first, hence the Layout above. A position of 0 leaves
        // the sash where it is.
        if (const int sash = state.within(0, 0, 1 << 15, 0)) m_splitter->SetSashPosition(sash);
    }

    /// The numbers need as much room as before.
    void fitState(eChildState& state, const PixelRect& before, const PixelRect& now) const override {
        // The whole change in height goes to the curve, so the grid below keeps its own. With the
        // sash at 300, a height going from 500 to 400 moves it to 200; a greater loss stops at 0.
        if (const int sash = state.within(0, 0, 1 << 15, 0))
            state[0] = std::max(sash + now.height - before.height, 0);
    }

    void fitToContents() override {
        const wxSize grid = m_grid->preferredSize();
        // Even the shortest curve needs room for its name, tools and labels.
        const int width = std::max({grid.x, scaled(240), captionWidth(false)});
        const wxSize size(width, std::max(scaled(180), width / 3) + grid.y);
        // Lets the user shrink the content to about 83 % of its fitted size at a DPI scale of 1: a
        // width of 600 may go down to 500, plus the frame.
        SetMinSize(size / (1.2 * getDpiScale()) + (GetSize() - GetClientSize()));
        setContentSize(size);
        // Gives the grid exactly its preferred height and leaves the rest to the curve. The client
        // size is valid for this only after setContentSize.
        m_splitter->SetSashPosition(m_splitter->GetClientSize().y - grid.y - m_splitter->GetSashSize());
    }

    void onActivate(bool active) override {
        // The mouse edit ends while the window still counts as active for the base class.
        if (!active) m_graph->endMouseEdit(true);
        TableChild::onActivate(active);
    }

    bool Destroy() override {
        m_graph->endMouseEdit(true);
        return TableChild::Destroy();
    }

private:
    void refreshGraph() override { m_graph->Refresh(false); }

    void enableEditing(bool enabled) override {
        if (!enabled) m_graph->endMouseEdit(false);
        TableChild::enableEditing(enabled);
    }

    eGraph2D* m_graph;
};

} // namespace

eChildFrame* openTable(MdiArea& area, const WindowSubject& subject) {
    const eParamBlock& node = *subject.node;
    eMemoryMapTblEntry* table = mainMemoryMap().getTable(node.variable);
    // Callers have to expect null, when the memory map has no table for the node's variable.
    if (!table) return nullptr;
    eChildFrame* window = table->height == 1
                              ? static_cast<eChildFrame*>(openChild<eChildTable2D>(area, node, *table))
                              : openChild<eChildTable3D>(area, node, *table);
    // An unknown class does not keep the window from opening. The message waits for the event
    // loop, so that openTable can return first, and it holds its own copy of the class name, so as
    // not to depend on the node.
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
    // The setting has to be stored before this, as the windows read it through historyLinesShown.
    // If saving fails, that is only logged and the new value stays in force for this run.
    childrenManager().updateAllChildren();
    if (const auto saved = saveConfig(); !saved) wxLogError("%s", saved.error());
}
