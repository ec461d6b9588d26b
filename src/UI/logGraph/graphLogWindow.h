#pragma once

#include "Application/desktops/tabStrip.h"
#include "UI/childWindows/childFrame.h"
#include "UI/framework/popupMenu.h"

class eGraphLog;
class eGraphLogHScrollBar;
class eTabbedView;

/// The window "Graph log": the stored log as a strip chart, with the tools that record, open and save it.
///
/// While logging runs the view keeps to the newest frame. The pages and their channels are those of all such
/// windows (sharedPages.h); page shown, strip heights, zoom, position and selection are its own.
class eGraphLogWindow : public eChildFrame, private eTabChanged {
public:
    /// Windows count from 1, and begin on the page of their number.
    eGraphLogWindow(MdiArea& area, int number);

    eGraphLog& graph() const { return *m_graph; }
    eTabbedView& pageTabs() const { return *m_tabs; }

    void getState(eChildState& state) override;
    void setState(const eChildState& state) override;
    void rebuild() override;
    void update() override;
    bool needsFastUpdate() const override { return true; }
    void showLiveFrame() override { update(); }
    void onActivate(bool active) override;
    void SetFocus() override;
    bool Show(bool show = true) override;

private:
    void setActiveTab(int page, bool store) override;
    void onTabMoved(int from, int to) override;
    void onTabInserted(int page) override;
    void onTabRemoved(int page) override;
    void onTabRenamed(int page, const wxString& name) override;
    void showTabs();
    void showPosition();

    // What the user asks for: graphCommands.cpp

    std::vector<ChildTool> tools();
    MenuRows contextMenu(int slot);
    void onKey(wxKeyEvent& event);
    bool runShortcut(const wxKeyEvent& event);
    bool runFixedKey(const wxKeyEvent& event);
    wxString cursorText() const;
    wxString lengthText() const;
    /// The newest frames come into view, as long as the user neither pauses nor looks at another log.
    static bool followsDrive();
    void toggleLogging();
    void openLog(bool append);
    void exportLog();
    void cropLog();
    void chooseMarking();

    int m_number;
    eTabbedView* m_tabs;
    eGraphLog* m_graph;
    eGraphLogHScrollBar* m_scrollBar;
};
