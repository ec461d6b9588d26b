/*
 * Drives a strip of tabs with presses, mouse moves, wheel turns and passing time, with no real
 * window or clock. The strip reports its changes to an owner, which here writes them down as text,
 * so a test can check both the tabs and the order of the reports. Animations go on only when a
 * test advances the time, which is why positions are read after settling.
 */
#include "Application/desktops/tabStrip.h"

#include <gtest/gtest.h>

namespace {

/// Writes down what the strip reports.
class Owner final : public eTabChanged {
public:
    void setActiveTab(int index, bool) override { log << "active " << index << "; "; }
    void onTabMoved(int from, int to) override { log << "moved " << from << " " << to << "; "; }
    void onTabInserted(int index) override { log << "inserted " << index << "; "; }
    void onTabRemoved(int index) override { log << "removed " << index << "; "; }
    void onTabRenamed(int index, const wxString& name) override {
        log << "renamed " << index << name << "; ";
    }
    // Empties the log as it returns it, so an expectation covers just the reports since the
    // previous call.
    wxString heard() { return std::exchange(log, wxString()); }

private:
    wxString log;
};

class TabStripTest : public testing::Test {
protected:
    // Makes one tab per letter. The width holds five tabs of 84 pixels, so longer strips have to
    // scroll.
    void load(const wxString& names, int active) {
        std::vector<DesktopTab> tabs;
        for (const wxUniChar name : names)
            tabs.push_back({wxString(name)});
        strip.loadTabs(tabs, active);
        strip.setOwner(&owner);
        strip.resize(84 * 5, 18);
    }
    wxString names() const {
        wxString all;
        for (const DesktopTab& tab : strip.tabs())
            all += tab.name;
        return all;
    }
    // Leaves the button down, so a test can go on moving before it calls endPress(). The 4 is the
    // distance at which a press becomes a drag.
    void drag(int fromX, int toX) {
        strip.press(fromX, 5);
        strip.moveMouse(toX, 5, true, 4);
    }
    void settle() {
        while (strip.isMoving())
            strip.advance(15);
    }

    // Goes in steps of 10 ms, so that a repeat falls due close to its time instead of within one
    // long step.
    void advanceBy(int milliseconds) {
        for (; milliseconds > 0; milliseconds -= 10)
            strip.advance(10);
    }

    // Declared before the strip, which is given its address, and therefore destroyed after it.
    Owner owner;
    TabStrip strip{"Desktop", 1};
};

} // namespace

TEST_F(TabStripTest, NewTabsGetTheLowestFreeNumberAndAreSelected) {
    strip.loadTabs({{"Desktop 1"}, {"Desktop 3"}}, 0);
    strip.setOwner(&owner);
    strip.addNewTab();
    EXPECT_EQ(strip.tab(2).name, "Desktop 2");
    // The free number 2 goes into the name, but the tab is placed at the end. The insertion is
    // reported before the selection, so the owner knows the tab when it becomes active.
    EXPECT_EQ(owner.heard(), "inserted 2; active 2; ");
    while (strip.count() < 20)
        strip.addNewTab();
    owner.heard();
    strip.addNewTab();
    EXPECT_EQ(owner.heard(), "");
    EXPECT_EQ(strip.count(), 20);
}

TEST_F(TabStripTest, DeletingKeepsTheActiveTabOrTakesTheNextOne) {
    load("abcd", 3);
    // Tab d stays active and merely changes its index from 3 to 2, so no new active tab is
    // reported. Deleting d itself, the last one, then leads to index 1.
    strip.deleteTab(0);
    EXPECT_EQ(strip.activeTab(), 2);
    strip.deleteTab(2);
    EXPECT_EQ(strip.activeTab(), 1);
    EXPECT_EQ(owner.heard(), "removed 0; removed 2; ");
    strip.deleteTab(0);
    owner.heard();
    strip.deleteTab(0);
    strip.deleteTab(7);
    EXPECT_EQ(names(), "c");
    EXPECT_EQ(owner.heard(), "");
}

TEST_F(TabStripTest, ADraggedTabChangesPlacesPastTheMiddleOfItsNeighbour) {
    load("abcd", 1);
    drag(10, 13);
    EXPECT_EQ(strip.draggedTab(), -1) << "below the threshold it is a click";
    // The tab has moved by 41 pixels, just under half of 84; at 53 it is 43 and the tabs change
    // places. The jump to the far end is reported as one move from 1 to 3.
    drag(10, 51);
    EXPECT_EQ(names(), "abcd");
    strip.moveMouse(53, 5, true, 4);
    EXPECT_EQ(names(), "bacd");
    strip.moveMouse(10 + 3 * 84, 5, true, 4);
    EXPECT_EQ(names(), "bcda");
    strip.endPress();
    settle();
    EXPECT_EQ(strip.tabX(3), 3 * 84);
    EXPECT_EQ(strip.activeTab(), 3);
    EXPECT_EQ(owner.heard(), "active 0; moved 0 1; moved 1 3; ");
}

TEST_F(TabStripTest, AStripTooWideScrollsByArrowWheelAndAtItsEndsWhileDragging) {
    load("abcdefghij", 0);
    EXPECT_TRUE(strip.showsArrow(1));
    EXPECT_FALSE(strip.showsArrow(-1));

    // The press on the arrow scrolls by one tab at once. After 740 ms in total the repeats at 350,
    // 490 and 630 ms have passed, which makes four tabs. The tab that is now first stands at x =
    // 22.
    strip.press(84 * 5 - 3, 5);
    advanceBy(340);
    EXPECT_EQ(strip.scrolled(84), 22) << "one tab at once";
    advanceBy(400);
    strip.endPress();
    settle();
    EXPECT_EQ(strip.scrolled(84 * 4), 22) << "then after 350 ms and every 140 ms";

    strip.wheel(-120);
    settle();
    EXPECT_EQ(strip.scrolled(84 * 5), 22);
    EXPECT_EQ(strip.tabAt(23, 5), 5);

    strip.selectTab(0);
    settle();
    // The tab is held near the right end without further mouse moves; the scrolling alone carries
    // it past the others to the last place.
    drag(30, 84 * 5 - 25);
    settle();
    EXPECT_EQ(names(), "bcdefghija");
}

TEST_F(TabStripTest, LoadingNeverLeavesLessThanOneOrMoreThanTwentyTabs) {
    strip.loadTabs({}, 4);
    EXPECT_EQ(strip.tab(0).name, "Desktop 1");
    strip.loadTabs(std::vector<DesktopTab>(25), 24);
    EXPECT_EQ(strip.count(), 20);
    EXPECT_EQ(strip.activeTab(), 19);
}
