/*
 * Drives the modal dialogs for channel settings, channel choice and conditional logging with real
 * key strokes and checks what they return and store. A dialog call blocks until its dialog closes,
 * so a test first queues what the user will do and answer, and only then makes the call. The
 * queued work checks the state while the dialog is open; the lines after the call check the
 * result. Results are read from the return value, the live map and the settings.
 */
#include "Application/channels/logChannelsFile.h"
#include "Foundation/texts/localizedTexts.h"
#include "UI/gauges/conditionalLogWindow.h"
#include "UI/gauges/liveWindows.h"
#include "UI/gauges/logChannelWindow.h"
#include "UI/properties/chooseChannelDialog.h"
#include "UI/properties/propertyWindow.h"
#include "support/common/configTrees.h"
#include "support/windows/keyboard.h"

class ChannelDialogsTest : public LiveWindowsTest {
protected:
    /// What the user does in the next dialog, which his work has to close.
    void works(std::function<void(wxDialog&)> work) {
        user.works([work](wxDialog& dialog) {
            // Typed keys go to the active window, so the work waits until this dialog has the
            // keyboard. Started earlier, it would type into the window behind.
            waitFor([&] { return dialog.IsShownOnScreen() && dialog.IsActive(); });
            work(dialog);
        });
    }
    static PropertyPage& pageOf(wxDialog& dialog) { return dynamic_cast<ePropertyWindow&>(dialog).page(); }
    static void edit(wxDialog& dialog, const wxString& row, const char* text) {
        pageOf(dialog).SetFocus();
        pageOf(dialog).selectRow(row);
        typeText(text);
        pressKey(WXK_RETURN);
    }
    /// In the list that drops down from a row.
    static void choose(wxDialog& dialog, const wxString& row, int key) {
        pageOf(dialog).SetFocus();
        pageOf(dialog).selectRow(row);
        // Space drops the list down, the key moves within it and Return takes the entry. The
        // braces turn the wx constants into int, as the loop needs a list of one type.
        for (const int each : {int{WXK_SPACE}, key, int{WXK_RETURN}})
            pressKey(each);
    }

    TestUser user;
};

TEST_F(ChannelDialogsTest, SettingsAreAppliedToOneChannelAfterTheOther) {
    works([&](wxDialog& dialog) {
        edit(dialog, "Redline", "6,500");
        EXPECT_TRUE(pageOf(dialog).isRefused());
        edit(dialog, "Redline", "6500");
        press(dialog, wxID_OK);
        EXPECT_EQ(live.liveMap.entryAt(rpm).display.redline, 6500);
        EXPECT_TRUE(dialog.IsModal()) << "Apply leaves it open";

        edit(dialog, "Max value", "9000");
        // The change of channel asks about the 9000 that is not yet applied. No drops it, so the
        // maximum stays at 8000.
        user.answers(wxNO);
        choose(dialog, "Log channel", WXK_UP); // to the battery
        EXPECT_EQ(live.liveMap.entryAt(rpm).display.max, 8000);

        edit(dialog, "Alarm value", "11.5");
        user.answers(wxYES);
        choose(dialog, "Log channel", WXK_END);
        EXPECT_EQ(live.liveMap.entryAt(battery).display.alarm, 11.5f);
        press(dialog, wxID_CANCEL);
    });
    EXPECT_EQ(editChannelSettings(noChannel), engineState);

    // Wiping the value in memory shows that the 11.5 comes back from the stored settings and had
    // not just stayed there.
    live.liveMap.entryAt(battery).display.alarm = 0;
    loadLogChannelsConfig(channelSettings);
    EXPECT_EQ(live.liveMap.entryAt(battery).display.alarm, 11.5f);
}

TEST_F(ChannelDialogsTest, AnAlarmThatIsSwitchedOnHasAConditionAndIsNotForgotten) {
    works([&](wxDialog& dialog) {
        pageOf(dialog).SetFocus();
        pageOf(dialog).selectRow("Enable alarm");
        pressKey(WXK_SPACE);
        pressKey(WXK_DOWN);
        // No Return follows, so the 12 is still being typed when Cancel asks, and Yes has to take
        // it along.
        typeText("12");
        user.answers(wxYES);
        press(dialog, wxID_CANCEL);
    });
    editChannelSettings(battery);
    EXPECT_EQ(live.liveMap.entryAt(battery).display.alarm, 12);
    EXPECT_TRUE(live.liveMap.entryAt(battery).display.alarmEnabled);
    EXPECT_EQ(live.liveMap.entryAt(battery).display.alarmCondition, AlarmCondition::greater);
}

TEST_F(ChannelDialogsTest, AnAlarmOfAScaledInputLiesInItsCalibratedRange) {
    TestDefinition definition;
    definition.map.getVariable("ainMin1")->setValue(-40);
    definition.map.getVariable("ainMax1")->setValue(150);
    eLogMapEntry& channel = live.liveMap.entryAt(battery);
    channel.analogInput = 1;
    channel.project = &definition.map;
    // Both values lie 5 inside an end of the range from -40 to 150 that is set above for input 1.
    for (const char* alarm : {"-35", "145"}) {
        works([&](wxDialog& dialog) {
            edit(dialog, "Alarm value", alarm);
            press(dialog, wxID_OK);
            press(dialog, wxID_CANCEL);
        });
        editChannelSettings(battery);
        EXPECT_EQ(channel.display.alarm, wxAtoi(alarm));
    }
}

TEST_F(ChannelDialogsTest, ARangeThatCannotBeDrawnIsRefused) {
    works([&](wxDialog& dialog) {
        edit(dialog, "Min value", "5");
        user.answers(wxOK);
        press(dialog, wxID_OK);
        EXPECT_EQ(user.messages().back(), "Enter finite values and a maximum greater than the minimum.");
        // The refused minimum is still unsaved, so Cancel asks once more; No leaves the client
        // settings empty.
        user.answers(wxNO);
        press(dialog, wxID_CANCEL);
    });
    EXPECT_EQ(editChannelSettings(firstArrayGroupId), firstArrayGroupId);
    EXPECT_TRUE(channelSettings.clientSettings().empty());
}

TEST_F(ChannelDialogsTest, AChannelIsFoundByTyping) {
    const auto frames = ChannelOffer::frameChannels, all = ChannelOffer::allChannels;
    const auto confirm = [](wxDialog& dialog) {
        pressKey(WXK_RETURN);
        waitFor([&] { return !dialog.IsModal(); }); // the button is seen to go down first
    };
    works([&](wxDialog& dialog) {
        EXPECT_EQ(dialog.GetTitle(), "Select Channel [4 of 4]");
        typeText("ENG");
        EXPECT_EQ(dialog.GetTitle(), "Select Channel [2 of 4]");
        pressKey(WXK_DOWN);
        pressKey(WXK_DOWN);
        confirm(dialog);
    });
    EXPECT_EQ(chooseChannel(battery, "", frames), engineState);

    works(confirm);
    EXPECT_EQ(chooseChannel(battery, "", all), battery) << "it begins with the present channel";
    // Escape gives nullopt, which means that no choice was made. That differs from noChannel,
    // which is an entry of its own and is chosen at the end of this test.
    works([](wxDialog&) { pressKey(WXK_ESCAPE); });
    EXPECT_EQ(chooseChannel(battery, "speed", frames), std::nullopt);
    works([&](wxDialog& dialog) {
        typeText("xyz");
        confirm(dialog);
    });
    EXPECT_EQ(chooseChannel(battery, "", frames), std::nullopt);
    works([&](wxDialog& dialog) {
        typeText("<");
        confirm(dialog);
    });
    EXPECT_EQ(chooseChannel(battery, "", frames), noChannel);
}

TEST_F(ChannelDialogsTest, ConditionsOfLoggingAreStoredWithOk) {
    // Cancel has to come first: it expects the 0 of a fresh start, and OK leaves 20 behind, which
    // the second half of the test needs.
    for (const int button : {wxID_CANCEL, wxID_OK}) {
        works([button](wxDialog& dialog) {
            edit(dialog, "Minimum TPS", "20");
            press(dialog, button);
        });
        editConditionalLogging();
        EXPECT_EQ(appSettings().getValue(Option::conditionalLoggingMinTPS), button == wxID_OK ? 20 : 0);
    }
    works([this](wxDialog& dialog) {
        // 10 lies below the minimum of 20 that the loop has stored, so OK is refused and logging
        // stays disabled.
        edit(dialog, "Maximum TPS", "10");
        pageOf(dialog).selectRow("Enable conditional logging");
        pressKey(WXK_SPACE);
        user.answers(wxOK);
        press(dialog, wxID_OK);
        EXPECT_EQ(user.messages().back(),
                  "Nothing would be recorded, as 'Minimum TPS' is above 'Maximum TPS'.");
        press(dialog, wxID_CANCEL);
    });
    editConditionalLogging();
    EXPECT_EQ(appSettings().getValue(Option::conditionalLoggingEnabled), 0);
}
