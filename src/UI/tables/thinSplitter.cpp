/*
 * Draws the sash as a band in the colour of its surroundings with a thin line along its middle, so
 * that it can be grabbed more easily than the line alone would allow. Double clicks are vetoed,
 * which keeps both panes open.
 */
#include "UI/tables/thinSplitter.h"

#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"

#include <wx/dc.h>

#include <algorithm>

eThinTableSplitter::eThinTableSplitter(wxWindow* parent)
    : wxSplitterWindow(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxSP_LIVE_UPDATE) {
    SetSashGravity(0.5);
    SetMinimumPaneSize(1);
    Bind(wxEVT_SPLITTER_DOUBLECLICKED, [](wxSplitterEvent& event) { event.Veto(); }); // would unsplit
}

void eThinTableSplitter::DrawSash(wxDC& dc) {
    if (!IsSplit() || GetSashPosition() == 0) return;
    const wxSize size = GetClientSize();
    const bool isVertical = GetSplitMode() == wxSPLIT_VERTICAL;
    wxRect sash = isVertical ? wxRect(GetSashPosition(), 0, GetSashSize(), size.y)
                             : wxRect(0, GetSashPosition(), size.x, GetSashSize());
    fill(dc, sash, rgbOf(isDarkScheme() ? Colours::ground : Colours::panel));
    const int thickness = std::min(GetSashSize(), std::max(1, scaled(1)));
    // A sash of 5 pixels with a line of 1 gets margins of 2. An odd remainder widens the line: 6
    // pixels leave 2.
    const int margin = (GetSashSize() - thickness) / 2;
    if (isVertical)
        sash.Deflate(margin, 0);
    else
        sash.Deflate(0, margin);
    fill(dc, sash, rgbOf(Colours::divider));
}
