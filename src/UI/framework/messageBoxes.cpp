#include "UI/framework/messageBoxes.h"

#include "Foundation/texts/textNames.h"
#include "UI/framework/longMessageBox.h"
#include "UI/framework/typing.h"

namespace {

/// The toolkit takes "Message" for no caption at all.
wxString titleOf(const wxString& caption) {
    return caption == wxMessageBoxCaptionStr ? caption + " " : caption;
}

void showMessage(wxWindow* parent, const wxString& text, const wxString& caption, long icon) {
    const auto box = createMessageBox(parent, text, titleOf(caption), wxOK | wxCENTRE | icon);
    box->SetOKLabel(localizedText(Text::ok));
    const TypingShield shield;
    box->ShowModal();
}

long styleOf(const Question& question) {
    long style = wxYES_NO | wxCENTRE | (question.isWarning ? wxICON_WARNING : wxICON_QUESTION);
    if (question.canCancel) style |= wxCANCEL;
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

Answer ask(wxWindow* parent, const Question& question) {
    const auto box = createMessageBox(parent, question.text, titleOf(question.caption), styleOf(question));
    box->SetYesNoCancelLabels(labelOr(question.yesLabel, Text::yes), labelOr(question.noLabel, Text::no),
                              localizedText(Text::cancel));
    const TypingShield shield;
    const int button = box->ShowModal();
    if (button == wxID_YES) return Answer::yes;
    return button != wxID_NO && question.canCancel ? Answer::cancel : Answer::no;
}
