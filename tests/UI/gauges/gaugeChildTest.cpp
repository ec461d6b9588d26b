/*
 * Checks gauge windows on a real screen: size and type, what they follow, the alarm and the menu.
 * The tests feed frames through the fixture's record and judge the drawing by searching a picture
 * of the window for one exact colour. As painting lags behind the data, most checks repeat inside
 * waitFor.
 */
#include "UI/gauges/gaugeChild.h"
#include "UI/gauges/liveWindows.h"
#include "support/windows/keyboard.h"
#include "support/windows/screenPicture.h"

namespace {

/// Whether a colour is seen in a window.
bool shows(eChildFrame& window, Rgb colour) {
    // Lets pending painting finish before the picture is taken.
    settle();
    const std::string pixel{static_cast<char>(colour.red), static_cast<char>(colour.green),
                            static_cast<char>(colour.blue)};
    for (const std::string& line : screenLines(window))
        for (std::size_t x = 0; x < line.size(); x += 3)
            if (line.compare(x, 3, pixel) == 0) return true;
    return false;
}

// Green is the live value and blue the value at the log cursor. The alarm is red on the value type
// and darkRed on the bar; these differ by 16 in blue, so the match has to be exact.
constexpr Rgb green{0, 255, 0}, blue{0, 128, 255}, red{255, 0, 0}, darkRed{255, 0, 16};

} // namespace

using GaugeChildTest = LiveWindowsTest;

TEST_F(GaugeChildTest, HasTheSizeAndTypeThatTheUserPrefers) {
    auto* gauge = openChild<eGaugeChild>(*area, rpm);
    EXPECT_EQ(gauge->GetTitle(), "Engine speed");
    EXPECT_EQ(gauge->GetClientSize(), wxSize(198, 198));
    gauge->setType(GaugeType::value);
    gauge->setSize(eGaugeChild::Size::medium);
    EXPECT_EQ(gauge->GetSize(), wxSize(193, 120));

    eChildState state;
    // Keeps the state of a value gauge, to be handed to the second window below.
    gauge->getState(state);
    appSettings().setValue(Option::defaultGaugeType, 2);
    appSettings().setValue(Option::gaugesSize, 2);
    auto* other = openChild<eGaugeChild>(*area, battery);
    EXPECT_EQ(other->GetSize(), wxSize(250, 150));
    EXPECT_FALSE(other->keepsSquare());
    other->setState(state);
    EXPECT_EQ(other->type(), GaugeType::value);
    // The first number of the state is the type. 77 is none, and the gauge falls back to a square
    // one.
    state[0] = 77;
    other->setState(state);
    EXPECT_TRUE(other->keepsSquare()) << "a file may bring any number";
    state[0] = static_cast<int>(GaugeType::bar);
    // The window is still a dial here, so the new type has to count before the size is limited.
    other->showAs({.place = {0, 0, 128, 110}, .state = state}, false);
    EXPECT_EQ(other->GetSize(), wxSize(128, 110)) << "too small for the dial that it was";
}

TEST_F(GaugeChildTest, FollowsTheEngineOrTheCursorOfTheLogGraph) {
    auto* gauge = openChild<eGaugeChild>(*area, rpm);
    gauge->setType(GaugeType::value);
    record(3000, 123);
    record(8000, 123);
    ASSERT_TRUE(waitFor([&] { return shows(*gauge, green); }));
    // Frame 0 is the first one recorded, so the gauge leaves the newest value. Setting -1 returns
    // it to the engine.
    live.cursorFrame = 0;
    EXPECT_TRUE(waitFor([&] { return shows(*gauge, blue); }));
    EXPECT_FALSE(shows(*gauge, green));
    live.cursorFrame = -1;
    EXPECT_TRUE(waitFor([&] { return shows(*gauge, green); }));
}

TEST_F(GaugeChildTest, AnAlarmBlinksOnceItIsSwitchedOn) {
    auto* gauge = openChild<eGaugeChild>(*area, rpm);
    // 7500 lies above the alarm limit of 7000 in the fixture's definition.
    record(7500, 123);
    for (const auto& [type, colour] :
         {std::pair(GaugeType::value, red), std::pair(GaugeType::bar, darkRed)}) {
        // The round before left the alarm on, so it is switched off first. Then the colour must
        // stay away for the whole wait.
        live.liveMap.entryAt(rpm).display.alarmEnabled = false;
        gauge->setType(type);
        EXPECT_FALSE(waitFor([&] { return shows(*gauge, colour); }, 1000));
        live.liveMap.entryAt(rpm).display.alarmEnabled = true;
        EXPECT_TRUE(waitFor([&] { return shows(*gauge, colour); }));
        EXPECT_TRUE(waitFor([&] { return !shows(*gauge, colour); })) << "it is dark in between";
    }
}

TEST_F(GaugeChildTest, ItsMenuChangesTheType) {
    auto* gauge = openChild<eGaugeChild>(*area, rpm);
    settle();
    // Once the menu is open it takes the input, so the timer set beforehand presses the keys.
    // Right enters the submenu at its first line, and two more steps reach the bar.
    wxTimer hand;
    hand.Bind(wxEVT_TIMER, [](wxTimerEvent&) {
        wxUIActionSimulator keys;
        for (const int key : {WXK_DOWN, WXK_RIGHT, WXK_DOWN, WXK_DOWN, WXK_RETURN})
            keys.Char(key);
    });
    hand.StartOnce(300);
    wxUIActionSimulator mouse;
    mouse.MouseMove(gauge->ClientToScreen(wxPoint(100, 100)));
    mouse.MouseClick(wxMOUSE_BTN_RIGHT);
    EXPECT_TRUE(waitFor([&] { return gauge->type() == GaugeType::bar; }));
}
