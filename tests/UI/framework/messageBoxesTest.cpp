/*
 * Checks the questions that ask puts to the user: button texts, long lists, stray keys, default
 * answers, and answers that events have overtaken. Since ask blocks until it is answered, each
 * test first gives a TestUser the work to do while the box is open, and then calls ask and
 * compares the answer. The handlers reach the native box through openBox and press its buttons by
 * GTK response.
 */
#include "UI/framework/messageBoxes.h"

#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Core/link/communication.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/typing.h"
#include "support/windows/testClient.h"

#include <gmock/gmock.h>
#include <gtk/gtk.h>
#include <wx/uiaction.h>

namespace {

/// The message box on the screen is the native one, so its buttons are asked of GTK.
GtkDialog* openBox() {
    GtkDialog* box = nullptr;
    // The list belongs to the caller, the windows in it do not, so just the list is freed. Without
    // an open message box the result is null.
    GList* windows = gtk_window_list_toplevels();
    for (GList* entry = windows; entry; entry = entry->next)
        if (GTK_IS_MESSAGE_DIALOG(entry->data)) box = GTK_DIALOG(entry->data);
    g_list_free(windows);
    return box;
}

std::vector<std::string> buttonsOf(GtkDialog* box) {
    std::vector<std::string> labels;
    // The labels come in this fixed order, whatever the order on the screen. Responses without a
    // button are skipped.
    for (int response : {GTK_RESPONSE_YES, GTK_RESPONSE_NO, GTK_RESPONSE_OK, GTK_RESPONSE_CANCEL})
        if (GtkWidget* button = gtk_dialog_get_widget_for_response(box, response))
            labels.push_back(gtk_button_get_label(GTK_BUTTON(button)));
    return labels;
}

// Sets the program's language for as long as the object lives. The destructor takes the function
// away again, so that the choice does not reach into the next test.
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
        // The handler runs after readAndPress has returned, so the response is captured by value.
        // The labels belong to the test and may be captured by reference.
        user.works([&labels, response](wxDialog&) {
            labels = buttonsOf(openBox());
            gtk_dialog_response(openBox(), response);
        });
    };

    readAndPress(GTK_RESPONSE_YES);
    EXPECT_EQ(ask(nullptr, {.text = "Save?"}), Answer::yes);
    EXPECT_THAT(labels, ElementsAre("Tak", "Nie"));

    readAndPress(GTK_RESPONSE_NO);
    // A label of its own replaces "Nie", and canCancel adds the third button.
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
        // Sixty lines would be taller than this if the list did not scroll.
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
        // Keys typed before the box is active would go elsewhere and prove nothing.
        ASSERT_TRUE(waitFor([] { return openBox() && gtk_window_is_active(GTK_WINDOW(openBox())); }));
        wxUIActionSimulator().Text("7\t\t8\n"); // the second one would be Yes
        settle();
        // The box must still be open here; the answer No below comes from the response sent next,
        // not from the keys.
        EXPECT_TRUE(gtk_window_is_active(GTK_WINDOW(openBox())));
        gtk_dialog_response(openBox(), GTK_RESPONSE_NO);
    });
    EXPECT_EQ(ask(nullptr, {.text = "Share the output?"}), Answer::no);
}

TEST(MessageBoxes, EnterAndEscapeAnswerTheMildestButton) {
    TestUser user;
    // The mildest answer is No, or Cancel where the box has that button.
    for (const auto& [canCancel, answer] : {std::pair{false, Answer::no}, {true, Answer::cancel}})
        for (const bool isEnter : {true, false}) {
            user.works([&](wxDialog&) {
                GtkDialog* const box = openBox();
                // Enter is played by the response of the default button, Escape by the one that
                // GTK sends when a dialog is closed.
                GtkWidget* const preset = gtk_window_get_default_widget(GTK_WINDOW(box));
                gtk_dialog_response(box, isEnter ? gtk_dialog_get_response_for_widget(box, preset)
                                                 : GTK_RESPONSE_DELETE_EVENT);
            });
            EXPECT_EQ(ask(nullptr, {.text = "Go on?", .canCancel = canCancel}), answer);
        }
}

TEST(MessageBoxes, AnAnswerHoldsForTheCarAndTheEngineThatWereThere) {
    TestClient client;
    client.start();
    // Adds a frame with the given engine speed to the live history. The map entry is copied first,
    // so that binding it to this frame leaves the map's own entry alone.
    const auto turn = [](int rpm) {
        eLogFrame frame;
        eLogMapEntry speed = *liveLogMap().findChannel("RPM");
        speed.setImage(frame.bytes);
        speed.setRawValue(rpm);
        liveData().history.add(frame);
    };
    using Step = std::function<void()>;
    const Step unplug = [] { communication().disconnect(); }, nothing = [] {};
    const auto plugIn = [&](int rpm) -> Step {
        return [=] {
            communication().setConnected(false);
            turn(rpm);
        };
    };
    const Step restartWithOtherValues = [] { mainMemoryMap().home.movedTo({"1", "Golf"}, nullptr); };
    // Unplugs and plugs in again while the question is open, with the engine at the same speed as
    // before.
    const Step slip = [&] {
        unplug();
        plugIn(850)();
    };
    // "before" sets the scene, "behind" happens while the box is open, and "holds" tells whether
    // the answer still counts. A stopping engine or a lost connection leaves it valid; a car that
    // appears, other values or a starting engine do not.
    const struct {
        const char* name;
        Step before, behind;
        bool holds;
    } cases[] = {{"offline", unplug, nothing, true},
                 {"a car comes", unplug, plugIn(0), false},
                 {"its values become others", plugIn(0), restartWithOtherValues, false},
                 {"the engine starts", plugIn(0), plugIn(850), false},
                 {"the engine stops", plugIn(850), plugIn(0), true},
                 {"the car goes", plugIn(850), unplug, true},
                 {"the cable slips", plugIn(850), slip, true}};
    // Seven cases with two flags make 28 questions.
    for (const auto& [name, before, behind, holds] : cases)
        for (const bool isHarmless : {false, true})
            for (const bool canCancel : {false, true}) {
                SCOPED_TRACE(name);
                before();
                TestUser user;
                user.works([&](wxDialog&) {
                    behind();
                    gtk_dialog_response(openBox(), canCancel ? GTK_RESPONSE_NO : GTK_RESPONSE_YES);
                });
                // A harmless question accepts its answer whatever has happened meanwhile.
                const bool isGiven = holds || isHarmless;
                // An outdated answer brings up a further message, so its OK has to be arranged
                // before ask blocks.
                if (!isGiven) user.answers(wxOK);
                // The pressed button always differs from the mildest answer, so a discarded answer
                // can be told from an accepted one.
                const Answer given = canCancel ? Answer::no : Answer::yes;
                const Answer mildest = canCancel ? Answer::cancel : Answer::no;
                EXPECT_EQ(ask(nullptr, {.text = "Reset?", .canCancel = canCancel, .isHarmless = isHarmless}),
                          isGiven ? given : mildest);
                if (isGiven) continue;
                EXPECT_EQ(user.messages().back(), localizedText(Text::answerOutdated));
            }
}
