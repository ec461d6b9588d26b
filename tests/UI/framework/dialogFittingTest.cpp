/*
 * Checks how dialogs are sized and placed on a real GTK desktop, how sizes follow the text
 * resolution, and where the keyboard goes once dialogs close. The desktop does its part a little
 * later than the calls, so the tests wait for a window to be on screen or active before they
 * measure. A modal dialog blocks its caller; what is to happen inside it is therefore handed to a
 * TestUser before it is shown.
 */
#include "UI/framework/dialogFitting.h"

#include "UI/framework/displayScale.h"
#include "UI/framework/errorWindow.h"
#include "UI/framework/nativeWindow.h"
#include "support/windows/windowTest.h"

#include <gtest/gtest.h>
#include <gtk/gtk.h>
#include <wx/notebook.h>

namespace {

/// Lets the desktop ask for larger texts, as a 120-DPI display does.
struct DisplayOf {
    explicit DisplayOf(double dpi) { gdk_screen_set_resolution(gdk_screen_get_default(), dpi); }
    // The resolution belongs to the whole screen, so it is set back to 96, the scale of 1, for the
    // tests that follow.
    ~DisplayOf() { gdk_screen_set_resolution(gdk_screen_get_default(), 96); }
};

struct RowsDialog : wxDialog {
    explicit RowsDialog(int rowHeight, wxWindow* parent = nullptr) : wxDialog(parent, wxID_ANY, "Rows") {
        auto* rows = new wxBoxSizer(wxVERTICAL);
        for (wxPanel*& row : row) {
            row = new wxPanel(this);
            // -1 leaves the width open; the height alone is fixed.
            row->SetMinSize({-1, rowHeight});
            rows->Add(row, 0, wxEXPAND);
        }
        SetSizer(rows);
        SetClientSize(400, 300);
    }
    wxPanel* row[3];
};

/// Where the desktop has put a modal dialog, with its title bar.
wxRect placeOnScreen(wxDialog& dialog) {
    GdkRectangle place{};
    TestUser user;
    // Lined up before ShowModal(), which returns only after this step has ended the dialog.
    user.works([&](wxDialog&) {
        EXPECT_TRUE(waitFor([&] { return isOnScreen(dialog); }));
        // The frame extents include the title bar and borders that the desktop adds, which the
        // dialog's client area leaves out.
        gdk_window_get_frame_extents(gtk_widget_get_window(dialog.GetHandle()), &place);
        dialog.EndModal(wxID_OK);
    });
    dialog.ShowModal();
    return {place.x, place.y, place.width, place.height};
}

} // namespace

TEST(DialogFitting, ADialogIsAsHighAsItsShownRows) {
    RowsDialog dialog(21);
    dialog.row[2]->Hide();
    fitFrameToSizer(dialog, 400);
    // Two shown rows of 21 make 42; the hidden third takes no room. The width is the 400 that was
    // asked for.
    EXPECT_EQ(dialog.GetClientSize(), wxSize(400, 42));
}

TEST(DialogFitting, ADialogOpensOverTheMiddleOfItsParentAndInsideTheWorkArea) {
    wxFrame frame(nullptr, wxID_ANY, "Parent", {300, 200}, {700, 500});
    frame.Show();
    ASSERT_TRUE(waitFor([&] { return isOnScreen(frame); }));

    auto* panel = new wxPanel(&frame);
    for (const char* time : {"first", "next"}) {
        // The parent is a panel, but the dialog has to be centred on the frame around it: 300 +
        // 700 / 2 = 650 across and 200 + 500 / 2 = 450 down.
        RowsDialog small(21, panel);
        const wxRect place = placeOnScreen(small);
        constexpr int sizingHandle = 5; // which the desktop gives only to windows that can be sized
        EXPECT_NEAR(place.x + place.width / 2, 650, 1) << time;
        EXPECT_NEAR(place.y + place.height / 2, 450, sizingHandle) << time;
        settle();
    }

    // Three rows of 2000 ask for 6000 pixels, and the size hints make that the minimum as well.
    // The dialog must still be cut down to the work area.
    RowsDialog huge(2000, &frame);
    huge.GetSizer()->SetSizeHints(&huge);
    EXPECT_TRUE(workArea().Contains(placeOnScreen(huge)));
}

TEST(DialogFitting, ANotebookAsWideAsItsTabsShowsThemAll) {
    wxFrame frame(nullptr, wxID_ANY, "Help", {0, 0}, {900, 300});
    auto* notebook = new wxNotebook(new wxPanel(&frame), wxID_ANY, {0, 0}, {300, 200});
    for (const char* label : {"Sommaire", "Index", "Rechercher"})
        notebook->AddPage(new wxPanel(notebook), label);
    // Measured before the frame is shown, as a dialog needs the width while it is being laid out.
    const int width = widthOfTabs(*notebook);
    frame.Show();
    ASSERT_TRUE(waitFor([&] { return isOnScreen(frame); }));
    const auto shownTabs = [&](int given) {
        notebook->SetSize(given, 200);
        settle();
        auto* tabs = GTK_NOTEBOOK(notebook->GetHandle());
        int shown = 0;
        // GTK unmaps the labels of tabs that it has scrolled out of sight, so the mapped ones are
        // those the user can see.
        for (int i = 0; i < gtk_notebook_get_n_pages(tabs); ++i)
            shown +=
                gtk_widget_get_mapped(gtk_notebook_get_tab_label(tabs, gtk_notebook_get_nth_page(tabs, i)));
        return shown;
    };
    EXPECT_TRUE(waitFor([&] { return shownTabs(width) == 3; }));
    // Ten pixels less must already hide a tab. This keeps the width from passing just because it
    // is far too generous.
    EXPECT_TRUE(waitFor([&] { return shownTabs(width - 10) == 2; }));
}

TEST(DialogFitting, TheTitleBarsStayKnownWhileAWindowIsHiddenAndShownAgain) {
    wxFrame frame(nullptr, wxID_ANY, "Frame");
    frame.Show();
    ASSERT_TRUE(waitFor([&] { return isOnScreen(frame); }));
    for (int moment = 0; moment < 120; ++moment) {
        // Hides and shows the frame at moments 0, 12, 24 and so on, ten times in all, so that the
        // dialogs are made at many different stages of the change.
        if (moment % 12 == 0) {
            frame.Hide();
            frame.Show();
        }
        // Handles what GTK has ready without waiting for more, so a dialog may well be made while
        // the frame is still on its way.
        while (gtk_events_pending())
            gtk_main_iteration();
        const wxDialog dialog(nullptr, wxID_ANY, "Dialog");
        // The sizes differ by the title bar and borders. Equal sizes would mean that these are not
        // known at this moment.
        ASSERT_NE(dialog.GetSize(), dialog.GetClientSize());
        wxMilliSleep(1);
    }
}

TEST(DisplayScale, IsThatOfTheDesktopsTexts) {
    EXPECT_EQ(getDpiScale(), 1);
    const DisplayOf display(144);
    EXPECT_EQ(getDpiScale(), 1.5);
    // 144 / 96 gives 1.5, so 25 becomes 37.5 and is rounded to 38. The height of 3 below becomes
    // 4.5 and then 5: halves go up.
    EXPECT_EQ(scaled(25), 38);
    EXPECT_EQ(scaled(wxSize(10, 3)), wxSize(15, 5));
}

TEST(ErrorWindow, ShowsItsReportForReadingAndCopying) {
    TestUser user;
    wxString shown;
    user.works([&](wxDialog& dialog) {
        for (wxWindow* child : dialog.GetChildren())
            if (auto* text = dynamic_cast<wxTextCtrl*>(child)) {
                // Copied out, since the text control is gone once the dialog has closed.
                shown = text->GetValue();
                EXPECT_FALSE(text->IsEditable());
            }
        press(dialog, wxID_OK);
    });
    showErrorWindow(nullptr, "Error!", "first line\nsecond line");
    EXPECT_EQ(shown, "first line\nsecond line");
}

TEST(DialogPlacer, TheFrameHasTheKeyboardAfterTwoDialogsClosedInOneGo) {
    wxFrame frame(nullptr, wxID_ANY, "Frame");
    new wxPanel(&frame);
    frame.Show();
    ASSERT_TRUE(waitFor([&] { return frame.IsActive(); }));

    TestUser user;
    user.works([](wxDialog& wizard) {
        EXPECT_TRUE(waitFor([&] { return wizard.IsActive(); }));
        // Opened from inside the wizard's step, so the second step below serves it. When it
        // returns, the wizard ends at once, and the desktop has no time to activate the wizard in
        // between.
        wxDialog(&wizard, wxID_ANY, "Summary").ShowModal();
        wizard.EndModal(wxID_OK);
    });
    user.works([](wxDialog& summary) {
        EXPECT_TRUE(waitFor([&] { return summary.IsActive(); }));
        summary.EndModal(wxID_OK);
    });
    wxDialog(&frame, wxID_ANY, "Wizard").ShowModal();
    EXPECT_TRUE(waitFor([&] { return frame.IsActive(); }));
}
