#pragma once

#include "UI/tables/tableChild.h"

class eGraph3D;

/// The child window of a table over two axes: its cells as a grid, as a 3D graph, or both.
class eChildTable3D : public TableChild {
public:
    eChildTable3D(MdiArea& area, const eParamBlock& node, eMemoryMapTblEntry& table);

    /// What the window shows, by the number that layout files hold.
    enum class View { table, graph, sideBySide, stacked };

    void getState(eChildState& state) override;
    void setState(const eChildState& state) override;
    void fitState(eChildState& state, const PixelRect& before, const PixelRect& now) const override;
    void update() override;
    void fitToContents() override;
    void onActivate(bool active) override;

protected:
    /// Those that change only what is seen.
    std::vector<ChildTool> viewTools();

private:
    void buildToolBar();
    void toggleLocks();

    void show(View view);
    void arrange(View view);
    void setPaneSize(const wxSize& size);
    void refreshGraph() override;

    void stepLiveAutotune();
    void mirrorAutotuneSelection();

    View m_view = View::sideBySide;
    wxSize m_wantedPane;  ///< the area may have had less room for two of them
    wxSize m_sizeForPane; ///< that the window got then
    eGraph3D* m_graph;
};
