/*
 * Edits user functions and CAN streams through their dialogs, and checks the list rows, the tables
 * in the memory map and the agreement with the ECU. A dialog holds the test until it closes, so
 * the user's part is queued with user.works() before the dialog is opened, and the part for an
 * inner editor is queued from within the outer one. User functions are stored with OK, whereas CAN
 * streams are sent while their dialog is still open; in both, Cancel has to bring back the former
 * tables, which is checked against a copy.
 */
#include "Application/configTree/configTree.h"
#include "Application/shell/commandTable.h"
#include "Application/userLogic/canStreamEdit.h"
#include "Application/userLogic/userFunctions.h"
#include "UI/framework/numberCtrl.h"
#include "UI/properties/propertyWindow.h"
#include "UI/userLogic/recordList.h"
#include "support/endToEnd/connectedClient.h"
#include "support/windows/controls.h"
#include "support/windows/keyboard.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;

class UserLogic : public ConnectedClient {
protected:
    using Values = std::vector<std::pair<const char*, const char*>>;

    /// Opens the editor behind a row, types values into it, and leaves it with OK.
    void enter(RecordList& list, int row, const Values& values = {}) {
        fillsEditor(values);
        list.onActivate(row);
    }

    void fillsEditor(const Values& values) {
        // Captures by copy, because the work runs after this method has returned and a reference
        // to the values could then be dead.
        user.works([=](wxDialog& dialog) {
            fill(dialog, values);
            press(dialog, wxID_OK);
        });
    }

    static void fill(wxDialog& dialog, const Values& values) {
        // The cast to a reference throws if another kind of dialog has opened, so no keys go
        // astray.
        PropertyPage& page = dynamic_cast<ePropertyWindow&>(dialog).page();
        for (const auto& [label, value] : values) {
            // Typed keys go to whatever has the focus, and the Tab of the round before may have
            // moved it.
            page.SetFocus();
            page.selectRow(label);
            typeText(value);
            pressKey(WXK_TAB); // a list takes what was typed
            EXPECT_TRUE(page.commitEdit());
        }
    }

    void pickInMenu(RecordList& list, int row, const char* choice) {
        user.picks(choice);
        rightClick(list, row);
    }

    // Selects the row and sends the event by hand. A choice from the menu, and the work for an
    // editor that it opens, must be queued before this call.
    static void rightClick(RecordList& list, int row) {
        list.SetItemState(row, wxLIST_STATE_SELECTED, wxLIST_STATE_SELECTED);
        wxListEvent click(wxEVT_LIST_ITEM_RIGHT_CLICK, list.GetId());
        click.SetIndex(row);
        list.ProcessWindowEvent(click); // the menu opens within the click
    }

    static const eParamBlock& firstFunction() { return *configTree().findParamBlock("Functions", "Fn 1"); }

    TestUser user;
};

TEST_F(UserLogic, AFunctionReachesTheEcuWithOkAndNowhereWithCancel) {
    const auto before = mainMemoryMap().tablesImage;
    // OK without a change must leave no undo step.
    user.works([](wxDialog& dialog) { press(dialog, wxID_OK); });
    windowOpener().showDialog(frame(), firstFunction());
    EXPECT_FALSE(mainMemoryMap().undo.canUndo()) << "he has changed nothing";
    // Cancel comes first, so that the round with OK also starts from the untouched tables and both
    // can be compared with the same copy.
    for (const int button : {wxID_CANCEL, wxID_OK}) {
        user.works([&](wxDialog& dialog) {
            RecordList& list = *findAll<RecordList>(dialog).front();
            enter(list, 1);
            enter(list, 2, {{"Channel #1:", "RPM"}});
            // Two of the 32 operators are in use, which leaves 30.
            EXPECT_EQ(dialog.GetTitle(), "User function, free operators 30/32");
            user.picks("Move down");
            list.onMenu(2);
            // Moved out of its group, the operator passes the row for a new operator and the "or"
            // row, and so gets from row 2 to row 4.
            EXPECT_TRUE(list.GetItemText(4).StartsWith("    RPM is true")) << list.GetItemText(4);
            press(dialog, button);
        });
        windowOpener().showDialog(frame(), firstFunction());
        EXPECT_EQ(mainMemoryMap().tablesImage == before, button == wxID_CANCEL);
        EXPECT_EQ(mainMemoryMap().undo.canUndo(), button == wxID_OK);
        EXPECT_TRUE(ecuAgrees());
    }
    const auto bytes = mainMemoryMap().getTable("userFunctions")->bytes();
    // Compares the stored bytes themselves, which the row texts above do not cover.
    EXPECT_THAT(bytes.first(13), ElementsAre(0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 2));
    EXPECT_THAT(bytes.subspan(156, 14),
                ElementsAre(0, 0, 1, 4, 0x10, 0x40, 0, 0, 0, 15, 4, 0x10, 0x40, 0x20));
}

TEST_F(UserLogic, TheMenuOfALineMovesAndRemovesItsOperator) {
    user.works([&](wxDialog& dialog) {
        RecordList& list = *findAll<RecordList>(dialog).front();
        // Picks from the menu of a line and returns the formula that the list then shows, so each
        // check builds on the state left by the one before.
        const auto after = [&](int line, const char* choice) {
            pickInMenu(list, line, choice);
            wxString formula;
            for (int row = 1; row < list.GetItemCount(); ++row)
                if (const wxString text = list.GetItemText(row); !text.EndsWith("..."))
                    formula += text.Left(text.find(" is true")).Trim(false) + " ";
            return formula;
        };
        // Each new operator takes the place of the "..." row and pushes it down by one, so the
        // next goes one line lower.
        for (int line = 1; const char* channel : {"RPM", "TPS", "MAP"})
            enter(list, line++, {{"Channel #1:", channel}});
        EXPECT_EQ(after(1, "Move down"), "TPS and MAP or RPM or ");
        EXPECT_EQ(after(5, "Move up"), "RPM and TPS and MAP or ");
        EXPECT_EQ(after(2, "Move down"), "RPM and MAP or TPS or ");
        EXPECT_EQ(after(1, "Remove operator"), "MAP or TPS or ");
        EXPECT_EQ(after(1, "Remove operator"), "TPS or ") << "an empty group goes";
        EXPECT_EQ(after(0, "Remove all operators"), "");
        press(dialog, wxID_CANCEL);
    });
    windowOpener().showDialog(frame(), firstFunction());
}

TEST_F(UserLogic, ANumberThatTheChannelCannotHaveIsRefusedWithTheOperator) {
    user.works([&](wxDialog& dialog) {
        RecordList& list = *findAll<RecordList>(dialog).front();
        user.works([&](wxDialog& editor) {
            // 7000 suits RPM. The channel then changes to TPS with the number left as it is, and
            // only OK finds that it exceeds 100.
            fill(editor, {{"Operation:", "Greater or"}, {"Channel #1:", "RPM"}, {"Constant:", "7000"}});
            fill(editor, {{"Channel #1:", "TPS"}});
            user.answers(wxOK);
            press(editor, wxID_OK);
            EXPECT_EQ(user.messages().back(), L"Constant: 0.0 … 100.0 %");
            EXPECT_TRUE(editor.IsModal());
            // Back at RPM the same 7000 is valid again, so it must have survived the refusal.
            fill(editor, {{"Channel #1:", "RPM"}});
            press(editor, wxID_OK);
        });
        list.onActivate(1);
        EXPECT_TRUE(list.GetItemText(1).StartsWith("    RPM >= 7000 RPM")) << list.GetItemText(1);
        press(dialog, wxID_CANCEL);
    });
    windowOpener().showDialog(frame(), firstFunction());
}

TEST_F(UserLogic, ARevLimitDoesNotTurnIntoIgnitionAdvance) {
    user.works([&](wxDialog& dialog) {
        wxChoice& actions = *findAll<wxChoice>(dialog).back();
        // Goes through both actions in turn, so that a value belonging to the first could be
        // carried over to the second.
        for (const char* action : {"Set revlimiter", "Set ignition correction (negative retards)"}) {
            actions.SetStringSelection(action);
            // SetStringSelection sends no event, so the dialog would not notice the choice without
            // this one.
            wxCommandEvent chosen(wxEVT_CHOICE, actions.GetId());
            actions.ProcessWindowEvent(chosen);
        }
        // The first OK is refused and the dialog stays open; the second, after -5 has been
        // entered, closes it.
        press(dialog, wxID_OK);
        EXPECT_TRUE(dialog.IsModal()) << "no correction has been entered";
        findAll<wxNumberCtrl>(dialog).at(0)->setValue(-5);
        press(dialog, wxID_OK);
    });
    windowOpener().showDialog(frame(), firstFunction());
    const eUserFunctionRecord stored = eUserFunctions(mainMemoryMap()).function(0);
    EXPECT_EQ(static_cast<UserFunctionAction>(stored.action), UserFunctionAction::setIgnitionCorrection);
    EXPECT_EQ(int{stored.value}, -5);
}

TEST_F(UserLogic, ACanStreamReachesTheEcuAtOnceAndLeavesItWithCancel) {
    const auto before = mainMemoryMap().tablesImage;
    for (const int button : {wxID_CANCEL, wxID_OK}) {
        user.works([&](wxDialog& dialog) {
            const std::vector<RecordList*> lists = findAll<RecordList>(dialog);
            // Row 0 of a list without entries is the row that adds one. lists[0] holds the
            // messages and lists[2] the items.
            enter(*lists[0], 0, {{"Message ID(HEX)", "7e8"}});
            enter(*lists[2], 0, {{"Offset", "-40"}});
            EXPECT_EQ(lists[0]->GetItemText(0, 1), "7E8h");
            EXPECT_EQ(lists[2]->GetItemText(0, 5), "-40");
            // Two messages are added with nothing typed, to see which ids they are given.
            for (const int row : {1, 2})
                enter(*lists[0], row, {});
            EXPECT_EQ(lists[0]->GetItemText(1, 1), "500h");
            EXPECT_EQ(lists[0]->GetItemText(2, 1), "501h") << "an id of its own";
            // Checked while the dialog is still open: the change is already in the project and in
            // the ECU.
            EXPECT_NE(mainMemoryMap().tablesImage, before);
            EXPECT_TRUE(ecuAgrees());
            press(dialog, button);
        });
        run(Command::userCanStream);
        EXPECT_EQ(mainMemoryMap().tablesImage == before, button == wxID_CANCEL);
        // With Cancel the ECU has to follow the tables back as well.
        EXPECT_TRUE(ecuAgrees());
    }
}

TEST_F(UserLogic, TheMenusOfTheCanListsAddAndRemoveWhatWasClicked) {
    user.works([&](wxDialog& dialog) {
        const std::vector<RecordList*> lists = findAll<RecordList>(dialog);
        RecordList &messages = *lists[0], &items = *lists[2];
        enter(messages, 0, {{"Message ID(HEX)", "100"}});
        user.picks("Add new message");
        // Queued before the click, because the menu choice opens the editor at once.
        fillsEditor({{"Message ID(HEX)", "200"}});
        rightClick(messages, 0);
        enter(items, 0, {{"Offset", "1"}});
        user.picks("Add new item");
        fillsEditor({{"Offset", "2"}});
        rightClick(items, 0);

        pickInMenu(items, 0, "Remove item");
        user.picks("Remove message");
        user.answers(wxYES);
        rightClick(messages, 0);
        EXPECT_EQ(messages.GetItemCount(), 2) << "with the row that adds one";
        // Item 1 and message 100 were clicked. What remains is message 200h with the item at
        // offset 2, each list ending with the row that adds one.
        EXPECT_EQ(messages.GetItemText(0, 1), "200h");
        EXPECT_EQ(items.GetItemCount(), 2);
        EXPECT_EQ(items.GetItemText(0, 5), "2");
        rightClick(messages, 1); // that row has no menu
        press(dialog, wxID_OK);
    });
    run(Command::userCanStream);
    EXPECT_TRUE(ecuAgrees());
}

TEST_F(UserLogic, TheTablesOfABlankEcuOpenAndStay) {
    // Fills the project's copy alone; nothing is sent, so the ECU is not compared at the end.
    for (const char* name : {"userFunctions", canStreamTableName})
        std::ranges::fill(mainMemoryMap().getTable(name)->bytes(), 0xFF);
    // Copied after the filling, so it is the blank tables that have to stay.
    const auto before = mainMemoryMap().tablesImage;
    const auto accept = [](wxDialog& dialog) {
        // Lets pending events run before OK, so that a change made by merely opening the dialog
        // would show.
        settle();
        press(dialog, wxID_OK);
    };
    user.works(accept);
    windowOpener().showDialog(frame(), firstFunction());
    user.works(accept);
    run(Command::userCanStream);
    EXPECT_EQ(mainMemoryMap().tablesImage, before);
}

} // namespace
