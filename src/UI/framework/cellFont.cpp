/*
 * Turns texts into cairo glyphs and draws them in batches of one colour. `write` only collects,
 * and a change of colour or a call of `flush` draws what has gathered, so the caller has to flush
 * after the last text. The context must outlive this object's use, as only its pointer is kept.
 */
#include "UI/framework/cellFont.h"

#include <wx/font.h>
#include <wx/fontutil.h>

#include <gtk/gtk.h>

#include <cmath>

namespace {

/// The glyphs of a short text, written from (0, 0) on.
class Glyphs {
public:
    Glyphs(cairo_scaled_font_t* font, const wxString& text) {
        const auto bytes = text.utf8_str();
        // `m_count` goes in as the room for 16 glyphs and comes out as their number. For a longer
        // text cairo allocates an array of its own and redirects `m_glyphs` to it.
        cairo_scaled_font_text_to_glyphs(font, 0, 0, bytes, static_cast<int>(bytes.length()), &m_glyphs,
                                         &m_count, nullptr, nullptr, nullptr);
        cairo_scaled_font_glyph_extents(font, m_glyphs, m_count, &m_extents);
    }
    ~Glyphs() {
        // Only an array from cairo may be freed, not the room inside this object.
        if (m_glyphs != m_room) cairo_glyph_free(m_glyphs);
    }
    // A copy would point into the room of the original.
    Glyphs(const Glyphs&) = delete;
    Glyphs& operator=(const Glyphs&) = delete;

    double width() const { return m_extents.x_advance; }
    double height() const { return m_extents.height; }

    void appendTo(std::vector<cairo_glyph_t>& glyphs, double x, double y) const {
        for (int i = 0; i < m_count; ++i)
            glyphs.push_back({m_glyphs[i].index, m_glyphs[i].x + x, m_glyphs[i].y + y});
    }

private:
    cairo_glyph_t m_room[16];
    cairo_glyph_t* m_glyphs = m_room;
    int m_count = std::size(m_room);
    cairo_text_extents_t m_extents{};
};

} // namespace

void CellFont::Release::operator()(PangoFont* font) const {
    g_object_unref(font);
}

CellFont::CellFont(const wxFont& font, cairo_t* context) : m_context(context) {
    GdkScreen* screen = gdk_screen_get_default();
    PangoContext* layout = pango_cairo_create_context(context);
    // Font options and resolution of the screen give the glyphs the look and size that the
    // toolkit's own texts have.
    pango_cairo_context_set_font_options(layout, gdk_screen_get_font_options(screen));
    pango_cairo_context_set_resolution(layout, gdk_screen_get_resolution(screen));
    m_font.reset(pango_context_load_font(layout, font.GetNativeFontInfo()->description));
    g_object_unref(layout);
    m_scaledFont = pango_cairo_font_get_scaled_font(PANGO_CAIRO_FONT(m_font.get()));
    const Glyphs digit(m_scaledFont, "0");
    m_digitWidth = digit.width();
    m_digitHeight = digit.height();
}

wxRect CellFont::textRect(const wxString& text, const wxRect& cell) const {
    const wxSize size(static_cast<int>(Glyphs(m_scaledFont, text).width()), static_cast<int>(m_digitHeight));
    // Every text gets the height of a digit. A text 21 wide and 9 high in a cell of 60 by 20 gives
    // 23 by 11, with one pixel added on each side.
    return wxRect(size).CentreIn(cell).Inflate(1);
}

void CellFont::write(const wxString& text, const wxRect& cell, Rgb colour) {
    // Must come before the new colour is stored, because `flush` paints with `m_colour`.
    if (colour != m_colour) flush();
    m_colour = colour;
    const Glyphs glyphs(m_scaledFont, text);
    // Glyphs stand on their baseline, so y is the lower edge of the digits: height 10 in a cell
    // from 100 to 120 gives 115. Whole pixels keep them sharp.
    glyphs.appendTo(m_glyphs, std::floor(cell.x + (cell.width - glyphs.width()) / 2),
                    std::floor(cell.y + (cell.height + m_digitHeight) / 2));
}

void CellFont::flush() {
    cairo_set_scaled_font(m_context, m_scaledFont);
    cairo_set_source_rgb(m_context, m_colour.red / 255.0, m_colour.green / 255.0, m_colour.blue / 255.0);
    cairo_show_glyphs(m_context, m_glyphs.data(), static_cast<int>(m_glyphs.size()));
    m_glyphs.clear();
}
