/*
 * Chooses between the desktop's message box and a scrolling one by an estimate of the lines the
 * text needs. The scrolling one keeps the interface of wxMessageDialog, so callers set labels and
 * style as usual, and builds its real window only in `ShowModal`. Labels therefore have to be set
 * before that call. The result is the id of the button pressed, as with the desktop's box.
 */
#include "UI/framework/longMessageBox.h"

#include "UI/framework/displayScale.h"
#include "UI/framework/labelWrapping.h"

#include <wx/button.h>
#include <wx/modalhook.h>
#include <wx/sizer.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>
#include <wx/tokenzr.h>

namespace {

/// Of a box as the desktop draws it; about as many fit on 1366 × 768 with large texts.
constexpr int mostLines = 18, charactersInLine = 70;

int lineCount(const wxString& text) {
    // An empty line counts as one, and a line of 150 characters as 1 + 150 / 70 = 3. The '\0'
    // turns off the escape character of `wxSplit`, so a backslash before a line break does not
    // join two lines.
    int lines = 0;
    for (const wxString& line : wxSplit(text, '\n', '\0'))
        lines += 1 + static_cast<int>(line.length()) / charactersInLine;
    return lines;
}

class LongMessageBox : public wxMessageDialog {
public:
    using wxMessageDialog::wxMessageDialog;

    int ShowModal() override {
        WX_HOOK_MODAL_DIALOG();
        wxDialog box(GetParent(), wxID_ANY, GetTitle(), wxDefaultPosition, wxDefaultSize,
                     wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER);
        const wxString text = GetMessage();
        // "A\n\nB" scrolls A and keeps B below. Without an empty line the position is npos, the
        // whole text goes into the list and there is no question row.
        const std::size_t last = text.rfind("\n\n");
        auto* list = new wxTextCtrl(&box, wxID_ANY, text.substr(0, last), wxDefaultPosition,
                                    scaled(wxSize(560, 320)), wxTE_MULTILINE | wxTE_READONLY);
        auto* rows = new wxBoxSizer(wxVERTICAL);
        const auto row = wxSizerFlags().Expand().Border(wxALL, scaled(10));
        rows->Add(list, wxSizerFlags(row).Proportion(1));
        if (last != text.npos) {
            auto* question =
                new wxStaticText(&box, wxID_ANY, wxControl::EscapeMnemonics(text.substr(last + 2)));
            // Has to come before the sizer is fitted, which takes the height from the broken
            // lines.
            wrapLabel(*question, scaled(560));
            rows->Add(question, row);
        }
        rows->Add(createButtons(box), wxSizerFlags().Right().Border(wxLEFT | wxRIGHT | wxBOTTOM, scaled(10)));
        box.SetSizerAndFit(rows);
        return box.ShowModal();
    }

private:
    wxSizer* createButtons(wxDialog& box) {
        const long style = GetMessageDialogStyle();
        const int preset = style & wxCANCEL_DEFAULT ? wxID_CANCEL
                           : !(style & wxYES_NO)    ? wxID_OK
                           : style & wxNO_DEFAULT   ? wxID_NO
                                                    : wxID_YES;
        // Escape gives the mildest answer the box has: Cancel before No, and OK where it is the
        // only choice.
        box.SetEscapeId(style & wxCANCEL ? wxID_CANCEL : style & wxYES_NO ? wxID_NO : wxID_OK);
        auto* buttons = new wxBoxSizer(wxHORIZONTAL);
        const auto add = [&](long flag, int id, const wxString& label) {
            if (!(style & flag)) return;
            auto* button = new wxButton(&box, id, label);
            // A wxDialog closes by itself only for its affirmative and escape ids, so Yes, for
            // one, needs a handler. It may refer to the box, which lives on the stack of
            // `ShowModal` until the modal loop has ended.
            button->Bind(wxEVT_BUTTON, [&box, id](wxCommandEvent&) { box.EndModal(id); });
            buttons->Add(button, wxSizerFlags().Border(wxLEFT, scaled(8)));
            if (id != preset) return;
            button->SetDefault();
            button->SetFocus();
        };
        // The order of these calls is the order of the buttons from left to right.
        add(wxCANCEL, wxID_CANCEL, GetCancelLabel());
        add(wxNO, wxID_NO, GetNoLabel());
        add(wxYES, wxID_YES, GetYesLabel());
        add(wxOK, wxID_OK, GetOKLabel());
        return buttons;
    }
};

} // namespace

std::unique_ptr<wxMessageDialog> createMessageBox(wxWindow* parent, const wxString& text,
                                                  const wxString& caption, long style) {
    // Exactly 18 estimated lines still go to the desktop's box.
    if (lineCount(text) > mostLines) return std::make_unique<LongMessageBox>(parent, text, caption, style);
    return std::make_unique<wxMessageDialog>(parent, text, caption, style);
}
