#include "UI/framework/dialogFitting.h"

#include "UI/framework/displayScale.h"
#include "UI/framework/errorWindow.h"
#include "support/windows/windowTest.h"

#include <gdk/gdk.h>
#include <gtest/gtest.h>

namespace {

/// Lets the desktop ask for larger texts, as a 120-DPI display does.
struct DisplayOf {
    explicit DisplayOf(double dpi) { gdk_screen_set_resolution(gdk_screen_get_default(), dpi); }
    ~DisplayOf() { gdk_screen_set_resolution(gdk_screen_get_default(), 96); }
};

struct RowsDialog : wxDialog {
    explicit RowsDialog(int rowHeight) : wxDialog(nullptr, wxID_ANY, "Rows") {
        auto* rows = new wxBoxSizer(wxVERTICAL);
        for (wxPanel*& row : row) {
            row = new wxPanel(this);
            row->SetMinSize({-1, rowHeight});
            rows->Add(row, 0, wxEXPAND);
        }
        SetSizer(rows);
        SetClientSize(400, 300);
    }
    wxPanel* row[3];
};

} // namespace

TEST(DialogFitting, ADialogIsAsHighAsItsShownRows) {
    RowsDialog dialog(21);
    dialog.row[2]->Hide();
    fitFrameToSizer(dialog, true);
    EXPECT_EQ(dialog.GetClientSize(), wxSize(400, 42));
}

TEST(DialogFitting, ADialogStaysInsideTheWorkArea) {
    RowsDialog dialog(2000);
    fitFrameToSizer(dialog, true);
    EXPECT_EQ(dialog.GetSize().y, workArea().height - 6);
}

TEST(DisplayScale, IsThatOfTheDesktopsTexts) {
    EXPECT_EQ(getDpiScale(), 1);
    const DisplayOf display(144);
    EXPECT_EQ(getDpiScale(), 1.5);
    EXPECT_EQ(scaled(25), 38);
    EXPECT_EQ(scaled(wxSize(10, 3)), wxSize(15, 5));
}

TEST(ErrorWindow, ShowsItsReportForReadingAndCopying) {
    TestUser user;
    wxString shown;
    user.works([&](wxDialog& dialog) {
        for (wxWindow* child : dialog.GetChildren())
            if (auto* text = dynamic_cast<wxTextCtrl*>(child)) {
                shown = text->GetValue();
                EXPECT_FALSE(text->IsEditable());
            }
        press(dialog, wxID_OK);
    });
    showErrorWindow(nullptr, "Error!", "first line\nsecond line");
    EXPECT_EQ(shown, "first line\nsecond line");
}
