/*
 * Checks that the refresh timer goes to rest when nothing happens, still ticks while it rests, and
 * is woken by a key event.
 */
#include "UI/desktops/refreshTimer.h"

#include "support/windows/windowTest.h"

TEST(RefreshTimer, RestsWhileNothingHappensAndWakesAtAnEvent) {
    int ticks = 0;
    RefreshTimer timer([&] { ++ticks; });
    timer.start();
    ASSERT_TRUE(waitFor([&] { return timer.isResting(); }, 30000));
    const int before = ticks;
    EXPECT_TRUE(waitFor([&] { return ticks > before; })) << "it still ticks";

    wxKeyEvent key(wxEVT_KEY_DOWN);
    wxEvtHandler().ProcessEvent(key);
    EXPECT_FALSE(timer.isResting());
}
