/*
 * Lists the undo history with the newest step on top, and marks where the program stands in it.
 * The list is filled on creation and at each rebuild, which does nothing while names and position
 * are as last shown. At most one such window is opened from here: showUndoList brings an existing
 * one to the front.
 */
#include "UI/undo/undoListView.h"

#include "Application/memoryMap/memoryMap.h"
#include "Foundation/helpers/runMode.h"
#include "Foundation/texts/textNames.h"
#include "UI/childWindows/childFrame.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/desktops/childrenManager.h"
#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"

#include <wx/listctrl.h>
#include <wx/wupdlock.h>

namespace {

constexpr Rgb undoneText{180, 180, 180}, nextGround{255, 255, 64};

class eUndoListView : public eChildFrame {
public:
    eUndoListView(MdiArea& area, std::function<void()> buildMemoryMap)
        : eChildFrame(area,
                      {.title = localizedText(Text::undoListTitle), .icon = "table", .size = {300, 400}}),
          m_list(new wxListCtrl(this, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                                wxLC_REPORT | wxLC_SINGLE_SEL | wxLC_HRULES | wxLC_VRULES)) {
        // Outside developer mode the window gets no tool, and the callback is not used.
        if (runMode().developer) setTools({{"Build memory map", "build", std::move(buildMemoryMap)}});
        m_list->AppendColumn(localizedText(Text::operationColumn), wxLIST_FORMAT_LEFT, scaled(280));
        rebuild();
    }

    void rebuild() override {
        const eUndo& undo = mainMemoryMap().undo;
        std::vector<wxString> steps;
        for (int step = 0; step < undo.stepCount(); ++step)
            steps.push_back(undo.stepName(step));
        // The position has to be compared too, because an undo or redo moves it without changing
        // the names.
        if (steps == m_steps && undo.position() == m_position) return; // the selection stays
        m_steps = std::move(steps);
        m_position = undo.position();

        // Holds back repainting until the list is filled again, which avoids flicker.
        const wxWindowUpdateLocker lock(m_list);
        m_list->DeleteAllItems();
        for (int step = undo.stepCount() - 1; step >= 0; --step) {
            const long row = m_list->InsertItem(m_list->GetItemCount(), undo.stepName(step));
            // With 5 steps and position 3, steps 4 and 3 are undone and greyed, and step 2, the
            // next to be undone, is highlighted. At position 0 all are grey and none is
            // highlighted.
            if (step >= undo.position()) m_list->SetItemTextColour(row, colourOf(undoneText));
            if (step != undo.position() - 1) continue;
            // The ground set below is bright yellow, so the text must be dark whatever the colour
            // scheme.
            m_list->SetItemTextColour(row, *wxBLACK);
            m_list->SetItemBackgroundColour(row, colourOf(nextGround));
        }
    }

private:
    wxListCtrl* m_list;
    std::vector<wxString> m_steps; ///< as shown
    int m_position = 0;
};

eUndoListView* findUndoList(const MdiArea& area) {
    for (eChildFrame* child : area.children())
        if (auto* list = dynamic_cast<eUndoListView*>(child)) return list;
    return nullptr;
}

} // namespace

void showUndoList(std::function<void()> buildMemoryMap) {
    eChildrenManager& desktops = childrenManager();
    eUndoListView* list = findUndoList(desktops.area());
    // The list is null here when none is open yet. A refusal leaves everything as it is, even an
    // open list.
    if (!desktops.confirmDesktopUnlocked(list)) return;
    if (list)
        desktops.bringToFront(list);
    else
        openChild<eUndoListView>(desktops.area(), std::move(buildMemoryMap));
}
