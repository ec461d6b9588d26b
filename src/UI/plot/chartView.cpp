#include "UI/plot/chartView.h"

#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"

#include <wx/dcclient.h>

ChartView::ChartView(wxWindow* parent) {
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    Create(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxBORDER_NONE | wxFULL_REPAINT_ON_RESIZE);
    Bind(wxEVT_PAINT, [this](wxPaintEvent&) {
        wxPaintDC dc(this);
        paint(dc);
    });
}

ChartFormat ChartView::format() const {
    const wxSize size = ToPhys(GetClientSize());
    return {size.x, size.y, getDpiScale() * GetContentScaleFactor(), isDarkScheme()};
}
