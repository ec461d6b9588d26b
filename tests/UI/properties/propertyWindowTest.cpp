/*
 * Runs property windows as modal dialogs and checks what reaches the variables behind their rows.
 * A test describes its rows, then hands show a piece of work that selects rows, types, and finally
 * closes the window with a button or Return. The rows write to variables of the test by reference
 * or through functions, so the values can be checked both during the work and after the window is
 * closed. A window may build its rows anew after an edit, which is how rows appear, change their
 * names or show a refused value again.
 */
#include "Application/liveData/liveData.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/noticeLine.h"
#include "UI/properties/channelRow.h"
#include "UI/properties/samplePages.h"
#include "support/common/foundation.h"
#include "support/common/paths.h"
#include "support/windows/controls.h"
#include "support/windows/keyboard.h"
#include "support/windows/windowTest.h"

#include <gtest/gtest.h>
#include <wx/propgrid/propgrid.h>

namespace {

// Return stores the text but leaves the window open; a second Return would press OK.
void edit(PropertyPage& page, const wxString& row, const char* text) {
    page.selectRow(row);
    typeText(text);
    pressKey(WXK_RETURN);
}

// A failed ASSERT leaves this function and not the test that called it, so the test goes on
// without the click.
void clickButton(wxWindow& window, const wxString& label) {
    wxWindow* button = wxWindow::FindWindowByLabel(label, &window);
    ASSERT_TRUE(button);
    press(window, button->GetId());
}

} // namespace

class PropertyWindowTest : public testing::Test {
protected:
    /// Shows the window, lets the user work in it, and answers whether he left it with OK.
    bool show(ePropertyWindow& window, std::function<void()> work) {
        // Has to be queued first, since layoutAndShow comes back when the dialog is closed. The
        // work must therefore close it itself.
        user.works([&, work](wxDialog& dialog) {
            // Typed keys go to the active window and would be lost or land elsewhere before that.
            waitFor([&] { return dialog.IsShownOnScreen() && dialog.IsActive(); });
            window.page().SetFocus();
            work();
        });
        return window.layoutAndShow();
    }

    // Declared before the user, so it is there first and goes last.
    TestFoundation foundation;
    TestUser user;
};

TEST_F(PropertyWindowTest, RowsFollowEachOther) {
    SensorSettings sensor;
    SensorDialog window(nullptr, sensor);
    EXPECT_TRUE(show(window, [&] {
        edit(window.page(), "Voltage", "2");
        // An edited point turns the choice into "User defined", which is 255.
        EXPECT_EQ(sensor.preset, 255);
        window.page().selectRow("Filter");
        pressKey(WXK_SPACE);
        // This row exists only since the switch above was turned on.
        edit(window.page(), "Filter time", "30");
        press(window, wxID_OK);
    }));
    EXPECT_EQ(sensor.filterTime, 30);
}

TEST_F(PropertyWindowTest, WhatIsPastedTakesThePlaceOfAValue) {
    SensorSettings sensor;
    SensorDialog window(nullptr, sensor);
    const auto paste = [&](const wxString& row, const wxString& text) {
        copyText(text);
        window.page().selectRow(row);
        pressKey('V', wxMOD_CONTROL);
    };
    EXPECT_TRUE(show(window, [&] {
        // Of two pasted lines the first one counts, so the row takes 1.5.
        paste("Voltage", "1.5\r\n2.5\r\n");
        pressKey(WXK_RETURN);
        EXPECT_EQ(sensor.voltage, 1.5);
        paste("Name", L"Öldruck hinter dem Filter");
        // The name holds 16 letters. "Öldruck hinter d" is exactly that, and the notice tells of
        // the cut.
        EXPECT_EQ(findAll<NoticeLine>(window).at(0)->text(), localizedText(Text::textIsCut, 16));
        press(window, wxID_OK);
    }));
    EXPECT_EQ(sensor.name, L"Öldruck hinter d");
}

TEST_F(PropertyWindowTest, AHexadecimalNumberBeginsWithALetterToo) {
    int id = 0;
    ePropertyWindow window(nullptr, "CAN message", [&] {
        return PropertyRows{numberRow("ID", id, {.maximum = 0x1FFFFFFF, .hexadecimal = true})};
    });
    EXPECT_TRUE(show(window, [&] {
        // The first key is a letter, which a decimal row could not use as the start of a number.
        // 0xCFF0500 lies below the maximum of 0x1FFFFFFF.
        edit(window.page(), "ID", "cff0500");
        press(window, wxID_OK);
    }));
    EXPECT_EQ(id, 0xCFF0500);
}

TEST_F(PropertyWindowTest, AColourRowStoresItsColour) {
    Rgb colour{0, 0, 0};
    ePropertyWindow window(nullptr, "Look", [&] { return PropertyRows{colourRow("Line", colour)}; });
    EXPECT_TRUE(show(window, [&] {
        // The grid names its rows by number, and the first is "1".
        findAll<wxPropertyGrid>(window).at(0)->ChangePropertyValue("1", WXVARIANT(*wxRED));
        press(window, wxID_OK);
    }));
    EXPECT_EQ(colour, (Rgb{255, 0, 0}));
}

TEST_F(PropertyWindowTest, TabLeadsThroughTheRowsToTheButtons) {
    SensorSettings sensor;
    SensorDialog window(nullptr, sensor);
    EXPECT_TRUE(show(window, [&] {
        window.page().selectRow("Pressure");
        typeText("5");
        pressKey(WXK_TAB);
        typeText("Fuel");
        pressKey(WXK_TAB); // to the switch
        pressKey(WXK_TAB);
        // The filter is off, so its switch is the last row and Tab leaves the page for the
        // buttons.
        EXPECT_EQ(wxWindow::FindFocus()->GetId(), wxID_OK);
        pressKey(WXK_TAB);
        EXPECT_EQ(wxWindow::FindFocus()->GetId(), wxID_CANCEL);
        // Goes back from Cancel to OK, so that Return accepts the dialog and show gives true.
        pressKey(WXK_TAB, wxMOD_SHIFT);
        pressKey(WXK_RETURN);
    }));
    EXPECT_EQ(sensor.pressure, 5);
    EXPECT_EQ(sensor.name, "Fuel");
}

TEST_F(PropertyWindowTest, ReturnEndsTheEditAndThenTheDialog) {
    SensorSettings sensor;
    SensorDialog window(nullptr, sensor);
    EXPECT_TRUE(show(window, [&] {
        edit(window.page(), "Voltage", "2");
        // The first Return has ended the edit only; the next one finds no edit open and means OK.
        EXPECT_TRUE(window.IsModal());
        pressKey(WXK_RETURN);
    }));
    EXPECT_EQ(window.appliedVoltage, 2000);
}

TEST_F(PropertyWindowTest, OkTakesTheValueBeingTypedAndStaysOpenForARefusedOne) {
    SensorSettings sensor;
    SensorDialog window(nullptr, sensor);
    EXPECT_TRUE(show(window, [&] {
        window.page().selectRow("Voltage");
        typeText("7");
        press(window, wxID_OK);
        // 7 is above the maximum of 5 volts, so OK neither stores it nor closes the window. Escape
        // drops the text before the 3 is tried.
        EXPECT_TRUE(window.IsModal());
        EXPECT_EQ(sensor.voltage, 0.5);
        pressKey(WXK_ESCAPE);

        typeText("3");
        press(window, wxID_OK);
    }));
    EXPECT_EQ(window.appliedVoltage, 3000);
}

TEST_F(PropertyWindowTest, AValueMayBelongToADialogAndBeRefused) {
    wxString password = "old";
    int cycles = 5;
    const auto askForCycles = [&](int wanted) {
        // The question appears while the row stores its value. With No the variable stays as it
        // was, and the row has to go back to it.
        if (confirm(nullptr, {.text = "Really?", .caption = ""})) cycles = wanted;
    };
    const auto open = [&](const wxString& typed) { password = "new " + typed; };
    ePropertyWindow window(nullptr, "Device", [&] {
        return PropertyRows{
            {"Password", TextValue{.value = "***", .open = open, .clear = [&] { password.clear(); }}},
            numberRow("Cycles", {cycles, askForCycles}),
        };
    });
    show(window, [&] {
        window.page().selectRow("Password");
        typeText("x");
        EXPECT_EQ(password, "new x");
        pressKey(WXK_DELETE);
        EXPECT_EQ(password, "");

        user.answers(wxNO);
        edit(window.page(), "Cycles", "7");
        EXPECT_EQ(cycles, 5);
        user.answers(wxYES);
        edit(window.page(), "Cycles", "7"); // the row shows 5 again, so that this is a change
        EXPECT_EQ(cycles, 7);
        press(window, wxID_CANCEL);
    });
}

TEST_F(PropertyWindowTest, DeleteAndBackspaceEmptyAHighlightedText) {
    SensorSettings sensor;
    SensorDialog window(nullptr, sensor);
    show(window, [&] {
        for (const int key : {WXK_DELETE, WXK_BACK}) {
            sensor.name = "Oil";
            // The name was set behind the page's back, so the row must read it again before the
            // keys are tried.
            window.page().refresh();
            window.page().selectRow("Name");
            pressKey(key);
            pressKey(WXK_ESCAPE);
            EXPECT_EQ(sensor.name, "Oil");
            // The first press was taken back with Escape; this one is stored by Tab as an empty
            // text.
            pressKey(key);
            pressKey(WXK_TAB);
            EXPECT_EQ(sensor.name, "");
        }
        press(window, wxID_CANCEL);
    });
}

TEST_F(PropertyWindowTest, OnlyATextForTheEcuIsHeldToItsLetters) {
    wxString name, channel;
    const auto choose = [&](const wxString& typed) { channel = typed; };
    ePropertyWindow window(nullptr, "Names", [&] {
        // The first row is bound to a text for the ECU and refuses the ś, while the second hands
        // its text to a function and takes it.
        return PropertyRows{textRow("Name", name), {"Channel", TextValue{.value = channel, .store = choose}}};
    });
    show(window, [&] {
        auto& grid = *findAll<wxPropertyGrid>(window).at(0);
        for (const char* row : {"1", "2"})
            grid.ChangePropertyValue(row, wxString(L"math.ci\u015Bnienie"));
        EXPECT_TRUE(waitFor([&] { return channel == L"math.ci\u015Bnienie"; }));
        EXPECT_EQ(name, "");
        press(window, wxID_CANCEL);
    });
}

TEST_F(PropertyWindowTest, AClickOnANoticeGoesToTheRowBelowIt) {
    wxString pump, fan, comment;
    bool isInverted = false;
    ePropertyWindow window(nullptr, "Names", [&] {
        return PropertyRows{textRow("Pump", pump, 4), textRow("Fan", fan, 3),
                            switchRow("Inverted", isInverted), textRow("Comment", comment, 40)};
    });
    show(window, [&] {
        int x = findAll<wxPropertyGrid>(window).at(0)->GetSplitterPosition();
        window.page().selectRow("Pump");
        // Both names are one letter too long, so each brings up a notice. The click on it leads
        // from Pump to Fan and from Fan to Inverted.
        for (const char* name : {"pumps", "fans"}) {
            typeText(name);
            clickAt(*findAll<NoticeLine>(window).at(0), {x += 10, 8}); // two at one place are a double click
        }
        EXPECT_EQ(window.page().selectedRow(), "Inverted");
        press(window, wxID_OK);
    });
    EXPECT_EQ(pump, "pump");
    EXPECT_EQ(fan, "fan");
    // The notice covers the switch, so the click may select that row but must not toggle it.
    EXPECT_FALSE(isInverted) << "nobody sees the switch";
}

TEST_F(PropertyWindowTest, BehindADialogThatBringsOtherRowsTabLeadsOn) {
    wxString channel = "RPM";
    int speed = 0;
    ePropertyWindow window(nullptr, "Function", [&] {
        return PropertyRows{{"Channel", TextValue{.value = channel,
                                                  .store = [](const wxString&) {},
                                                  .open = [&](const wxString&) { channel = "Speed"; }}},
                            numberRow(channel, speed)};
    });
    show(window, [&] {
        window.page().selectRow("Channel");
        clickAt(*findAll<wxButton>(window.page()).at(0), {5, 5});
        pressKey(WXK_TAB);
        typeText("7");
        pressKey(WXK_RETURN);
        press(window, wxID_OK);
    });
    EXPECT_EQ(speed, 7);
}

TEST_F(PropertyWindowTest, AChannelIsTypedPickedOrCleared) {
    LiveData live;
    const ProgramObject<LiveData> installed(live);
    ASSERT_TRUE(live.liveMap.parseXMLFile(sourceFolder() + "/data/XML/log/version3_075.xml"));

    // In the dialog that opens with these words in its field.
    const auto picks = [&](const wxString& words, int wanted, int button = wxID_OK) {
        // The handler runs after picks has returned, so it copies the words, the channel and the
        // button; live outlasts it and is taken by reference.
        user.works([=, &live](wxDialog& dialog) {
            wxTextCtrl* const field = findAll<wxTextCtrl>(dialog).at(0);
            EXPECT_EQ(field->GetValue(), words);
            field->SetValue(live.liveMap.entryAt(wanted).userName);
            press(dialog, button);
        });
    };

    const int rpm = live.liveMap.findChannelIndex("RPM");
    const int map = live.liveMap.findChannelIndex("MAP");
    int channel = noChannel;
    // One row keeps the index in the channel map, the other the channel's id, so the checks for
    // the second go through getChannelId.
    int id = live.liveMap.getChannelId(map);
    ePropertyWindow window(nullptr, "Channels", [&] {
        return PropertyRows{channelRow("By index", channel), ecuChannelRow("By id", id)};
    });
    window.addClearAllButton();
    show(window, [&] {
        // "rpm" finds the channel RPM whatever its case, so no dialog opens. "press" below names
        // none and opens the dialog with that word in its field.
        edit(window.page(), "By index", "rpm");
        EXPECT_EQ(channel, rpm);

        picks("press", map);
        edit(window.page(), "By index", "press");
        EXPECT_EQ(channel, map);

        picks("", rpm);
        window.page().selectRow("By id");
        pressKey(WXK_F4);
        EXPECT_EQ(id, live.liveMap.getChannelId(rpm));

        // F4 opens the dialog with an empty field. After Cancel both rows must keep their channel,
        // also when unknown words were typed.
        picks("", map, wxID_CANCEL);
        pressKey(WXK_F4);
        EXPECT_EQ(id, live.liveMap.getChannelId(rpm));
        picks("xyz", map, wxID_CANCEL);
        edit(window.page(), "By index", "xyz");
        EXPECT_EQ(channel, map);
        window.page().selectRow("By index");
        pressKey(WXK_DELETE);
        pressKey(WXK_RETURN);
        EXPECT_EQ(channel, noChannel);

        // Clearing everything asks first, so the answer has to wait before the button is pressed.
        user.answers(wxYES);
        clickButton(window, localizedText(Text::clearAll));
        EXPECT_EQ(channel, noChannel);
        EXPECT_EQ(id, noChannelId);
        press(window, wxID_CANCEL);
    });
}
