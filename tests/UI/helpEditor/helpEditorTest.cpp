/*
 * Tests the help editor on a small source folder of its own, plus its description grid without a
 * client. The fixture fills the folder and names it in the registry before the client starts, then
 * opens the editor at one topic. Typed text stays in the editor until a save writes it to the
 * source files; the tests read it back through stored. Answers and dialog work are queued before
 * the step that asks for them.
 */
#include "UI/helpEditor/helpEditor.h"

#include "Application/help/helpDatabase.h"
#include "Application/shell/commandTable.h"
#include "Foundation/files/fileNames.h"
#include "UI/help/helpPage.h"
#include "UI/help/helpTree.h"
#include "UI/helpEditor/descriptionGrid.h"
#include "UI/helpEditor/markupText.h"
#include "support/windows/controls.h"
#include "support/windows/keyboard.h"
#include "support/windows/testClient.h"

#include <gmock/gmock.h>
#include <wx/listctrl.h>

namespace {

const HelpTopic general{"\\Fueling.xml", "General"};
const HelpTopic idle{"\\Idle.xml", "Idle"};

/// The editor over a source folder that holds one dead item, and what the start has added.
class HelpEditorTest : public testing::Test, protected TestClient {
protected:
    HelpEditorTest() : TestClient({.developer = true, .helpEditor = true}) {
        ensureFolder(folder.path("ROOT/Images/sub"));
        folder.write("ROOT/meta.xml", R"(<meta minimumProjectVersion="3075"/>)");
        // Gone is dead but has text, Never is dead and empty, and Idle is the one that must
        // survive the clean-up.
        folder.write("ROOT/Idle.xml", R"(<content><items><item id="Gone" edited="1"><bodyTD>old text</bodyTD>
                                         </item><item id="Never"/><item id="Idle" edited="0"/></items></content>)");
        EXPECT_TRUE(UserRegistry(folder.path("values.conf"), {})
                        .setText(StoredValue::helpSourceFolder, folder.path()));
        start();
        editor = new eHelpEditor(&frame(), general);
        editor->Show();
        settle();
    }

    static HelpItemTexts stored(const HelpTopic& topic) {
        // Dropping what is loaded makes the next read come from the files, so a text that was only
        // kept in memory is not taken for saved.
        helpDatabase().files().forget();
        return helpDatabase().files().loadScope(topic, HelpReading::editing);
    }

    TestUser user;
    // Owned by the frame as its wx parent, so no test deletes it; after a Close that succeeds it
    // must not be used.
    eHelpEditor* editor;
};

TEST_F(HelpEditorTest, WhatIsTypedOutlivesSelectionAFailedSaveAndClosing) {
    editor->body().SetText("new {#1}");
    editor->grid().SetGridCursor(0, 2);
    editor->grid().EnableCellEditControl();
    // The cell editor is left open, so the change of topic has to finish it or the text would be
    // lost.
    findAll<wxTextCtrl>(editor->grid()).at(0)->SetValue("of the engine");
    editor->tree().selectTopic(idle);
    editor->tree().selectTopic(general);
    EXPECT_EQ(editor->tree().labelOf(general) + editor->tree().labelOf(idle), "General*Idle");
    EXPECT_TRUE(editor->preview().ToText().Contains("of the engine"));

    user.answers(wxNO);
    EXPECT_FALSE(editor->Close());
    EXPECT_TRUE(user.messages().back().EndsWith("\nGeneral*\n"));

    // Without its file the save fails: Yes starts it, OK closes the error, and the editor has to
    // stay open with the texts kept for the second try.
    wxRenameFile(folder.path("ROOT/Fueling.xml"), folder.path("away"));
    user.answers(wxYES);
    user.answers(wxOK);
    EXPECT_FALSE(editor->Close());
    EXPECT_TRUE(user.messages().back().Contains("Fueling.xml"));

    wxRenameFile(folder.path("away"), folder.path("ROOT/Fueling.xml"));
    user.answers(wxYES);
    EXPECT_TRUE(editor->Close());
    EXPECT_EQ(stored(general).body + stored(general).rows.at(0).description, "new {#1}of the engine");
}

TEST_F(HelpEditorTest, ADraggedItemsLinkIsForTheOneThatIsBeingWritten) {
    HelpTree& tree = editor->tree();
    editor->body().SetText("See ");
    editor->body().GotoPos(4);
    wxRect place;
    ASSERT_TRUE(tree.GetBoundingRect(tree.GetNextSibling(tree.GetSelection()), place, true));
    const wxPoint middle = place.GetPosition() + place.GetSize() / 2;
    wxUIActionSimulator mouse;
    moveMouseTo(tree, middle);
    mouse.MouseDown();
    settle();
    // A drag starts only after the pointer has gone some way with the button down, hence several
    // growing steps.
    for (int distance : {4, 12, 20})
        moveMouseTo(tree, middle + wxPoint(distance, distance));
    mouse.MouseUp();
    settle();
    EXPECT_EQ(tree.selectedTopic(), general);
    editor->body().Paste();
    EXPECT_EQ(editor->body().GetText(), "See [Auto](help://Fueling/VE)");
}

TEST_F(HelpEditorTest, ToolsWriteMarkupAndRevertTakesItBack) {
    MarkupText& body = editor->body();
    body.SetText(L"λ word");
    // Positions count UTF-8 bytes. The λ takes 0 and 1 and the space 2, so word runs from 3 to 7.
    body.SetSelection(3, 7);
    useTool(*editor, "Bold (Ctrl + B)");
    body.SetSelection(0, body.GetLength()); // what is selected is not replaced
    useTool(*editor, "Insert nerox");
    useTool(*editor, "Insert symbol");
    wxListCtrl& symbols = *findAll<wxListCtrl>(*editor).at(0);
    wxListEvent activation(wxEVT_LIST_ITEM_ACTIVATED, symbols.GetId());
    activation.SetIndex(52);
    symbols.ProcessWindowEvent(activation);
    user.chooses(folder.write("ROOT/Images/sub/a.png", ""));
    useTool(*editor, "Insert image");
    EXPECT_EQ(body.GetText(), L"λ **word**{{nerox:&#x3a9;![](sub/a.png width x height)\n}}");
    EXPECT_TRUE(waitFor([&] { return editor->preview().ToText().Contains(L"Ω"); }));

    user.answers(wxYES);
    useTool(*editor, "Revert changes in file");
    EXPECT_EQ(body.GetText(), stored(general).body);
    EXPECT_TRUE(editor->Close());
}

TEST_F(HelpEditorTest, ADeadItemsTextIsCarriedOverBeforeItGoes) {
    user.works([&](wxDialog& overview) {
        wxCheckListBox& list = *findAll<wxCheckListBox>(overview).at(0);
        EXPECT_THAT(list.GetStrings(), testing::ElementsAre("Idle Gone"));
        list.SetSelection(0);
        list.SendSelectionChangedEvent(wxEVT_LISTBOX);
        findAll<HelpTree>(overview).at(0)->selectTopic(general);
        press(overview, wxWindow::FindWindowByLabel(">>", &overview)->GetId());

        // With the target file gone the first OK fails. The dead item must still have its text
        // then, as it may only go once the text is saved elsewhere.
        wxRenameFile(folder.path("ROOT/Fueling.xml"), folder.path("away"));
        press(overview, wxID_OK);
        EXPECT_EQ(stored({"\\Idle.xml", "Gone"}).body, "old text");
        wxRenameFile(folder.path("away"), folder.path("ROOT/Fueling.xml"));
        press(overview, wxID_OK);
    });
    // Answers in the order of use: Yes and the OK for the error go to the first attempt, the last
    // Yes to the second.
    for (const int button : {wxYES, wxOK, wxYES})
        user.answers(button);
    useTool(*editor, "Remove dead items");

    EXPECT_TRUE(user.messages().back().EndsWith("--- \nIdle Never\n"));
    EXPECT_EQ(editor->body().GetText(), "old text");
    const wxString file = fileContent(folder.path("ROOT/Idle.xml"));
    EXPECT_TRUE(!file.Contains("Gone") && !file.Contains("Never") && file.Contains("id=\"Idle\""));
}

TEST(DescriptionGrid, TypingGoesOnWhenTheScrollBarComes) {
    wxFrame frame(nullptr, wxID_ANY, "Rows");
    auto* const grid = new DescriptionGrid(&frame);
    frame.Show();
    const HelpRows rows(3, {"Name", "text"});
    grid->show(rows, rows);
    const int height = grid->GetColLabelSize() + 3 * grid->GetRowSize(0);
    // The three rows fit with 10 pixels to spare, so the row that grows while typing brings the
    // scroll bar in mid-word. Were the cell editor to restart then, the letters before it would be
    // lost.
    frame.SetClientSize(400, height + 10); // the edited row grows by more
    settle();
    grid->SetGridCursor(1, 2);
    grid->SetFocus();
    for (const char* letter : {"w", "o", "r", "d"})
        typeText(letter);
    grid->finishEditing();
    EXPECT_EQ(grid->rows()[1].description, "word");
}

TEST(HelpEditor, NeedsItsSwitchOnTheCommandLine) {
    TestClient client({.developer = true});
    client.start();
    TestUser user;
    user.answers(wxOK);
    client.run(Command::helpEditor);
    EXPECT_TRUE(user.messages().at(0).StartsWith("Can't enter help editor"));
}

} // namespace
