#include "UI/framework/dialogButtons.h"

#include "Foundation/texts/localizedTexts.h"
#include "UI/framework/displayScale.h"

#include <wx/button.h>
#include <wx/dialog.h>
#include <wx/sizer.h>

#include <gtk/gtk.h>

namespace {

constexpr int okText = 530, cancelText = 529;

/// GTK labels standard buttons in the desktop's language, and the toolkit leaves them to it.
void setLabel(wxWindow& button, const wxString& label) {
    gtk_button_set_label(GTK_BUTTON(button.GetHandle()), label.utf8_str());
    button.InvalidateBestSize();
}

} // namespace

wxButton* createDialogButton(wxDialog& dialog, int id, const wxString& label) {
    auto* button = new wxButton(&dialog, id);
    setLabel(*button, label);
    return button;
}

wxSizer* createOkButton(wxDialog& dialog) {
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->AddStretchSpacer();
    wxButton* ok = createDialogButton(dialog, wxID_OK, localizedText(okText));
    ok->SetDefault();
    row->Add(ok);
    return row;
}

wxSizer* createOkCancelButtons(wxDialog& dialog) {
    constexpr int gap = 10;
    wxSizer* row = createOkButton(dialog);
    row->Add(createDialogButton(dialog, wxID_CANCEL, localizedText(cancelText)), 0, wxLEFT, scaled(gap));
    return row;
}

void translateButtons(wxDialog& dialog) {
    setLabel(*dialog.FindWindow(wxID_OK), localizedText(okText));
    setLabel(*dialog.FindWindow(wxID_CANCEL), localizedText(cancelText));
    dialog.GetSizer()->SetSizeHints(&dialog);
}
