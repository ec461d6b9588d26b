/*
 * Draws the category list of the settings dialog by hand in the colours of the palette it is
 * given. addTitle() stores a title and raises the item count; the list then asks the three
 * overrides for a row's height, background and text. Titles are held in the order of adding, so a
 * row number is also an index into them.
 */
#include "UI/settings/settingsNavigation.h"

#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"

namespace {

constexpr int indent = 12;

} // namespace

eSettingsNavigation::eSettingsNavigation(wxWindow* parent, const SettingsPalette& palette)
    : wxVListBox(parent, wxID_ANY, wxDefaultPosition, {scaled(178), -1}, wxBORDER_NONE,
                 "settings.categories"),
      m_palette(palette) {
    SetBackgroundColour(colourOf(palette.background));
    SetMinSize({scaled(178), 1});
    // The list keeps every key to itself.
    Bind(wxEVT_KEY_DOWN, [this](wxKeyEvent& event) { event.Skip(!HandleAsNavigationKey(event)); });
}

void eSettingsNavigation::addTitle(const wxString& title) {
    m_titles.push_back(title);
    SetItemCount(m_titles.size());
    const wxFont bold = GetFont().Bold();
    int width = 0;
    GetTextExtent(title, &width, nullptr, nullptr, nullptr, &bold);
    // The width is measured in bold because the selected row is drawn so, and it only ever grows:
    // a shorter title leaves it alone.
    SetMinSize({std::max(GetMinWidth(), width + 2 * indent), 1});
}

wxCoord eSettingsNavigation::OnMeasureItem(std::size_t) const {
    return scaled(36);
}

void eSettingsNavigation::OnDrawBackground(wxDC& dc, const wxRect& rect, std::size_t row) const {
    if (!IsSelected(row)) return;
    dc.SetPen(*wxTRANSPARENT_PEN);
    dc.SetBrush(colourOf(m_palette.selection));
    dc.DrawRoundedRectangle(rect.Deflate(0, 2), 5);
    dc.SetBrush(colourOf(m_palette.accent));
    // At a row height of 36 this bar is 16 high and starts 10 below the top.
    dc.DrawRoundedRectangle(rect.x + 2, rect.y + 10, 3, rect.height - 20, 1);
}

void eSettingsNavigation::OnDrawItem(wxDC& dc, const wxRect& rect, std::size_t row) const {
    dc.SetFont(IsSelected(row) ? GetFont().Bold() : GetFont());
    dc.SetTextForeground(colourOf(m_palette.text));
    dc.DrawLabel(m_titles[row], rect.Deflate(indent, 0), wxALIGN_CENTER_VERTICAL);
}
