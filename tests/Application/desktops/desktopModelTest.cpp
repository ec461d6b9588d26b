/*
 * Exercises a model that remembers, for the desktops a window is on, where the window stands and
 * what its view holds. A fake window with plain fields takes the place of a real one, so a test
 * can change its place or state directly and see what the model gives back. The usual round is
 * store(), which reads the window, then show(), which changes desktop and restores or hides it.
 * Further tests follow the renumbering of desktops and the choice of the last active window.
 */
#include "Application/desktops/desktopModel.h"

#include <gtest/gtest.h>

namespace {

/// A window that only remembers what it was told.
class FakeWindow final : public DesktopWindow {
public:
    eDesktopEntry viewNow() override { return {.place = place, .state = state}; }
    void showAs(const eDesktopEntry& entry, bool /*rebuild*/) override {
        place = entry.place;
        state = entry.state;
        shown = true;
    }
    void hideFromDesktop() override { shown = false; }
    bool isActive() const override { return active; }

    PixelRect place;
    eChildState state;
    bool shown = true;
    bool active = false;
};

// Keeps the order of the entries, so a comparison checks both the new numbers and that no entry
// changed its position in the list.
std::vector<int> desktopsOf(const std::vector<eDesktopEntry>& entries) {
    std::vector<int> desktops;
    for (const eDesktopEntry& entry : entries)
        desktops.push_back(entry.desktop);
    return desktops;
}

} // namespace

TEST(DesktopModel, EachDesktopKeepsPlaceAndViewOfItsWindows) {
    DesktopModel model;
    FakeWindow window;
    model.add(&window);
    window.place = {10, 20, 300, 200};
    window.state[5] = 7;
    window.active = true;

    // store() has to come before show(): it takes 10, 20 and the 7 into the entry of desktop 0,
    // which are expected back below. The window has no entry on desktop 1, so showing that hides
    // it.
    model.store();
    model.show(1, false);
    EXPECT_FALSE(window.shown);

    model.addToActiveDesktop(&window);
    window.place = {50, 60, 100, 100};
    window.state[5] = 8;
    model.store();
    model.show(0, false);
    EXPECT_TRUE(window.shown);
    EXPECT_EQ(window.place, (PixelRect{10, 20, 300, 200}));
    EXPECT_EQ(window.state[5], 7);
    EXPECT_EQ(model.lastActive(0), &window);

    // This drops the entry of desktop 0, the active one; the entry made on desktop 1 remains and
    // gives the count of 1.
    model.removeFromActiveDesktop(&window);
    EXPECT_FALSE(window.shown);
    EXPECT_EQ(model.lastActive(0), nullptr);
    EXPECT_EQ(model.desktopCountOf(&window), 1);
}

TEST(DesktopModel, AbsentWindowsFollowMovedAndRemovedDesktopsLikeOpenOnes) {
    DesktopModel model;
    FakeWindow window;
    model.add(&window);
    const std::vector<eDesktopEntry> entries{{.desktop = 0}, {.desktop = 1}, {.desktop = 2}, {.desktop = 5}};
    model.replaceEntries(&window, entries);
    // The absent window gets the same entries as the open one, so one expected list serves for
    // both.
    model.absentWindows().push_back({"a table of tomorrow", "Fueling", entries});
    model.setActiveDesktop(2);

    const auto expectDesktops = [&](const std::vector<int>& expected) {
        EXPECT_EQ(desktopsOf(model.records()[0].entries), expected);
        EXPECT_EQ(desktopsOf(model.absentWindows()[0].entries), expected);
    };
    // Desktop 0 becomes 2, while 1 and 2 each move down by one and 5 lies outside the range. The
    // active desktop 2 is therefore 1 afterwards.
    model.moveDesktop(0, 2);
    expectDesktops({2, 0, 1, 5});
    EXPECT_EQ(model.activeDesktop(), 1);
    model.moveDesktop(5, 0);
    expectDesktops({3, 1, 2, 0});
    EXPECT_EQ(model.activeDesktop(), 2);
    // The second argument is the index of the last desktop before the removal. The entry on
    // desktop 1 disappears, 3 and 2 become 2 and 1, and 0 stays.
    model.removeDesktop(1, 5);
    expectDesktops({2, 1, 0});
    EXPECT_EQ(model.activeDesktop(), 1);
}

TEST(DesktopModel, RemovingTheLastDesktopWhileItIsShownLeadsToTheNewLast) {
    DesktopModel model;
    model.setActiveDesktop(5);
    model.removeDesktop(5, 5);
    EXPECT_EQ(model.activeDesktop(), 4);
    model.setActiveDesktop(3);
    // Desktop 3 is not the last of 0 to 4, so the number stays and now means the desktop that
    // followed.
    model.removeDesktop(3, 4);
    EXPECT_EQ(model.activeDesktop(), 3);
}

TEST(DesktopModel, TopLeftWindowBecomesTheLastActiveOne) {
    DesktopModel model;
    FakeWindow first, second, third;
    for (FakeWindow* window : {&first, &second, &third})
        model.add(window);
    model.replaceEntries(&first, {{.desktop = 3, .place = {10, 10, 1, 1}}});
    model.replaceEntries(&second, {{.desktop = 3, .place = {0, 12, 1, 1}}});
    // The second and third window have the same sum of coordinates, 12, against 20 for the first;
    // the one at the left edge is expected to win.
    model.replaceEntries(&third, {{.desktop = 3, .place = {12, 0, 1, 1}}});
    model.findTopLeftWindows();
    EXPECT_EQ(model.lastActive(3), &second);
    EXPECT_EQ(model.lastActive(0), nullptr);
    // Removing the window also clears it as last active, and no other window moves up in its
    // place.
    model.remove(&second);
    EXPECT_EQ(model.lastActive(3), nullptr);
}
