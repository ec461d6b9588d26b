/*
 * Runs the startup dialog modally and has a scripted user click, press keys or close it. The
 * user's work is registered before ShowModal, which blocks until that work has ended the dialog.
 * Result code and edition are read afterwards.
 */
#include "UI/shell/startupDialog.h"
#include "support/windows/keyboard.h"

#include <gtest/gtest.h>

TEST(StartupDialog, GivesTheEditionThatWasClicked) {
    struct Case {
        int panel;
        wxEventType click;
        Edition edition;
    };
    for (const Case& row :
         {Case{0, wxEVT_LEFT_DOWN, Edition::nerox}, Case{1, wxEVT_LEFT_DOWN, Edition::vetrano},
          Case{1, wxEVT_LEFT_DCLICK, Edition::vetrano}}) {
        TestUser user;
        user.works([&](wxDialog& dialog) {
            std::vector<wxWindow*> panels;
            for (wxWindow* child : dialog.GetChildren())
                if (dynamic_cast<wxPanel*>(child)) panels.push_back(child);
            ASSERT_EQ(panels.size(), 2u);
            wxMouseEvent click(row.click);
            panels[row.panel]->HandleWindowEvent(click);
            // A single click only selects, so OK has to follow. A double click must end the dialog
            // by itself, or ShowModal would not return.
            if (row.click == wxEVT_LEFT_DOWN) press(dialog, wxID_OK);
        });
        StartupDialog dialog;
        EXPECT_EQ(dialog.ShowModal(), wxID_OK);
        EXPECT_EQ(dialog.edition(), row.edition);
        EXPECT_FALSE(dialog.isRemembered());
    }
}

TEST(StartupDialog, TheArrowKeysChooseToo) {
    // Right is pressed before the key of the row. Right, Right stays at vetrano, so the choice
    // does not wrap around, and Right, Left leads back to nerox.
    for (const auto& [key, edition] : {std::pair{WXK_RIGHT, Edition::vetrano}, {WXK_LEFT, Edition::nerox}}) {
        TestUser user;
        user.works([&](wxDialog& dialog) {
            pressKey(WXK_RIGHT);
            pressKey(key);
            press(dialog, wxID_OK);
        });
        StartupDialog dialog;
        EXPECT_EQ(dialog.ShowModal(), wxID_OK);
        EXPECT_EQ(dialog.edition(), edition);
    }
}

TEST(StartupDialog, ClosedWithoutAChoiceItPicksNoEdition) {
    for (const bool byKey : {true, false}) {
        TestUser user;
        user.works([&](wxDialog& dialog) {
            // Escape goes to the window that has the keyboard, so the dialog must be active before
            // the key is sent.
            EXPECT_TRUE(waitFor([&] { return dialog.IsActive(); }));
            if (byKey)
                pressKey(WXK_ESCAPE);
            else
                dialog.Close();
        });
        EXPECT_EQ(StartupDialog().ShowModal(), wxID_CANCEL) << byKey;
    }
}
