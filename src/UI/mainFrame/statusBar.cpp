/*
 * Keeps a row of status fields and paints them, with stripes between them and at most one note on
 * top. The fields are built in the order of statusFieldTable, and a StatusField number is an index
 * into them. Setters store a change and ask for a repaint; onPaint draws everything anew from the
 * stored fields, the hovered index and the text being said. Size changes go through fitFields,
 * which sets the field widths and the font together.
 */
#include "UI/mainFrame/statusBar.h"

#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/iconStore.h"
#include "UI/framework/nativeWindow.h"

#include <wx/dcbuffer.h>

#include <algorithm>

namespace {

constexpr int firstFieldX = 3;
constexpr int fontPoints = 7; ///< the widths leave no room for a full 8-point text
constexpr Rgb topLine{130, 135, 144};
constexpr Rgb upperBand{208, 208, 208}, lowerBand{224, 224, 224}; ///< of the light scheme
constexpr Rgb hintGround{255, 240, 183}, hintText{0, 0, 16};

/// What lies between two fields, from left to right.
struct Stripe {
    int width;
    Rgb colour;
};
constexpr Stripe darkStripes[] = {{1, {128, 128, 128}}, {2, {32, 32, 32}}};
constexpr Stripe lightStripes[] = {{1, {224, 224, 224}}, {2, {208, 208, 208}}, {2, {160, 160, 160}}};

std::span<const Stripe> stripes() {
    if (isDarkScheme()) return darkStripes;
    return lightStripes;
}

// The sum of the current scheme's stripes: 1 + 2 = 3 pixels in the dark one, 1 + 2 + 2 = 5 in the
// light one. fitFields and onMouse must reckon with the same gaps that onPaint draws.
int gapWidth() {
    int width = 0;
    for (const Stripe& stripe : stripes())
        width += stripe.width;
    return width;
}

} // namespace

eStatusBar::eStatusBar(wxWindow* parent)
    : wxPanel(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxBORDER_NONE | wxFULL_REPAINT_ON_RESIZE),
      m_layoutHeight(iconStore().iconSize() + 2) {
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    SetCanFocus(false);
    keepNative(*this); // else child windows would lie above it in full screen

    for (const StatusFieldRow& row : statusFieldTable())
        m_fields.push_back({.label = row.label, .text = row.text, .hint = row.hint});
    // Needs the filled list, since it writes the widths by index for every row of the table.
    fitFields();
    m_fields[StatusField::ecuState].colours = inverseColours;
    for (const int field : {StatusField::temperature, StatusField::definition})
        m_fields[field].colours = barColours(isDarkScheme());

    m_saidLongEnough.Bind(wxEVT_TIMER, [this](wxTimerEvent&) {
        m_said.clear();
        // In full screen this hides the bar again, which say() had shown for the note; otherwise
        // it stays visible.
        Show(!m_isFullScreen);
        Refresh(false);
    });
    Bind(wxEVT_SIZE, [this](wxSizeEvent&) { fitFields(); });
    Bind(wxEVT_PAINT, &eStatusBar::onPaint, this);
    Bind(wxEVT_MOTION, &eStatusBar::onMouse, this);
    Bind(wxEVT_ENTER_WINDOW, &eStatusBar::onMouse, this);
    Bind(wxEVT_LEAVE_WINDOW, &eStatusBar::onLeave, this);
}

void eStatusBar::fitFields() {
    const std::span<const StatusFieldRow> rows = statusFieldTable();
    // Ten fields have nine gaps between them: a light bar 803 pixels wide leaves 803 - 3 - 9 * 5 =
    // 755 for the fields.
    const int room = GetClientSize().x - firstFieldX - gapWidth() * (std::ssize(rows) - 1);
    const double scale = statusFieldScale(room, getDpiScale());
    for (std::size_t i = 0; i < rows.size(); ++i)
        m_fields[i].width = static_cast<int>(rows[i].width * scale);
    m_font = GetFont().Bold();
    // Point sizes already grow with the display, so its scale is divided out. A field scale equal
    // to the display's gives the full 7 points; a field scale of 1 on a display at 1.5 gives about
    // 4.7.
    m_font.SetFractionalPointSize(fontPoints * scale / getDpiScale());
}

void eStatusBar::setField(int index, const eStatusBarField& field) {
    // The whole field is replaced, its width included, so a caller should start from a copy of the
    // present one, as the other overload does. An equal field causes no repaint.
    if (index < 0 || index >= std::ssize(m_fields) || m_fields[index] == field) return;
    m_fields[index] = field;
    Refresh(false);
}

void eStatusBar::setField(int index, const wxString& text, const FieldColours& colours) {
    if (index < 0 || index >= std::ssize(m_fields)) return;
    eStatusBarField field = m_fields[index];
    field.text = text;
    field.colours = colours;
    setField(index, field);
}

void eStatusBar::say(const wxString& text) {
    constexpr int shortest = 4000, forLetter = 80; // milliseconds
    m_said = text;
    // Up to 50 letters stay for 4 seconds, and 60 stay for 4.8. Starting again while the timer
    // runs gives a new text its full time.
    m_saidLongEnough.StartOnce(std::max<int>(shortest, forLetter * text.length()));
    if (m_isFullScreen) {
        Show();
        raiseNative(*this);
    }
    Refresh(false);
}

void eStatusBar::setFullScreen(bool isOn) {
    m_isFullScreen = isOn;
    Show(!isOn);
}

void eStatusBar::resetColours() {
    // The fields before the temperature lose their colours but keep their texts. The calls below
    // then empty ignition, ECU state and temperature, the last of which keeps its colours.
    for (int i = 0; i < StatusField::temperature; ++i)
        if (i != StatusField::ecuState) setField(i, m_fields[i].text, offColours);
    setField(StatusField::ignition, "", offColours);
    setField(StatusField::ecuState, "", inverseColours);
    setField(StatusField::temperature, "", m_fields[StatusField::temperature].colours);
}

void eStatusBar::onMouse(wxMouseEvent& event) {
    event.Skip();
    int x = firstFieldX;
    // The step to the next field stands in the loop head, so it also happens on continue. A
    // pointer over a gap matches no field and leaves the last one hovered.
    for (int i = 0; i < std::ssize(m_fields); x += m_fields[i++].width + gapWidth()) {
        if (event.GetX() < x || event.GetX() > x + m_fields[i].width) continue;
        if (m_hoveredField != i) {
            m_hoveredField = i;
            // Noted only on entering a field, so that the hint stays in place while the pointer
            // moves within it.
            m_hoverX = event.GetX();
            Refresh(false);
        }
        return;
    }
}

void eStatusBar::onLeave(wxMouseEvent& event) {
    event.Skip();
    m_hoveredField = -1;
    Refresh(false);
}

void eStatusBar::onPaint(wxPaintEvent&) {
    wxAutoBufferedPaintDC dc(this);
    const wxSize size = GetClientSize();
    if (isDarkScheme()) {
        fill(dc, size, rgbOf(Colours::ground));
    } else {
        constexpr int bandHeight = 15;
        fill(dc, size, upperBand);
        fill(dc, {0, bandHeight, size.x, size.y}, lowerBand);
    }
    dc.SetFont(m_font);

    int x = firstFieldX;
    for (const eStatusBarField& field : m_fields) {
        paintField(dc, field, x);
        x += field.width;
        for (const Stripe& stripe : stripes()) {
            fill(dc, {x, 1, stripe.width, size.y - 2}, stripe.colour);
            x += stripe.width;
        }
    }

    // Painted after the fields in order to cover them. What is being said goes before a hint.
    if (!m_said.empty())
        paintNote(dc, m_said, firstFieldX);
    else if (m_hoveredField >= 0 && !m_fields[m_hoveredField].hint.empty())
        paintNote(dc, m_fields[m_hoveredField].hint, m_hoverX);
    fill(dc, {0, 0, size.x, std::max(1, scaled(1))}, topLine);
}

void eStatusBar::paintNote(wxDC& dc, const wxString& note, int x) const {
    constexpr int margins = 16;
    const wxSize size = GetClientSize();
    const int width = dc.GetTextExtent(note).x + margins;
    // Moves the note left until it fits: on a bar of 800 pixels, a note 200 wide asked for at 700
    // starts at 600. One wider than the bar starts at 0, so its beginning stays readable.
    const int left = std::max(0, std::min(x, size.x - width));
    dc.SetPen(*wxBLACK_PEN);
    dc.SetBrush(wxBrush(colourOf(hintGround)));
    dc.DrawRectangle(left, 0, width, size.y);
    dc.SetTextForeground(colourOf(hintText));
    dc.DrawText(note, left + margins / 2, (size.y - dc.GetCharHeight()) / 2);
}

void eStatusBar::paintField(wxDC& dc, const eStatusBarField& field, int x) const {
    const int height = GetClientSize().y;
    wxString text = field.label + field.text;
    // Drops letters from the end until the text fits; in a very narrow field nothing may be left.
    while (!text.empty() && dc.GetTextExtent(text).x > field.width)
        text.RemoveLast();

    fill(dc, {x - 1, 1, field.width + 1, height - 2}, field.colours.background);
    dc.SetTextForeground(colourOf(field.colours.text));
    dc.DrawText(text, x, (height - dc.GetCharHeight()) / 2);
    if (field.bitmap) dc.DrawBitmap(*field.bitmap, x + field.width - field.bitmap->GetWidth(), 1, true);
}
