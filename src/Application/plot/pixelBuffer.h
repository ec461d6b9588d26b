#pragma once

#include "Application/desktops/pixelRect.h"
#include "Foundation/helpers/rgb.h"

#include <cstdint>
#include <span>
#include <vector>

class Typeface;
class wxString;

/// A place in a picture. The middle of the first pixel is (0.5, 0.5).
struct PlotPoint {
    float x = 0;
    float y = 0;
};

struct LineStyle {
    Rgb colour;
    float width = 1;
    bool dotted = false;
};

/// A picture in memory, in the pixels of the device, for windows that plot much data.
///
/// The toolkit needs more than a hundred milliseconds for the lines of a log graph; written here and shown
/// with one `paintPixels` (UI/plot/pixelPainting.h) they take a few. Everything is cut off at the clip
/// rectangle, so any coordinates are safe.
class PixelBuffer {
public:
    using Pixel = std::uint32_t; ///< 0x00RRGGBB
    static constexpr Pixel pixelOf(Rgb colour) { return colour.red << 16 | colour.green << 8 | colour.blue; }

    /// What the picture held is lost, and so is its clip rectangle.
    void resize(int width, int height);
    int width() const { return m_width; }
    int height() const { return m_height; }
    PixelRect bounds() const { return {0, 0, m_width, m_height}; }
    Pixel* row(int y) { return m_pixels.data() + std::size_t(y) * m_width; }
    const Pixel* row(int y) const { return m_pixels.data() + std::size_t(y) * m_width; }

    void setClip(const PixelRect& clip) { m_clip = intersection(clip, bounds()); }

    /// `opacity` runs from 0 to 1.
    void fill(const PixelRect& rect, Rgb colour, float opacity = 1);
    void fillDisc(PlotPoint centre, float radius, Rgb colour);
    /// Grid lines of square dots, `size` pixels wide and as far apart. The end is not part of them.
    void dottedRow(int y, int left, int right, Rgb colour, int size = 1);
    void dottedColumn(int x, int top, int bottom, Rgb colour, int size = 1);
    /// Fills the rows up to `bottom` with copies of the `period` rows from `top` on: the quick way to a
    /// ground that is the same all the way down. Heeds no clip rectangle.
    void repeatRows(int top, int period, int bottom);

    /// A smooth line through the points. One that is not finite breaks it.
    void drawLine(std::span<const PlotPoint> points, const LineStyle& style);
    /// (x, y) is the upper left corner of the line of text.
    void drawText(Typeface& face, const wxString& text, int x, int y, Rgb colour);

    /// For what is drawn over a kept picture for a moment: takes a part, and puts it back.
    PixelBuffer copy(const PixelRect& rect) const;
    void paste(const PixelBuffer& part, int x, int y);

private:
    template <bool steep>
    void drawSegment(PlotPoint from, PlotPoint to, const LineStyle& style);

    std::vector<Pixel> m_pixels;
    int m_width = 0;
    int m_height = 0;
    PixelRect m_clip;
};
