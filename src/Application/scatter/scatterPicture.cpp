/*
 * Paints a scatter plot into a kept pixel buffer and adds points as the log grows. update()
 * compares what the picture was made from with what is wanted now, and either starts over with
 * drawFrame() or goes on behind the last plotted frame. Each piece of frames passes through all
 * three axes before drawPoints() paints it, since that reads their latest values and means side by
 * side. placeOf() uses the same axes and area to find one frame again.
 */
#include "Application/scatter/scatterPicture.h"

#include "Application/liveData/frameGaps.h"
#include "Application/liveData/liveData.h"
#include "Foundation/texts/systemLanguage.h"

#include <algorithm>

namespace {

using Line = ChartCanvas::Line;

/// Dark in both schemes: yellow and cyan points would vanish on white.
constexpr SchemeColour plotGround{{32, 32, 32}, {32, 32, 32}};
constexpr SchemeColour gridColour{{96, 96, 96}, {96, 96, 96}};
constexpr SchemeColour noDataColour{{255, 0, 0}, {255, 0, 0}};

constexpr int leftMargin = 60, rightMargin = 80, topMargin = 16, bottomMargin = 40;
// One for each axis. With equal seeds x and y would be moved by the same numbers, and the points
// of a step would line up on a diagonal.
constexpr int seeds[] = {37, 70, 200};
constexpr int paletteSize = 240;
/// So many stay in the processor's cache for the second and third axis.
constexpr int framesAtOnce = 1024;

/// Degrees: red at 0, then yellow, green, cyan, and blue at 240.
constexpr Rgb hue(int degrees) {
    // Each colour part rises or falls over 60 degrees. At 30 degrees red is ramp(90) = 255, green
    // ramp(30) = 127 and blue ramp(-90) = 0, an orange.
    const auto ramp = [](int part) { return static_cast<std::uint8_t>(255 * std::clamp(part, 0, 60) / 60); };
    return {ramp(120 - degrees), ramp(std::min(degrees, 240 - degrees)), ramp(degrees - 120)};
}

// Index 0 is blue, at 240 degrees, and the last index, 239, is almost pure red, at 1 degree.
constexpr auto palette = [] {
    std::array<PixelBuffer::Pixel, paletteSize> colours{};
    for (int i = 0; i < paletteSize; ++i)
        colours[i] = PixelBuffer::pixelOf(hue(paletteSize - i));
    return colours;
}();

// NaN fails both comparisons and so counts as off the axis.
bool isOnAxis(float value) {
    return value >= 0 && value <= 1;
}

/// From a point's middle to each of its pixels, in a picture of this width: a diamond.
std::vector<std::ptrdiff_t> pointShape(int radius, int width) {
    // Radius 1 in a picture 100 pixels wide gives the steps -100, -1, 0, 1 and 100; radius 0 gives
    // the middle alone.
    std::vector<std::ptrdiff_t> steps;
    for (int y = -radius; y <= radius; ++y)
        for (int x = std::abs(y) - radius; x <= radius - std::abs(y); ++x)
            steps.push_back(std::ptrdiff_t{y} * width + x);
    return steps;
}

void drawAxes(ChartCanvas& canvas, const PixelRect& plot, const ScatterScale& x, const ScatterScale& y) {
    constexpr int lastMark = 9, tick = 8;
    canvas.write({x.title, canvas.width() / 2.0, canvas.height() - 18.0, Colours::text, ChartLabel::centre});
    for (int mark = 0; mark <= lastMark; ++mark) {
        // Multiplying before dividing keeps the rounding from adding up: with a width of 905, mark
        // 1 is at 100 and mark 9 at exactly 905.
        const int column = plot.x + mark * plot.width / lastMark;
        const int row = plot.bottom() - mark * plot.height / lastMark;
        canvas.column(column, plot.y, plot.bottom(), gridColour, Line::dotted);
        canvas.row(row, plot.x, plot.right(), gridColour, Line::dotted);
        canvas.column(column, plot.bottom(), plot.bottom() + tick, Colours::text);
        canvas.row(row, plot.x - tick, plot.x, Colours::text);
        canvas.write({x.label(mark, lastMark), 1.0 * column, 1.0 * plot.bottom() + tick, Colours::text,
                      ChartLabel::centre});
        canvas.write({y.label(mark, lastMark), plot.x - tick - 2.0, row - canvas.lineHeight() / 2,
                      Colours::text, ChartLabel::right});
    }
    // The solid axes come last, because the dotted lines of mark 0 run along the same row and
    // column.
    canvas.row(plot.bottom(), plot.x, plot.right() + 1, Colours::text);
    canvas.column(plot.x, plot.y, plot.bottom(), Colours::text);
}

void drawColourScale(ChartCanvas& canvas, const PixelRect& plot, const ScatterScale& z) {
    constexpr int lastMark = 15;
    // Sixteen fields, one for each mark, stacked upwards from the bottom of the plot. The
    // whole-number division makes them equally high and may leave a few units free at the top.
    const int left = canvas.width() - 40, step = (plot.height - topMargin) / (lastMark + 1);
    for (int mark = 0; mark <= lastMark; ++mark) {
        const int top = plot.bottom() - (mark + 1) * step;
        // From 240 degrees at mark 0, blue, down to 0 at mark 15, red, in the same direction as
        // the palette of the points.
        const Rgb colour = hue(paletteSize - 16 * mark);
        canvas.fill({left, top, 18, step}, {colour, colour});
        canvas.write({z.label(mark, lastMark), left - 3.0, top + (step - canvas.lineHeight()) / 2,
                      Colours::text, ChartLabel::right});
    }
}

} // namespace

bool ScatterPicture::update(const LiveData& live, const ScatterSettings& settings, const ChartFormat& format,
                            Typefaces& faces) {
    const int recorded = live.frames.recordedFrameCount();
    const bool isSelected = live.selectionStart != live.selectionEnd;
    // A selection is cut to the recorded frames: of 1000 frames, a selection from 900 to 1200
    // leaves first = 900 and count = 100. The end is held at or above `first`, so count can't
    // become negative.
    const int first = isSelected ? std::clamp(live.selectionStart, 0, recorded) : 0;
    const int count = (isSelected ? std::clamp(live.selectionEnd, first, recorded) : recorded) - first;

    Source source{.log = live.frames.revision(), .layout = live.logMap().revision(), .firstFrame = first};
    for (std::size_t axis = 0; axis < m_axes.size(); ++axis) {
        const int channel = settings.channels[axis];
        const bool exists = channel >= 0 && channel < live.liveMap.channelCount();
        // The settings count channels in the live map, but the log is read by its own map. The id
        // carries the channel from one to the other, as its index may differ between them.
        const ChannelId id = exists ? live.liveMap.getChannelId(channel) : noChannelId;
        source.scales[axis] = ScatterScale::of(live.logMap(), live.logMap().getChannelIndex(id));
    }
    // Painted points can't be taken back, so fewer frames than already plotted also mean a new
    // picture.
    const bool keepsPicture =
        source == m_source && count >= m_plotted && settings == m_settings && format == m_format;
    if (keepsPicture && count == m_plotted) return false;

    // While nothing is plotted, the picture holds the message instead of axes, so the first frames
    // need a new frame even if the source is the same.
    if (!keepsPicture || m_plotted == 0) {
        m_source = source;
        m_settings = settings;
        m_format = format;
        m_plotted = 0;
        // New axes restart the jitter, the means and the stored states, which must begin at the
        // first plotted frame. This also keeps the picture the same when it is made again.
        for (std::size_t axis = 0; axis < m_axes.size(); ++axis)
            m_axes[axis] = {source.scales[axis], seeds[axis], settings.filters[axis]};
        drawFrame(faces, count > 0);
    }
    const FrameGaps gaps(live.logMap());
    std::array<bool, framesAtOnce> isBehindGap;
    while (m_plotted < count) {
        // The last piece may be shorter: 2500 frames are read as 1024, 1024 and 452.
        const std::span piece = std::span(isBehindGap).first(std::min(framesAtOnce, count - m_plotted));
        gaps.find(live.frames, first + m_plotted, piece);
        for (eScatterAxis& axis : m_axes)
            axis.read(live.frames, first + m_plotted, piece);
        drawPoints();
        m_plotted += static_cast<int>(piece.size());
    }
    return true;
}

void ScatterPicture::drawFrame(Typefaces& faces, bool hasPoints) {
    ChartCanvas canvas(m_picture, m_format, faces, Colours::ground);
    const PixelRect plot{leftMargin, topMargin, canvas.width() - leftMargin - rightMargin,
                         canvas.height() - topMargin - bottomMargin};
    // An empty area tells drawPoints() and placeOf() that there is no plot, be it for lack of
    // frames or of room.
    m_area = {};
    if (!hasPoints) {
        canvas.setFont(20);
        canvas.write({detectSystemLanguage() == SystemRegion::polish ? "Brak logowanych danych"
                                                                     : "Loginng data unavailable",
                      canvas.width() / 2.0, (canvas.height() - canvas.lineHeight()) / 2, noDataColour,
                      ChartLabel::centre});
    } else if (!plot.isEmpty()) {
        // Taken from the kept source, so update() has to set that before it calls here.
        const auto& [x, y, z] = m_source.scales;
        m_area = m_format.pixels(plot);
        canvas.fill(plot, plotGround);
        canvas.setFont(8, true);
        canvas.writeUpright(y.title, 1, canvas.height() / 2.0);
        canvas.writeUpright(z.title, canvas.width() - 19, canvas.height() / 2.0);
        drawAxes(canvas, plot, x, y);
        // A third channel without a range has all means at 0, so its points are blue and a scale
        // would say nothing.
        if (z.hasRange()) drawColourScale(canvas, plot, z);
    }
}

/// Those that the axes have read last. The margins are wider than any point, so none needs cutting.
void ScatterPicture::drawPoints() {
    if (m_area.isEmpty() || !m_source.scales[0].hasRange() || !m_source.scales[1].hasRange()) return;
    // Cut to whole pixels: size 2 has radius 1 at a scale of 1 and radius 3 at a scale of 2, while
    // size 1 at a scale of 1 is a single pixel.
    const int radius = static_cast<int>((std::min(m_settings.pointSize, 3) - 0.5) * m_format.scale);
    const std::ptrdiff_t stride = m_picture.width();
    const std::vector<std::ptrdiff_t> shape = pointShape(radius, m_picture.width());
    // The pixel where both axes are 0. Rows are counted downwards, so a y above 0 is subtracted.
    PixelBuffer::Pixel* const origin = m_picture.row(m_area.bottom()) + m_area.x;
    const auto width = static_cast<float>(m_area.width), height = static_cast<float>(m_area.height);

    const auto xs = m_axes[0].values(), ys = m_axes[1].values();
    const auto meanX = m_axes[0].means(), meanY = m_axes[1].means(), meanZ = m_axes[2].means();
    for (std::size_t i = 0; i < xs.size(); ++i) {
        const float x = meanX[i], y = meanY[i], z = meanZ[i];
        // The point is painted at the means, but a frame whose own x or y lies off the axis is
        // left out too. The writes below check no bounds; they rely on the means being within 0
        // and 1 here.
        if (!(isOnAxis(xs[i]) && isOnAxis(ys[i]) && isOnAxis(x) && isOnAxis(y))) continue;
        // The colour is held at the ends of the palette instead of dropping the point. A z of 0.5
        // takes index 119, a green; NaN fails z > 0 and takes index 0.
        const PixelBuffer::Pixel colour =
            palette[static_cast<int>((z > 0 ? std::min(z, 1.f) : 0) * (paletteSize - 1))];
        PixelBuffer::Pixel* const middle =
            origin + static_cast<int>(x * width) - static_cast<int>(y * height) * stride;
        for (const std::ptrdiff_t step : shape)
            middle[step] = colour;
    }
}

// Uses the frame's own jittered value, not the mean at which its point was painted, so the two
// places can differ. `frames` must be the log of the last update(), as the index counts from the
// first frame plotted then.
std::optional<std::pair<int, int>> ScatterPicture::placeOf(const eFrameStore& frames, int frame) const {
    const int index = frame - m_source.firstFrame;
    if (index < 0 || index >= m_plotted || m_area.isEmpty()) return std::nullopt;
    const auto along = [&](int axis, int length) {
        const float value = m_axes[axis].valueOf(frames, m_source.firstFrame, index);
        return static_cast<int>(std::clamp(value, 0.f, 1.f) * static_cast<float>(length));
    };
    return std::pair(m_area.x + along(0, m_area.width), m_area.bottom() - along(1, m_area.height));
}
