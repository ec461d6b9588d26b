#pragma once

#include "UI/gauges/gaugePainters.h"

#include <wx/panel.h>

#include <cairo.h>

#include <memory>

/// The panel that shows one live channel as a dial, a number or a bar.
class eGauge : public wxPanel {
public:
    explicit eGauge(wxWindow* parent);

    /// Repaints when the gauge looks different now. `isLit` is the bright half of the blinking of alarms.
    void show(GaugeType type, const GaugeContent& content, bool isLit);

private:
    void onPaint(wxPaintEvent& event);
    cairo_surface_t* face(cairo_t* screen);

    GaugePicture m_picture;
    GaugePicture m_paintedFace;
    /// Lies with the display, so that it is not sent there anew for each value.
    std::unique_ptr<cairo_surface_t, void (*)(cairo_surface_t*)> m_face{nullptr, cairo_surface_destroy};
};
