#pragma once

#include "UI/framework/limitsNote.h"
#include "UI/settings/settingsPalette.h"

#include <wx/panel.h>
#include <wx/timer.h>

#include <optional>

class wxTextCtrl;

/// A whole number with two arrows, in one flat frame. What the user types stays as it is, also outside the
/// range: the dialog asks at OK.
class SettingsSpinCtrl : public wxPanel {
public:
    SettingsSpinCtrl(wxWindow* parent, const SettingsPalette& palette, int value, int min, int max, int step);

    /// Nothing while the text is no number of the range.
    std::optional<int> value() const;
    /// Answers whether there is a value. A field without one turns light red, and
    /// shows its limits.
    bool validateNumber();

private:
    void step(int direction);
    wxRect arrowRect(int direction) const;
    void onPaint(wxPaintEvent&);
    void onMouse(wxMouseEvent& event);
    void colourField(Rgb ground, Rgb text);

    const SettingsPalette& m_palette;
    int m_min, m_max, m_step;
    wxTextCtrl* m_field;
    LimitsNote* m_limits;
    int m_hovered = 0; ///< the arrow under the mouse: 1 up, −1 down
    wxTimer m_repeat;  ///< runs while that arrow is held down
};
