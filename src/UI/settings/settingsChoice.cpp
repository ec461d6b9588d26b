/*
 * Draws a drop-down list in the colours of the settings dialog. The toolkit asks for the rows of
 * the open list through the `On` methods, while `onPaint` draws the closed control and uses
 * `OnDrawItem` for its text. The flags tell the two cases apart.
 */
#include "UI/settings/settingsChoice.h"

#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/listPopup.h"

namespace {

constexpr int buttonWidth = 26, textMargin = 8;

// The closed control can be painted as selected too, but only a row of the open list gets the
// mark.
bool isMarkedInList(int flags) {
    return (flags & wxODCB_PAINTING_SELECTED) && !(flags & wxODCB_PAINTING_CONTROL);
}

} // namespace

SettingsChoice::SettingsChoice(wxWindow* parent, const SettingsPalette& palette, const wxArrayString& items,
                               int selected)
    : m_palette(palette) {
    Create(parent, wxID_ANY, wxString(), wxDefaultPosition, wxDefaultSize, {}, wxCB_READONLY | wxBORDER_NONE);
    SetBackgroundColour(colourOf(palette.field));
    SetButtonPosition(scaled(buttonWidth));
    SetPopupMaxHeight(scaled(260));
    int widest = 0; // the label beside it can wrap, an item cannot
    for (const wxString& item : items)
        widest = std::max(widest, GetTextExtent(item).x);
    // Text, a margin on both sides and the arrow: an item 100 wide asks for 100 + 16 + 26 = 142 at
    // normal scale.
    SetMinSize({widest + 2 * scaled(textMargin) + scaled(buttonWidth), scaled(28)});
    fillList(*this, items, selected);
    SetToolTip(GetValue());
    Bind(wxEVT_PAINT, &SettingsChoice::onPaint, this);
    // The event comes only when the user chooses, so the first tooltip is set separately above.
    Bind(wxEVT_COMBOBOX, [this](wxCommandEvent&) { SetToolTip(GetValue()); });
    Bind(wxEVT_CHAR_HOOK, [this](wxKeyEvent& event) { // else Escape closes the dialog with the list
        event.GetKeyCode() == WXK_ESCAPE&& IsPopupShown() ? Dismiss() : event.Skip();
    });
}

wxCoord SettingsChoice::OnMeasureItem(std::size_t) const {
    return scaled(28);
}

void SettingsChoice::OnDrawBackground(wxDC& dc, const wxRect& rect, int, int flags) const {
    fill(dc, rect, isMarkedInList(flags) ? m_palette.pressed : m_palette.field);
}

void SettingsChoice::OnDrawItem(wxDC& dc, const wxRect& rect, int item, int flags) const {
    // Nothing is chosen yet, so the closed control stays without text.
    if (item == wxNOT_FOUND) return;
    const wxRect room = rect.Deflate(scaled(textMargin), 0);
    dc.SetFont(GetFont());
    dc.SetTextForeground(isMarkedInList(flags) ? *wxWHITE : colourOf(m_palette.text));
    // The width is kept at 1 or more, as a very narrow control can be all margin.
    dc.DrawLabel(Ellipsize(GetString(item), dc, wxELLIPSIZE_END, std::max(1, room.width)), room,
                 wxALIGN_CENTER_VERTICAL);
}

void SettingsChoice::onPaint(wxPaintEvent&) {
    wxPaintDC dc(this);
    wxRect room = GetClientRect();
    dc.SetPen(colourOf(HasFocus() ? m_palette.accent : m_palette.frame));
    dc.SetBrush(colourOf(m_palette.field));
    dc.DrawRectangle(room);
    // Cuts off the arrow's part, so that a long text ends before it.
    room.width -= scaled(buttonWidth);
    OnDrawItem(dc, room, GetSelection(), wxODCB_PAINTING_CONTROL);

    const int arm = scaled(4);
    // The points lie around the middle of the button. With an arm of 4 they are (-4, -2), (0, 2)
    // and (4, -2), and in a control 142 wide the middle is at 116 + 13 = 129.
    const wxPoint chevron[] = {{-arm, -arm / 2}, {0, arm / 2}, {arm, -arm / 2}};
    dc.SetPen({colourOf(m_palette.text), scaled(1)});
    dc.DrawLines(std::size(chevron), chevron, room.width + scaled(buttonWidth) / 2, room.height / 2);
}
