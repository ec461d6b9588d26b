/*
 * Paints a pixel buffer through the device context's own cairo context, using the buffer's memory
 * directly as an image surface.
 */
#include "UI/plot/pixelPainting.h"

#include "Application/plot/pixelBuffer.h"

#include <wx/dc.h>
#include <wx/graphics.h>

#include <cairo.h>

void paintPixels(wxDC& dc, const PixelBuffer& picture) {
    if (picture.bounds().isEmpty()) return;
    auto* context = static_cast<cairo_t*>(dc.GetGraphicsContext()->GetNativeContext());
    auto* bytes = reinterpret_cast<unsigned char*>(const_cast<PixelBuffer::Pixel*>(picture.row(0)));
    // The surface borrows these bytes, so the picture must outlive it.
    cairo_surface_t* source =
        cairo_image_surface_create_for_data(bytes, CAIRO_FORMAT_RGB24, picture.width(), picture.height(),
                                            picture.width() * sizeof(PixelBuffer::Pixel));
    // At a scale factor of 2, a picture 800 pixels wide covers 400 units.
    cairo_surface_set_device_scale(source, dc.GetContentScaleFactor(), dc.GetContentScaleFactor());
    cairo_save(context);
    cairo_set_source_surface(context, source, 0, 0);
    cairo_paint(context);
    cairo_restore(context);
    cairo_surface_destroy(source);
}
