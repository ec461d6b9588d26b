#pragma once

#include "UI/connection/questionBar.h"
#include "UI/mainFrame/mainFrame.h"
#include "support/windows/controls.h"
#include "support/windows/windowTest.h"

#include <wx/button.h>

/// The bar above the desktops in which the connection asks.
inline QuestionBar& linkQuestions(QorFrame& frame) {
    return *findAll<QuestionBar>(frame).at(0);
}

/// The answers that it offers at present.
inline std::vector<wxButton*> linkAnswers(QorFrame& frame) {
    QuestionBar& bar = linkQuestions(frame);
    std::vector<wxButton*> buttons = findAll<wxButton>(bar);
    std::erase_if(buttons, [&](const wxButton* each) { return !bar.isAsking() || !each->IsShown(); });
    return buttons;
}

inline void pressAnswer(wxButton& button) {
    wxCommandEvent click(wxEVT_BUTTON, button.GetId());
    button.ProcessWindowEvent(click);
}

/// Waits for a question that has this answer, and gives it. Returns the question; empty when none came.
inline wxString answerLink(QorFrame& frame, const wxString& label) {
    wxButton* button = nullptr;
    if (!waitFor([&] {
            for (wxButton* each : linkAnswers(frame))
                if (each->GetLabelText() == label) button = each;
            return button != nullptr;
        }))
        return {};
    const wxString question = linkQuestions(frame).text();
    pressAnswer(*button);
    return question;
}
