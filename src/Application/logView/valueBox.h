#pragma once

#include "Application/logView/graphView.h"
#include "Application/plot/pixelBuffer.h"
#include "Foundation/settings/namedColours.h"

/// A value on a patch of its trace's colour: beside the cursor, and at a trace's extremes.
struct ValueBox {
    ValueBox(const GraphView& view, Typeface& font, const wxString& text, Rgb colour)
        : text(text), colour(colour), m_font(&font), m_padding(view.scaled(2)) {
        place = {0, 0, m_font->widthOf(text) + 2 * m_padding, m_font->lineHeight()};
    }

    void draw(PixelBuffer& picture) const {
        const bool isDark = 299 * colour.red + 587 * colour.green + 114 * colour.blue < 140000;
        picture.fill(place, colour);
        picture.drawText(*m_font, text, place.x + m_padding, place.y, Colours::text.in(isDark));
    }

    wxString text;
    Rgb colour;
    PixelRect place; ///< has the size for the text; whoever makes the box moves it

private:
    Typeface* m_font;
    int m_padding;
};
