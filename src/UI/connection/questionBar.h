#pragma once

#include "Core/link/connectionHost.h"

#include <wx/panel.h>
#include <wx/stopwatch.h>
#include <wx/weakref.h>

#include <memory>

class MdiArea;
class TextField;
class wxBoxSizer;
class wxStaticText;

/// What the connection wants to know from the user, as a bar over the upper edge of the child windows.
///
/// Nobody has to answer it: behind it gauges, alarms, recording and every command work, and it waits until it
/// is answered or withdrawn. It moves nothing, and takes neither the focus nor a key: whoever is typing when
/// it comes, types on. Only a click into its field or `takeKeyboard` leads there, and from there Tab to the
/// other answers. The keyboard stays when the answer is refused and asked for anew. A click in its first
/// moment was meant for what it covers, and does nothing.
class QuestionBar : public wxPanel {
public:
    explicit QuestionBar(MdiArea& area);
    ~QuestionBar() override;

    /// See `ConnectionHost::ask`. The bar has gone when the answer is there.
    std::optional<LinkAnswer> ask(const LinkQuestion& question);
    /// Takes the question back, as when its ECU has gone.
    void withdraw();
    /// For the key that the bar names. It leads to the field, else to the last answer, which changes the
    /// least. False when the bar has the keyboard already.
    bool takeKeyboard();
    bool isAsking() const { return IsShown(); }
    /// No other question stands there, or has an answer that nobody has taken yet.
    bool isFreeFor(const LinkQuestion& question) const {
        return question == m_question || (!isAsking() && !m_answer);
    }
    const wxString& text() const { return m_question.text; }

    bool AcceptsFocus() const override { return false; }

private:
    void show(const LinkQuestion& question);
    void close();
    void build();
    void addField();
    void place();
    void answer(int choice);
    void onKey(wxKeyEvent& event);
    void focusControl(int index);
    int focusedControl() const;

    MdiArea& m_area;
    LinkQuestion m_question;
    std::optional<LinkAnswer> m_answer;
    wxStaticText* m_text = nullptr;
    std::unique_ptr<wxBoxSizer> m_controls; ///< which the bar places itself
    TextField* m_field = nullptr;
    wxStopWatch m_sinceAsked;
    bool m_hasTyped = false;           ///< the last answer
    wxStopWatch m_sinceTyped;          ///< that answer
    wxWeakRef<wxWindow> m_focusBefore; ///< had the keyboard before the bar
};
