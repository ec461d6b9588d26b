#pragma once

#include "UI/gauges/gaugePainters.h"

#include <wx/bitmap.h>
#include <wx/panel.h>

/// The panel that shows one live channel as a dial, a number or a bar.
class eGauge : public wxPanel {
public:
    explicit eGauge(wxWindow* parent);

    /// Repaints when the gauge looks different now. `isLit` is the bright half of the blinking of alarms.
    void show(GaugeType type, const GaugeContent& content, bool isLit);

private:
    void onPaint(wxPaintEvent& event);
    const wxBitmap& face();

    GaugePicture m_picture;
    GaugePicture m_paintedFace;
    wxBitmap m_face;
};
