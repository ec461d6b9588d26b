#pragma once

#include "UI/childWindows/childFrame.h"

class eGraphLogHScrollBar;
class eScopeGraph;
class wxScrollBar;

/// Shows the program's scope capture, gets a new one from the ECU, saves and opens them.
///
/// The capture outlives the window (`scopeData`). Each new one is shown whole, and the title tells its
/// trigger set-up.
class eScopeWindow : public eChildFrame {
public:
    explicit eScopeWindow(MdiArea& area);

    void rebuild() override;
    void update() override;
    bool needsFastUpdate() const override { return true; }
    void fitToContents() override;

private:
    std::vector<ChildTool> tools();
    void onKey(wxKeyEvent& event);
    void showScrollBars();

    void getData();
    void save();
    void open();
    void zoomToCursors();

    eScopeGraph* m_graph;
    eGraphLogHScrollBar* m_timeBar;
    wxScrollBar* m_laneBar; ///< only while the graph is lower than its lanes
    int m_revision = -1;    ///< of the capture that view and title were made for
};
