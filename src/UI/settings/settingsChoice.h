#pragma once

#include "UI/settings/settingsPalette.h"

#include <wx/odcombo.h>

/// A flat drop-down list. The chosen item is also its tooltip, since a narrow list cuts it short.
class SettingsChoice : public wxOwnerDrawnComboBox {
public:
    SettingsChoice(wxWindow* parent, const SettingsPalette& palette, const wxArrayString& items,
                   int selected);

private:
    wxCoord OnMeasureItem(std::size_t) const override;
    void OnDrawBackground(wxDC& dc, const wxRect& rect, int item, int flags) const override;
    void OnDrawItem(wxDC& dc, const wxRect& rect, int item, int flags) const override;
    void onPaint(wxPaintEvent&);

    const SettingsPalette& m_palette;
};
