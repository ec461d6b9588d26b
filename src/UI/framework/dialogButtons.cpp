/*
 * Builds the buttons that end a dialog and puts the client's words on them. A standard button gets
 * its id first and its label afterwards through GTK, in rows built here as in dialogs built by the
 * toolkit. Further buttons go in front of the stretching spacer, which pushes Cancel and OK to the
 * right.
 */
#include "UI/framework/dialogButtons.h"

#include "Foundation/texts/textNames.h"
#include "UI/framework/displayScale.h"

#include <wx/button.h>
#include <wx/dialog.h>

#include <gtk/gtk.h>

namespace {

constexpr int gap = 10;

/// GTK labels standard buttons in the desktop's language, and the toolkit leaves them to it.
void setLabel(wxWindow& button, const wxString& label) {
    gtk_button_set_label(GTK_BUTTON(button.GetHandle()), label.utf8_str());
    // GTK got the label directly, so the toolkit must drop the size it worked out for the old
    // text.
    button.InvalidateBestSize();
}

wxButton* createStandardButton(wxDialog& dialog, int id, const wxString& label) {
    if (label.empty()) return nullptr;
    auto* button = new wxButton(&dialog, id);
    setLabel(*button, label);
    return button;
}

} // namespace

DialogButtons::DialogButtons(wxDialog& dialog, const DialogLabels& labels)
    : wxBoxSizer(wxHORIZONTAL), m_dialog(dialog) {
    // Created before Cancel because Tab follows the order of creation; the loop below places them
    // the other way round.
    wxButton* ok = createStandardButton(dialog, wxID_OK, labels.ok);
    wxButton* cancel = createStandardButton(dialog, wxID_CANCEL, labels.cancel);
    AddStretchSpacer();
    for (wxButton* button : {cancel, ok})
        if (button) Add(button, wxSizerFlags().Border(wxLEFT, scaled(gap)));
    if (ok) ok->SetDefault();
}

wxButton* createButton(wxWindow* parent, const wxString& label, std::function<void()> action) {
    auto* button = new wxButton(parent, wxID_ANY, label);
    button->Bind(wxEVT_BUTTON, [action = std::move(action)](wxCommandEvent&) { action(); });
    return button;
}

wxButton* DialogButtons::addButton(const wxString& label, std::function<void()> action) {
    wxButton* button = createButton(&m_dialog, label, std::move(action));
    // `m_further` counts the buttons inserted so far: the first goes to index 0, the next to 1,
    // both before the spacer.
    Insert(m_further++, button, wxSizerFlags().Border(wxRIGHT, scaled(gap)));
    return button;
}

void translateButtons(wxDialog& dialog) {
    const DialogLabels labels;
    // The dialog must already have both buttons and a sizer.
    setLabel(*dialog.FindWindow(wxID_OK), labels.ok);
    setLabel(*dialog.FindWindow(wxID_CANCEL), labels.cancel);
    dialog.FindWindow(wxID_OK)->MoveBeforeInTabOrder(dialog.FindWindow(wxID_CANCEL));
    dialog.GetSizer()->SetSizeHints(&dialog);
}

wxString okLabel() {
    return localizedText(Text::ok);
}

wxString cancelLabel() {
    return localizedText(Text::cancel);
}
