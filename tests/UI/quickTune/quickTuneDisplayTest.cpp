/*
 * Simulates mouse clicks in the plot view of a quick tune window, and checks what the choices made
 * in menus and dialogs do to the settings. A click is given as shares of the view's size. Answers
 * are handed to the test user before the click that needs them, because menu and dialog are served
 * while that click is still being processed.
 */
#include "UI/quickTune/quickTuneDisplay.h"

#include "UI/gauges/liveWindows.h"
#include "UI/plot/chartView.h"
#include "support/windows/controls.h"

#include <wx/xml/xml.h>

namespace {

class QuickTuneDisplayTest : public LiveWindowsTest {
protected:
    /// At shares of the width and the height.
    void click(const wxEventTypeTag<wxMouseEvent>& type, double x, double y) {
        // The position is worked out from the client area at the time of the click, so the tests
        // hold for whatever size the window gets.
        wxWindow& view = *findAll<ChartView>(*window).at(0);
        wxMouseEvent event(type);
        event.SetPosition(wxPoint(view.GetClientSize().x * x, view.GetClientSize().y * y));
        view.ProcessWindowEvent(event);
    }
    /// In the dialog that a double click into the cell opens.
    void picks(const wxString& channel, int button = wxID_OK) {
        user.works([=](wxDialog& dialog) {
            findAll<wxTextCtrl>(dialog).at(0)->SetValue(channel);
            press(dialog, button);
        });
    }

    eQuickTuneDisplay* window = openChild<eQuickTuneDisplay>(*area);
    TestUser user;
};

} // namespace

TEST_F(QuickTuneDisplayTest, TheGridSizeGoesIntoTheOptionsFile) {
    user.picks("Grid size/4x3");
    click(wxEVT_RIGHT_DOWN, 0.5, 0.5);

    const wxXmlDocument options(documentPaths().optionsFile());
    const wxXmlNode* node = options.GetRoot()->GetChildren();
    while (node->GetName() != "userQuickTuneSettings")
        node = node->GetNext();
    node = node->GetChildren();
    // Name and both attributes are joined so that one comparison covers all three: "gridSize" +
    // "4" + "3".
    EXPECT_EQ(node->GetName() + node->GetAttribute("w") + node->GetAttribute("h"), "gridSize43");
    int channels = 0;
    // The walk starts behind gridSize and counts its later siblings. The 25 expected is more than
    // the 4 * 3 = 12 cells of the grid, so channels are also kept for cells that are not
    // displayed.
    while ((node = node->GetNext()))
        channels += node->GetName() == "channel";
    EXPECT_EQ(channels, 25);
}

TEST_F(QuickTuneDisplayTest, ACellKeepsItsChannelByItsId) {
    // A reference, so that each check reads the setting as the last dialog left it.
    const int& id = appSettings().quickTuneChannels[7];
    picks("Engine speed");
    click(wxEVT_LEFT_DCLICK, 0.9, 0.6);
    EXPECT_EQ(id, 3);
    picks("Battery", wxID_CANCEL);
    click(wxEVT_LEFT_DCLICK, 0.9, 0.6);
    EXPECT_EQ(id, 3);
    // The menu row carries the name of the present channel, so finding it also shows that
    // cancelling kept "Engine speed".
    user.picks("Set log channel (Engine speed)");
    picks("<None>");
    click(wxEVT_RIGHT_DOWN, 0.9, 0.6);
    EXPECT_EQ(id, -1);
}

TEST_F(QuickTuneDisplayTest, TheBarSwitchesBetweenLambdaAndAfr) {
    click(wxEVT_LEFT_DCLICK, 0.5, 0.2);
    EXPECT_TRUE(appSettings().displayAFRGauge);
    user.picks("Lambda");
    click(wxEVT_RIGHT_DOWN, 0.5, 0.2);
    EXPECT_FALSE(appSettings().displayAFRGauge);
}
