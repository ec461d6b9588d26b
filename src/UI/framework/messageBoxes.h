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

/// The engine that a dialog's answer is meant for. The user has agreed for the car and the engine that were
/// there when the dialog appeared; a cable that slips, and an engine that stops, take nothing from that.
/// Questions have one by themselves. A dialog whose answer replaces a whole map without a question begins
/// with one:
///
///     const AskedEngine engine;
///     const wxString path = askProjectToOpen(&frame);
///     if (path.empty() || !engine.isStillMeant(&frame)) return;
class AskedEngine {
public:
    AskedEngine();
    /// When a car was connected, exchanged or started meanwhile, the user hears why nothing is done.
    bool isStillMeant(wxWindow* parent, const Wording& caption = programTitle()) const;

private:
    bool m_isConnected = false;
    wxString m_car; ///< that was in sight last
    int m_stay = 0; ///< of the values in the car
    bool m_isRunning = false;
};

enum class Answer { yes, no, cancel };

struct Question {
    Wording text;
    Wording caption = programTitle();
    std::optional<Answer> preset = {}; ///< what Enter answers, where it is not the mildest
    bool isWarning = false;            ///< Yes loses something
    bool canCancel = false;            ///< has a third button
    Wording yesLabel = {};             ///< in place of "Yes"
    Wording noLabel = {};
    bool isHarmless = false; ///< whatever engine is there: it is about files, windows or a stop
};

/// Enter, Escape and the close box give the mildest answer that the question has: Cancel, else No.
///
/// So does an answer that was meant for another engine, unless the question is harmless.
Answer ask(wxWindow* parent, const Question& question);

inline bool confirm(wxWindow* parent, const Question& question) {
    return ask(parent, question) == Answer::yes;
}
