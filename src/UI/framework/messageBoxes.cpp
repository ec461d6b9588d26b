#include "UI/framework/messageBoxes.h"

#include "Foundation/texts/localizedTexts.h"

LocalizedMessageDialog::LocalizedMessageDialog(wxWindow* parent, const wxString& message,
                                               const wxString& caption, long style)
    : wxMessageDialog(parent, message, caption, style) {
    const wxString ok = localizedText(530), cancel = localizedText(529);
    if (style & wxYES_NO)
        SetYesNoCancelLabels(localizedText(527), localizedText(528), cancel);
    else if (style & wxCANCEL)
        SetOKCancelLabels(ok, cancel);
    else
        SetOKLabel(ok);
    if (style & wxHELP) SetHelpLabel(localizedText(531));
}

int LocalizedMessageDialog::ShowModal() {
    const int answer = wxMessageDialog::ShowModal();
    if (answer != wxID_CANCEL || (GetMessageDialogStyle() & wxCANCEL)) return answer;
    return (GetMessageDialogStyle() & wxNO) ? wxID_NO : wxID_OK;
}

int localizedMessageBox(const wxString& message, const wxString& caption, long style, wxWindow* parent) {
    switch (LocalizedMessageDialog(parent, message, caption, style).ShowModal()) {
    case wxID_YES:
        return wxYES;
    case wxID_NO:
        return wxNO;
    case wxID_OK:
        return wxOK;
    case wxID_HELP:
        return wxHELP;
    default:
        return wxCANCEL;
    }
}
