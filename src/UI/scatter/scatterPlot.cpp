/*
 * Draws the scatter picture and lays the cross hair over it. `update` brings both up to date and
 * asks for a repaint; `paint` puts the finished picture on the screen and adds two lines.
 */
#include "UI/scatter/scatterPlot.h"

#include "Application/liveData/liveData.h"
#include "UI/plot/pixelPainting.h"

#include <wx/dc.h>

#include <utility>

eScatterPlot::eScatterPlot(wxWindow* parent) : ChartView(parent) {
    const eLogMap& map = liveLogMap();
    settings.channels = {map.findChannelIndex("MAP"), map.findChannelIndex("RPM"),
                         map.findChannelIndex("wboLambda")};
}

void eScatterPlot::update() {
    const bool isNew = m_picture.update(liveData(), settings, format(), faces());
    // `exchange` stores the new place and keeps the old one for comparison. A cursor that moved
    // needs a repaint even when the picture is unchanged.
    const auto before = std::exchange(m_crossHair, m_picture.placeOf(frameStore(), liveData().cursorFrame));
    if (isNew || m_crossHair != before) Refresh(false);
}

void eScatterPlot::paint(wxDC& dc) {
    if (m_picture.format() != format()) m_picture.update(liveData(), settings, format(), faces());
    paintPixels(dc, m_picture.picture());
    if (!m_crossHair) return;
    const PixelRect& area = m_picture.plotArea();
    const auto [x, y] = *m_crossHair;
    dc.SetPen(*wxWHITE_PEN);
    dc.DrawLine(FromPhys(wxPoint(area.x, y)), FromPhys(wxPoint(area.right(), y)));
    dc.DrawLine(FromPhys(wxPoint(x, area.y)), FromPhys(wxPoint(x, area.bottom())));
}
