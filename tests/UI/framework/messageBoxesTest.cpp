#include "UI/framework/messageBoxes.h"

#include "Foundation/texts/localizedTexts.h"
#include "UI/framework/typing.h"
#include "support/windows/windowTest.h"

#include <gmock/gmock.h>
#include <gtk/gtk.h>
#include <wx/uiaction.h>

namespace {

/// The message box on the screen is the native one, so its buttons are asked of GTK.
GtkDialog* openBox() {
    GtkDialog* box = nullptr;
    GList* windows = gtk_window_list_toplevels();
    for (GList* entry = windows; entry; entry = entry->next)
        if (GTK_IS_MESSAGE_DIALOG(entry->data)) box = GTK_DIALOG(entry->data);
    g_list_free(windows);
    return box;
}

std::vector<std::string> buttonsOf(GtkDialog* box) {
    std::vector<std::string> labels;
    for (int response : {GTK_RESPONSE_YES, GTK_RESPONSE_NO, GTK_RESPONSE_OK, GTK_RESPONSE_CANCEL})
        if (GtkWidget* button = gtk_dialog_get_widget_for_response(box, response))
            labels.push_back(gtk_button_get_label(GTK_BUTTON(button)));
    return labels;
}

struct Language {
    explicit Language(int language) {
        initLanguage([language] { return language; });
    }
    ~Language() { initLanguage(nullptr); }
};

} // namespace

TEST(MessageBoxes, ButtonsSpeakTheLanguageOfTheProgram) {
    using testing::ElementsAre;
    const Language polish(1);
    TestUser user;
    std::vector<std::string> labels;
    const auto readAndPress = [&](int response) {
        user.works([&labels, response](wxDialog&) {
            labels = buttonsOf(openBox());
            gtk_dialog_response(openBox(), response);
        });
    };

    readAndPress(GTK_RESPONSE_YES);
    EXPECT_EQ(ask(nullptr, {.text = "Save?"}), Answer::yes);
    EXPECT_THAT(labels, ElementsAre("Tak", "Nie"));

    readAndPress(GTK_RESPONSE_NO);
    EXPECT_EQ(ask(nullptr, {.text = "Save?", .canCancel = true, .noLabel = "Drop"}), Answer::no);
    EXPECT_THAT(labels, ElementsAre("Tak", "Drop", "Anuluj"));
}

TEST(MessageBoxes, ALongListScrollsAboveItsQuestion) {
    wxString clashes;
    for (int pin = 1; pin <= 60; ++pin)
        clashes << "Injector " << pin << "\n";
    TestUser user;
    user.otherwise([](wxDialog& dialog) {
        if (dynamic_cast<wxMessageDialog*>(&dialog)) return; // the box stands for the dialog that is shown
        EXPECT_LT(dialog.GetSize().y, 600);
        EXPECT_TRUE(waitFor([&] { return dialog.FindWindow(wxID_NO)->HasFocus(); }));
        press(dialog, wxID_NO);
    });
    EXPECT_EQ(ask(nullptr, {.text = "These clash:\n\n" + clashes + "\nProceed?"}), Answer::no);
}

TEST(MessageBoxes, TakeNoKeysThatWereMeantForWhatStoodThere) {
    const KeyWatch keys;
    TestUser user;
    user.works([&](wxDialog&) {
        ASSERT_TRUE(waitFor([] { return openBox() && gtk_window_is_active(GTK_WINDOW(openBox())); }));
        wxUIActionSimulator().Text("7\t\t8\n"); // the second one would be Yes
        settle();
        EXPECT_TRUE(gtk_window_is_active(GTK_WINDOW(openBox())));
        gtk_dialog_response(openBox(), GTK_RESPONSE_NO);
    });
    EXPECT_EQ(ask(nullptr, {.text = "Share the output?"}), Answer::no);
}

TEST(MessageBoxes, EnterAndEscapeAnswerTheMildestButton) {
    TestUser user;
    for (const auto& [canCancel, answer] : {std::pair{false, Answer::no}, {true, Answer::cancel}})
        for (const bool isEnter : {true, false}) {
            user.works([&](wxDialog&) {
                GtkDialog* const box = openBox();
                GtkWidget* const preset = gtk_window_get_default_widget(GTK_WINDOW(box));
                gtk_dialog_response(box, isEnter ? gtk_dialog_get_response_for_widget(box, preset)
                                                 : GTK_RESPONSE_DELETE_EVENT);
            });
            EXPECT_EQ(ask(nullptr, {.text = "Go on?", .canCancel = canCancel}), answer);
        }
}
