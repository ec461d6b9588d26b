/*
 * Walks through the dialogs for math channels: the manager with its list, the editor behind Add
 * and Edit, and the channel chooser that the editor opens. Each handler is registered before the
 * action that opens its dialog and runs while that dialog is up, so the nesting of the lambdas
 * follows the nesting of the dialogs. The tests check refused formulas, channels kept over a
 * restart, renaming, and removal.
 */
#include "Application/math/mathChannelStore.h"
#include "Application/shell/commandTable.h"
#include "support/windows/controls.h"
#include "support/windows/keyboard.h"
#include "support/windows/testClient.h"

#include <wx/listctrl.h>

class MathDialogsTest : public testing::Test {
protected:
    MathDialogsTest() { client.start(); }

    static wxWindow& button(wxDialog& dialog, const char* label) {
        return *wxWindow::FindWindowByLabel(label, &dialog);
    }
    template <typename Control>
    static Control& find(wxDialog& dialog, int place = 0) {
        // The place counts controls of this type in the order findAll() gives them, and at()
        // throws when there are too few.
        return *findAll<Control>(dialog).at(place);
    }

    // Declared before the client, the user is destroyed after it and is still there while the
    // client shuts down.
    TestUser user;
    TestClient client;
};

TEST_F(MathDialogsTest, AChannelIsAddedWithHelpOfTheChooser) {
    user.works([&](wxDialog& manager) {
        EXPECT_FALSE(button(manager, "Edit").IsEnabled());
        user.works([&](wxDialog& editor) {
            wxTextCtrl& formula = find<wxTextCtrl>(editor, 1);
            find<wxTextCtrl>(editor).SetValue("twice");
            formula.SetValue("2 * [speed] + 1");
            // The editor refuses the unknown channel and stays open, so the formula can be
            // corrected in the same dialog.
            press(editor, wxID_OK);
            EXPECT_TRUE(wxWindow::FindWindowByLabel("Unknown channel: [speed].", &editor));

            // Positions 4 to 11 cover exactly "[speed]", which the chosen channel replaces.
            formula.SetSelection(4, 11);
            user.works([&](wxDialog& chooser) {
                find<wxTextCtrl>(chooser).SetValue("inputs[]");
                EXPECT_EQ(find<wxListView>(chooser).GetItemCount(), 0) << "a group has no value";
                find<wxTextCtrl>(chooser).SetValue("RPM");
                press(chooser, wxID_OK);
            });
            // The simulated key goes to the active window, so the editor has to be in front first.
            waitFor([&] { return editor.IsActive(); });
            pressKey(WXK_F4);
            EXPECT_TRUE(waitFor([&] { return formula.GetValue() == "2 * [RPM] + 1"; })) << formula.GetValue();
            // The cursor stands right behind the inserted channel: 4 characters before it and 5
            // for "[RPM]".
            EXPECT_EQ(formula.GetInsertionPoint(), 9);
            press(editor, wxID_OK);
        });
        press(manager, button(manager, "Add").GetId());
        EXPECT_EQ(find<wxListView>(manager).GetItemText(0), "math.twice");
        press(manager, wxID_CANCEL);
    });
    client.run(Command::mathChannels);

    client.stop();
    client.start();
    EXPECT_EQ(mathChannelStore().displayName(firstMathChannelId), "math.twice");
    user.works([&](wxDialog& manager) {
        EXPECT_EQ(find<wxListView>(manager).GetFirstSelected(), 0);
        EXPECT_TRUE(button(manager, "Edit").IsEnabled());
        press(manager, wxID_CANCEL);
    });
    client.run(Command::mathChannels);
}

TEST_F(MathDialogsTest, AChannelInUseIsRenamedButNotRemoved) {
    ASSERT_TRUE(mathChannelStore().addOrUpdate(noChannel, {"a", "1"}));
    // The second formula refers to the first channel, so renaming has to rewrite it, leaving the
    // "-3" as it is, and removal has to be refused.
    ASSERT_TRUE(mathChannelStore().addOrUpdate(noChannel, {"c", "[math.a-3] * 2"}));
    user.works([&](wxDialog& manager) {
        wxListView& list = find<wxListView>(manager);
        list.Select(0);
        user.works([&](wxDialog& editor) {
            EXPECT_EQ(find<wxTextCtrl>(editor).GetValue(), "a");
            find<wxTextCtrl>(editor).SetValue("b");
            press(editor, wxID_OK);
        });
        press(manager, button(manager, "Edit").GetId());
        EXPECT_EQ(list.GetItemText(1, 1), "[math.b-3] * 2");

        // Yes confirms the removal, and OK closes the message that names the channel still using
        // it.
        user.answers(wxYES);
        user.answers(wxOK);
        press(manager, button(manager, "Remove").GetId());
        EXPECT_THAT(user.messages(), testing::ElementsAre("Remove the math channel math.b?",
                                                          "This channel is used by math.c."));
        list.Select(1);
        user.answers(wxNO);
        press(manager, button(manager, "Remove").GetId());
        EXPECT_EQ(list.GetItemCount(), 2);
        user.answers(wxYES);
        press(manager, button(manager, "Remove").GetId());
        EXPECT_EQ(list.GetItemCount(), 1);
        press(manager, wxID_CANCEL);
    });
    client.run(Command::mathChannels);
}
