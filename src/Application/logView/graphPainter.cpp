/*
 * Paints the log graph from back to front into a picture of the view's size. `paint` first
 * collects what all strips share, namely grid lines, gaps and marked spans in columns or frames.
 * Then it paints each strip's ground and traces, and last the time axis with the markers. Frames
 * are numbered without regard to gaps, so code that deals with time adds the count of missing
 * frames and takes it off again to find a column.
 */
#include "Application/logView/graphPainter.h"

#include "Application/liveData/liveData.h"
#include "Application/logView/stripPainter.h"
#include "Application/logView/timeScale.h"
#include "Application/math/markedSpans.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/settings/namedColours.h"

namespace {

// Each pair holds the colour for the light scheme and then the one for dark mode. Strips take the
// two grounds in turn.
constexpr SchemeColour stripGrounds[] = {{{255, 254, 244}, {0, 0, 0}}, {{244, 254, 255}, {16, 16, 16}}};
constexpr SchemeColour selectedGround{{224, 240, 240}, {38, 38, 38}};
constexpr SchemeColour markedGround{{255, 232, 176}, {72, 56, 16}};
constexpr SchemeColour markedSelectedGround{{224, 216, 160}, {96, 80, 40}};
constexpr SchemeColour stripBorder{{144, 144, 144}, {128, 128, 128}};
constexpr Rgb selectionEdge{144, 144, 144};
constexpr Rgb stripTop{176, 176, 192};
// The time axis has the same colours in both schemes, so these are not pairs.
constexpr Rgb timeBand{176, 176, 192}, timeBandEdge{96, 96, 160}, timeText{0, 0, 0};
constexpr Rgb markerDot{255, 0, 0};

Rgb inScheme(const SchemeColour& colour) {
    return colour.in(appSettings().darkModeActive);
}

class GraphPainter {
public:
    GraphPainter(const GraphSources& sources, const GraphView& view, Typefaces& faces, PixelBuffer& picture)
        : m_sources(sources), m_view(view), m_faces(faces), m_picture(picture), m_frames(sources.live.frames),
          m_line(view.scaled(1)) {}

    std::vector<StripTexts> paint() {
        m_picture.resize(m_view.width, m_view.height);
        const bool isUsed = !usedStrips(m_view.channels, m_sources.live.logMap()).empty();
        // Without a used channel, grid and gaps stay empty and the hint stands on bare grounds.
        if (isUsed) findTimeLines();
        m_marked = markedSpans(m_sources.live, m_sources.math, m_view.markingChannel, m_view.firstFrame,
                               m_view.pixelsPerFrame(), m_view.width);

        StripPainter strips(m_sources, m_view, m_faces, m_picture);
        for (std::size_t i = 0; i < m_view.strips.size(); ++i) {
            const Strip& strip = m_view.strips[i];
            const Rgb ground = inScheme(stripGrounds[i % 2]);
            paintGround(strip, ground);
            // The edge lines follow the traces so that these cannot cover them. The border lies on
            // the last rows of the strip above, which is therefore painted already.
            if (isUsed) strips.paint(strip, ground);
            m_picture.fill({0, strip.top, m_view.width, m_line}, stripTop);
            if (i > 0) m_picture.fill({0, strip.top - m_line, m_view.width, m_line}, inScheme(stripBorder));
        }
        if (!isUsed) paintHint();
        paintTimeAxis();
        paintMarkers();
        return strips.takeTexts();
    }

private:
    /// The grid stands at full seconds or tenths, also behind a gap.
    void findTimeLines() {
        // With 30 frames missing before it, frame 100 stands at time 130, and a grid line at time
        // 150 belongs to frame 120. A stretch that starts inside the view starts behind a gap.
        for (const auto& [first, end, missing] :
             m_sources.live.times.stretches(m_view.firstFrame, static_cast<int>(m_view.endFrame()) + 1)) {
            if (first > m_view.firstFrame) m_gaps.push_back(first);
            for (const TimeLine& line : timeGrid(first + missing, end + missing, m_view.zoom))
                m_timeGrid.push_back({line.frame - missing, line.isMajor});
        }
    }

    int columnOf(double frame) const {
        // Rounds to the nearest column: 12.6 becomes 13. The limits apply before the conversion,
        // as a far selection end at high zoom could exceed an int, and they still lie well outside
        // the picture.
        return static_cast<int>(std::clamp(m_view.xOf(frame) + 0.5, -100.0, m_view.width + 100.0));
    }

    /// All of it is the same from top to bottom, so one dot of the grid and one gap are painted and repeated.
    void paintGround(const Strip& strip, Rgb ground) {
        // `fillColumns` covers only these top rows, and `repeatRows` at the end copies them down
        // the strip. Whatever is added to the ground has to come before that call and look the
        // same in every period.
        const int period = std::min(2 * m_line, strip.height);
        const auto fillColumns = [&](int left, int right, Rgb colour) {
            m_picture.fill({left, strip.top, right - left, period}, colour);
        };
        const int left = columnOf(m_view.selection.earlier()), right = columnOf(m_view.selection.later());
        fillColumns(0, m_view.width, ground);
        fillColumns(left, right, inScheme(selectedGround));
        for (const PixelSpan& span : m_marked) {
            fillColumns(span.left, span.right, inScheme(markedGround));
            // The part of the span inside the selection. For a span from 10 to 20 and a selection
            // from 50 to 80 this runs from 50 to 20, so `fill` must paint nothing for a negative
            // width.
            fillColumns(std::max(span.left, left), std::min(span.right, right),
                        inScheme(markedSelectedGround));
        }
        for (const TimeLine& line : m_timeGrid)
            m_picture.dottedColumn(columnOf(line.frame), strip.top, strip.top + period,
                                   gridColour(line.isMajor), m_line);
        for (const int frame : m_gaps)
            fillColumns(columnOf(frame), columnOf(frame) + m_line, inScheme(stripBorder));
        // The edges come last, on top of shading and grid. An empty selection would otherwise
        // leave a line at its position.
        if (!m_view.selection.isEmpty())
            for (const int edge : {left, right})
                fillColumns(edge, edge + m_line, selectionEdge);
        m_picture.repeatRows(strip.top, period, strip.bottom());
    }

    // Centred in the height of the first strip, so the view needs at least one.
    void paintHint() {
        const wxString hint = "Please select channel(s) to display";
        Typeface& font = m_view.stripFont(m_faces);
        m_picture.drawText(font, hint, (m_view.width - font.widthOf(hint)) / 2,
                           (m_view.strips.front().height - font.lineHeight()) / 2, inScheme(Colours::text));
    }

    void paintTimeAxis() {
        const int top = m_view.strips.back().bottom();
        m_picture.fill({0, top, m_view.width, m_view.height - top}, timeBand);
        m_picture.fill({0, top, m_view.width, m_line}, timeBandEdge);

        const bool showsTimeOfDay = appSettings().getValue(Option::displaySystemTime);
        const auto textAt = [&](int frame, int time) {
            return formatLogTime(showsTimeOfDay ? m_frames.getLogFrame(frame).timeOfDay()
                                                : time / logFrameRate);
        };
        Typeface& font = m_view.timeFont(m_faces);
        int step = timeLabelStep(m_view.zoom) * logFrameRate;
        // Doubling keeps labels on multiples of the first step. With 2 pixels per frame and a text
        // 100 wide, a step of 20 grows to 40 and then to 80, which gives 160 pixels.
        while (step * m_view.pixelsPerFrame() < font.widthOf("00:00:00 "))
            step *= 2;
        // One step more on both sides brings in labels whose middle is outside the view but whose
        // text reaches into it. Only stored frames can be asked for their time of day.
        const int end = std::min(static_cast<int>(m_view.endFrame()) + step, m_frames.storedFrameCount());
        LabelPlaces places;
        const int first = std::max(m_view.firstFrame - step, 0);
        // `end` can lie before `first` when the view begins behind the stored frames; the range is
        // then empty. The loop starts at the next multiple of the step: time 130 with a step of 50
        // gives 150.
        for (const auto& stretch : m_sources.live.times.stretches(first, std::max(end, first)))
            for (int time = (stretch.first + stretch.missing + step - 1) / step * step;
                 time < stretch.end + stretch.missing; time += step) {
                const int frame = time - stretch.missing;
                const wxString text = textAt(frame, time);
                const int width = font.widthOf(text);
                // Labels slide out at the edges, but for the first, which would never be seen whole.
                const int x = columnOf(frame) - (frame == 0 ? -m_view.scaled(2) : width / 2);
                // A frame beyond the limits of `columnOf` would get its label at the wrong column,
                // so it is skipped before it takes any room. The step spaces labels only within a
                // stretch; `places` settles those on both sides of a gap.
                if (std::abs(columnOf(frame) - m_view.xOf(frame)) < 1 &&
                    places.take({x, top, width + m_view.scaled(4), 1}))
                    m_picture.drawText(font, text, x, top, timeText);
            }
    }

    /// Frames carry the number of the last marker: a dot stands where it changes.
    void paintMarkers() {
        const int end = std::min(static_cast<int>(m_view.endFrame()) + 1, m_frames.recordedFrameCount());
        int frame = m_view.firstFrame;
        // Starting from the frame before the view avoids a dot at the left edge for a marker set
        // earlier.
        int previous = frame > 0 ? m_frames.getLogFrame(frame - 1).marker() : 0;
        while (frame < end) {
            const auto run = m_frames.recordedRun(frame);
            // The run is cut at the end of the view. The inner loop moves `frame` on, so the outer
            // one then asks for the next run.
            for (const eLogFrame& each : run.first(std::min<std::size_t>(run.size(), end - frame))) {
                // Numbers 0, 3, 3, 0, 4 give dots at the first 3 and at the 4; a return to 0 gives
                // none.
                if (each.marker() != previous && each.marker() != 0) paintMarker(frame);
                previous = each.marker();
                ++frame;
            }
        }
    }

    void paintMarker(int frame) {
        // The dot sits on the upper edge of the time axis, half over the last strip, so it is
        // painted after both. The larger disc below leaves a rim.
        const PlotPoint centre{columnOf(frame) + 0.5f, float(m_view.strips.back().bottom())};
        m_picture.fillDisc(centre, m_view.scaled(5), timeBandEdge);
        m_picture.fillDisc(centre, m_view.scaled(4), markerDot);
    }

    const GraphSources& m_sources;
    const GraphView& m_view;
    Typefaces& m_faces;
    PixelBuffer& m_picture;
    const eFrameStore& m_frames;
    int m_line; ///< width of a thin line
    std::vector<TimeLine> m_timeGrid;
    std::vector<int> m_gaps; ///< the frames behind them
    std::vector<PixelSpan> m_marked;
};

} // namespace

std::vector<StripTexts> paintGraph(const GraphSources& sources, const GraphView& view, Typefaces& faces,
                                   PixelBuffer& picture) {
    // The painter lives for one picture only, so its lists start empty each time and its
    // references need not last longer.
    return GraphPainter(sources, view, faces, picture).paint();
}
