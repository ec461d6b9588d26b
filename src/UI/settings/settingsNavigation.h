#pragma once

#include "UI/settings/settingsPalette.h"

#include <wx/vlbox.h>

#include <vector>

/// The list of categories at the left of the settings dialog. It grows with its longest title.
class eSettingsNavigation : public wxVListBox {
public:
    eSettingsNavigation(wxWindow* parent, const SettingsPalette& palette);

    void addTitle(const wxString& title);

private:
    wxCoord OnMeasureItem(std::size_t) const override;
    void OnDrawBackground(wxDC& dc, const wxRect& rect, std::size_t row) const override;
    void OnDrawItem(wxDC& dc, const wxRect& rect, std::size_t row) const override;

    const SettingsPalette& m_palette;
    std::vector<wxString> m_titles;
};
