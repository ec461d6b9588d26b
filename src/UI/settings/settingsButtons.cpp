/*
 * Paints the buttons of the settings dialog by hand. `SettingsButton` handles mouse, keys and
 * focus, and calls the two methods that its subclasses supply: `press` changes the value or asks
 * for a new one, and `paint` draws the present state. Each button keeps its value to itself until
 * somebody reads it. The palette is held by reference and must outlive the buttons.
 */
#include "UI/settings/settingsButtons.h"

#include "Foundation/texts/textNames.h"
#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/fileDialogs.h"
#include "UI/framework/textField.h"

#include <wx/colordlg.h>

namespace {

// The browse button of the directory picker. It has no value of its own, but writes into the text
// field beside it, which must live as long as the button does.
class SettingsDirectoryButton : public SettingsButton {
public:
    SettingsDirectoryButton(wxWindow* parent, const SettingsPalette& palette, wxTextCtrl& field,
                            const wxString& message)
        : SettingsButton(parent, palette), m_field(field), m_message(message) {
        SetLabel(localizedText(Text::browse));
        // Measured after the label is set, with 16 to spare on either side of the text.
        SetMinSize({GetTextExtent(GetLabel()).x + scaled(32), scaled(28)});
    }

    // The dialog starts from the folder in the field, even one just typed. An empty answer leaves
    // the field alone. `ChangeValue` sends no text event.
    void press() override {
        const wxString folder = askFolder(wxGetTopLevelParent(this), m_message, m_field.GetValue());
        if (!folder.empty()) m_field.ChangeValue(folder);
    }

private:
    void paint(wxDC& dc) override {
        paintFace(dc, colourOf(m_pushed ? m_palette.pressed : m_palette.page), m_palette.frame, GetLabel(),
                  m_pushed ? *wxWHITE : colourOf(m_palette.text));
    }

    wxTextCtrl& m_field;
    wxString m_message;
};

} // namespace

SettingsButton::SettingsButton(wxWindow* parent, const SettingsPalette& palette)
    : wxControl(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxBORDER_NONE | wxFULL_REPAINT_ON_RESIZE),
      m_palette(palette) {
    // The system then does not erase the background, so the paint handler has to fill all of it
    // before `paint` draws.
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    Bind(wxEVT_PAINT, [this](wxPaintEvent&) {
        wxPaintDC dc(this);
        dc.SetBackground(colourOf(m_palette.page));
        dc.Clear();
        paint(dc);
    });
    // Answers whether the button was down before, which the release handler needs.
    const auto push = [this](bool pushed) {
        Refresh();
        return std::exchange(m_pushed, pushed);
    };
    // The second of two quick clicks arrives as a double click and not as a press. Without it, a
    // check box clicked twice fast would change only once.
    for (const auto& down : {wxEVT_LEFT_DOWN, wxEVT_LEFT_DCLICK})
        Bind(down, [=, this](wxMouseEvent&) {
            SetFocus();
            push(true);
        });
    // Leaving with the mouse gives up the press, so a release after that does nothing, even back
    // over the button.
    Bind(wxEVT_LEAVE_WINDOW, [=](wxMouseEvent&) { push(false); });
    Bind(wxEVT_LEFT_UP, [=, this](wxMouseEvent&) {
        // The button is released before `press` runs, since that can open a dialog and must not
        // leave the button looking pushed.
        if (push(false)) press();
    });
    // Other keys are skipped, so that Tab and the dialog's own keys go on working.
    Bind(wxEVT_KEY_DOWN,
         [this](wxKeyEvent& event) { event.GetKeyCode() == WXK_SPACE ? press() : event.Skip(); });
    for (const auto& focus : {wxEVT_SET_FOCUS, wxEVT_KILL_FOCUS})
        Bind(focus, [this](wxFocusEvent& event) {
            Refresh();
            event.Skip();
        });
}

void SettingsButton::paintFace(wxDC& dc, const wxColour& ground, Rgb frame, const wxString& text,
                               const wxColour& ink) {
    // Leaves one pixel of page colour around the frame. With the focus, the accent colour takes
    // the place of `frame`.
    const wxRect face = GetClientRect().Deflate(1);
    dc.SetPen(colourOf(HasFocus() ? m_palette.accent : frame));
    dc.SetBrush(ground);
    dc.DrawRectangle(face);
    dc.SetFont(GetFont());
    dc.SetTextForeground(ink);
    dc.DrawLabel(text, face, wxALIGN_CENTER);
}

void SettingsCheckBox::press() {
    m_checked = !m_checked;
    Refresh();
}

void SettingsCheckBox::paint(wxDC& dc) {
    const int side = scaled(18);
    wxRect box(scaled(2), (GetClientSize().y - side) / 2, side, side);
    dc.SetPen({colourOf(m_checked ? m_palette.accent : m_palette.idleBorder), scaled(1)});
    dc.SetBrush(colourOf(m_checked ? m_palette.accent : m_palette.page));
    dc.DrawRoundedRectangle(box, scaled(3));
    if (m_checked) {
        // The corners of the tick, in ninths of the box. For a side of 18 they are (4, 9), (8, 14)
        // and (14, 4), counted from the corner of the box.
        const wxPoint mark[] = {
            {2 * side / 9, side / 2}, {4 * side / 9, 7 * side / 9}, {7 * side / 9, 2 * side / 9}};
        dc.SetPen({*wxWHITE, scaled(2)});
        dc.DrawLines(std::size(mark), mark, box.x, box.y);
    }
    if (!HasFocus()) return;
    dc.SetPen({colourOf(m_palette.accent), 1, wxPENSTYLE_DOT});
    // Without the transparent brush the focus frame would be filled and cover the box and its
    // tick.
    dc.SetBrush(*wxTRANSPARENT_BRUSH);
    dc.DrawRectangle(box.Inflate(scaled(2)));
}

void SettingsColourButton::press() {
    const wxColour chosen = wxGetColourFromUser(wxGetTopLevelParent(this), colourOf(m_colour));
    // The colour is not valid if the user cancels; the old one then stays.
    if (chosen.IsOk()) m_colour = {chosen.Red(), chosen.Green(), chosen.Blue()};
    Refresh();
}

void SettingsColourButton::paint(wxDC& dc) {
    // The weights add up to 1000, so the limit is a brightness of 145 out of 255. Pure green gives
    // 149685 and gets black text, pure red gives 76245 and gets white.
    const bool isLight = 299 * m_colour.red + 587 * m_colour.green + 114 * m_colour.blue > 145000;
    const wxColour colour = colourOf(m_colour);
    paintFace(dc, colour, m_palette.idleBorder, colour.GetAsString(wxC2S_HTML_SYNTAX),
              isLight ? *wxBLACK : *wxWHITE);
}

SettingsDirectoryPicker::SettingsDirectoryPicker(wxWindow* parent, const SettingsPalette& palette,
                                                 const wxString& path, const wxString& message)
    : wxPanel(parent), m_field(new TextField(this, path)) {
    m_field->SetBackgroundColour(colourOf(palette.field));
    m_field->SetForegroundColour(colourOf(palette.text));
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(m_field, 1, wxEXPAND | wxRIGHT, scaled(8));
    // The button takes a reference to the field, which therefore has to exist first. Only the
    // field grows with the row.
    row->Add(new SettingsDirectoryButton(this, palette, *m_field, message), 0, wxEXPAND);
    SetSizer(row);
}

wxString SettingsDirectoryPicker::path() const {
    return m_field->GetValue();
}
