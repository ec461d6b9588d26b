/*
 * Draws rectangles, discs, dots, lines and text straight into an array of pixels that lie row
 * after row. `resize` opens the clip rectangle to the whole picture, so a narrower clip has to be
 * set after it. The drawing methods cut their area to `m_clip` before they write, except
 * `repeatRows`, which goes by the picture's height. Soft edges come from `blend`, which mixes a
 * colour into what is already there, so the order of drawing matters. Lines are split into
 * segments, with discs for joints and lone points.
 */
#include "Application/plot/pixelBuffer.h"

#include "Application/plot/typeface.h"

#include <algorithm>
#include <cmath>

namespace {

using Pixel = PixelBuffer::Pixel;

// Shares run from 0 to 256 rather than 255, so that a shift by 8 divides exactly and a full share
// replaces the ground entirely.
constexpr unsigned opaque = 256;

/// Red and blue are mixed in one multiplication, green in another.
[[gnu::always_inline]] inline void blend(Pixel& ground, Pixel colour, unsigned share) {
    const unsigned rest = opaque - share;
    // Eight free bits above each channel take its product, at most 255 · 256, so red and blue
    // can't run into each other. This holds only while `share` is at most 256.
    const Pixel redBlue = ((colour & 0xFF00FF) * share + (ground & 0xFF00FF) * rest) & 0xFF00FF00;
    const Pixel green = ((colour & 0xFF00) * share + (ground & 0xFF00) * rest) & 0xFF0000;
    ground = (redBlue | green) >> 8;
}

bool isFinite(PlotPoint point) {
    return std::isfinite(point.x) && std::isfinite(point.y);
}

/// The first pixel of `low` … `high` whose middle is not before the place.
int pixelFrom(float place, int low, int high) {
    // Clamping comes before the conversion, as a float beyond the range of int can't be converted.
    // A place of 2.5 gives pixel 2, whose middle it hits; 2.6 gives 3. Callers must rule out NaN,
    // which passes through the clamp.
    const float inside = std::clamp(place - 0.5f, float(low), float(high));
    const int whole = static_cast<int>(inside);
    return whole + (whole < inside);
}

} // namespace

void PixelBuffer::resize(int width, int height) {
    m_width = std::max(width, 0);
    m_height = std::max(height, 0);
    m_pixels.resize(std::size_t(m_width) * m_height);
    m_clip = bounds();
}

void PixelBuffer::fill(const PixelRect& rect, Rgb colour, float opacity) {
    const PixelRect part = intersection(rect, m_clip);
    const Pixel pixel = pixelOf(colour);
    const auto share = static_cast<unsigned>(std::clamp(opacity, 0.0f, 1.0f) * opaque);
    for (int y = part.y; y < part.bottom(); ++y) {
        const std::span pixels(row(y) + part.x, part.width);
        if (share == opaque)
            std::ranges::fill(pixels, pixel);
        else
            for (Pixel& ground : pixels)
                blend(ground, pixel, share);
    }
}

void PixelBuffer::fillDisc(PlotPoint centre, float radius, Rgb colour) {
    if (!isFinite(centre)) return;
    // Cover falls from 1 to 0 across one pixel around the rim: with a radius of 2, a pixel whose
    // middle is 2 from the centre gets 0.5, a share of 128.
    const float reach = radius + 0.5f;
    const int left = pixelFrom(centre.x - reach, m_clip.x, m_clip.right());
    const int right = pixelFrom(centre.x + reach, m_clip.x, m_clip.right());
    const int bottom = pixelFrom(centre.y + reach, m_clip.y, m_clip.bottom());
    for (int y = pixelFrom(centre.y - reach, m_clip.y, m_clip.bottom()); y < bottom; ++y)
        for (int x = left; x < right; ++x) {
            const float dx = x + 0.5f - centre.x, dy = y + 0.5f - centre.y;
            const float cover = std::clamp(reach - std::sqrt(dx * dx + dy * dy), 0.0f, 1.0f);
            blend(row(y)[x], pixelOf(colour), static_cast<unsigned>(cover * opaque));
        }
}

void PixelBuffer::dottedRow(int y, int left, int right, Rgb colour, int size) {
    const PixelRect part = intersection({left, y, right - left, size}, m_clip);
    for (y = part.y; y < part.bottom(); ++y)
        for (int dot = part.x; dot < part.right(); dot += 2 * size)
            std::fill(row(y) + dot, row(y) + std::min(dot + size, part.right()), pixelOf(colour));
}

void PixelBuffer::dottedColumn(int x, int top, int bottom, Rgb colour, int size) {
    const PixelRect part = intersection({x, top, size, bottom - top}, m_clip);
    // Rows are counted from the top of the visible part: with a size of 2, two are drawn, two left
    // out, and so on.
    for (int y = part.y; y < part.bottom(); ++y)
        if ((y - part.y) / size % 2 == 0) std::fill_n(row(y) + part.x, part.width, pixelOf(colour));
}

void PixelBuffer::repeatRows(int top, int period, int bottom) {
    if (top < 0) return;
    // The source may itself be a copy, so going downwards is essential: with `top` 0 and `period`
    // 4, row 9 takes row 5, which took row 1.
    for (int y = top + period; y < std::min(bottom, m_height); ++y)
        std::copy_n(row(y - period), m_width, row(y));
}

/// Walks along the longer direction, and in each pixel of it covers as much across as the line is wide there.
template <bool steep>
void PixelBuffer::drawSegment(PlotPoint from, PlotPoint to, const LineStyle& style) {
    // For a steep line x and y change roles, here and in the clip rectangle and the steps below,
    // so that one loop serves both directions.
    if constexpr (steep) {
        std::swap(from.x, from.y);
        std::swap(to.x, to.y);
    }
    if (to.x < from.x) std::swap(from, to);
    const PixelRect clip = steep ? PixelRect{m_clip.y, m_clip.x, m_clip.height, m_clip.width} : m_clip;
    // The end is not included, so two segments that meet don't both blend the pixel at their
    // joint. Equal ends also return here, before the slope would divide by zero.
    const int first = pixelFrom(from.x, clip.x, clip.right()), end = pixelFrom(to.x, clip.x, clip.right());
    if (first == end) return;

    const float slope = (to.y - from.y) / (to.x - from.x);
    // Measured across an axis, a slanted line is wider by √(1 + slope²). The square term comes
    // close without a root: 1 at slope 0, 1.41 at slope 1.
    const float half = 0.5f * style.width * (1 + 0.41f * std::min(slope * slope, 1.0f));
    const float lowest = clip.y, highest = clip.bottom();
    const std::ptrdiff_t alongStep = steep ? m_width : 1, acrossStep = steep ? 1 : m_width;
    const int dash = style.dotted ? std::max(static_cast<int>(style.width), 1) : 0;
    const Pixel colour = pixelOf(style.colour);
    Pixel* const pixels = m_pixels.data();
    for (int along = first; along < end; ++along) {
        // Dashes are counted from the picture's edge, not from the segment's start, so the pattern
        // runs on through a line of many short segments.
        if (dash && along / dash % 2) continue;
        const float middle = from.y + slope * (along + 0.5f - from.x);
        // Written as a negation so that a NaN, which an overflowing slope can bring, is skipped
        // too.
        if (!(middle + half > lowest && middle - half < highest)) continue;
        // In 256ths of a pixel
        int place = static_cast<int>(std::max(middle - half, lowest) * opaque);
        const int stop = static_cast<int>(std::min(middle + half, highest) * opaque);
        for (Pixel* pixel = pixels + along * alongStep + (place >> 8) * acrossStep; place < stop;
             pixel += acrossStep) {
            // Each step ends at the next pixel border or at the line's edge. A line from 2.75 to
            // 4.25 runs from 704 to 1088 and gives three pixels the shares 64, 256 and 64.
            const int next = std::min((place | 255) + 1, stop);
            blend(*pixel, colour, next - place);
            place = next;
        }
    }
}

void PixelBuffer::drawLine(std::span<const PlotPoint> points, const LineStyle& style) {
    // Thick segments end square to an axis and would leave notches at bends, which discs fill. On
    // a dotted line the discs would fill the gaps as well.
    const bool needsJoints = style.width >= 2 && !style.dotted;
    bool isJoined = false;
    for (std::size_t i = 0; i < points.size(); ++i) {
        const PlotPoint from = points[i];
        if (!isFinite(from)) continue;
        const bool goesOn = i + 1 < points.size() && isFinite(points[i + 1]);
        if (goesOn) {
            const PlotPoint to = points[i + 1];
            if (std::abs(to.y - from.y) > std::max(std::abs(to.x - from.x), 1.0f)) {
                drawSegment<true>(from, to, style);
                if (needsJoints)
                    for (const PlotPoint end : {from, to})
                        fillDisc(end, style.width / 2, style.colour);
            } else {
                drawSegment<false>(from, to, style);
            }
        } else if (!isJoined) {
            // A point without a finite neighbour on either side has no segment and would vanish;
            // it becomes a dot twice as wide as the line. The last point of a run is already
            // joined and needs none.
            fillDisc(from, style.width, style.colour);
        }
        isJoined = goesOn;
    }
}

void PixelBuffer::drawText(Typeface& face, const wxString& text, int x, int y, Rgb colour) {
    const Pixel pixel = pixelOf(colour);
    for (const wxUniChar character : text) {
        const Glyph& glyph = face.glyph(character);
        const PixelRect place{x + glyph.place.x, y + glyph.place.y, glyph.place.width, glyph.place.height};
        const PixelRect part = intersection(place, m_clip);
        for (int line = part.y; line < part.bottom(); ++line) {
            // Skips the ink that was cut off above and to the left, since the glyph's rows keep
            // their full width.
            const std::uint8_t* ink = glyph.ink.data() + (line - place.y) * place.width + (part.x - place.x);
            Pixel* ground = row(line) + part.x;
            // Adding the top bit stretches ink of 0 … 255 to shares of 0 … 256, so that full ink
            // covers the ground completely.
            for (int i = 0; i < part.width; ++i)
                blend(ground[i], pixel, ink[i] + (ink[i] >> 7));
        }
        x += glyph.advance;
    }
}

PixelBuffer PixelBuffer::copy(const PixelRect& rect) const {
    PixelBuffer part;
    part.resize(rect.width, rect.height);
    // Pasting the whole picture shifted brings the corner of `rect` to (0, 0), and the new
    // buffer's clip cuts off the rest. Where `rect` reaches beyond this picture, the copy stays 0.
    part.paste(*this, -rect.x, -rect.y);
    return part;
}

void PixelBuffer::paste(const PixelBuffer& part, int x, int y) {
    const PixelRect place = intersection({x, y, part.m_width, part.m_height}, m_clip);
    for (int line = place.y; line < place.bottom(); ++line)
        std::copy_n(part.row(line - y) + (place.x - x), place.width, row(line) + place.x);
}
