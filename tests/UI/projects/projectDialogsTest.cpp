/*
 * Works the project dialogs of a started client as a user would: the project comment, the
 * passwords of a package and the choice of a base map. A modal dialog or message box holds up the
 * test until it closes, so the TestUser gets its handler or answer before the step that opens it.
 * The other two dialogs are built directly on the client's frame.
 */
#include "Application/shell/commandTable.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/passwordField.h"
#include "UI/projects/baseMapLoader.h"
#include "UI/projects/packageDialogs.h"
#include "support/windows/keyboard.h"
#include "support/windows/testClient.h"

#include <gtest/gtest.h>

namespace {

class ProjectDialogsTest : public testing::Test, protected TestClient {
protected:
    ProjectDialogsTest() { start(); }

    TestUser user;
};

// Looks at direct children alone and keeps their order, so at(0) and at(1) below depend on the
// order in which a dialog creates its controls.
template <typename Window>
std::vector<Window*> childrenOf(wxWindow& parent) {
    std::vector<Window*> found;
    for (wxWindow* child : parent.GetChildren())
        if (auto* window = dynamic_cast<Window*>(child)) found.push_back(window);
    return found;
}

} // namespace

TEST_F(ProjectDialogsTest, ACommentFillsItsPlaceAndNoMore) {
    const std::string sixtyFour(64, 'x');
    const auto edit = [&](const wxString& expected, const wxString& typed, int button) {
        user.works([=](wxDialog& dialog) {
            wxTextCtrl& text = *childrenOf<wxTextCtrl>(dialog).at(0);
            EXPECT_EQ(text.GetValue(), expected);
            text.SetValue(L"Ω");
            press(dialog, wxID_OK);
            EXPECT_TRUE(dialog.IsShown()) << "the ECU lacks this letter";
            text.Clear();
            text.WriteText(typed);
            settle();
            // The first edit writes 68 letters, 64 and "more", of which 64 may stay.
            EXPECT_LE(text.GetValue().length(), 64u);
            press(dialog, button);
        });
        run(Command::projectComment);
    };
    edit("", sixtyFour + "more", wxID_OK);
    edit(sixtyFour, L"Müller\nstage 2 ?", wxID_OK);
    edit(L"Müller\nstage 2 ?", "never", wxID_CANCEL);
    edit(L"Müller\nstage 2 ?", L"Müller\nstage 2 ?", wxID_OK);
    // The 64 letters and the Müller text make one step each; the cancelled edit and the one that
    // stores the same text again make none.
    EXPECT_EQ(mainMemoryMap().undo.stepCount(), 2);
}

TEST_F(ProjectDialogsTest, APackageWantsItsPasswordTwice) {
    eCryptedPackageDialog dialog(&frame(), 3075);
    const auto fields = childrenOf<PasswordField>(dialog);
    const auto tryPasswords = [&](const wxString& first, const wxString& second, Text text) {
        fields.at(0)->ChangeValue(first);
        fields.at(1)->ChangeValue(second);
        user.answers(wxOK);
        press(dialog, wxID_OK);
        EXPECT_EQ(user.messages().back(), localizedText(text));
    };
    tryPasswords("", "", Text::enterPassword);
    tryPasswords("one", "two", Text::passwordsDiffer);
}

TEST_F(ProjectDialogsTest, ABaseMapIsPickedByNameAndDescription) {
    eBaseMapLoader dialog(&frame(), {{"a.qorn3", "The first"}, {"b.qorn3", "The second"}});
    const auto description = [&] { return childrenOf<wxTextCtrl>(dialog).at(0)->GetValue(); };
    EXPECT_EQ(description(), "The first");
    // The arrow key goes to the window with the focus, so the dialog must be on the screen first.
    dialog.Show();
    settle();
    pressKey(WXK_DOWN);
    EXPECT_EQ(description(), "The second");
    EXPECT_EQ(dialog.selectedMap().fileName, "b.qorn3");

    eBaseMapLoader empty(&frame(), {});
    EXPECT_FALSE(empty.FindWindow(wxID_OK)->IsEnabled());
}
