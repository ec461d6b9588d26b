/*
 * Paints a strip in layers: the grid, then the traces of both slots, then axis labels and marks
 * over them. For each slot, the samples in view are read and reduced to curves, which may widen an
 * autoscaled range, and only then is the axis built and the curves drawn. Extremes are collected
 * as marks on the way and placed once the axis labels have taken their room. All traces share one
 * sample buffer, so each must be finished with its samples before the next is read.
 */
#include "Application/logView/stripPainter.h"

#include "Application/liveData/liveData.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/settings/namedColours.h"

namespace {

constexpr SchemeColour majorGrid{{160, 160, 160}, {48, 48, 48}};
constexpr SchemeColour minorGrid{{210, 210, 210}, {64, 64, 64}};

/// Widths in 96-DPI units; 0: none.
struct TraceLook {
    float line;
    bool dotted;
    // Half the side: 1 gives a square of 2 by 2 units, 2 one of 4 by 4.
    int halfSquare;
};
/// By draw mode, for sparse and for dense samples. A smoothed line of one pixel looks thinner than a sharp
/// one.
constexpr TraceLook traceLooks[][2] = {
    {{1.25, false, 0}, {1, false, 0}},
    {{2, false, 0}, {2, false, 0}},
    {{0, false, 1}, {2, true, 0}},
    {{1.25, false, 2}, {3, false, 0}},
};

} // namespace

Rgb gridColour(bool isMajor) {
    return (isMajor ? majorGrid : minorGrid).in(appSettings().darkModeActive);
}

void StripPainter::paint(const Strip& strip, Rgb ground) {
    // Lines and squares may run past the strip's edges; the clip keeps them out of the
    // neighbouring strips until it is reset at the end.
    m_picture.setClip(m_view.placeOf(strip));
    SlotContent slots[] = {{m_sources, m_view, 2 * strip.index}, {m_sources, m_view, 2 * strip.index + 1}};
    paintGrid(strip, slots);
    // Marks of both slots wait here, because a trace painted later would otherwise cover the texts
    // of an earlier one.
    std::vector<Mark> marks;
    for (SlotContent& slot : slots)
        paintTraces(strip, slot, marks);
    paintLabels(strip, slots, marks, ground);
    m_picture.setClip(m_picture.bounds());
}

void StripPainter::paintGrid(const Strip& strip, std::span<const SlotContent> slots) {
    const auto isScaled = [](const SlotContent& slot) {
        const ValueRange range = slot.range();
        return range.minimum != 0 || range.maximum != 1;
    };
    // One slot with a range other than 0 to 1 is enough for quarter lines. Without them the loop
    // steps by 2 and draws only the fractions 0, 0.5 and 1, all in the major colour.
    const bool withQuarters = hasRoomForQuarters(m_view, strip) && std::ranges::any_of(slots, isScaled);
    for (int quarter = 0; quarter <= 4; quarter += withQuarters ? 1 : 2)
        m_picture.dottedRow(rowOfFraction(m_view, strip, quarter / 4.0), 0, m_view.width,
                            gridColour(quarter % 2 == 0), m_view.scaled(1));
}

void StripPainter::paintTraces(const Strip& strip, SlotContent& slot, std::vector<Mark>& marks) {
    // Curves are kept until all of them are read, so that they share one final range. Bit traces
    // are painted at once, as their rows do not depend on it. Each curve points into the slot's
    // list of traces, which must not change meanwhile.
    std::vector<Curve> curves;
    for (Trace& trace : slot.traces)
        if (trace.isBits())
            paintBits(strip, trace);
        else
            curves.push_back(readCurve(trace));

    const ValueRange range = slot.range(); // after it has grown with what was read
    for (Curve& curve : curves) {
        const ValueAxis axis(m_view, strip, *curve.trace, range);
        noteExtremes(curve, axis, slot.isLeft, marks);
        paintCurve(curve, axis);
    }
}

std::pair<std::span<const float>, SamplePlaces> StripPainter::samplesInView(const Trace& trace) {
    const double pixelsPerFrame = m_view.pixelsPerFrame();
    // At least one frame, and more than a pixel's worth when frames are narrow: 0.25 pixels per
    // frame gives 5 frames, 8 pixels per frame gives 1.
    const int beyondEdge = 1 + static_cast<int>(1 / pixelsPerFrame); // lines run out of the picture
    const int first = std::max(m_view.firstFrame - beyondEdge, 0);
    const int end = std::min(static_cast<int>(m_view.endFrame()) + beyondEdge + 2,
                             m_sources.live.frames.storedFrameCount());
    // The first sample stands at its frame, moved left by the frame shift; with 8 pixels per frame
    // and 4 samples in each, the samples follow 2 pixels apart.
    SamplePlaces places{m_view.xOf(first - trace.frameShift()), pixelsPerFrame / trace.samplesPerFrame()};
    // A column keeps its samples while the view moves; else its peaks would flicker.
    if (places.isDense()) places.firstX += std::fmod(m_view.firstFrame * pixelsPerFrame, 1);
    // For a frame channel the span lies in m_samples and is valid only until the next call. If the
    // view starts beyond the stored frames, the end falls before the start and the span is empty.
    return {trace.samples(first, end, m_samples), places};
}

StripPainter::Curve StripPainter::readCurve(Trace& trace) {
    const auto [samples, places] = samplesInView(trace);
    Curve curve{.trace = &trace, .isDense = places.isDense()};
    curve.points.reserve(std::min<std::size_t>(samples.size(), 2 * m_view.width + 16));
    reduceTrace(samples, places, curve.points);
    interrupt(curve.points, trace.frameShift());

    // Starting from the infinities, the first finite value replaces both. The NAN points that
    // interrupt has put in fail both comparisons, and of equal values the leftmost stays.
    PlotPoint lowest{0, INFINITY}, highest{0, -INFINITY};
    for (const PlotPoint& point : curve.points) {
        // Samples beyond the edges were read only to lead the line out of the picture; they must
        // not count as extremes.
        if (point.x < 0 || point.x > m_view.width + 1) continue;
        if (point.y < lowest.y) lowest = point;
        if (point.y > highest.y) highest = point;
    }
    // Without a finite value in view, both extremes stay unset and the range is not touched.
    if (std::isfinite(lowest.y) && std::isfinite(highest.y)) {
        curve.lowest = lowest;
        curve.highest = highest;
        trace.observe(highest.y);
    }
    return curve;
}

/// No line leads over a gap.
void StripPainter::interrupt(std::vector<PlotPoint>& points, int frameShift) const {
    const int first = m_view.firstFrame, end = static_cast<int>(m_view.endFrame()) + 1;
    for (const LogTimes::Stretch& stretch : m_sources.live.times.stretches(first, end)) {
        // Nothing in view stands before a stretch that begins with the first frame, so there is no
        // line to break.
        if (stretch.first == first) continue;
        const auto x = static_cast<float>(m_view.xOf(stretch.first - frameShift));
        // The points must be sorted by x. The break goes in before the first point at or right of
        // x, so the new stretch keeps its own first point joined to the next.
        points.insert(std::ranges::lower_bound(points, x, {}, &PlotPoint::x), {x, NAN});
    }
}

void StripPainter::paintCurve(Curve& curve, const ValueAxis& axis) {
    // From here on the points hold rows, not values; the curve's lowest and highest are copies and
    // still hold values.
    for (PlotPoint& point : curve.points)
        point.y = axis.yOf(point.y);
    const TraceLook& look = traceLooks[static_cast<int>(m_view.drawMode)][curve.isDense];
    const Rgb colour = curve.trace->colour;
    if (look.line > 0) m_picture.drawLine(curve.points, {colour, look.line * m_view.scaled(1), look.dotted});
    if (look.halfSquare == 0) return;
    const int half = m_view.scaled(look.halfSquare);
    // The points that mark a gap have no finite row and get no square.
    for (const PlotPoint& point : curve.points)
        if (std::isfinite(point.y))
            m_picture.fill({int(point.x) - half, int(point.y) - half, 2 * half, 2 * half}, colour);
}

void StripPainter::paintBits(const Strip& strip, const Trace& trace) {
    const auto [samples, places] = samplesInView(trace);
    const int rows = trace.stateCount(), inset = m_view.scaled(4);
    const int thickness = m_view.scaled(std::clamp(m_view.textPoints, 6, 15) / 2);
    // Each run of equal samples becomes one bar per set bit, reaching to the first sample of the
    // next run, so that bars of successive runs meet.
    for (std::size_t first = 0, end = 0; first < samples.size(); first = end) {
        for (end = first + 1; end < samples.size() && samples[end] == samples[first];)
            ++end;
        const int left = static_cast<int>(places.xOf(first));
        const int width = std::max(static_cast<int>(places.xOf(end)) - left, 1); // the shortest fault is seen
        auto bits = static_cast<unsigned>(std::lround(samples[first]));
        // Bit 0 has the lowest row, and the value 5 fills rows 0 and 2. The loop ends early once
        // no higher bit is set.
        for (int row = 0; row < rows && bits != 0; ++row, bits >>= 1) {
            // Height above the strip's bottom: with height 100, inset 4 and 3 rows these are 4, 50
            // and 96. A single row goes to the middle, which also avoids dividing by zero.
            const int up =
                rows > 1 ? inset + row * (strip.height - 2 * inset) / (rows - 1) : strip.height / 2;
            if (bits & 1)
                m_picture.fill({left, strip.bottom() - up - thickness / 2, width, thickness}, trace.colour);
        }
    }
}

void StripPainter::noteExtremes(const Curve& curve, const ValueAxis& axis, bool isLeft,
                                std::vector<Mark>& marks) const {
    // readCurve sets both extremes or neither, so testing the highest also covers the lowest.
    if (!m_view.showsExtremes || !curve.highest || !curve.trace->hasExtremes()) return;
    const auto note = [&](Option option, PlotPoint point, bool prefersRight) {
        if (appSettings().getValue(option))
            marks.push_back({curve.trace->textOf(point.y),
                             curve.trace->colour,
                             {point.x, axis.yOf(point.y)},
                             prefersRight});
    };
    PlotPoint highest = *curve.highest;
    // A flat trace has its one value everywhere: the two sides tell it at different places.
    const bool isFlat = highest.y == curve.lowest->y;
    // In a picture 800 wide the left slot's mark aims for x = 200 and the right slot's for 600,
    // but each stays between the first point with the value and the last point of the curve.
    if (isFlat)
        highest.x = std::clamp(m_view.width * (isLeft ? 0.25f : 0.75f), highest.x, curve.points.back().x);
    note(Option::logDisplayMaxMark, highest, highest.x < m_view.width - m_view.scaled(80));
    if (!isFlat) note(Option::logDisplayMinMark, *curve.lowest, false);
}

void StripPainter::paintLabels(const Strip& strip, std::span<const SlotContent> slots,
                               std::span<const Mark> marks, Rgb ground) {
    // Whoever asks first gets the room: the left axis, the right axis, then the marks in the order
    // they were noted.
    LabelPlaces places;
    std::vector<AxisLabel> labels = placeAxes(strip, slots, places);
    std::vector<GraphMark> placedMarks;
    for (const Mark& mark : marks)
        if (std::optional<GraphMark> placed = placeMark(strip, mark, places))
            placedMarks.push_back(std::move(*placed));
    // Must follow the traces, because draw first saves the picture beneath the marks. The object
    // is kept for takeTexts.
    m_texts.emplace_back(m_view, strip, ground, std::move(labels), std::move(placedMarks)).draw(m_picture);
}

std::vector<AxisLabel> StripPainter::placeAxes(const Strip& strip, std::span<const SlotContent> slots,
                                               LabelPlaces& places) const {
    const bool isShared = slots[0].channel != noChannel && slots[1].channel != noChannel;
    // With channels on both sides each axis gets half the width: of 800 pixels, 397 are left at a
    // scale of 1.
    const int room = m_view.width / (isShared ? 2 : 1) - m_view.scaled(3);
    std::vector<AxisLabel> placed;
    for (const SlotContent& slot : slots)
        for (AxisLabel& label : buildAxisLabels(m_sources, m_view, m_faces, strip, slot, room))
            if (places.take(lettersOf(label))) placed.push_back(std::move(label));
    return placed;
}

// Tries up to eight places: for each shelf length the preferred height with both sides, then the
// other height with both sides. The first that lies wholly in the strip and is free wins.
std::optional<GraphMark> StripPainter::placeMark(const Strip& strip, const Mark& mark,
                                                 LabelPlaces& places) const {
    ValueBox box(m_view, m_view.font(m_faces, m_view.stripFontPoints() - 1, false), mark.text, mark.colour);
    const int x = static_cast<int>(mark.point.x), y = static_cast<int>(mark.point.y);
    const int slant = m_view.scaled(10), line = m_view.scaled(1);
    // True for a point in the top fifth of the strip, where a box above it would hardly fit.
    const bool prefersBelow = strip.bottom() - y > 0.8 * strip.height;

    // The box stands on a shelf that leads to the point; a longer one reaches past the axis labels.
    for (const int shelf : {40, 80})
        for (const bool isBelow : {prefersBelow, !prefersBelow})
            for (const bool isRight : {mark.prefersRight, !mark.prefersRight}) {
                const int side = isRight ? 1 : -1;
                const int shelfY = y + (isBelow ? slant : -slant);
                // For a point at (100, 50), slant 10, shelf 40 and a box 30 wide and 12 high,
                // right and above, the shelf lies at row 40 and ends at x = 150; the box starts at
                // (120, 29) and its last row lies on the shelf.
                const int shelfEnd = x + side * (slant + std::max(m_view.scaled(shelf), box.place.width));
                box.place.x = isRight ? shelfEnd - box.place.width : shelfEnd;
                box.place.y = isBelow ? shelfY : shelfY + line - box.place.height;
                // The strip is tested first, so that a box reaching out of it never takes up room.
                if (intersection(box.place, m_view.placeOf(strip)) != box.place || !places.take(box.place))
                    continue;

                const float shelfMiddle = shelfY + line / 2.0f;
                return GraphMark{
                    box,
                    {{mark.point, {float(x + side * slant), shelfMiddle}, {float(shelfEnd), shelfMiddle}}}};
            }
    return std::nullopt;
}
