#pragma once

#include <wx/wx.h>

#include <functional>
#include <memory>
#include <queue>
#include <variant>
#include <vector>

/// Lets the toolkit handle everything that is pending, then until `done` says so or the time is over.
/// Returns what `done` said last. The usual time is ample for a busy machine under the sanitizers; a shorter
/// one is for what must not happen.
bool waitFor(const std::function<bool()>& done, int milliseconds = 120000);

/// Lets the toolkit lay out, paint and deliver what is pending.
void settle();

/// Presses the button with this id in a window, as a click would.
void press(wxWindow& window, int buttonId);

/// The person at the screen: answers message boxes and file dialogs, and works other modal dialogs.
///
///     TestUser user;
///     user.answers(wxYES);                            // the next message box
///     user.chooses("/tmp/a.qorn3");                   // the next file dialog; "" cancels it
///     user.works([](wxDialog& dialog) { press(dialog, wxID_OK); });   // the next dialog of another kind
///     frame.openProject();
///     EXPECT_EQ(user.messages().back(), localizedText(Text::projectNotLoaded));
///
/// The steps happen in this order. A test fails when the program asks what no step answers (the question is
/// then cancelled, so that nothing hangs) and when it never asks for a step. Without a `TestUser` every
/// question is unexpected.
class TestUser {
public:
    TestUser();
    ~TestUser();
    TestUser(const TestUser&) = delete;
    TestUser& operator=(const TestUser&) = delete;

    /// `button` is wxYES, wxNO, wxOK, wxCANCEL or wxHELP. A box without Cancel takes wxCANCEL as Escape. For
    /// boxes whose order is open it is a sum, of which the next box has one.
    void answers(int button);

    /// `filter` is the entry that the user picks from the dialog's list of file kinds.
    void chooses(const wxString& path, int filter = 0);

    /// `work` runs once the dialog is open, and has to close it. It may also look at a real message box.
    void works(std::function<void(wxDialog& dialog)> work);

    /// Takes a line of the next popup menu by its label, without the keys; "Size/Big" leads into a submenu.
    void picks(const wxString& line);

    /// What he does with every dialog that no step is there for. Message boxes and file dialogs are then
    /// really shown.
    void otherwise(std::function<void(wxDialog& dialog)> work) { m_otherwise = std::move(work); }

    /// The texts of all message boxes so far.
    const std::vector<wxString>& messages() const { return m_messages; }

private:
    friend class DialogWatch;
    struct Answer {
        int button;
    };
    struct Choice {
        wxString path;
        int filter;
    };
    struct Pick {
        wxString line;
    };
    using Work = std::function<void(wxDialog&)>;

    std::queue<std::variant<Answer, Choice, Pick, Work>> m_steps;
    Work m_otherwise;
    std::vector<wxString> m_messages;
};

/// Lets `TestUser` see every dialog of the program. The test program's main function holds one.
class DialogWatch {
public:
    DialogWatch();
    ~DialogWatch();

private:
    class Hook;
    std::unique_ptr<Hook> m_hook;
};
