/*
 * Puts a question of the connection on a bar and hands the answer to a caller that asks again and
 * again. ask shows a new question and returns nothing until answer has stored a choice, which the
 * next call takes away. Each question gets new controls, and place arranges them again whenever
 * the area changes its size. The bar remembers which window had the keyboard, so that it can give
 * it back when it closes.
 */
#include "UI/connection/questionBar.h"

#include "Application/shell/commandTable.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/fileCiphers.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/labelWrapping.h"
#include "UI/framework/nativeWindow.h"
#include "UI/framework/passwordField.h"

#include <wx/app.h>
#include <wx/button.h>
#include <wx/frame.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

#include <algorithm>
#include <utility>

namespace {

constexpr int margin = 8, fieldWidth = 220;
constexpr SchemeColour ground{{255, 240, 183}, {92, 74, 16}};
constexpr long firstMoment = 700, untilNextField = 3000; // milliseconds

} // namespace

QuestionBar::QuestionBar(MdiArea& area) : wxPanel(area.GetParent()), m_area(area) {
    Hide();
    keepNative(*this); // else child windows would lie above it
    SetBackgroundColour(colourOf(ground));
    SetForegroundColour(colourOf(Colours::text));
    m_area.Bind(wxEVT_SIZE, [this](wxSizeEvent& event) {
        event.Skip();
        CallAfter([this] { // its panel may be moved after that
            if (isAsking()) place();
        });
    });
    Bind(wxEVT_CHAR_HOOK, &QuestionBar::onKey, this);
}

QuestionBar::~QuestionBar() = default;

std::optional<LinkAnswer> QuestionBar::ask(const LinkQuestion& question) {
    // The same question is shown again only if it is neither on the screen nor answered. The
    // answer is handed out once, so asking the same after that opens the bar anew.
    if (question != m_question || (!m_answer && !isAsking())) show(question);
    return std::exchange(m_answer, std::nullopt);
}

void QuestionBar::show(const LinkQuestion& question) {
    withdraw();
    m_question = question;
    build();
    place();
    Show();
    raiseNative(*this);
    m_sinceAsked.Start();
    // Behind a refused text, or behind a name that leads to a password, he types on.
    const bool isTyping = std::exchange(m_hasTyped, false) && m_sinceTyped.Time() < untilNextField;
    // The keyboard moves only if the last answer was given from the field less than untilNextField
    // ago: a question 1200 ms later gets it, one 4000 ms later does not. The note is cleared on
    // reading, so it serves one question.
    if (!m_field || !isTyping) return;
    m_focusBefore = FindFocus();
    m_field->SetFocus();
    m_field->SelectAll();
}

void QuestionBar::withdraw() {
    m_answer.reset();
    m_question = {};
    close();
}

void QuestionBar::close() {
    // Asked before hiding, which may itself move the focus. The weak reference is null if the
    // earlier window has been destroyed meanwhile.
    const bool hadKeyboard = IsDescendant(FindFocus());
    Hide();
    if (hadKeyboard && m_focusBefore && m_focusBefore->IsShownOnScreen()) m_focusBefore->SetFocus();
}

bool QuestionBar::takeKeyboard() {
    if (!isAsking() || IsDescendant(FindFocus())) return false;
    m_focusBefore = FindFocus();
    focusControl(m_field ? 0 : -1);
    return true;
}

void QuestionBar::onKey(wxKeyEvent& event) {
    const int key = event.GetKeyCode();
    const bool isInField = m_field && m_field->HasFocus();
    const bool isArrow = key >= WXK_LEFT && key <= WXK_DOWN; // from a button the toolkit would lead anywhere
    // Enter in the field gives the first answer. Escape only returns the keyboard and leaves the
    // question open. Ctrl+Tab has to be tested before plain Tab, and arrows inside the field stay
    // with its cursor.
    if (isInField && (key == WXK_RETURN || key == WXK_NUMPAD_ENTER))
        answer(0);
    else if (key == WXK_ESCAPE && m_focusBefore)
        m_focusBefore->SetFocus();
    else if (key == WXK_TAB && event.ControlDown())
        static_cast<wxFrame*>(wxGetTopLevelParent(this))->ProcessCommand(Command::switchFocus);
    else if (key == WXK_TAB || (isArrow && !isInField))
        focusControl(focusedControl() + (event.ShiftDown() || key == WXK_LEFT || key == WXK_UP ? -1 : 1));
    else
        event.Skip();
}

/// Behind the last one comes the first.
void QuestionBar::focusControl(int index) {
    const int count = static_cast<int>(m_controls->GetItemCount());
    // Adding the count lets -1 work as an index: with three controls it leads to number 2, the
    // last, and 3 leads to 0.
    wxWindow* const control = m_controls->GetItem(std::size_t((index + count) % count))->GetWindow();
    control->SetCanFocus(true); // a click has left the keyboard where it was
    control->SetFocus();
}

int QuestionBar::focusedControl() const {
    const auto& controls = m_controls->GetChildren();
    int index = 0;
    // The search ends at the last control without testing it, so that one is also the result when
    // none has the focus.
    while (index < std::ssize(controls) - 1 && !controls[index]->GetWindow()->HasFocus())
        ++index;
    return index;
}

void QuestionBar::build() {
    for (wxWindow* child : GetChildren()) { // one of them may be at work
        child->Hide();
        wxTheApp->ScheduleForDestruction(child);
    }
    m_controls = std::make_unique<wxBoxSizer>(wxHORIZONTAL);
    m_field = nullptr;
    m_text = new wxStaticText(this, wxID_ANY, "");
    m_text->SetForegroundColour(GetForegroundColour());
    if (m_question.field != LinkQuestion::Field::none) addField();
    for (int i = 0; i < std::ssize(m_question.answers); ++i) {
        // An empty answer gets no button but keeps its number: of "Yes", "" and "Cancel" the
        // buttons report 0 and 2.
        if (m_question.answers[i].empty()) continue;
        auto* const button = new wxButton(this, wxID_ANY, "");
        button->SetLabelText(m_question.answers[i]);
        button->SetCanFocus(false);
        // A press that is not skipped never reaches the button, so it causes no click during the
        // first moment.
        button->Bind(wxEVT_LEFT_DOWN,
                     [this](wxMouseEvent& event) { event.Skip(m_sinceAsked.Time() > firstMoment); });
        button->Bind(wxEVT_BUTTON, [this, i](wxCommandEvent&) { answer(i); });
        m_controls->Add(button, 0, wxALIGN_CENTRE_VERTICAL | wxLEFT, scaled(margin));
    }
}

void QuestionBar::addField() {
    const wxString& proposal = m_question.proposal;
    m_field = m_question.field == LinkQuestion::Field::password ? new PasswordField(this, proposal)
                                                                : new TextField(this, proposal);
    m_field->SetMinSize({scaled(fieldWidth), m_field->GetBestSize().y});
    m_field->Bind(wxEVT_LEFT_DOWN, [this](wxMouseEvent& event) {
        event.Skip();
        // The toolkit moves the focus only after this handler, so the window that had it can still
        // be found here.
        if (!IsDescendant(FindFocus())) m_focusBefore = FindFocus();
    });
    // Clicks leave no cursor in the proposal: what is typed takes its place.
    m_field->Bind(wxEVT_LEFT_UP, [this](wxMouseEvent& event) {
        event.Skip();
        CallAfter([this] { // the toolkit sets its cursor behind this event
            if (m_field && m_field->GetValue() == m_question.proposal) m_field->SelectAll();
        });
    });
    m_controls->Add(m_field, 0, wxALIGN_CENTRE_VERTICAL);
}

/// The controls stand beside the text while that leaves it half of the bar, else below it.
void QuestionBar::place() {
    const int border = scaled(margin);
    const wxSize controls = m_controls->CalcMin();
    const int width = m_area.GetSize().x, room = width - 2 * border;
    // With a border of 8 and a width of 1000 the room is 984. Controls 400 wide need 2 * 408 = 816
    // and stand beside the text; at 500 they would need 1016 and go below it.
    const bool isBeside = 2 * (controls.x + border) <= room;

    m_text->SetLabelText(m_question.text + " " + localizedText(Text::keyLeadsToAnswer));
    wrapLabel(*m_text, std::max(isBeside ? room - controls.x - border : room, 1));
    const wxSize text = m_text->GetBestSize();
    const int inner = isBeside ? std::max(text.y, controls.y) : text.y + border / 2 + controls.y;
    SetSize({m_area.GetPosition(), wxSize(width, inner + border)});
    // Beside each other, the lower one is centred: text 20 high and controls 30 high, with a
    // border of 8, put the text at 5 + 4 = 9 and the controls at 4, in a bar 38 high.
    m_text->SetSize(border, (isBeside ? (inner - text.y) / 2 : 0) + border / 2, text.x, text.y);
    m_controls->SetDimension({std::max(width - border - controls.x, 0),
                              (isBeside ? (inner - controls.y) / 2 : inner - controls.y) + border / 2},
                             controls);
}

void QuestionBar::answer(int choice) {
    const bool isPassword = m_question.field == LinkQuestion::Field::password;
    wxString typed = m_field ? m_field->GetValue() : wxString();
    // Read before close, which gives the keyboard back to the earlier window.
    m_hasTyped = m_field && m_field->HasFocus();
    m_sinceTyped.Start();
    // close and not withdraw: the question has to stay, because ask compares it to know that the
    // answer belongs to it.
    close();
    // A password leaves as key bytes with the text left empty. The typed copy is wiped in either
    // case.
    m_answer.emplace(isPassword ? LinkAnswer{choice, {}, hexToKeyBytes(typed)} : LinkAnswer{choice, typed});
    wipe(typed);
}
