/*
 * Checks two behaviours of the toolkit as the program sets it up: a single-line field drops the
 * line end of a pasted text, and a window gets a leave event when a dialog or menu opens above the
 * mouse.
 */
#include "UI/framework/inputGrab.h"

#include "UI/framework/nativeWindow.h"
#include "UI/framework/popupMenu.h"
#include "support/windows/controls.h"
#include "support/windows/keyboard.h"

#include <gtest/gtest.h>
#include <wx/textdlg.h>

TEST(ToolkitSetup, FieldsOfOneLineTakeOneLineOfWhatIsPasted) {
    copyText("secret\r\n");
    wxTextEntryDialog dialog(nullptr, "Name"); // of the toolkit
    wxTextCtrl& field = *findAll<wxTextCtrl>(dialog).at(0);
    field.Paste();
    // The clipboard may answer later, through the event loop.
    EXPECT_TRUE(waitFor([&] { return !field.IsEmpty(); }));
    EXPECT_EQ(field.GetValue(), "secret");
}

TEST(ToolkitSetup, AWindowHearsThatADialogOrAMenuTookTheMouse) {
    wxFrame frame(nullptr, wxID_ANY, "Below", {0, 0}, {600, 400});
    auto* panel = new wxPanel(&frame);
    bool isMouseInside = false;
    panel->Bind(wxEVT_MOTION, [&](wxMouseEvent&) { isMouseInside = true; });
    panel->Bind(wxEVT_LEAVE_WINDOW, [&](wxMouseEvent&) { isMouseInside = false; });
    frame.Show();
    ASSERT_TRUE(waitFor([&] { return isOnScreen(frame); }));

    // Each try moves one pixel further, as a pointer that stays put sends no motion event.
    auto comesBack = [&, x = 50]() mutable {
        return waitFor([&] { return moveMouseTo(*panel, {++x, 50}), isMouseInside; });
    };
    ASSERT_TRUE(comesBack());
    TestUser user;
    user.works([&](wxDialog& dialog) {
        EXPECT_FALSE(isMouseInside);
        dialog.EndModal(wxID_OK);
    });
    wxDialog(&frame, wxID_ANY, "Above").ShowModal();

    ASSERT_TRUE(comesBack());
    // Runs while the menu is open, since showPopupMenu blocks. Without Escape the call would not
    // return.
    panel->CallAfter([&] {
        EXPECT_TRUE(waitFor([&] { return isInputGrabbed(); }));
        EXPECT_FALSE(isMouseInside);
        pressKey(WXK_ESCAPE);
    });
    showPopupMenu(*panel, {{"Line", [] {}}});
}
