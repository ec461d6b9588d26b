#pragma once

#include "Foundation/helpers/rgb.h"

#include <wx/gdicmn.h>
#include <wx/string.h>

#include <memory>

class wxFont;
typedef struct _cairo cairo_t;
typedef struct _cairo_scaled_font cairo_scaled_font_t;
typedef struct _PangoFont PangoFont;

/// Writes the numbers of a table grid.
///
/// A table has hundreds of them and is painted again whenever the engine moves. The toolkit would lay out
/// each text anew, which takes ten times as long as all the rest; so this draws the glyphs of the font at
/// once. They look the same.
class CellFont {
public:
    CellFont(const wxFont& font, cairo_t* context);

    /// Writes in the middle of a cell.
    void draw(cairo_t* context, const wxString& text, const wxRect& cell, Rgb colour) const;

private:
    struct Release {
        void operator()(PangoFont* font) const;
    };
    std::unique_ptr<PangoFont, Release> m_font;
    cairo_scaled_font_t* m_glyphs; ///< belongs to the font
    double m_digitHeight;
};
