#pragma once

#include "Application/desktops/tabStrip.h"

#include <wx/panel.h>
#include <wx/stopwatch.h>
#include <wx/timer.h>

class wxDC;
class wxMenu;

/// A flat bar of 1 to 20 tabs. The main frame's bar shows the desktops, that of a log graph its pages.
///
/// The user selects a tab with a click, drags it to another place, and adds, deletes, renames and (desktops)
/// locks tabs from the context menu. The desktops also stand in a menu of the main frame, with Ctrl+1 to
/// Ctrl+0 for the first ten. What a tab means only the owner knows; it hears of every change.
class eTabbedView : public wxPanel {
public:
    enum class Mode { graphPages, desktops };

    eTabbedView(wxWindow* parent, Mode mode);

    void setOwner(eTabChanged* owner) { m_strip.setOwner(owner); }

    int tabCount() const { return m_strip.count(); }
    int activeTab() const { return m_strip.activeTab(); }
    const DesktopTab& tab(int index) const { return m_strip.tab(index); }
    std::vector<DesktopTab> tabs() const { return m_strip.tabs(); }
    int barHeight() const { return m_strip.tabHeight(); }

    /// Indexes that no tab has are ignored.
    void addNewTab() { change(&TabStrip::addNewTab); }
    void deleteTab(int index) { change(&TabStrip::deleteTab, index); }
    void moveTab(int from, int to) { change(&TabStrip::moveTab, from, to); }
    void selectTab(int index) { change(&TabStrip::selectTab, index); }
    void setLocked(int index, bool locked) { change(&TabStrip::setLocked, index, locked); }
    /// Replaces all tabs; the owner is not told.
    void loadTabs(const std::vector<DesktopTab>& tabs, int active) {
        change(&TabStrip::loadTabs, tabs, active);
    }
    /// Asks for a new name for the active tab.
    void renameTab();

    /// The menu that begins with an item for each desktop.
    void setMenu(wxMenu* menu);
    /// Writes the tabs' names into the menu again, after its labels were translated.
    void updateMenu();

    bool AcceptsFocus() const override { return false; }

private:
    void onMouse(wxMouseEvent& event);
    void onTimer(wxTimerEvent& event);
    void onPaint(wxPaintEvent& event);
    void endPress();
    void showContextMenu();
    template <typename Change, typename... Arguments>
    void change(Change how, const Arguments&... arguments) {
        (m_strip.*how)(arguments...);
        follow();
    }
    /// Brings the screen, the menu and the timer in line with the strip; after everything that changes it.
    void follow();

    void paintTab(wxDC& dc, int index) const;
    void paintLabel(wxDC& dc, const DesktopTab& tab, int x, bool active) const;
    void paintPadlock(wxDC& dc, int x) const;
    void paintArrow(wxDC& dc, int direction) const;

    Mode m_mode;
    double m_scale;
    TabStrip m_strip;
    wxMenu* m_menu = nullptr;
    int m_menuRevision = -1;
    wxTimer m_timer;
    wxStopWatch m_sinceStep;
};
