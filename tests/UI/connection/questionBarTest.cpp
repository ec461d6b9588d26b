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
        start();
        return *new QuestionBar(frame().area());
    }

    BarQuestion::Button button(const wxString& label) {
        return {label, [this, label](const wxString& typed) { answers.push_back(label + "|" + typed); }};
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

    QuestionBar& bar = openClient();
    std::vector<wxString> answers;
};

} // namespace

TEST_F(QuestionBarTest, WaitsAboveTheWindowsAndTakesNoKey) {
    wxWindow& table = *openTableWindow("veTable");
    const wxWindow* const focus = wxWindow::FindFocus();
    const wxRect place = table.GetScreenRect();

    bar.ask({.text = "Which values?", .buttons = {button("Car & driver"), button("File")}});
    settle();
    EXPECT_TRUE(bar.IsShownOnScreen());
    EXPECT_EQ(table.GetScreenRect(), place);
    for (const int key : {WXK_RETURN, WXK_SPACE, WXK_ESCAPE})
        pressKey(key);
    EXPECT_TRUE(table.IsDescendant(wxWindow::FindFocus()));
    EXPECT_TRUE(bar.isAsking());

    click("Car & driver");
    EXPECT_EQ(answers, std::vector<wxString>{"Car & driver|"});
    EXPECT_FALSE(bar.isAsking());
    EXPECT_FALSE(bar.IsShown());
    EXPECT_EQ(wxWindow::FindFocus(), focus);
}

TEST_F(QuestionBarTest, TakesKeysOnlyInAFieldThatWasClicked) {
    wxWindow& table = *openTableWindow("veTable");
    for (const bool isPassword : {false, true}) {
        bar.ask({.text = "Name", .buttons = {button("OK"), button("Later")}, .field = {{"", isPassword}}});
        settle();
        auto& field = isPassword ? *findAll<PasswordField>(bar).back() : *findAll<TextField>(bar).back();
        EXPECT_FALSE(field.HasFocus());
        clickAt(field, {10, 10});
        typeText("Golf");
        pressKey(WXK_RETURN);
        EXPECT_EQ(answers.back(), "OK|Golf");
        EXPECT_TRUE(table.IsDescendant(wxWindow::FindFocus()));
    }
    EXPECT_EQ(answers.size(), 2u);
}

TEST_F(QuestionBarTest, AKeyThatLeadsThereCanAnswer) {
    wxWindow& table = *openTableWindow("veTable");
    EXPECT_FALSE(bar.takeKeyboard());
    bar.ask({.text = "Which values?", .buttons = {button("Car"), button("File"), button("None")}});
    settle();
    ASSERT_TRUE(bar.takeKeyboard());
    settle();
    EXPECT_FALSE(bar.takeKeyboard()) << "the next key leads on";
    pressKey(WXK_ESCAPE);
    EXPECT_TRUE(table.IsDescendant(wxWindow::FindFocus()));
    ASSERT_TRUE(bar.takeKeyboard());
    pressKey(WXK_TAB);
    pressKey(WXK_RIGHT);
    pressKey(WXK_SPACE);
    ASSERT_TRUE(waitFor([&] { return !bar.isAsking(); }));
    EXPECT_EQ(answers, std::vector<wxString>{"File|"});
    EXPECT_TRUE(table.IsDescendant(wxWindow::FindFocus()));
}

TEST_F(QuestionBarTest, ShowsAllOfALongQuestionAtEveryWidth) {
    wxString text;
    for (int i = 0; i < 40; ++i)
        text += L"Zündwinkelkennfeld, ";
    bar.ask({.text = text, .buttons = {button("Die dauerhaften Werte behalten"), button("Erneut senden")}});
    for (const int width : {700, 1100}) {
        frame().SetSize(width, 600);
        settle();
        EXPECT_EQ(bar.GetSize().x, frame().area().GetSize().x);
        EXPECT_EQ(bar.GetPosition(), frame().area().GetPosition());
        for (const wxWindow* child : bar.GetChildren())
            EXPECT_TRUE(bar.GetClientRect().Contains(child->GetRect())) << width;
    }
    bar.withdraw();
    EXPECT_FALSE(bar.IsShown());
    EXPECT_TRUE(answers.empty());
}
