/*
 * Turns the mouse wheel over a choice, a drop-down list and a number field, and checks that the
 * page scrolls while their values stay. The guard must live as long as the controls are in use
 * here.
 */
#include "UI/framework/wheelGuard.h"

#include "support/windows/keyboard.h"

#include <gtest/gtest.h>
#include <wx/odcombo.h>
#include <wx/scrolwin.h>
#include <wx/spinctrl.h>

TEST(WheelGuard, TheWheelScrollsThePageAndTurnsNoValue) {
    const WheelGuard guard;
    wxFrame frame(nullptr, wxID_ANY, "Settings", {0, 0}, {400, 300});
    auto* page = new wxScrolledWindow(&frame);
    page->SetScrollRate(0, 10);
    // The page is far taller than the frame's 300 pixels, so there is something to scroll.
    page->SetVirtualSize(300, 2000);
    const wxArrayString entries(3, std::array<wxString, 3>{"Off", "On", "Set rev limiter"}.data());
    auto* choice = new wxChoice(page, wxID_ANY, {20, 100}, {200, 30}, entries);
    auto* list =
        new wxOwnerDrawnComboBox(page, wxID_ANY, "Off", {20, 150}, {200, 30}, entries, wxCB_READONLY);
    auto* number = new wxSpinCtrl(page, wxID_ANY, "5", {20, 200}, {200, 40});
    choice->SetSelection(0);
    frame.Show();
    ASSERT_TRUE(waitFor([&] { return frame.IsActive(); }));

    for (const wxWindow* control :
         {static_cast<wxWindow*>(choice), static_cast<wxWindow*>(list), static_cast<wxWindow*>(number)}) {
        // Back to the top, so that the control is in view again and the scrolling measured below
        // is due to this round alone.
        page->Scroll(0, 0);
        settle();
        moveMouseTo(*control, {30, 15});
        turnWheel();
        EXPECT_GT(page->GetViewStart().y, 0) << control->GetClassInfo()->GetClassName();
    }
    EXPECT_EQ(choice->GetSelection(), 0);
    EXPECT_EQ(list->GetSelection(), 0);
    EXPECT_EQ(number->GetValue(), 5);
}
