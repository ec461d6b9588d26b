/*
 * Lets the user choose one of two editions by click, arrow key or double click. Each picture is a
 * panel that knows whether it is selected, and the dialog's select sets both together, so that one
 * of them is selected at any time. The caller reads the edition and the check box after the dialog
 * has closed.
 */
#include "UI/shell/startupDialog.h"

#include "UI/about/splashPictures.h"
#include "UI/framework/colours.h"
#include "UI/framework/dialogButtons.h"
#include "UI/framework/displayScale.h"

#include <wx/checkbox.h>
#include <wx/dcbuffer.h>
#include <wx/panel.h>
#include <wx/sizer.h>
#include <wx/statline.h>
#include <wx/stattext.h>

/// A picture that can be selected by a click and accepted by a double click.
class SelectableBitmapPanel : public wxPanel {
public:
    SelectableBitmapPanel(wxWindow* parent, const wxBitmap& picture)
        : wxPanel(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxBORDER_NONE), m_picture(picture) {
        // onPaint fills the whole panel, so the toolkit need not erase it first; the buffered
        // device context asks for this style.
        SetBackgroundStyle(wxBG_STYLE_PAINT);
        // Leaves 10 scaled pixels on each side of the picture for the frame.
        SetMinSize(picture.GetSize() + scaled(wxSize(20, 20)));
        Bind(wxEVT_PAINT, &SelectableBitmapPanel::onPaint, this);
    }

    bool isSelected() const { return m_selected; }
    // Changes this panel alone; the dialog has to deselect the other one.
    void select(bool selected) {
        m_selected = selected;
        Refresh(false);
    }

private:
    void onPaint(wxPaintEvent&) {
        constexpr Rgb unselectedFrame{180, 180, 180};
        wxAutoBufferedPaintDC dc(this);
        // The corners outside the rounded frame show the colour of the dialog.
        dc.SetBackground(GetParent()->GetBackgroundColour());
        dc.Clear();
        const wxSize size = GetClientSize();
        dc.SetPen(m_selected ? wxPen(colourOf(Colours::selection.light), scaled(4))
                             : wxPen(colourOf(unselectedFrame)));
        dc.SetBrush(*wxWHITE_BRUSH);
        dc.DrawRoundedRectangle(1, 1, size.x - 2, size.y - 2, scaled(8));
        // The sizer may stretch the panel, but the picture keeps its size and stays in the middle.
        dc.DrawBitmap(m_picture, (size.x - m_picture.GetWidth()) / 2, (size.y - m_picture.GetHeight()) / 2,
                      true);
    }

    wxBitmap m_picture;
    bool m_selected = false;
};

StartupDialog::StartupDialog()
    : wxDialog(nullptr, wxID_ANY, "New Project", wxDefaultPosition, wxDefaultSize,
               wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER),
      m_nerox(new SelectableBitmapPanel(this, editionPicture(Edition::nerox, getDpiScale()))),
      m_vetrano(new SelectableBitmapPanel(this, editionPicture(Edition::vetrano, getDpiScale()))),
      m_remember(new wxCheckBox(this, wxID_ANY, "Use the selected project type by default next time")) {
    const int border = scaled(12);
    auto* question = new wxStaticText(this, wxID_ANY, "Select project type:");
    question->SetFont(question->GetFont().Bold());
    auto* pictures = new wxBoxSizer(wxHORIZONTAL);
    // Both panels share the width equally. They have no border above, as the question already has
    // one below.
    for (SelectableBitmapPanel* panel : {m_nerox, m_vetrano})
        pictures->Add(panel, 1, wxEXPAND | (wxALL & ~wxTOP), border);

    auto* rows = new wxBoxSizer(wxVERTICAL);
    rows->Add(question, 0, wxALL, border);
    rows->Add(pictures, 1, wxEXPAND);
    rows->Add(m_remember, 0, wxALL, border);
    rows->Add(new wxStaticLine(this), 0, wxEXPAND | wxLEFT | wxRIGHT, scaled(8));
    rows->Add(new DialogButtons(*this, {.ok = "OK", .cancel = ""}), 0, wxEXPAND | wxALL, border);
    SetSizerAndFit(rows);

    // Where there is no button Cancel the toolkit takes both for OK.
    Bind(wxEVT_CLOSE_WINDOW, [this](wxCloseEvent&) { EndModal(wxID_CANCEL); });
    // The hook sees keys before the control with the focus, so the arrows choose a picture even
    // while the check box has it. Escape goes through the close handler and thus ends with
    // wxID_CANCEL.
    Bind(wxEVT_CHAR_HOOK, [this](wxKeyEvent& event) {
        switch (event.GetKeyCode()) {
        case WXK_ESCAPE:
            Close();
            break;
        case WXK_LEFT:
            select(Edition::nerox);
            break;
        case WXK_RIGHT:
            select(Edition::vetrano);
            break;
        default:
            event.Skip();
        }
    });

    // One edition is selected from the start, so OK has an answer without a click.
    select(Edition::nerox);
    for (const Edition edition : {Edition::nerox, Edition::vetrano}) {
        SelectableBitmapPanel* panel = edition == Edition::nerox ? m_nerox : m_vetrano;
        // The edition is captured by value, as the loop variable is gone when the click comes.
        panel->Bind(wxEVT_LEFT_DOWN, [this, edition](wxMouseEvent&) { select(edition); });
        panel->Bind(wxEVT_LEFT_DCLICK, [this, edition](wxMouseEvent&) {
            select(edition);
            EndModal(wxID_OK);
        });
    }
}

// Setting both panels here keeps exactly one selected.
void StartupDialog::select(Edition edition) {
    m_nerox->select(edition == Edition::nerox);
    m_vetrano->select(edition == Edition::vetrano);
}

Edition StartupDialog::edition() const {
    // Looking at one panel is enough, since select keeps the two opposite.
    return m_vetrano->isSelected() ? Edition::vetrano : Edition::nerox;
}

bool StartupDialog::isRemembered() const {
    return m_remember->GetValue();
}
