/*
 * Steers an open popup menu by keyboard and checks that it runs the chosen line's function and
 * sends no menu command.
 */
#include "UI/framework/popupMenu.h"

#include "support/windows/keyboard.h"

#include <gtest/gtest.h>

TEST(PopupMenu, RunsTheLineThatTheKeysReachPastSeparatorsAndWhatIsSwitchedOff) {
    wxFrame frame(nullptr, wxID_ANY, "Menu");
    frame.Bind(wxEVT_MENU, [](wxCommandEvent&) { ADD_FAILURE() << "taken for a command"; });
    frame.Show();
    ASSERT_TRUE(waitFor([&] { return frame.IsActive(); }));

    wxString ran;
    const auto note = [&](const char* name) { return [&ran, name] { ran += name; }; };
    const MenuRows sizes{{"Small", note("small")}, {.label = "Big", .run = note("big"), .checked = true}};
    // showPopupMenu blocks, so the keys are queued beforehand. End skips "Off" and lands on
    // "Size", Right enters at "Small", Down reaches "Big".
    frame.CallAfter([] {
        for (const int key : {WXK_END, WXK_RIGHT, WXK_DOWN, WXK_RETURN})
            pressKey(key);
    });
    showPopupMenu(
        frame,
        {{}, {"First", note("first")}, {.label = "Size", .submenu = sizes}, {}, {"Off", note("off"), false}});
    EXPECT_EQ(ran, "big");
}
