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
void setLabel(wxWindow& button, int text) {
    gtk_button_set_label(GTK_BUTTON(button.GetHandle()), localizedText(text).utf8_str());
    button.InvalidateBestSize();
}

wxButton* createButton(wxDialog& dialog, wxWindowID id, int text) {
    auto* button = new wxButton(&dialog, id);
    setLabel(*button, text);
    return button;
}

} // namespace

wxSizer* createOkButton(wxDialog& dialog) {
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->AddStretchSpacer();
    wxButton* ok = createButton(dialog, wxID_OK, okText);
    ok->SetDefault();
    row->Add(ok);
    return row;
}

wxSizer* createOkCancelButtons(wxDialog& dialog) {
    constexpr int gap = 10;
    wxSizer* row = createOkButton(dialog);
    row->Add(createButton(dialog, wxID_CANCEL, cancelText), 0, wxLEFT, scaled(gap));
    return row;
}

void translateButtons(wxDialog& dialog) {
    setLabel(*dialog.FindWindow(wxID_OK), okText);
    setLabel(*dialog.FindWindow(wxID_CANCEL), cancelText);
    dialog.GetSizer()->SetSizeHints(&dialog);
}
