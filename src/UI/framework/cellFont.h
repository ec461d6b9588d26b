#pragma once

#include "Foundation/helpers/rgb.h"

#include <wx/gdicmn.h>
#include <wx/string.h>

#include <cairo.h>

#include <memory>
#include <vector>

class wxFont;
typedef struct _PangoFont PangoFont;

/// Writes the numbers of a table grid.
///
/// A table has hundreds of them and is painted again whenever the engine moves. The toolkit would lay out
/// each text anew, which takes ten times as long as all the rest; so this hands the glyphs of the font to the
/// display in one go. They look the same.
class CellFont {
public:
    CellFont(const wxFont& font, cairo_t* context);

    double digitWidth() const { return m_digitWidth; }
    /// The place that a text takes in the middle of a cell.
    wxRect textRect(const wxString& text, const wxRect& cell) const;
    /// Writes it there, at the next `flush`.
    void write(const wxString& text, const wxRect& cell, Rgb colour);
    void flush();

private:
    struct Release {
        void operator()(PangoFont* font) const;
    };
    cairo_t* m_context;
    std::unique_ptr<PangoFont, Release> m_font;
    cairo_scaled_font_t* m_scaledFont; ///< belongs to the font
    double m_digitWidth;
    double m_digitHeight;
    std::vector<cairo_glyph_t> m_glyphs; ///< still to be written, all in one colour
    Rgb m_colour;
};
