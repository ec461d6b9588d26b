#pragma once

#include "Foundation/helpers/result.h"
#include "UI/settings/settingsPalette.h"

#include <wx/panel.h>
#include <wx/timer.h>

class wxNumberCtrl;

/// A whole number with two arrows, in one flat frame.
class SettingsSpinCtrl : public wxPanel {
public:
    SettingsSpinCtrl(wxWindow* parent, const SettingsPalette& palette, int value, int min, int max, int step);

    Result<int> value() const;
    /// Answers whether there is a value. A field without one turns light red.
    bool validateNumber();
    /// Lets such a field say why, and gives it the keyboard.
    void explainRefusal();

private:
    void step(int direction);
    wxRect arrowRect(int direction) const;
    void onPaint(wxPaintEvent&);
    void onMouse(wxMouseEvent& event);
    void colourField(Rgb ground, Rgb text);

    const SettingsPalette& m_palette;
    int m_min, m_max, m_step;
    wxNumberCtrl* m_field;
    int m_hovered = 0; ///< the arrow under the mouse: 1 up, −1 down
    wxTimer m_repeat;  ///< runs while that arrow is held down
};
