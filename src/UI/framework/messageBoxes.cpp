/*
 * Shows messages and questions, and checks that an answer still applies to the engine it was given
 * for. Messages and questions both take their box from `createMessageBox`, which picks the
 * desktop's or a scrolling one by the length of the text. `ask` also takes a snapshot of the
 * connection and the engine before the box opens and compares it with a new one afterwards. An
 * answer that no longer holds is turned into the mildest one, so callers need no check of their
 * own for that.
 */
#include "UI/framework/messageBoxes.h"

#include "Application/liveData/engineState.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Core/link/communication.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/labelWrapping.h"
#include "UI/framework/typing.h"

#include <wx/modalhook.h>
#include <wx/msgdlg.h>
#include <wx/sizer.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>
#include <wx/tokenzr.h>

#include <memory>

namespace {

/// Of a box as the desktop draws it; about as many fit on 1366 × 768 with large texts.
constexpr int mostLines = 18, charactersInLine = 70;

// Counts characters instead of measuring the text, so a line of exactly 70 already counts as two.
int lineCount(const wxString& text) {
    int lines = 0;
    for (const wxString& line : wxSplit(text, '\n', '\0'))
        lines += 1 + static_cast<int>(line.length()) / charactersInLine;
    return lines;
}

class LongMessageBox : public wxMessageDialog {
public:
    using wxMessageDialog::wxMessageDialog;

    int ShowModal() override {
        WX_HOOK_MODAL_DIALOG();
        wxDialog box(GetParent(), wxID_ANY, GetTitle(), wxDefaultPosition, wxDefaultSize,
                     wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER);
        const wxString text = GetMessage();
        // Only the last empty line divides the text; earlier ones stay in the scrolling part. If
        // there is none, npos makes the list take everything.
        const std::size_t last = text.rfind("\n\n");
        auto* list = new wxTextCtrl(&box, wxID_ANY, text.substr(0, last), wxDefaultPosition,
                                    scaled(wxSize(560, 320)), wxTE_MULTILINE | wxTE_READONLY);
        auto* rows = new wxBoxSizer(wxVERTICAL);
        const auto row = wxSizerFlags().Expand().Border(wxALL, scaled(10));
        rows->Add(list, wxSizerFlags(row).Proportion(1));
        if (last != text.npos) {
            auto* question =
                new wxStaticText(&box, wxID_ANY, wxControl::EscapeMnemonics(text.substr(last + 2)));
            // Works on the text without mnemonics and escapes it again, so an "&" in the question
            // stays visible.
            wrapLabel(*question, scaled(560));
            rows->Add(question, row);
        }
        rows->Add(createButtons(box), wxSizerFlags().Right().Border(wxLEFT | wxRIGHT | wxBOTTOM, scaled(10)));
        box.SetSizerAndFit(rows);
        return box.ShowModal();
    }

private:
    wxSizer* createButtons(wxDialog& box) {
        const long style = GetMessageDialogStyle();
        wxSizer* const buttons = box.CreateButtonSizer(style);
        // The buttons are made with standard labels, and those the caller has set replace them.
        // Ids without a button in this style are passed over.
        const std::pair<int, wxString> labels[] = {{wxID_YES, GetYesLabel()},
                                                   {wxID_NO, GetNoLabel()},
                                                   {wxID_OK, GetOKLabel()},
                                                   {wxID_CANCEL, GetCancelLabel()}};
        for (const auto& [id, label] : labels)
            if (wxWindow* const button = box.FindWindow(id)) button->SetLabel(label);
        // Button events climb from the buttons to the dialog, so one handler serves them all and
        // returns the id as the result.
        box.Bind(wxEVT_BUTTON, [&box](wxCommandEvent& event) { box.EndModal(event.GetId()); });
        // By default Escape looks for Cancel and then for OK, and a box with only Yes and No has
        // neither.
        if (style & wxYES_NO && !(style & wxCANCEL)) box.SetEscapeId(wxID_NO);
        return buttons;
    }
};

/// A message box for any text. One that would leave no room for the buttons on a small screen scrolls, while
/// its last paragraph, which mostly asks, stays in sight below.
std::unique_ptr<wxMessageDialog> createMessageBox(wxWindow* parent, const wxString& text,
                                                  const wxString& caption, long style) {
    if (lineCount(text) > mostLines) return std::make_unique<LongMessageBox>(parent, text, caption, style);
    return std::make_unique<wxMessageDialog>(parent, text, caption, style);
}

/// The toolkit takes "Message" for no caption at all.
wxString titleOf(const wxString& caption) {
    // The blank at the end makes the text differ from the toolkit's constant without showing.
    return caption == wxMessageBoxCaptionStr ? caption + " " : caption;
}

void showMessage(wxWindow* parent, const wxString& text, const wxString& caption, long icon) {
    const auto box = createMessageBox(parent, text, titleOf(caption), wxOK | wxCENTRE | icon);
    box->SetOKLabel(localizedText(Text::ok));
    // Lives until the box has closed, as it is declared just before and destroyed at the end of
    // the function.
    const TypingShield shield;
    box->ShowModal();
}

long styleOf(const Question& question) {
    long style = wxYES_NO | wxCENTRE | (question.isWarning ? wxICON_WARNING : wxICON_QUESTION);
    if (question.canCancel) style |= wxCANCEL;
    // Without a preset of its own a question starts on its mildest button: Cancel if there is one,
    // otherwise No. A preset of yes sets no flag, because Yes is the toolkit's default.
    const Answer preset = question.preset.value_or(question.canCancel ? Answer::cancel : Answer::no);
    if (preset == Answer::no) style |= wxNO_DEFAULT;
    if (preset == Answer::cancel) style |= wxCANCEL_DEFAULT;
    return style;
}

wxString labelOr(const wxString& label, Text standard) {
    return label.empty() ? localizedText(standard) : label;
}

} // namespace

void showError(wxWindow* parent, const Wording& text, const Wording& caption) {
    showMessage(parent, text, caption, wxICON_ERROR);
}

void showWarning(wxWindow* parent, const Wording& text, const Wording& caption) {
    showMessage(parent, text, caption, wxICON_WARNING);
}

void showInformation(wxWindow* parent, const Wording& text, const Wording& caption) {
    showMessage(parent, text, caption, wxICON_INFORMATION);
}

// Reads only as far as there is something to read: nothing without a communication object, and
// only identity and connection state while disconnected. The memory map and live data are used
// with a connection only.
AskedEngine::AskedEngine() {
    if (!ProgramObject<eCommunication>::exists()) return;
    m_car = communication().identity();
    m_isConnected = communication().isConnected();
    if (!m_isConnected) return;
    m_stay = mainMemoryMap().home.stays();
    m_isRunning = !isEngineStopped(liveData());
}

// Compares the state at the time of the question with a fresh one. When the answer is outdated it
// tells the user so itself, and the caller only has to drop the answer.
bool AskedEngine::isStillMeant(wxWindow* parent, const Wording& caption) const {
    const AskedEngine now;
    // An engine that ran may have stopped, but one that stood still must not have started: asked
    // at a standstill and answered with the engine running, the answer fails.
    const bool isSame = m_isConnected && now.m_stay == m_stay && (m_isRunning || !now.m_isRunning);
    // A lost connection does no harm if the identity is unchanged. Asked while disconnected and
    // answered after a connection was made, both conditions are false and the answer is outdated.
    const bool hasOnlyGone = !now.m_isConnected && (!m_isConnected || now.m_car == m_car);
    if (isSame || hasOnlyGone) return true;
    showWarning(parent, Text::answerOutdated, caption);
    return false;
}

Answer ask(wxWindow* parent, const Question& question) {
    const auto box = createMessageBox(parent, question.text, titleOf(question.caption), styleOf(question));
    // Has to precede `ShowModal`, where the scrolling box reads the labels for its buttons.
    box->SetYesNoCancelLabels(labelOr(question.yesLabel, Text::yes), labelOr(question.noLabel, Text::no),
                              localizedText(Text::cancel));
    // Taken before the box opens, since the state may change while the user thinks.
    const AskedEngine engine;
    // The lambda ends the shield together with the box, before `isStillMeant` may open a warning,
    // which has a shield of its own.
    const int button = [&] {
        const TypingShield shield;
        return box->ShowModal();
    }();
    // Whatever is neither Yes nor No counts as this answer too.
    const Answer mildest = question.canCancel ? Answer::cancel : Answer::no;
    const Answer answer = button == wxID_YES ? Answer::yes : button == wxID_NO ? Answer::no : mildest;
    // The mildest answer is never checked, so refusing brings no warning. In a question with
    // Cancel, No is not the mildest: it is checked like Yes and becomes Cancel when outdated.
    const bool holds =
        answer == mildest || question.isHarmless || engine.isStillMeant(parent, question.caption);
    return holds ? answer : mildest;
}
