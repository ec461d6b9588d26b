#pragma once

#include <wx/panel.h>
#include <wx/stopwatch.h>
#include <wx/weakref.h>

#include <functional>
#include <memory>
#include <optional>
#include <vector>

class MdiArea;
class TextField;
class wxBoxSizer;
class wxStaticText;

/// What the connection wants to know from the user.
///
///     bar.ask({.text = "Golf has restarted with its permanent values.",
///              .buttons = {{"Send 12 changes again", [this](const wxString&) { m_choice = send; }},
///                          {"Keep the permanent values", [this](const wxString&) { m_choice = keep; }}}});
struct BarQuestion {
    struct Button {
        wxString label;
        /// Gets what stands in the field. The bar has gone by then, and may be asked anew.
        std::function<void(const wxString& typed)> answer;
    };
    /// A line to type in. Enter there presses the first button.
    struct Field {
        wxString proposal;
        bool isPassword = false;
    };

    wxString text;
    std::vector<Button> buttons;
    std::optional<Field> field = {};
};

/// A question that the program asks by itself, as a bar over the upper edge of the child windows.
///
/// Nobody has to answer it: behind it gauges, alarms, recording and every command work, and it waits until it
/// is answered or withdrawn. It moves nothing, and takes neither the focus nor a key: whoever is typing when
/// it comes, types on. Only a click into its field or `takeKeyboard` leads there, and the keyboard stays when
/// the answer is refused and asked for anew. A click in its first moment was meant for what it covers, and
/// does nothing.
class QuestionBar : public wxPanel {
public:
    explicit QuestionBar(MdiArea& area);
    ~QuestionBar() override;

    /// In place of the question that stands there.
    void ask(BarQuestion question);
    /// Takes the question back, as when its ECU has gone.
    void withdraw();
    /// For a key that leads here: to the field, else to the last answer, which changes nothing. False without
    /// a question, or when it has the keyboard already.
    bool takeKeyboard();
    bool isAsking() const { return !m_question.buttons.empty(); }
    const wxString& text() const { return m_question.text; }

    bool AcceptsFocus() const override { return false; }

private:
    void build();
    void addField(const BarQuestion::Field& field);
    void place();
    void answer(std::size_t button);
    void onKey(wxKeyEvent& event);
    void focusNeighbour(int step);

    MdiArea& m_area;
    BarQuestion m_question;
    wxStaticText* m_text = nullptr;
    std::unique_ptr<wxBoxSizer> m_controls; ///< which the bar places itself
    TextField* m_field = nullptr;
    wxStopWatch m_sinceAsked;
    std::optional<wxStopWatch> m_sinceTyped; ///< an answer in the field
    bool m_wasPassword = false;              ///< that answer
    wxWeakRef<wxWindow> m_focusBefore;       ///< had the keyboard before the bar
};
