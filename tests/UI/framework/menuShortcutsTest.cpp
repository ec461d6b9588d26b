/*
 * Checks that the user's shortcuts reach the menu bar and that key events are named consistently.
 * The fixture shows a real frame whose menu commands are collected by id; the tests fill the
 * shortcut table, have updateMenuLabels rewrite the labels, and then press keys or read the
 * accelerator back. The last test needs no window and calls keysOf on events made by hand.
 */
#include "UI/framework/menuShortcuts.h"

#include "support/windows/windowTest.h"

#include <gtest/gtest.h>
#include <wx/uiaction.h>

namespace {

struct MenuShortcuts : testing::Test {
    MenuShortcuts() {
        auto* inner = new wxMenu;
        inner->Append(8358, "&Next desktop\tCtrl+1");
        auto* menu = new wxMenu;
        menu->AppendSubMenu(inner, "&Desktops");
        menu->Append(8359, "P&revious desktop");
        menu->Append(5004, "&Save\tCtrl+S");
        auto* bar = new wxMenuBar;
        bar->Append(menu, "&Edit");
        frame->SetMenuBar(bar);
        text = new wxTextCtrl(frame, wxID_ANY);
        frame->Bind(wxEVT_MENU, [this](wxCommandEvent& event) { commands.push_back(event.GetId()); });
        frame->Show();
        frame->Raise();
        text->SetFocus();
        // Simulated keys go to whichever window is active, so the tests must not start before the
        // frame has the focus.
        EXPECT_TRUE(waitFor([this] { return text->HasFocus() && frame->IsActive(); }));
    }
    ~MenuShortcuts() override {
        frame->Destroy();
        // Destroy puts off the deletion of a top-level window until events are handled. That has
        // to happen here, while the members that its handler writes to still exist.
        settle();
    }

    wxFrame* frame = new wxFrame(nullptr, wxID_ANY, "Menus");
    wxTextCtrl* text;
    eShortcutTable shortcuts;
    std::vector<int> commands;
    wxUIActionSimulator keyboard;
};

} // namespace

TEST_F(MenuShortcuts, TheMenuShowsAndObeysTheUsersKeys) {
    shortcuts.set("Next desktop", {.keyCode = 'N', .ctrl = true, .alt = true});
    updateMenuLabels(*frame->GetMenuBar(), shortcuts);

    // The new keys replace Ctrl+1, and the ampersand goes with them. Save, which was given no keys
    // here, keeps its label.
    EXPECT_EQ(frame->GetMenuBar()->FindItem(8358)->GetItemLabel(), "Next desktop\tAlt+Ctrl+N");
    EXPECT_EQ(frame->GetMenuBar()->FindItem(5004)->GetItemLabel(), "&Save\tCtrl+S");
    settle();
    keyboard.Char('N', wxMOD_CONTROL | wxMOD_ALT);
    EXPECT_TRUE(waitFor([this] { return !commands.empty(); }));
    // Comparing the whole list also shows that the command came just once.
    EXPECT_EQ(commands, std::vector{8358});
}

TEST_F(MenuShortcuts, KeysThatTheEditorNamesInItsOwnWayWorkToo) {
    for (const int key : {WXK_SPACE, WXK_NUMPAD_ADD, WXK_NUMPAD_MULTIPLY, WXK_PAGEDOWN, WXK_F7}) {
        shortcuts.set("Next desktop", {.keyCode = key, .ctrl = true, .alt = true});
        updateMenuLabels(*frame->GetMenuBar(), shortcuts);
        // GetAccel parses the label's text, so this checks that the written key name reads back as
        // the same key. The caller owns the entry it returns.
        const std::unique_ptr<wxAcceleratorEntry> bound(frame->GetMenuBar()->FindItem(8358)->GetAccel());
        EXPECT_TRUE(bound && bound->GetKeyCode() == key)
            << shortcuts.get(KeyFunction::nextDesktop).keys.text();
    }
}

TEST(KeysOfAnEvent, DigitsAndSignsGoByWhatTheyType) {
    // The typed character decides, not the key alone: '0' with Shift typing '=' is "=", since
    // Shift was needed just to reach the sign, but '0' typing ')' stays "Shift+0". Plus counts as
    // the '=' key, with Shift if it was held.
    const std::tuple<int, int, bool, const char*> cases[] = {
        // key, what it types, Shift
        {'=', '+', true, "Shift+="}, {'+', '+', false, "="},      {'+', '*', true, "Shift+="},
        {'0', '=', true, "="},       {'0', ')', true, "Shift+0"}, {'-', '=', true, "="},
        {'-', '_', true, "Shift+-"}, {'-', '6', true, "6"},       {'6', '-', false, "-"},
    };
    for (const auto& [key, typed, shift, keys] : cases) {
        wxKeyEvent event(wxEVT_KEY_DOWN);
        event.m_keyCode = key;
        event.m_rawCode = typed;
        event.SetShiftDown(shift);
        EXPECT_EQ(keysOf(event).text(), keys);
    }
}
