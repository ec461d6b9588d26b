/*
 * Plays the user for tests: pumps events until the program is quiet, and answers dialogs from a
 * queue of steps. A TestUser registers itself in a global pointer, and the hook of DialogWatch,
 * called as a modal dialog opens, takes the front step if its kind fits. An answer ends the dialog
 * before it is shown, while a piece of work lets it open and runs from its event loop. File
 * dialogs and popup menus pass through replaceable chooser functions instead, which draw on the
 * same queue.
 */
#include "support/windows/windowTest.h"

#include "UI/framework/fileDialogs.h"
#include "UI/framework/popupMenu.h"

#include <gtest/gtest.h>
#include <gtk/gtk.h>
#include <wx/evtloop.h>
#include <wx/modalhook.h>
#include <wx/stopwatch.h>
#include <wx/weakref.h>

// Needs an active event loop. It ends once three rounds have passed whose idle handling wants no
// more, counted anew after each dispatched event, or after 20 rounds. With 100 events to a round,
// at most 2000 are dispatched here.
void settle() {
    wxEventLoopBase* loop = wxEventLoopBase::GetActive();
    constexpr int mostRounds = 20, mostEvents = 100; // on a busy machine the timers leave no quiet moment
    for (int round = 0, quiet = 0; round < mostRounds && quiet < 3; ++round) {
        gdk_display_sync(gdk_display_get_default()); // keys and clicks may still be on their way
        for (int events = 0; events < mostEvents && loop->Pending(); ++events) {
            loop->Dispatch();
            quiet = 0;
        }
        wxTheApp->ProcessPendingEvents();
        if (!loop->ProcessIdle()) ++quiet;
        wxMilliSleep(2);
    }
}

bool waitFor(const std::function<bool()>& done, int milliseconds) {
    const wxStopWatch watch;
    // The condition is asked at least once, even with a time of 0. The clock is read only between
    // rounds, so a long settle() can overrun the limit.
    do {
        settle();
        if (done()) return true;
    } while (watch.Time() < milliseconds);
    return false;
}

void press(wxWindow& window, int buttonId) {
    wxWindow* button = window.FindWindow(buttonId);
    // ASSERT leaves only this function; the calling test goes on with the failure noted.
    ASSERT_TRUE(button && button->IsEnabled()) << "no button " << buttonId << " to press";
    wxCommandEvent click(wxEVT_BUTTON, buttonId);
    click.SetEventObject(button);
    button->HandleWindowEvent(click);
}

namespace {

TestUser* currentUser = nullptr;

// Turns a button flag into the id that ShowModal returns. It expects a single flag; 0 or a sum
// ends as Cancel.
int resultOf(int button) {
    switch (button) {
    case wxYES:
        return wxID_YES;
    case wxNO:
        return wxID_NO;
    case wxOK:
        return wxID_OK;
    case wxHELP:
        return wxID_HELP;
    default:
        return wxID_CANCEL;
    }
}

} // namespace

TestUser::TestUser() {
    EXPECT_FALSE(currentUser) << "one user at a time";
    currentUser = this;
}

TestUser::~TestUser() {
    currentUser = nullptr;
    EXPECT_TRUE(m_steps.empty()) << m_steps.size() << " steps of the user were never asked for";
}

void TestUser::answers(int button) {
    m_steps.push(Answer{button});
}

void TestUser::chooses(const wxString& path, int filter) {
    m_steps.push(Choice{path, filter});
}

void TestUser::picks(const wxString& line) {
    m_steps.push(Pick{line});
}

void TestUser::works(Work work) {
    m_steps.push(std::move(work));
}

class DialogWatch::Hook : public wxModalDialogHook {
public:
    // wxID_NONE lets the dialog be shown; another value becomes its result without showing it.
    int Enter(wxDialog* dialog) override {
        if (std::exchange(m_entered, dialog) == dialog)
            return wxID_NONE; // a file dialog announces itself twice
        const int answer = meet(dialog);
        // A dialog that is not shown gets no Exit, so it is forgotten here. Otherwise a later
        // dialog at the same address would pass for a second announcement and get no step.
        if (answer != wxID_NONE) m_entered = nullptr;
        return answer;
    }
    void Exit(wxDialog*) override { m_entered = nullptr; }

    static int meet(wxDialog* dialog) {
        auto* box = dynamic_cast<wxMessageDialog*>(dialog);
        if (box && currentUser) currentUser->m_messages.push_back(box->GetMessage());
        // Work goes first, so that it can also meet a message box. Next come answers, for message
        // boxes only, then the user's general habit; what is left fails and is cancelled.
        if (const auto work = take<TestUser::Work>()) return showFor(*work, dialog);
        if (box)
            if (const auto answer = take<TestUser::Answer>()) {
                // Keeps the flags that the box offers: wxYES | wxOK at a box with Yes and No
                // leaves wxYES. wxCANCEL passes at each box. When nothing is left, the test fails
                // and the box is cancelled.
                const int button = answer->button & (box->GetMessageDialogStyle() | wxCANCEL);
                EXPECT_TRUE(button) << "no such button: " << box->GetMessage();
                return resultOf(button);
            }
        if (takesAnyDialog()) return showFor(currentUser->m_otherwise, dialog);
        ADD_FAILURE() << "unexpected: " << (box ? box->GetMessage() : dialog->GetTitle());
        return wxID_CANCEL;
    }

    static FileChoice chooseFile(wxWindow* parent, FileDialogKind kind, const FileQuestion& question,
                                 const FileChooser& show) {
        if (const auto choice = take<TestUser::Choice>()) return {choice->path, choice->filter};
        if (takesAnyDialog()) return show(parent, kind, question);
        ADD_FAILURE() << "unexpected file dialog: " << question.title;
        return {};
    }

    /// Without a step for it, the menu is really shown.
    static const MenuRow* chooseLine(wxWindow& window, const MenuRows& rows, const MenuChooser& show) {
        const auto pick = take<TestUser::Pick>();
        if (!pick) return show(window, rows);
        const MenuRow* row = findLine(rows, pick->line);
        EXPECT_TRUE(row) << "the menu does not offer " << pick->line;
        return row;
    }

private:
    static bool takesAnyDialog() { return currentUser && currentUser->m_otherwise; }

    static int showFor(const TestUser::Work& work, wxDialog* dialog) {
        // The call is queued because the dialog is not open yet; its own event loop will run it.
        // The step is copied, as the caller's is gone by then, and the weak reference turns null
        // when the dialog is destroyed.
        wxTheApp->CallAfter([work, open = wxWeakRef<wxDialog>(dialog)] {
            work(*open);
            // closeBox takes over the new reference and deletes it.
            if (open && GTK_IS_DIALOG(open->GetHandle())) g_idle_add(closeBox, new wxWeakRef<wxDialog>(open));
            // Queued once more, so that the closing asked for by the work can take effect first. A
            // dialog still modal after that would hang the test, so it is ended here.
            wxTheApp->CallAfter([open] {
                if (!open || !open->IsModal()) return;
                ADD_FAILURE() << "the user left the dialog \"" << open->GetTitle() << "\" open";
                open->EndModal(wxID_CANCEL);
            });
        });
        return wxID_NONE;
    }

    /// Message boxes are GTK's own, and know no EndModal. One that was answered is gone once the toolkit is
    /// idle.
    static gboolean closeBox(void* reference) {
        const std::unique_ptr<wxWeakRef<wxDialog>> box(static_cast<wxWeakRef<wxDialog>*>(reference));
        GtkWidget* const widget = *box ? (*box)->GetHandle() : nullptr;
        if (widget && gtk_widget_get_mapped(widget)) {
            ADD_FAILURE() << "the user left the box \"" << (*box)->GetTitle() << "\" open";
            gtk_dialog_response(GTK_DIALOG(widget), GTK_RESPONSE_CANCEL);
        }
        // Runs once; the reference is already used up.
        return G_SOURCE_REMOVE;
    }

    static const MenuRow* findLine(const MenuRows& rows, const wxString& line) {
        for (const MenuRow& row : rows) {
            const wxString label = wxStripMenuCodes(row.label);
            if (!row.enabled) continue;
            if (label == line) return &row;
            // For "Size/Big" the row "Size" leaves "Big" to look for in its submenu. The first
            // enabled row that fits the start decides, even if its submenu lacks the rest.
            // Disabled rows are skipped along with their submenus.
            if (wxString rest; line.StartsWith(label + "/", &rest)) return findLine(row.submenu, rest);
        }
        return nullptr;
    }

    /// The user's next step, when it is one of this kind.
    template <typename Step>
    static std::optional<Step> take() {
        if (!currentUser || currentUser->m_steps.empty()) return std::nullopt;
        Step* step = std::get_if<Step>(&currentUser->m_steps.front());
        // A step of another kind stays at the front, which keeps the steps in order.
        if (!step) return std::nullopt;
        // Moved out before the pop, which destroys what the pointer refers to.
        std::optional<Step> taken = std::move(*step);
        currentUser->m_steps.pop();
        return taken;
    }

    wxDialog* m_entered = nullptr;
};

DialogWatch::DialogWatch() : m_hook(std::make_unique<Hook>()) {
    m_hook->Register();
    // The chooser in place so far is captured before the new one replaces it, so the real dialog
    // can still be shown. The menu chooser works likewise.
    fileChooser() = [show = fileChooser()](wxWindow* parent, FileDialogKind kind,
                                           const FileQuestion& question) {
        return Hook::chooseFile(parent, kind, question, show);
    };
    menuChooser() = [show = menuChooser()](wxWindow& window, const MenuRows& rows) {
        return Hook::chooseLine(window, rows, show);
    };
}

DialogWatch::~DialogWatch() {
    // Has to come before m_hook deletes the hook, or the toolkit would keep a dangling pointer to
    // it.
    m_hook->Unregister();
}
