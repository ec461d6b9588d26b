/*
 * Checks that the frame becomes active again after two nested modal dialogs close. The first
 * handler works in the wizard and opens the summary, and the second handler ends that one.
 */
#include "UI/framework/keyboardKeeper.h"

#include "support/windows/windowTest.h"

#include <gtest/gtest.h>
#include <wx/frame.h>
#include <wx/panel.h>

TEST(KeyboardKeeper, TheFrameHasTheKeyboardAfterTwoDialogsClosedInOneGo) {
    const KeyboardKeeper keeper;
    wxFrame frame(nullptr, wxID_ANY, "Frame");
    new wxPanel(&frame);
    frame.Show();
    ASSERT_TRUE(waitFor([&] { return frame.IsActive(); }));

    TestUser user;
    user.works([](wxDialog& wizard) {
        EXPECT_TRUE(waitFor([&] { return wizard.IsActive(); }));
        wxDialog(&wizard, wxID_ANY, "Summary").ShowModal();
        // Runs as soon as the inner ShowModal returns, so the wizard closes without an event loop
        // of its own running in between.
        wizard.EndModal(wxID_OK);
    });
    user.works([](wxDialog& summary) {
        EXPECT_TRUE(waitFor([&] { return summary.IsActive(); }));
        summary.EndModal(wxID_OK);
    });
    wxDialog(&frame, wxID_ANY, "Wizard").ShowModal();
    EXPECT_TRUE(waitFor([&] { return frame.IsActive(); }));
}
