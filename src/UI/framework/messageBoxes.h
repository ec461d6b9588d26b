#pragma once

#include "Foundation/helpers/result.h"
#include "Foundation/texts/localizedTexts.h"
#include "UI/framework/programTitle.h"

#include <optional>

class wxWindow;

/// Every message box of the client comes from here. Its buttons speak the client's language instead of the
/// desktop's; in tests a `TestUser` answers it.
///
///     showWarning(this, Text::turnOffEngineFirst);
///     if (showFailure(this, saveConfig())) return;
///     if (confirm(this, {.text = Text::askClearLog, .caption = Text::pleaseConfirm})) ...

/// What a box says: a text of the table, or a finished string.
struct Wording : wxString {
    using wxString::wxString;
    Wording(const wxString& text) : wxString(text) {}
    Wording(Text text) : wxString(localizedText(text)) {}
};

void showError(wxWindow* parent, const Wording& text, const Wording& caption = programTitle());
void showWarning(wxWindow* parent, const Wording& text, const Wording& caption = programTitle());
void showInformation(wxWindow* parent, const Wording& text, const Wording& caption = programTitle());

/// Shows the error of a result that failed, and answers whether there was one.
template <typename T>
bool showFailure(wxWindow* parent, const Result<T>& result, const Wording& caption = programTitle()) {
    if (!result) showError(parent, result.error(), caption);
    return !result;
}

enum class Answer { yes, no, cancel };

struct Question {
    Wording text;
    Wording caption = programTitle();
    std::optional<Answer> preset = {}; ///< what Enter answers, where it is not the mildest
    bool isWarning = false;            ///< Yes loses something
    bool canCancel = false;            ///< has a third button
    Wording yesLabel = {};             ///< in place of "Yes"
    Wording noLabel = {};
};

/// Enter, Escape and the close box give the mildest answer that the question has: Cancel, else No.
Answer ask(wxWindow* parent, const Question& question);

inline bool confirm(wxWindow* parent, const Question& question) {
    return ask(parent, question) == Answer::yes;
}
