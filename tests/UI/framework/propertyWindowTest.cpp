/*
 * Drives property windows as a user would, with keys and buttons, and checks the variables behind
 * the rows. The fixture's show queues the work, opens the modal window and returns its result;
 * within the work, edit selects a row, types and confirms with Return. The channel test also
 * installs live data and a chooser of its own.
 */
#include "Application/liveData/liveData.h"
#include "UI/framework/channelRow.h"
#include "UI/framework/samplePages.h"
#include "support/common/foundation.h"
#include "support/common/paths.h"
#include "support/windows/keyboard.h"
#include "support/windows/windowTest.h"

#include <gtest/gtest.h>

namespace {

void edit(PropertyPage& page, const wxString& row, const char* text) {
    page.selectRow(row);
    typeText(text);
    pressKey(WXK_RETURN);
}

} // namespace

class PropertyWindowTest : public testing::Test {
protected:
    /// Shows the window, lets the user work in it, and answers whether he left it with OK.
    bool show(ePropertyWindow& window, std::function<void()> work) {
        // Has to be queued before layoutAndShow, which blocks until the window closes. The wait
        // and the focus come before the work, or its first keys could miss the page.
        user.works([&, work](wxDialog& dialog) {
            waitFor([&] { return dialog.IsShownOnScreen() && dialog.IsActive(); });
            window.page().SetFocus();
            work();
        });
        return window.layoutAndShow();
    }

    TestFoundation foundation;
    TestUser user;
};

TEST_F(PropertyWindowTest, RowsFollowEachOther) {
    SensorSettings sensor;
    SensorDialog window(nullptr, sensor);
    EXPECT_TRUE(show(window, [&] {
        edit(window.page(), "Voltage", "2");
        // The preset follows the voltage although its own row was not edited.
        EXPECT_EQ(sensor.preset, 255);
        window.page().selectRow("Filter");
        pressKey(WXK_SPACE);
        edit(window.page(), "Filter time", "30");
        press(window, wxID_OK);
    }));
    EXPECT_EQ(sensor.filterTime, 30);
}

TEST_F(PropertyWindowTest, OkTakesTheValueBeingTypedAndStaysOpenForARefusedOne) {
    SensorSettings sensor;
    SensorDialog window(nullptr, sensor);
    EXPECT_TRUE(show(window, [&] {
        window.page().selectRow("Voltage");
        // No Return follows, so OK itself has to commit the text. The refused 7 leaves the window
        // open and the old 0.5 in place.
        typeText("7");
        press(window, wxID_OK);
        EXPECT_TRUE(window.IsModal());
        EXPECT_EQ(sensor.voltage, 0.5);
        // Drops the refused text but keeps the row selected, so that the 3 can be typed straight
        // away.
        pressKey(WXK_ESCAPE);

        typeText("3");
        press(window, wxID_OK);
    }));
    // The applied value is a thousand times the typed one: 3 becomes 3000.
    EXPECT_EQ(window.appliedVoltage, 3000);
}

TEST_F(PropertyWindowTest, AChannelIsTypedPickedOrCleared) {
    LiveData live;
    const ProgramObject<LiveData> installed(live);
    ASSERT_TRUE(live.liveMap.parseXMLFile(sourceFolder() + "/data/XML/log/version3_075.xml"));

    // Answers at once instead of opening a window, and remembers the text it was asked to look
    // for. An empty answer stands for a user who picked nothing.
    struct Chooser final : ChannelChooser {
        std::optional<int> choose(int, const wxString& name, Offer) override {
            filter = name;
            return answer;
        }
        std::optional<int> answer;
        wxString filter = "never asked";
    } chooser;
    const ProgramObject<ChannelChooser> installedChooser(chooser);

    const int rpm = live.liveMap.findChannelIndex("RPM");
    const int map = live.liveMap.findChannelIndex("MAP");
    // The two rows store different things: one the position in the map, the other the channel's
    // id.
    int channel = noChannel;
    int id = live.liveMap.getChannelId(map);
    ePropertyWindow window(nullptr, "Channels", [&] {
        return PropertyRows{channelRow("By index", channel), channelIdRow("By id", id)};
    });
    window.addClearAllButton();
    show(window, [&] {
        edit(window.page(), "By index", "rpm");
        EXPECT_EQ(channel, rpm);
        // The name matches in spite of its case, so the chooser is not needed.
        EXPECT_EQ(chooser.filter, "never asked");

        chooser.answer = map;
        edit(window.page(), "By index", "pressure of something");
        EXPECT_EQ(chooser.filter, "pressure of something");
        EXPECT_EQ(channel, map);

        chooser.answer = rpm;
        window.page().selectRow("By id");
        pressKey(WXK_F4);
        EXPECT_EQ(id, live.liveMap.getChannelId(rpm));

        // With nothing picked, F4 keeps the channel that is there, while a typed text that matches
        // none clears the row.
        chooser.answer.reset();
        pressKey(WXK_F4);
        EXPECT_EQ(id, live.liveMap.getChannelId(rpm));
        edit(window.page(), "By index", "nothing like it");
        EXPECT_EQ(channel, noChannel);

        press(window, wxID_CANCEL);
    });
}
