/*
 * Text fields that cut what is too long and say so, and a dialog that borrows their height. A
 * field of one line is checked before GTK inserts the text; one of several lines is trimmed after
 * its text event. Both ways end in the callback `say`, which `TextField` leads to `explain`, the
 * same place where refused texts are reported.
 */
#include "UI/framework/textField.h"

#include "Application/entry/valueEntry.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/dialogButtons.h"
#include "UI/framework/noticeLine.h"

#include <gtk/gtk.h>

#include <algorithm>

namespace {

struct LengthLimit {
    long longest;
    std::function<void()> onCut;
};

/// Before GTK inserts what is typed or pasted.
void cutInsertion(GtkEditable* field, const char* text, int bytes, int* position, const LengthLimit* limit) {
    const long room = limit->longest - gtk_entry_get_text_length(GTK_ENTRY(field));
    if (g_utf8_strlen(text, bytes) <= room) return;
    const char* const end = g_utf8_offset_to_pointer(text, std::max(room, 0L));
    // This emits the signal again for the shortened text, which fits and passes the check above.
    // With a limit of 10, 8 characters there and 5 pasted, the first 2 go in; the emission for all
    // 5 is then stopped, or they would follow.
    if (end > text) gtk_editable_insert_text(field, text, static_cast<int>(end - text), position);
    g_signal_stop_emission_by_name(field, "insert-text");
    limit->onCut();
}

} // namespace

TextField::TextField(wxWindow* parent, const wxString& text, const wxSize& size, long style) {
    // Called in the body, since a constructor of the base class would not yet reach the override
    // of `DoGetSizeFromTextSize`.
    Create(parent, wxID_ANY, text, wxDefaultPosition, size, style); // measures the field
    Bind(wxEVT_TEXT, [this](wxCommandEvent& event) {
        event.Skip();
        explain({});
    });
    // As keys of the main menu they would change the engine's settings.
    Bind(wxEVT_CHAR_HOOK, [](wxKeyEvent& event) {
        const int key = event.GetKeyCode();
        event.Skip(event.GetModifiers() != wxMOD_CONTROL || (key != 'Z' && key != 'Y'));
    });
}

int TextField::heightOf(const wxTextCtrl& field) {
    constexpr int frame = 10;
    return field.GetCharHeight() + frame;
}

bool TextField::commitForEcu() {
    const auto checked = checkEcuText(GetValue());
    return checked || refuse(checked.error());
}

bool TextField::refuse(const wxString& reason) {
    explain(reason);
    SetFocus();
    SelectAll();
    return false;
}

void TextField::SetMaxLength(unsigned long longest) {
    limitLength(*this, static_cast<int>(longest), [this](const wxString& notice) { explain(notice, true); });
}

void TextField::explain(const wxString& reason, bool stays) {
    // Without a notice there is nothing to clear, so typing alone never creates one.
    if (!m_reason && reason.empty()) return;
    wxWindow* const dialog = wxGetTopLevelParent(this);
    if (!m_reason) m_reason = new NoticeLine(dialog);
    m_reason->show(reason, stays);
    m_reason->placeBeside({dialog->ScreenToClient(GetScreenPosition()), wxSize(0, heightOf(*this))});
}

wxSize TextField::DoGetSizeFromTextSize(int textWidth, int textHeight) const {
    const wxSize size = wxTextCtrl::DoGetSizeFromTextSize(textWidth, textHeight);
    return {size.x, std::max(size.y, heightOf(*this))};
}

void limitLength(wxTextCtrl& field, int longest, std::function<void(const wxString&)> say) {
    const auto onCut = [=] { say(localizedText(Text::textIsCut, longest)); };
    if (field.IsSingleLine()) {
        g_signal_connect_data(
            field.GetHandle(), "insert-text", G_CALLBACK(cutInsertion), new LengthLimit{longest, onCut},
            [](gpointer data, GClosure*) { delete static_cast<LengthLimit*>(data); }, GConnectFlags(0));
        return;
    }
    // What was typed or pasted last ends at the caret.
    const auto cut = [&field, longest, onCut] {
        // With a limit of 10, 14 characters and the caret at 9, the 4 characters from 5 to 9 go.
        // The removal is a change of text too, but then the excess is 0 and the cutting ends.
        const long excess = static_cast<long>(field.GetValue().length()) - longest;
        const long caret = field.GetInsertionPoint();
        if (excess <= 0) return;
        field.Remove(caret - excess, caret);
        onCut();
    };
    // The cut waits until the control has finished its own change. Pending calls go with the
    // field, so the reference to it holds.
    field.Bind(wxEVT_TEXT, [&field, cut](wxCommandEvent& event) {
        event.Skip();
        field.CallAfter(cut);
    });
}

TextDialog::TextDialog(wxWindow* parent, const wxString& question, const wxString& caption,
                       const wxString& text)
    : wxTextEntryDialog(parent, question, caption, text) {
    translateButtons(*this);
    // This control is the toolkit's own and lacks the override, so its height is raised by hand
    // before the dialog is fitted around it.
    m_textctrl->SetMinSize({m_textctrl->GetMinWidth(), TextField::heightOf(*m_textctrl)});
    GetSizer()->SetSizeHints(this);
}
