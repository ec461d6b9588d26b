#include "UI/settings/settingsSpinCtrl.h"

#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"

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
      m_field(new wxTextCtrl(this, wxID_ANY, std::to_string(value), wxDefaultPosition, wxDefaultSize,
                             wxBORDER_NONE | wxTE_CENTRE)),
      m_limits(new LimitsNote(this)) {
    colourField(palette.field, palette.text);
    m_field->SetToolTip(wxString::Format("%d - %d", min, max));
    m_field->SetMinSize({1, scaled(26)});
    m_limits->setLimits(min, max);
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->AddSpacer(scaled(arrowsWidth + 1));
    row->Add(m_limits, wxSizerFlags().CentreVertical());
    row->Add(m_field, 1, wxALIGN_CENTER_VERTICAL | wxTOP | wxBOTTOM, 1);
    row->AddSpacer(scaled(arrowsWidth + 1));
    SetSizer(row);

    Bind(wxEVT_PAINT, &SettingsSpinCtrl::onPaint, this);
    for (const auto& type :
         {wxEVT_MOTION, wxEVT_LEAVE_WINDOW, wxEVT_LEFT_DOWN, wxEVT_LEFT_DCLICK, wxEVT_LEFT_UP})
        Bind(type, &SettingsSpinCtrl::onMouse, this);
    m_field->Bind(wxEVT_KEY_DOWN, [this](wxKeyEvent& event) {
        const int key = event.GetKeyCode();
        key == WXK_UP || key == WXK_DOWN ? this->step(key == WXK_UP ? up : down) : event.Skip();
    });
    m_repeat.Bind(wxEVT_TIMER, [this](wxTimerEvent&) {
        this->step(m_hovered);
        m_repeat.Start(nextRepeat);
    });
}

std::optional<int> SettingsSpinCtrl::value() const {
    long number = 0;
    if (!m_field->GetValue().ToCLong(&number) || number < m_min || number > m_max) return std::nullopt;
    return static_cast<int>(number);
}

bool SettingsSpinCtrl::validateNumber() {
    const bool isValid = value().has_value();
    m_limits->Show(!isValid);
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
    double number = m_min;
    m_field->GetValue().ToCDouble(&number);
    const double next = std::max<double>(m_min, std::min<double>(m_max, number + direction * m_step));
    m_field->ChangeValue(std::to_string(static_cast<int>(next)));
}

wxRect SettingsSpinCtrl::arrowRect(int direction) const {
    const wxRect inside = GetClientRect().Deflate(1);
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
    if (m_hovered && (event.LeftDown() || event.LeftDClick())) {
        m_field->SetFocus();
        step(m_hovered);
        m_repeat.Start(firstRepeat);
    }
    Refresh();
}
