#pragma once

#include "Application/desktops/desktopModel.h"

#include <vector>

/// Who a tab bar reports to.
class eTabChanged {
public:
    /// The user wants to leave or to delete the active tab. It stays as long as the answer is false.
    virtual bool canLeaveTab() { return true; }
    /// Another tab was selected. `store`: what the tab left shows is to be kept first.
    virtual void setActiveTab(int index, bool store) = 0;
    virtual void onTabMoved(int /*from*/, int /*to*/) {}
    virtual void onTabInserted(int /*index*/) {}
    /// Called when the tab is gone already. The next tab is selected without a further call.
    virtual void onTabRemoved(int /*index*/) {}
    virtual void onTabRenamed(int /*index*/, const wxString& /*name*/) {}

protected:
    ~eTabChanged() = default;
};

/// A strip of 1 to 20 tabs without its painting: which tabs there are, where each one is at this moment, and
/// what the mouse does to them.
///
/// Tabs are dragged to another place, and those between slide aside. A strip wider than the bar is scrolled
/// with arrow buttons at both ends, with the wheel, or by dragging a tab to an end. All movement goes by the
/// time that `advance` is told. Strip coordinates begin at the first tab's resting place.
class TabStrip {
public:
    /// `newTabPrefix` names new tabs, with the lowest number that is free.
    TabStrip(const wxString& newTabPrefix, double scale);
    void setOwner(eTabChanged* owner) { m_owner = owner; }

    int count() const { return static_cast<int>(m_tabs.size()); }
    const DesktopTab& tab(int index) const { return m_tabs[index].label; }
    std::vector<DesktopTab> tabs() const;
    int activeTab() const { return m_active; }
    /// Grows whenever a tab's name, lock or place changes.
    int revision() const { return m_revision; }

    /// Indexes that no tab has are ignored.
    void addNewTab();
    void deleteTab(int index);
    void moveTab(int from, int to);
    void selectTab(int index);
    void renameActiveTab(const wxString& name);
    void setLocked(int index, bool locked);
    /// Replaces all tabs; the owner is not told.
    void loadTabs(const std::vector<DesktopTab>& tabs, int active);

    int tabWidth() const { return m_tabWidth; }
    int tabHeight() const { return m_tabHeight; }
    void resize(int width, int height);

    /// The left button went down, the mouse moved with or without it, and the button came up. Positions are
    /// those in the bar; a press becomes a drag after `dragThreshold` pixels.
    void press(int x, int y);
    void moveMouse(int x, int y, bool buttonDown, int dragThreshold);
    void endPress();
    void leave();
    void wheel(int rotation);

    /// Moves everything on by this time.
    void advance(int milliseconds);
    bool isMoving() const;

    /// For the painter. `scrolled` leads from strip coordinates to the bar's.
    int arrowWidth() const;
    int stripWidth() const { return m_width - 2 * arrowWidth(); }
    int scrolled(double x) const;
    double tabX(int index) const { return m_tabs[index].x; }
    int tabAt(int x, int y) const;
    int arrowAt(int x, int y) const; ///< -1 left, 1 right, 0 none
    int hoveredTab() const { return m_hoveredTab; }
    int hoveredArrow() const { return m_hoveredArrow; }
    int draggedTab() const { return m_dragging ? m_pressed : -1; }
    bool showsArrow(int direction) const;
    bool canScroll(int direction) const;

private:
    struct Tab {
        DesktopTab label;
        double x; ///< on its way to index × tab width
    };

    bool isTab(int index) const { return index >= 0 && index < count(); }
    bool isInside(int x, int y) const { return x >= 0 && x < m_width && y >= 0 && y < m_height; }
    bool isPressed() const { return m_pressed >= 0 || m_repeatDirection != 0; }
    int maxScroll() const;
    void scrollBy(double distance);
    void ensureTabVisible(int index, bool animate);
    void dragTab();
    int edgeDirection() const;

    wxString m_newTabPrefix;
    double m_scale;
    int m_tabWidth;
    int m_tabHeight;
    int m_width = 0;
    int m_height = 0;
    eTabChanged* m_owner = nullptr;

    std::vector<Tab> m_tabs;
    int m_active = 0;
    int m_revision = 0;

    double m_scroll = 0;
    double m_scrollTarget = 0;
    int m_mouseX = -1;
    int m_mouseY = -1;
    int m_hoveredTab = -1;
    int m_hoveredArrow = 0;
    int m_pressed = -1;
    int m_pressX = 0;
    double m_grabOffset = 0; ///< from the pressed tab's left edge to the mouse
    bool m_dragging = false;
    int m_repeatDirection = 0; ///< of the arrow button held down
    int m_untilRepeat = 0;     ///< milliseconds
};
