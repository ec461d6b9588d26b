/*
 * Checks how a question from the connection is shown over the windows and answered without
 * disturbing the keyboard. A question is put with ask(), which returns nothing while it is open;
 * asking the same question again later fetches the answer. The tests click or type in between, and
 * then look at the choice, the typed text and where the focus went.
 */
#include "UI/connection/questionBar.h"

#include "UI/childWindows/mdiArea.h"
#include "UI/framework/passwordField.h"
#include "support/windows/controls.h"
#include "support/windows/keyboard.h"
#include "support/windows/tableWindows.h"
#include "support/windows/testClient.h"

#include <gtest/gtest.h>

namespace {

class QuestionBarTest : public testing::Test, protected TestClient {
protected:
    QuestionBar& openClient() {
        // The bar needs the frame, so the client has to be started before the reference below is
        // bound. The call sits in a member initializer for that reason.
        start();
        return *new QuestionBar(frame().area());
    }

    /// Until the first moment is over, and the bar takes it.
    void click(const wxString& label) {
        settle();
        for (wxButton* each : findAll<wxButton>(bar))
            if (each->GetLabelText() == label)
                waitFor([&] {
                    clickAt(*each, wxPoint(each->GetSize().x / 2, each->GetSize().y / 2));
                    return !bar.isAsking();
                });
    }

    void ask(const LinkQuestion& question) {
        // Kept because answer() must put the same question again to get its result.
        asked = question;
        EXPECT_FALSE(bar.ask(asked));
    }
    std::optional<LinkAnswer> answer() { return bar.ask(asked); }

    QuestionBar& bar = openClient();
    LinkQuestion asked;
};

} // namespace

TEST_F(QuestionBarTest, WaitsAboveTheWindowsAndTakesNoKey) {
    wxWindow& table = *openTableWindow("veTable");
    const wxWindow* const focus = wxWindow::FindFocus();
    const wxRect place = table.GetScreenRect();

    ask({.text = "Which values?", .answers = {"Car & driver", "File"}});
    settle();
    EXPECT_TRUE(bar.IsShownOnScreen());
    // The bar covers the windows instead of pushing them down.
    EXPECT_EQ(table.GetScreenRect(), place);
    for (const int key : {WXK_RETURN, WXK_SPACE, WXK_ESCAPE})
        pressKey(key);
    // The keys went to the table; Return, Space and Escape must not answer a question that appears
    // while somebody types.
    EXPECT_TRUE(table.IsDescendant(wxWindow::FindFocus()));
    EXPECT_TRUE(bar.isAsking());

    click("Car & driver");
    EXPECT_FALSE(bar.IsShown());
    // Fetching the answer asks once more, and that must not open the bar again.
    EXPECT_EQ(answer().value().choice, 0);
    EXPECT_FALSE(bar.IsShown());
    EXPECT_EQ(wxWindow::FindFocus(), focus);
}

TEST_F(QuestionBarTest, TakesKeysOnlyInAFieldThatWasClicked) {
    wxWindow& table = *openTableWindow("veTable");
    // The order matters: the name is asked first and does not take the focus. The password follows
    // a typed name, so its field may have the focus at once.
    for (const bool isPassword : {false, true}) {
        ask({.text = "Name",
             .answers = {"OK", "Later"},
             .field = isPassword ? LinkQuestion::Field::password : LinkQuestion::Field::name});
        settle();
        auto& field = isPassword ? *findAll<PasswordField>(bar).back() : *findAll<TextField>(bar).back();
        EXPECT_EQ(field.HasFocus(), isPassword) << "who has just typed a name goes on";
        clickAt(field, {10, 10});
        typeText("Golf");
        pressKey(WXK_RETURN);
        const auto given = answer();
        ASSERT_TRUE(given);
        // A password is never given back as text; the answer carries a key instead.
        EXPECT_EQ(given->typed, isPassword ? "" : "Golf");
        EXPECT_EQ(given->key.size() > 0, isPassword);
        EXPECT_TRUE(table.IsDescendant(wxWindow::FindFocus()));
    }
}

TEST_F(QuestionBarTest, ANameTakesThePlaceOfTheProposalHoweverOftenTheFieldWasClicked) {
    const wxPoint inItsText(60, 15);
    for (const bool isDouble : {false, true}) {
        ask({.text = "Name",
             .answers = {"OK"},
             .field = LinkQuestion::Field::name,
             .proposal = "514f5253494d000000000001"});
        settle();
        const auto& field = *findAll<TextField>(bar).back();
        EXPECT_TRUE(waitFor([&] { // a busy window manager gives the keyboard late
            clickAt(field, inItsText);
            return field.HasFocus();
        }));
        // A second click usually selects a single word or drops the selection; the typed name must
        // still replace the whole proposal.
        if (isDouble) doubleClick();
        typeText("Golf");
        EXPECT_TRUE(waitFor([&] { return field.GetValue() == "Golf"; })) << field.GetValue() << isDouble;
        bar.withdraw();
    }
}

TEST_F(QuestionBarTest, AKeyLeadsToTheFieldOrToTheMildestAnswer) {
    wxWindow& table = *openTableWindow("veTable");
    EXPECT_FALSE(bar.takeKeyboard());
    // The keyboard starts at the last answer, which is choice 2. One step to the left gives choice
    // 1.
    for (const int choice : {2, 1}) {
        ask({.text = "Which values?", .answers = {"Car", "File", "None"}});
        settle();
        ASSERT_TRUE(bar.takeKeyboard());
        if (choice == 1) pressKey(WXK_LEFT);
        pressKey(WXK_SPACE);
        ASSERT_TRUE(waitFor([&] { return !bar.isAsking(); }));
        EXPECT_EQ(answer().value().choice, choice);
    }

    ask({.text = "Name", .answers = {"OK", "Replace"}, .field = LinkQuestion::Field::name});
    settle();
    ASSERT_TRUE(bar.takeKeyboard());
    settle();
    // The field has the focus already, so there is nothing to take and the caller may use the key
    // otherwise.
    EXPECT_FALSE(bar.takeKeyboard()) << "the next key leads on";
    pressKey(WXK_ESCAPE);
    EXPECT_TRUE(table.IsDescendant(wxWindow::FindFocus()));
    ASSERT_TRUE(bar.takeKeyboard());
    // Leaves the field for the buttons, goes right and left among them and presses the one
    // reached, which is the first.
    for (const int key : {WXK_TAB, WXK_RIGHT, WXK_LEFT, WXK_SPACE})
        pressKey(key);
    ASSERT_TRUE(waitFor([&] { return !bar.isAsking(); }));
    EXPECT_EQ(answer().value().choice, 0);
    EXPECT_TRUE(table.IsDescendant(wxWindow::FindFocus()));
}

TEST_F(QuestionBarTest, ShowsAllOfALongQuestionAtEveryWidth) {
    wxString text;
    // A wide literal, so the umlaut does not depend on the encoding of narrow strings.
    for (int i = 0; i < 40; ++i)
        text += L"Zündwinkelkennfeld, ";
    ask({.text = text, .answers = {"Die dauerhaften Werte behalten", "Erneut senden"}});
    for (const int width : {700, 1100}) {
        frame().SetSize(width, 600);
        settle();
        EXPECT_EQ(bar.GetSize().x, frame().area().GetSize().x);
        EXPECT_EQ(bar.GetPosition(), frame().area().GetPosition());
        // A text that wraps into more lines must make the bar higher, or the buttons would end
        // outside it.
        for (const wxWindow* child : bar.GetChildren())
            EXPECT_TRUE(bar.GetClientRect().Contains(child->GetRect())) << width;
    }
    bar.withdraw();
    EXPECT_FALSE(bar.IsShown());
}
