/*
 * Draws single characters with Pango and Cairo into pictures of one coverage byte per pixel, in
 * the family of the toolkit's normal font. `get` makes a face when a pair of height and weight is
 * first asked for and keeps it, so its reference holds as long as the `ScreenTypefaces` object.
 * Each face owns one Pango layout, set up in its constructor; `render` puts its character into
 * that same layout, so two renders of one face must not overlap.
 */
#include "UI/framework/screenTypefaces.h"

#include <wx/font.h>
#include <wx/fontutil.h>

#include <gtk/gtk.h>

#include <algorithm>

namespace {

class ScreenTypeface final : public Typeface {
public:
    ScreenTypeface(int pixels, bool bold) {
        PangoContext* context = gdk_pango_context_get();
        cairo_font_options_t* options = cairo_font_options_create();
        cairo_font_options_set_antialias(options, CAIRO_ANTIALIAS_GRAY);
        cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_SLIGHT);
        cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_ON);
        pango_cairo_context_set_font_options(context, options);
        cairo_font_options_destroy(options);
        m_layout = pango_layout_new(context);
        g_object_unref(context);

        // A copy, because the description belongs to the toolkit's normal font, which the new size
        // and weight would change as well.
        PangoFontDescription* font =
            pango_font_description_copy(wxNORMAL_FONT->GetNativeFontInfo()->description);
        pango_font_description_set_absolute_size(font, std::max(pixels, 1) * PANGO_SCALE);
        pango_font_description_set_weight(font, bold ? PANGO_WEIGHT_BOLD : PANGO_WEIGHT_NORMAL);
        pango_layout_set_font_description(m_layout, font);
        pango_font_description_free(font);

        // The digit is only a sample: it gives the line height in pixels and the baseline in Pango
        // units, to which `render` aligns later characters.
        pango_layout_set_text(m_layout, "0", -1);
        pango_layout_get_pixel_size(m_layout, nullptr, &m_lineHeight);
        m_baseline = pango_layout_get_baseline(m_layout);
    }
    ~ScreenTypeface() override { g_object_unref(m_layout); }
    ScreenTypeface(const ScreenTypeface&) = delete;
    ScreenTypeface& operator=(const ScreenTypeface&) = delete;

    int lineHeight() const override { return m_lineHeight; }

private:
    Glyph render(wxUniChar character) const override {
        pango_layout_set_text(m_layout, wxString(character).utf8_str(), -1);
        PangoRectangle ink, room;
        pango_layout_get_pixel_extents(m_layout, &ink, &room);
        ink = {ink.x - 1, ink.y - 1, ink.width + 2, ink.height + 2}; // smoothing reaches further

        cairo_surface_t* picture = cairo_image_surface_create(CAIRO_FORMAT_A8, ink.width, ink.height);
        cairo_t* pen = cairo_create(picture);
        cairo_move_to(pen, -ink.x, -ink.y);
        pango_cairo_show_layout(pen, m_layout);
        cairo_destroy(pen);
        cairo_surface_flush(picture);

        // A character that the font lacks comes from another one, with a baseline of its own.
        const int lowered = PANGO_PIXELS(m_baseline - pango_layout_get_baseline(m_layout));
        // With the face's baseline at 15 pixels and the other font's at 17, `lowered` is -2, and
        // the glyph moves up until both baselines meet.
        Glyph glyph{
            .place = {ink.x, ink.y + lowered, ink.width, ink.height}, .ink = {}, .advance = room.width};
        for (int y = 0; y < ink.height; ++y) {
            // Cairo may pad each line of a picture, so lines are found by the stride, and only
            // `ink.width` bytes of each are kept.
            const auto* line =
                cairo_image_surface_get_data(picture) + y * cairo_image_surface_get_stride(picture);
            glyph.ink.insert(glyph.ink.end(), line, line + ink.width);
        }
        cairo_surface_destroy(picture);
        return glyph;
    }

    PangoLayout* m_layout;
    int m_lineHeight = 0;
    int m_baseline = 0;
};

} // namespace

Typeface& ScreenTypefaces::get(int pixels, bool bold) {
    std::unique_ptr<Typeface>& face = m_faces[{pixels, bold}];
    if (!face) face = std::make_unique<ScreenTypeface>(pixels, bold);
    return *face;
}
