/*
 * Puts a number field between two margins and draws a frame and two arrows around it on the panel
 * itself. Mouse events decide which arrow is hovered; a press steps the number at once and starts
 * a timer, which goes on stepping until the button is released or the mouse leaves the arrow.
 * Painting reads the same two things, the hovered arrow and the running timer, to choose its
 * colours.
 */
#include "UI/settings/settingsSpinCtrl.h"

#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/numberCtrl.h"

#include <algorithm>

namespace {

constexpr int arrowsWidth = 18;
constexpr int firstRepeat = 400, nextRepeat = 50; ///< milliseconds
constexpr int up = 1, down = -1;

} // namespace

SettingsSpinCtrl::SettingsSpinCtrl(wxWindow* parent, const SettingsPalette& palette, int value, int min,
                                   int max, int step)
    : wxPanel(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxTAB_TRAVERSAL | wxFULL_REPAINT_ON_RESIZE),
      m_palette(palette), m_min(min), m_max(max), m_step(step),
      m_field(new wxNumberCtrl(this, value, wxBORDER_NONE | wxTE_CENTRE)) {
    m_field->setRange(min, max);
    colourField(palette.field, palette.text);
    m_field->SetToolTip(wxString::Format("%d - %d", min, max));
    m_field->SetMinSize({1, scaled(26)});
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    // The left margin is as wide as the arrows at the right, which keeps the field in the middle.
    row->AddSpacer(scaled(arrowsWidth + 1));
    row->Add(m_field, 1, wxALIGN_CENTER_VERTICAL | wxTOP | wxBOTTOM, 1);
    row->AddSpacer(scaled(arrowsWidth + 1));
    SetSizer(row);

    Bind(wxEVT_PAINT, &SettingsSpinCtrl::onPaint, this);
    for (const auto& type :
         {wxEVT_MOTION, wxEVT_LEAVE_WINDOW, wxEVT_LEFT_DOWN, wxEVT_LEFT_DCLICK, wxEVT_LEFT_UP})
        Bind(type, &SettingsSpinCtrl::onMouse, this);
    // The first tick comes after 400 ms; restarting here shortens the following waits to 50 ms.
    // m_hovered is not 0 at a tick, since onMouse() stops the timer when it changes.
    m_repeat.Bind(wxEVT_TIMER, [this](wxTimerEvent&) {
        this->step(m_hovered);
        m_repeat.Start(nextRepeat);
    });
}

Result<int> SettingsSpinCtrl::value() const {
    return m_field->value();
}

void SettingsSpinCtrl::explainRefusal() {
    if (m_field->commit()) m_field->SetFocus();
}

bool SettingsSpinCtrl::validateNumber() {
    const bool isValid{value()};
    if (isValid)
        colourField(m_palette.field, m_palette.text);
    else
        colourField(m_palette.invalidField, lightSettingsPalette.text);
    return isValid;
}

void SettingsSpinCtrl::colourField(Rgb ground, Rgb text) {
    SetBackgroundColour(colourOf(ground));
    m_field->SetBackgroundColour(colourOf(ground));
    m_field->SetForegroundColour(colourOf(text));
    Refresh();
}

void SettingsSpinCtrl::step(int direction) {
    const auto number = value();
    // With a maximum of 100 and a step of 5, 98 goes up to 100. Without a valid number the count
    // starts at the minimum, so down gives the minimum itself.
    m_field->SetValue(
        std::to_string(std::clamp((number ? *number : m_min) + direction * m_step, m_min, m_max)));
}

wxRect SettingsSpinCtrl::arrowRect(int direction) const {
    const wxRect inside = GetClientRect().Deflate(1);
    // GetRight() is the last pixel inside, hence the 1. Of an odd height the lower arrow gets the
    // extra pixel: 27 becomes 13 and 14.
    const int width = scaled(arrowsWidth), left = inside.GetRight() + 1 - width, upper = inside.height / 2;
    return direction == up ? wxRect(left, inside.y, width, upper)
                           : wxRect(left, inside.y + upper, width, inside.height - upper);
}

void SettingsSpinCtrl::onPaint(wxPaintEvent&) {
    wxPaintDC dc(this);
    dc.SetPen(colourOf(m_palette.frame));
    dc.SetBrush(GetBackgroundColour());
    dc.DrawRectangle(GetClientRect());
    dc.SetPen(*wxTRANSPARENT_PEN);
    for (const int direction : {up, down}) {
        const bool isHovered = m_hovered == direction, isPushed = isHovered && m_repeat.IsRunning();
        const wxRect half = arrowRect(direction);
        dc.SetBrush(colourOf(isPushed ? m_palette.pressed : isHovered ? m_palette.hover : m_palette.arrows));
        dc.DrawRectangle(half);
        // Unscaled, up gives a tip of -2 and a base at 1, as y grows downwards.
        const int wing = scaled(3), tip = -direction * scaled(2);
        const wxPoint arrow[] = {{-wing, -tip / 2}, {wing, -tip / 2}, {0, tip}};
        dc.SetBrush(isPushed ? *wxWHITE : colourOf(m_palette.text));
        dc.DrawPolygon(std::size(arrow), arrow, half.x + half.width / 2, half.y + half.height / 2);
    }
}

void SettingsSpinCtrl::onMouse(wxMouseEvent& event) {
    const int before = std::exchange(m_hovered, 0);
    for (const int direction : {up, down})
        if (!event.Leaving() && arrowRect(direction).Contains(event.GetPosition())) m_hovered = direction;
    if (m_hovered != before || !event.LeftIsDown()) m_repeat.Stop();
    // The second press of a quick pair arrives as a double click and has to count too.
    if (m_hovered && (event.LeftDown() || event.LeftDClick())) {
        m_field->SetFocus();
        step(m_hovered);
        m_repeat.Start(firstRepeat);
    }
    Refresh();
}
