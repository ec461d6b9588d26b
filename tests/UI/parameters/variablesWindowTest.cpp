/*
 * Drives the settings pages of a fully started client with key presses, clicks and menu commands,
 * and checks what ends up in the memory map, on the page and in the recorder that stands in for
 * the ECU. A test opens its pages with OpenPage, edits through them, and reads the outcome either
 * as a raw value by variable name or as the text the row shows. Where a step raises a message or a
 * dialog, a TestUser has to be given its answer before that step, because the step itself runs the
 * dialog. Effects that arrive through the event loop are waited for with settle() or waitFor().
 */
#include "Application/shell/commandTable.h"
#include "Foundation/texts/textNames.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/desktops/tabbedView.h"
#include "UI/framework/passwordField.h"
#include "UI/mainFrame/frameCommands.h"
#include "UI/mainFrame/statusBar.h"
#include "UI/tables/tableWindows.h"
#include "support/common/ecuRecorder.h"
#include "support/windows/controls.h"
#include "support/windows/parameterPages.h"
#include "support/windows/testClient.h"

#include <gmock/gmock.h>
#include <wx/hyperlink.h>
#include <wx/odcombo.h>
#include <wx/progdlg.h>
#include <wx/sstream.h>
#include <wx/toolbar.h>
#include <wx/xml/xml.h>

namespace {

/// Pages of settings in the whole client, with a recorder in place of the ECU.
class VariablesWindowTest : public testing::Test, protected TestClient {
protected:
    // The recorder is attached only after the start, so ecu.writes holds nothing the start itself
    // may have sent.
    VariablesWindowTest() {
        start();
        map().ecu = &ecu;
    }
    // The map holds a plain pointer to the recorder. The member ecu dies before the TestClient
    // base is torn down, so without this reset the teardown would run with a dangling pointer.
    ~VariablesWindowTest() override { map().ecu = nullptr; }

    static eMemoryMap& map() { return mainMemoryMap(); }
    // Gives the stored raw number, which need not be the number on the page: with Fahrenheit
    // shown, an entry of 203 is stored as 95.
    static int value(const char* name) { return map().getRawValueByName(name); }

    EcuRecorder ecu;
};

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

} // namespace

TEST_F(VariablesWindowTest, LookingAtPagesChangesNothing) {
    map().setRawValueByName("primTrigerType", 3); // 60 teeth would belong to it
    // Together with type 3 this makes a pair that does not match. A page that adjusted the teeth
    // to the type while loading would show up as a changed image below.
    map().setRawValueByName("numTeeth", 36);
    // Copies of the whole images, taken after the two values were set, so a change to a variable
    // that is on none of the three pages is noticed too.
    const auto variables = map().variablesImage;
    const auto tables = map().tablesImage;
    OpenPage("Ignition", "Primary trigger");
    OpenPage("Fueling", "Injector parameters");
    OpenPage("Sport functions", "Launch control parameters");
    // Refreshing the open windows is part of looking at them, and has to leave the map alone as
    // well.
    frame().desktops().updateAllChildren();
    settle();
    EXPECT_EQ(map().variablesImage, variables);
    EXPECT_EQ(map().tablesImage, tables);
    EXPECT_THAT(ecu.writes, IsEmpty());
    EXPECT_FALSE(map().undo.canUndo());
}

TEST_F(VariablesWindowTest, OneEditIsOneStepAndReachesTheEcu) {
    OpenPage trigger("Ignition", "Primary trigger");
    trigger.enter("Number of teeth", "36");
    EXPECT_EQ(value("numTeeth"), 36);
    // ElementsAre wants exactly these two writes in this order, so a second write of the same edit
    // would fail here.
    EXPECT_THAT(ecu.writes, ElementsAre(HasSubstr("variables"), HasSubstr("mask")));
    EXPECT_EQ(map().undo.stepName(0), "Change value of Primary trigger/Number of teeth");
    // A single undo has to bring back the 60 of a new project. If the entry had been recorded as
    // two steps, 36 or something between would still be shown.
    run(Command::undo);
    EXPECT_EQ(trigger.shown("Number of teeth"), "60");

    TestUser user;
    // The warning comes up while the space key is handled, so its answer has to be ready by then.
    user.answers(wxOK);
    trigger.select("High precision trigger");
    pressKey(WXK_SPACE);
    EXPECT_EQ(value("highPrecisionTrigger"), 1);
    EXPECT_EQ(user.messages().back(), localizedText(Text::highPrecisionTriggerWarning));
}

TEST_F(VariablesWindowTest, AClashIsAskedAboutAndSeenOnBothPages) {
    // The two outputs are neighbours in the list, which is why one arrow key is enough to get from
    // one to the other.
    constexpr int aux1 = 1, aux2 = 2;
    map().setRawValueByName("fuelPumpOutput", aux1);
    map().setRawValueByName("coolantFanOutput", aux2);
    OpenPage pump("Outputs", "Fuel pump"), fan("Outputs", "Coolant fan");
    EXPECT_FALSE(pump.isRed("Output"));

    // Return opens the list, the arrow moves by one entry and the second Return takes it. From Aux
    // 2, Up leads to Aux 1, which the fuel pump already uses.
    const auto chooseNeighbour = [&](int arrow) {
        fan.select("Output");
        for (const int key : {static_cast<int>(WXK_RETURN), arrow, static_cast<int>(WXK_RETURN)})
            pressKey(key);
    };
    {
        TestUser user;
        // With No the fan keeps Aux 2, so the second attempt starts from the same entry and needs
        // the same single arrow key.
        user.answers(wxNO);
        chooseNeighbour(WXK_UP);
        EXPECT_TRUE(
            user.messages().back().Contains("Aux 1: Outputs/Coolant fan/Output, Outputs/Fuel pump/Output"));
        EXPECT_EQ(value("coolantFanOutput"), aux2) << "nothing was written before the answer";
        EXPECT_FALSE(fan.isRed("Output"));
        user.answers(wxYES);
        chooseNeighbour(WXK_UP);
        EXPECT_EQ(value("coolantFanOutput"), aux1);
        EXPECT_TRUE(fan.isRed("Output"));
        // The fan's page is checked at once because the edit was made there. The pump's page is
        // another window and hears of the clash later, so it is waited for.
        EXPECT_TRUE(waitFor([&] { return pump.isRed("Output"); }));
    }
    // Down leads back from Aux 1 to Aux 2, which nobody else uses. No user stands ready to answer
    // here, as this choice should raise no question.
    chooseNeighbour(WXK_DOWN);
    EXPECT_FALSE(fan.isRed("Output"));
    EXPECT_TRUE(waitFor([&] { return !pump.isRed("Output"); }));
}

TEST_F(VariablesWindowTest, APageOnAnotherDesktopCatchesUpWhenItIsShown) {
    OpenPage pump("Outputs", "Fuel pump");
    // The pump's page stays behind on desktop 0 and the fan's page opens on desktop 1, so the page
    // that has to turn red is out of sight while the clash is made.
    frame().desktops().setActiveTab(1, true);
    OpenPage fan("Outputs", "Coolant fan");
    TestUser user;
    user.answers(wxYES);
    fan.select("Output");
    for (const int key : {WXK_RETURN, WXK_UP, WXK_RETURN})
        pressKey(key);
    // The colour is checked straight after the switch, without waitFor: the page has to be up to
    // date once its desktop is shown.
    frame().desktops().setActiveTab(0, true);
    EXPECT_TRUE(pump.isRed("Output"));
}

TEST_F(VariablesWindowTest, UndoFirstTakesBackWhatIsBeingTyped) {
    // Takes the first part of the variable's path, up to the first slash, which is the item name
    // OpenPage wants. The test thus does not depend on where the definitions place the page.
    const auto itemOf = [](const char* variable) {
        return configTree().findVariablePath(variable)->BeforeFirst('/');
    };
    OpenPage debug(itemOf("dsgMaxEngineTorque"), "Debug variables");
    const wxString tableItem = configTree().findTablePath("engineTorqueNm")->BeforeFirst('/');
    // The table has to be in front before the digits are struck, because they are sent to the
    // frame and are meant for the table's cell.
    windowOpener().bringToFront(
        {.kind = eChildKind::table, .node = configTree().findParamBlock(tableItem, "Engine torque")});
    settle();
    for (const int key : {int{'9'}, int{'0'}, int{'0'}, int{WXK_RETURN}})
        strikeKey(frame(), key);
    // Nobody edits the debug variable itself. It follows the torque table, so 900.00 here proves
    // that the table edit was stored and is the step the second undo will find.
    EXPECT_TRUE(waitFor([&] { return debug.shown("Maximum engine torque") == "900.00"; }));

    OpenPage trigger("Ignition", "Primary trigger");
    trigger.select("Number of teeth");
    // No Return follows, so the 3 is only in the field when undo is run.
    typeText("3");
    const int teeth = value("numTeeth");
    // The first undo discards the typed 3 and leaves the table edit, so 900.00 stays. Only the
    // second one takes back the table edit and returns to 430.00.
    run(Command::undo);
    EXPECT_EQ(debug.shown("Maximum engine torque"), "900.00");
    run(Command::undo);
    EXPECT_TRUE(waitFor([&] { return debug.shown("Maximum engine torque") == "430.00"; }));
    EXPECT_EQ(value("numTeeth"), teeth);
}

TEST_F(VariablesWindowTest, WhatDidNotHappenIsSaid) {
    OpenPage guard("Engine protection", "Lambda guard");
    EXPECT_TRUE(guard.isGrey("Minimum RPM"));
    guard.select("Enable");
    pressKey(WXK_SPACE);
    EXPECT_FALSE(guard.isGrey("Minimum RPM"));
    // Enabling the guard was an edit of its own and has sent something. The list is emptied so
    // that the check below speaks only of the refused number.
    ecu.writes.clear();
    const wxString before = guard.shown("Minimum RPM");
    PixelRect atLowerEdge = guard.window.place();
    // Puts the window's bottom on the bottom of the visible area: with the area ending at 700 and
    // a height of 200, y becomes 500. A notice that made the window taller would have to push it
    // upwards here, and the rows with it.
    atLowerEdge.y = frame().area().view().bottom() - atLowerEdge.height;
    guard.window.setPlace(atLowerEdge);
    const wxRect rows = guard.page().GetRect();
    guard.enter("Minimum RPM", "9500");
    // 9500 breaks the rule that ties the two limits together. The notice has to name the other
    // row, since that is what the user must look at.
    EXPECT_THAT(guard.notice().utf8_string(), HasSubstr("Maximum RPM"));
    EXPECT_EQ(guard.shown("Minimum RPM"), before);
    EXPECT_EQ(guard.window.place(), atLowerEdge) << "the next click has to meet the same row";
    EXPECT_EQ(guard.page().GetRect(), rows);
    EXPECT_THAT(ecu.writes, IsEmpty());

    // Both refusals have to be used up by the first entry, as the second entry is expected to go
    // through and to clear the notice.
    ecu.refusals = 2;
    guard.enter("Minimum RPM", "3000");
    EXPECT_EQ(guard.notice(), localizedText(Text::ecuDidNotConfirm));
    guard.enter("Minimum RPM", "3100");
    EXPECT_EQ(guard.notice(), "");
}

TEST_F(VariablesWindowTest, ALinkBringsAnotherPageAndTakesItAway) {
    OpenPage boost("Boost", "Boost parameters");
    // Sends the hyperlink event straight to the link control, so the test does not depend on where
    // the link is drawn. Settling afterwards lets the other page open or go.
    const auto clickLink = [&] {
        for (wxWindow* child : boost.window.GetChildren())
            if (auto* link = dynamic_cast<wxGenericHyperlinkCtrl*>(child)) {
                wxHyperlinkEvent event(link, link->GetId(), link->GetURL());
                link->ProcessWindowEvent(event);
            }
        settle();
    };
    clickLink();
    const eChildFrame* wastegate =
        windowOpener().find({.kind = eChildKind::variables,
                             .node = configTree().findParamBlock("Boost", "Electronic wastegate")});
    ASSERT_TRUE(wastegate);
    EXPECT_TRUE(wastegate->IsShown());
    // The pointer found after the first click is read again after the second, so the test counts
    // on the page being hidden and not destroyed.
    clickLink();
    EXPECT_FALSE(wastegate->IsShown());
}

TEST_F(VariablesWindowTest, DefaultsComeBackOnlyWhenMeant) {
    constexpr int defaultsTool = 2;
    OpenPage trigger("Ignition", "Primary trigger");
    trigger.enter("Number of teeth", "36");
    // The order matters: No leaves the 36 that was entered above, and that 36 is what Yes then has
    // to turn back into 60. The page is compared too, since it must follow the map in both cases.
    for (const auto& [answer, teeth] : {std::pair(wxNO, 36), std::pair(wxYES, 60)}) {
        TestUser user;
        user.answers(answer);
        trigger.clickTool(defaultsTool);
        EXPECT_EQ(value("numTeeth"), teeth);
        EXPECT_EQ(trigger.shown("Number of teeth"), wxString::Format("%d", teeth));
    }
}

TEST_F(VariablesWindowTest, AnEcuThatTakesNoChangesGetsNone) {
    OpenPage trigger("Ignition", "Primary trigger");
    communication().setConnected(true); // as behind its password
    // After each change of the connection the commands are refreshed before the next entry, so
    // that the entry meets the new state.
    frame().commands().refresh();
    // The same entry is made twice: dropped while the ECU takes no changes, leaving 60, and stored
    // once there is no connection.
    trigger.enter("Number of teeth", "36");
    EXPECT_EQ(value("numTeeth"), 60);
    communication().disconnect();
    frame().commands().refresh();
    trigger.enter("Number of teeth", "36");
    EXPECT_EQ(value("numTeeth"), 36);
}

TEST_F(VariablesWindowTest, ThePasswordIsOnlyChangedInItsDialog) {
    // A definition with one page and one parameter, which is all this test needs to have a row
    // bound to the password variable.
    wxStringInputStream text("<definition><configuration><item name='Other'><paramblock name='Password'>"
                             "<param name='Device password' variable='password'/>"
                             "</paramblock></item></configuration></definition>");
    // Windows are closed before the tree is parsed anew, and the frame is told afterwards, so that
    // OpenPage finds the page of the new definition.
    frame().desktops().closeAllChildren(true);
    configTree().parseXML(*wxXmlDocument(text).GetRoot(), map());
    frame().definitionsChanged();
    OpenPage page("Other", "Password");
    page.select("Device password");
    TestUser user;
    // This runs inside typeText below: the typed letter opens the dialog and has to arrive in its
    // first field, not get lost. Both fields then get the same text before OK. A failed ASSERT
    // leaves only this function, not the whole test.
    user.works([](wxDialog& dialog) {
        std::vector<PasswordField*> entries;
        for (wxWindow* child : dialog.GetChildren())
            if (auto* entry = dynamic_cast<PasswordField*>(child)) entries.push_back(entry);
        ASSERT_EQ(entries.size(), 2u);
        EXPECT_EQ(entries[0]->GetValue(), "a") << "the first character";
        for (PasswordField* entry : entries)
            entry->SetValue("abc");
        press(dialog, wxID_OK);
    });
    typeText("a");
    EXPECT_EQ(map().getVariable("password")->getStringValue(), "abc");
    // One dot stands for each character, so "abc" shows as three dots and the text itself never
    // appears on the page.
    EXPECT_EQ(page.shown("Device password"), wxString(L'\u25cf', 3));
    // Delete empties the password from the row, with nothing typed into a dialog.
    pressKey(WXK_DELETE);
    EXPECT_EQ(map().getVariable("password")->getStringValue(), "");
}

TEST_F(VariablesWindowTest, ALinkThatComesBackLeavesTheFocusWhereItWas) {
    // The limiter is opened and selected last, so it is the active page. The trigger page has a
    // selected row as well, and would be the wrong place for the keys to land.
    OpenPage trigger("Ignition", "Primary trigger"), limiter("Ignition", "Rev limiter 1");
    trigger.select("Number of teeth");
    limiter.select("RPM limit");
    // Connecting stops edits and disconnecting allows them again. The refresh passes either state
    // on to the commands.
    const auto lock = [&](bool locked) {
        locked ? communication().setConnected(true) : communication().disconnect();
        frame().commands().refresh();
    };
    // The first pair loses the link before a digit is typed, the second in the middle of a number:
    // "6" and then "200" must give 6200, so what was typed before has to survive.
    for (const auto& [before, after] : {std::pair("", "6100"), std::pair("6", "200")}) {
        pressKey(WXK_RETURN); // begins an edit
        typeText(before);
        {
            // The modal progress window takes the focus from the frame, as it does while
            // connecting. It is destroyed at the end of this block, and the link is unlocked right
            // after.
            const wxProgressDialog connecting("", "Connecting", 2, &frame(), wxPD_APP_MODAL);
            lock(true);
            settle();
        }
        lock(false); // before the frame has the input back
        settle();
        EXPECT_EQ(frame().area().activeChild(), &limiter.window);
        typeText(after);
        pressKey(WXK_RETURN);
        EXPECT_EQ(limiter.shown("RPM limit"), wxString(before) + after);
    }
}

TEST_F(VariablesWindowTest, ATypedNumberIsStoredBeforeACommandTakesItAndBeforeItGoesOutOfSight) {
    TestUser user;
    // Three ways to leave the field without pressing Return: a command, another desktop and
    // closing the window. Each one has to store the number first.
    const std::function<void(OpenPage&)> ways[] = {
        [&](OpenPage&) {
            user.chooses("");
            run(Command::saveProject);
        },
        [&](OpenPage&) { frame().desktopBar().selectTab(3); },
        [&](OpenPage& page) { page.window.Close(); },
    };
    int teeth = 0;
    for (const auto& leave : ways) {
        // Opened anew in each round, so that the page is there on whichever desktop the way before
        // ended.
        OpenPage trigger("Ignition", "Primary trigger");
        trigger.select("Number of teeth");
        // The numbers are 12, 24 and 36. As each round expects another one, a value left over from
        // the round before cannot pass.
        typeText(std::to_string(teeth += 12).c_str());
        leave(trigger);
        EXPECT_EQ(value("numTeeth"), teeth);
    }
}

TEST_F(VariablesWindowTest, ADialogLeavesAHalfTypedNumberAlone) {
    TestUser user;
    OpenPage trigger("Ignition", "Primary trigger");
    trigger.select("Number of teeth");
    typeText("3");
    user.works([&](wxDialog& dialog) {
        // The dialog has to be active before it is cancelled, because only then has the page
        // really lost the focus, which is the moment a typed number might be stored.
        EXPECT_TRUE(waitFor([&] { return dialog.IsActive(); }));
        settle();
        press(dialog, wxID_CANCEL);
    });
    run(Command::projectComment);
    EXPECT_THAT(ecu.writes, IsEmpty());
    EXPECT_TRUE(waitFor([&] { return frame().IsActive(); }));
    // The 6 has to join the 3 that was left in the field and give 36. If coming back had selected
    // the text, the 6 would have replaced the 3.
    typeText("6");
    pressKey(WXK_RETURN);
    EXPECT_EQ(value("numTeeth"), 36);

    // Again no Return, so the 2 is still unstored when the defaults are restored.
    typeText("2");
    user.answers(wxYES);
    run(Command::restoreDefaults);
    EXPECT_FALSE(trigger.page().hasTypedValue()) << "it was meant for the project before";
}

TEST_F(VariablesWindowTest, ARefusedNumberStaysInSight) {
    OpenPage trigger("Ignition", "Primary trigger");
    trigger.select("Number of teeth");
    // Closing the page, putting it away, closing the whole client and changing the desktop all
    // have to stop at the refused number.
    const std::function<void()> ways[] = {
        [&] { trigger.window.Close(); }, [&] { windowOpener().putAway(trigger.subject); },
        [&] { frame().Close(); }, [&] { frame().desktopBar().selectTab(3); }};
    // The number differs in each round (7777 to 7780) because a refusal holds the user back only
    // once per number: below, the same change of desktop succeeds with 7780 still in the field.
    for (int number = 7777; const auto& leave : ways) {
        typeText(std::to_string(number++).c_str());
        leave();
        settle();
        // ASSERT, as the remaining ways would act on a window that is gone.
        ASSERT_TRUE(trigger.window.IsShown());
        EXPECT_EQ(frame().desktopBar().activeTab(), 0);
    }
    frame().desktopBar().selectTab(3);
    EXPECT_EQ(frame().desktopBar().activeTab(), 3) << "he has read why it is refused";
    frame().desktopBar().selectTab(0);
    // The refusal has been seen, so the page may close now, and the opener must no longer find it.
    trigger.window.Close();
    EXPECT_EQ(windowOpener().find(trigger.subject), nullptr);
}

TEST_F(VariablesWindowTest, AWholeNumberIsRoundedWhetherTypedOrPasted) {
    TestUser user;
    OpenPage trigger("Ignition", "Primary trigger");
    // 35.7 becomes 36, where cutting off the fraction would give 35. The 24.4 below becomes 24, so
    // the rounding is not simply upwards either.
    trigger.enter("Number of teeth", "35.7");
    EXPECT_EQ(value("numTeeth"), 36);
    findAll<PropertyGrid>(trigger.window).back()->edit("24.4"); // a pasted text passes no filter of keys
    user.chooses("");
    // The pasted text was not confirmed by Return. The command makes the page store it.
    run(Command::saveProject);
    EXPECT_EQ(value("numTeeth"), 24);

    OpenPage limiter("Ignition", "Rev limiter 1");
    // The order matters: the row's own unit is accepted after the number and stores 6500, while a
    // foreign unit is refused and must leave that 6500 in place.
    for (const auto& [pasted, limit] : {std::pair("6500 RPM", "6500"), std::pair("5000 kPa", "6500")}) {
        limiter.select("RPM limit");
        findAll<PropertyGrid>(limiter.window).back()->edit(wxString(pasted));
        pressKey(WXK_RETURN);
        EXPECT_EQ(limiter.shown("RPM limit"), limit);
    }
}

TEST_F(VariablesWindowTest, MenuKeysWorkInACheckBoxAndInAnOpenList) {
    TestUser user;
    OpenPage pump("Outputs", "Fuel pump");
    // Messages pile up in the user, so success is one more than before. Without a connection the
    // command answers with a message, which is how the test sees that F12 arrived.
    const auto killsTheEngine = [&] {
        const std::size_t before = user.messages().size();
        user.answers(wxOK);
        pressKey(WXK_F12);
        return waitFor([&] { return user.messages().size() == before + 1; });
    };
    wxPropertyGrid& grid = *findAll<wxPropertyGrid>(frame().area()).back();
    pump.select("Invert the output");
    grid.SelectProperty(grid.GetSelection(), true); // as a click on the box leaves it
    ASSERT_TRUE(waitFor([&] { return grid.GetEditorControl()->HasFocus(); }));
    EXPECT_TRUE(killsTheEngine());

    pump.select("Output");
    // F4 drops the list down and Down highlights another entry, which is not taken until it is
    // confirmed. F12 must reach the menu past the open list.
    pressKey(WXK_F4);
    pressKey(WXK_DOWN);
    EXPECT_TRUE(killsTheEngine());
    EXPECT_FALSE(mainMemoryMap().undo.canUndo()) << "the highlighted entry was not chosen";
}

TEST_F(VariablesWindowTest, ARefusedNumberStopsACommandButNotThatToKillTheEngine) {
    TestUser user;
    OpenPage trim("Fueling", "Short term trim parameters");
    trim.select("Closed loop");
    pressKey(WXK_SPACE);
    trim.select("Minimum RPM");
    for (const char* refused : {"6000", "77777"}) { // by a rule, by its limits
        typeText(refused);
        run(Command::saveProject); // would ask for a file
    }
    const wxPropertyGrid& grid = *findAll<wxPropertyGrid>(frame().area()).back();
    // Moving the focus elsewhere must neither store nor discard the refused number, and the
    // command after it is still held back.
    frame().explorer().SetFocus();
    settle();
    run(Command::saveProject);
    settle();
    EXPECT_EQ(grid.GetEditorTextCtrl()->GetValue(), "77777") << "it is still there to be corrected";

    user.answers(wxOK);
    // Killing the engine cannot wait for a correction, so it runs with 77777 still in the field.
    // ElementsAre allows just this one message, so the refused saves before it have raised none.
    run(Command::killEngine);
    EXPECT_THAT(user.messages(), testing::ElementsAre(localizedText(Text::ecuNotConnected)));
}

TEST_F(VariablesWindowTest, TheEngineIsKilledAlsoWhileAListIsDroppedDown) {
    TestUser user;
    OpenPage trigger("Ignition", "Primary trigger");
    const auto before = value("primTrigerType");
    trigger.select("Trigger type");
    pressKey(WXK_F4);
    // Only highlights the next entry. The comparison at the end shows that the key for the engine
    // does not confirm it on the way.
    pressKey(WXK_DOWN);
    user.answers(wxOK);
    pressKey(WXK_F12);
    EXPECT_TRUE(waitFor([&] { return !user.messages().empty(); }));
    EXPECT_EQ(value("primTrigerType"), before);
}

TEST_F(VariablesWindowTest, TheKeyThatDropsAListDownFoldsItUpUnchanged) {
    OpenPage trigger("Ignition", "Primary trigger");
    trigger.select("Trigger type");
    pressKey(WXK_F4);
    const wxOwnerDrawnComboBox& list = *findAll<wxOwnerDrawnComboBox>(frame().area()).back();
    // The popup has to be up before Down is pressed, or the key would not move the highlight
    // inside the list.
    ASSERT_TRUE(waitFor([&] { return list.IsPopupShown(); }));
    pressKey(WXK_DOWN);
    // The second F4 closes the list without taking the highlighted entry, so there is nothing to
    // undo.
    pressKey(WXK_F4);
    EXPECT_TRUE(waitFor([&] { return !list.IsPopupShown(); }));
    EXPECT_FALSE(mainMemoryMap().undo.canUndo());
}

TEST_F(VariablesWindowTest, AListTakesTheKeyboardEachTimeItIsOpened) {
    OpenPage limiter("Ignition", "Rev limiter 2");
    PropertyGrid& grid = *findAll<PropertyGrid>(limiter.window).back();
    // A point in the value column of the row, 20 pixels right of the splitter and 8 below the
    // row's top.
    const wxPoint list{grid.GetSplitterPosition() + 20,
                       grid.GetPropertyByLabel("Activation input")->GetY() + 8};
    for (int input = 1; input <= 2; ++input) {
        // Takes the keyboard away before each opening, so that the second click is tested under
        // the same conditions as the first.
        clickAt(frame().explorer(), {100, 10});
        clickAt(grid, list);
        // One Down moves the choice by one, so the raw value is 1 after the first round and 2
        // after the second. A key that missed the list would leave it behind.
        pressKey(WXK_DOWN);
        pressKey(WXK_RETURN);
        EXPECT_EQ(value("revLimit2Input"), input);
    }
    pressKey(WXK_DOWN);
    EXPECT_EQ(limiter.page().selectedRow(), "RPM limit") << "the key went elsewhere";
}

TEST_F(VariablesWindowTest, EveryLetterFindsAChoice) {
    // The setting is remembered first, because the test only cares whether the key toggles it, not
    // how it starts.
    const bool hadLines = historyLinesShown();
    OpenPage trigger("Ignition", "Primary trigger");
    trigger.select("Trigger type");
    typeText("h"); // shows and hides the history lines elsewhere
    EXPECT_TRUE(findAll<wxOwnerDrawnComboBox>(frame().area()).back()->IsPopupShown());
    EXPECT_EQ(historyLinesShown(), hadLines);
    pressKey(WXK_ESCAPE);
    trigger.select("Number of teeth");
    // On a number row the letter is no possible input, so it works as the shortcut again.
    typeText("h");
    EXPECT_NE(historyLinesShown(), hadLines);
}

TEST_F(VariablesWindowTest, KeysGoToTheRowThatWasClicked) {
    OpenPage trigger("Ignition", "Primary trigger");
    ASSERT_TRUE(waitFor([&] { return frame().IsActive(); }));
    clickAt(frame().explorer(), {100, 10});
    trigger.clickLabel("Number of teeth");
    // A click on the status bar must not take the keyboard from the row, so 24 still goes to the
    // number of teeth.
    clickAt(frame().statusBar(), {20, 5});
    typeText("24");
    pressKey(WXK_RETURN);
    EXPECT_EQ(value("numTeeth"), 24);

    typeText("3");
    // Drops the unstored 3. Opening the event log then moves the focus, which would store anything
    // left in the field: 3 would mean the key did nothing, 60 that it also undid the stored 24.
    pressKey('Z', wxMOD_CONTROL);
    run(Command::showEventLog);
    EXPECT_EQ(value("numTeeth"), 24) << "Ctrl+Z takes back what was typed, and no more";
}

TEST_F(VariablesWindowTest, TheClickThatComesBackToANumberSelectsIt) {
    OpenPage trigger("Ignition", "Primary trigger");
    trigger.select("Number of teeth");
    wxUIActionSimulator mouse;
    // First a still click, then one where the mouse slips 6 pixels to the left while pressed, from
    // 12 to 6. Such a slip must not count as marking a part of the number.
    for (const auto& [tremble, teeth] : {std::pair(0, 24), std::pair(6, 36)}) {
        clickAt(frame().explorer(), {100, 10});
        const wxWindow& field = *findAll<PropertyGrid>(trigger.window).back()->GetEditorTextCtrl();
        moveMouseTo(field, {12, 8});
        mouse.MouseDown();
        moveMouseTo(field, {12 - tremble, 8});
        mouse.MouseUp();
        settle();
        // The digits have to replace the whole number. If the click had only placed the caret,
        // they would be added to the old ones.
        typeText(std::to_string(teeth).c_str());
        pressKey(WXK_RETURN);
        EXPECT_EQ(value("numTeeth"), teeth);
    }

    trigger.clickLabel("Trigger type");
    PropertyGrid& grid = *findAll<PropertyGrid>(trigger.window).back();
    const int row = grid.GetPropertyByLabel("Number of teeth")->GetY();
    // Now the click comes from another row and hits the value cell before that row has its text
    // field. A double click must select the number just the same.
    moveMouseTo(grid, {grid.GetSplitterPosition() + 12, row + 8});
    doubleClick();
    typeText("24");
    pressKey(WXK_RETURN);
    EXPECT_EQ(value("numTeeth"), 24);
}

TEST_F(VariablesWindowTest, AMenuOpensByItsLetterWhileANumberIsTyped) {
    bool isOpen = false;
    frame().Bind(wxEVT_MENU_OPEN, [&](wxMenuEvent&) { isOpen = true; });
    OpenPage trigger("Ignition", "Primary trigger");
    trigger.select("Number of teeth");
    typeText("3");
    // Opening the menu moves the input away from the field. After Escape the 6 has to follow the
    // 3, so the half typed number may be neither stored nor dropped.
    pressKey('T', wxMOD_ALT);
    EXPECT_TRUE(waitFor([&] { return isOpen; }));
    pressKey(WXK_ESCAPE);
    typeText("6");
    pressKey(WXK_RETURN);
    EXPECT_EQ(value("numTeeth"), 36);
}

TEST_F(VariablesWindowTest, APageWithTooLittleRoomScrollsWithTheSelection) {
    OpenPage inputs("Sensors and inputs", "Primary trigger input");
    // Down to no height at all, where no row fits in full and every move of the selection needs
    // scrolling.
    for (const int height : {40, 25, 10, 0}) {
        inputs.window.SetClientSize(300, height);
        inputs.select("Sensor type");
        // Three steps down and two up end one row below "Sensor type", so the selection has to be
        // right after scrolling in both directions.
        for (const int key : {WXK_DOWN, WXK_DOWN, WXK_DOWN, WXK_UP, WXK_UP})
            pressKey(key);
        EXPECT_EQ(inputs.page().selectedRow(), "Active edge");
    }
}

TEST_F(VariablesWindowTest, EveryStepInFahrenheitChangesTheValue) {
    appSettings().setValue(Option::usedUnits, 1);
    map().setRawValueByName("coolantFanOutput", 1);
    OpenPage fan("Outputs", "Coolant fan");
    // 203 °F is exactly 95 °C, the value the first step starts from.
    fan.enter("On above", "203");
    PropertyGrid& grid = *findAll<PropertyGrid>(fan.window).back();
    // The map stores whole degrees Celsius, and one degree Fahrenheit is only 5/9 of that: 204 and
    // 205 °F both round to 96 °C. Each step must therefore reach the next Celsius degree, here 96
    // to 101.
    for (int celsius = 96; celsius < 102; ++celsius) {
        grid.step(1);
        settle();
        EXPECT_EQ(value("coolantFanActTemp"), celsius);
    }
}

TEST_F(VariablesWindowTest, TheWindowGrowsWithRowsThatARuleReveals) {
    map().setRawValueByName("coolantFanOutput", 1);
    OpenPage fan("Outputs", "Coolant fan");
    const int before = fan.window.GetSize().y;
    // The letter picks an entry of the list, and with that choice the rule shows more rows.
    fan.enter("Control", "p");
    EXPECT_GT(fan.window.GetSize().y, before);
    // A taller frame alone is not enough: the page inside must get at least the height its rows
    // ask for.
    EXPECT_GE(fan.page().GetSize().y, fan.page().GetBestSize().y);

    const int width = fan.window.GetSize().x;
    // All slots get the long name, so the test need not know which of them appear in the lists of
    // this page.
    for (int slot = 0; slot < eUserNames::slotCount(); ++slot)
        map().userNames.setUserName(slot, "Intercooler fan");
    frame().desktops().updateAllChildren();
    EXPECT_TRUE(waitFor([&] { return fan.window.GetSize().x > width; })) << "its texts are longer";
}
