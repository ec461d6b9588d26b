/*
 * Paints a gauge in two layers: a face that is kept between paintings and the value on top of it.
 * show gathers what affects the look into a picture and asks for a repaint only when it differs
 * from the last one. onPaint then copies the face to the screen and lets the type's painter add
 * the value; the face itself is drawn again only when hasFaceOf finds a difference.
 */
#include "UI/gauges/gauge.h"

#include "Foundation/settings/appSettings.h"

#include <wx/dcclient.h>
#include <wx/graphics.h>

#include <memory>
#include <tuple>

namespace {

const GaugePainter& painterOf(GaugeType type) {
    return type == GaugeType::value ? tilePainter : type == GaugeType::bar ? barPainter : dialPainter;
}

} // namespace

GaugeLook GaugeLook::ofSettings() {
    const eAppSettings& settings = appSettings();
    return {settings.getValue(Option::gaugesStyle), settings.darkModeActive,
            settings.colourScheme() == plainColourScheme};
}

// Value, alarm and blinking are left out, so that a new reading reuses the kept face. Whatever a
// paintFace comes to depend on must be compared here, or an old face stays on the screen.
bool GaugePicture::hasFaceOf(const GaugePicture& other) const {
    const auto face = [](const GaugePicture& gauge) {
        const GaugeContent& content = gauge.content;
        return std::tie(gauge.type, gauge.size, gauge.look, content.name, content.unit, content.scale);
    };
    return face(*this) == face(other);
}

eGauge::eGauge(wxWindow* parent) {
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    Create(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxBORDER_NONE | wxFULL_REPAINT_ON_RESIZE);
    Bind(wxEVT_PAINT, &eGauge::onPaint, this);
}

void eGauge::show(GaugeType type, const GaugeContent& content, bool isLit) {
    // Without an alarm the blinking does not enter the picture, so such a gauge is not repainted
    // for it.
    const GaugePicture next{type, GetClientSize(), content, GaugeLook::ofSettings(),
                            isLit && content.isAlarm};
    if (next == m_picture) return;
    m_picture = next;
    Refresh(false);
}

void eGauge::onPaint(wxPaintEvent&) {
    wxPaintDC dc(this);
    // The window may have been resized since the last show.
    m_picture.size = GetClientSize();
    if (m_picture.size.x < 1 || m_picture.size.y < 1) return;
    const std::unique_ptr<wxGraphicsContext> context(wxGraphicsContext::Create(dc));
    auto* screen = static_cast<cairo_t*>(context->GetNativeContext());
    cairo_set_source_surface(screen, face(screen), 0, 0);
    cairo_paint(screen);
    painterOf(m_picture.type).paintValue(*context, m_picture);
}

cairo_surface_t* eGauge::face(cairo_t* screen) {
    if (m_face && m_picture.hasFaceOf(m_paintedFace)) return m_face.get();
    m_paintedFace = m_picture;
    m_face.reset(cairo_surface_create_similar(cairo_get_target(screen), CAIRO_CONTENT_COLOR, m_picture.size.x,
                                              m_picture.size.y));
    cairo_t* onFace = cairo_create(m_face.get());
    const std::unique_ptr<wxGraphicsContext> context(wxGraphicsContext::CreateFromNative(onFace));
    cairo_destroy(onFace); // the context holds it
    painterOf(m_picture.type).paintFace(*context, m_picture);
    return m_face.get();
}
