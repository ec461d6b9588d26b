/*
 * Reads the value of each trace at one column of a log graph and arranges the values beside a
 * vertical line. The constructor does the work strip by strip: it samples the traces, places a box
 * for each value, and at the end notes which marks of the strips the boxes touch. `bounds` and
 * `draw` only go over these results, so a cursor at another column is a new object.
 */
#include "Application/logView/graphCursor.h"

#include "Application/liveData/liveData.h"
#include "Application/logView/slotContent.h"
#include "Application/plot/labelPlaces.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/settings/namedColours.h"

namespace {

using Readout = GraphCursor::Readout;

constexpr SchemeColour cursorLine{{0, 0, 128}, {64, 64, 255}};

struct Reading {
    int frame;
    float value;
};

// Two frames are fetched because a place behind a frame's last sample needs the first sample of
// the next. With 4 samples per frame, position 10.9 gives place 3.6, between samples 3 and 4.
// Without samples the value is NAN.
Reading readAt(const Trace& trace, const GraphView& view, int x, int frameCount) {
    const int perFrame = trace.samplesPerFrame();
    const double position = view.firstFrame + x / view.pixelsPerFrame() + trace.frameShift();
    const int frame = std::min(static_cast<int>(position), frameCount - 1);
    std::vector<float> room;
    const std::span<const float> samples = trace.samples(frame, std::min(frame + 2, frameCount), room);
    if (samples.empty()) return {frame, NAN};

    // The cap holds the place at the last sample fetched. `part` is 0 there, so the early return
    // also keeps `before + 1` below inside the samples.
    const double place = std::min((position - frame) * perFrame, samples.size() - 1.0);
    const auto before = static_cast<std::size_t>(place);
    const auto part = static_cast<float>(place - before);
    if (part == 0) return {frame, samples[before]};
    // These traces show the nearer sample, the later one from a half on, and no value in between.
    if (trace.isStepped() || view.drawMode == DrawMode::lineAndPoints)
        return {frame, samples[before + (part >= 0.5f)]};
    return {frame, samples[before] + part * (samples[before + 1] - samples[before])};
}

void placeBeside(Readout& readout, bool isLeft, const GraphView& view, const Strip& strip, int x) {
    PixelRect& place = readout.box.place;
    place.x = isLeft ? x - view.band() - place.width : x + view.band();
    // The top limit is applied last, so a box higher than its strip starts at the strip's top and
    // sticks out below.
    place.y = std::max(std::min(readout.y - place.height / 2, strip.bottom() - place.height), strip.top);
}

// Gives all readouts of a strip boxes of one size in columns. They are sorted by height first, so
// places run in the order of the traces on the screen; traces at the same height keep their order.
// Places and readouts belong together by index.
void placeInColumns(std::vector<Readout>& readouts, const GraphView& view, const Strip& strip, int x) {
    std::ranges::stable_sort(readouts, {}, &Readout::y);
    std::vector<int> middles;
    PixelRect largest;
    for (const Readout& readout : readouts) {
        middles.push_back(readout.y);
        largest.width = std::max(largest.width, readout.box.place.width);
        largest.height = readout.box.place.height;
    }
    const int gap = view.scaled(1);
    // The size asked for includes a gap that the boxes do not fill, so neighbours stay apart.
    const std::vector<PixelRect> places = layoutLabelColumns(middles, view.placeOf(strip), x, view.band(),
                                                             largest.width + gap, largest.height + gap);
    for (std::size_t i = 0; i < readouts.size(); ++i) {
        readouts[i].box.place = {places[i].x, places[i].y, largest.width, largest.height};
        readouts[i].hasLeader = true;
    }
}

} // namespace

GraphCursor::GraphCursor(const GraphSources& sources, const GraphView& view, Typefaces& faces, int x,
                         std::span<const StripTexts> texts)
    : m_line{x, 0, view.scaled(1), view.height} {
    for (const Strip& strip : view.strips) {
        // Each side has its value at its side of the line. Groups need a list, and so does the window's edge.
        std::vector<Readout> readouts;
        bool needsList = false;
        // Strip 3, for example, has the slots 6 and 7.
        for (const int slotNumber : {2 * strip.index, 2 * strip.index + 1}) {
            const SlotContent slot(sources, view, slotNumber);
            const ValueRange range = slot.range();
            for (const Trace& trace : slot.traces) {
                const auto [frame, value] = readAt(trace, view, x, sources.live.frames.storedFrameCount());
                m_frame = frame;
                const wxString number = trace.element ? wxString::Format("%d: ", trace.element) : wxString();
                // A value that is not finite has no height on the axis, so its box goes to the
                // middle of the strip.
                const int y = std::isfinite(value)
                                  ? static_cast<int>(ValueAxis(view, strip, trace, range).yOf(value))
                                  : strip.top + strip.height / 2;
                readouts.push_back(
                    {{view, view.stripFont(faces), number + trace.textOf(value), trace.colour}, y});
                placeBeside(readouts.back(), slot.isLeft, view, strip, x);
                const PixelRect& place = readouts.back().box.place;
                // One element of a group, or one box beyond the left or right edge, sends the
                // whole strip to columns, since boxes moved singly could cover each other.
                needsList = needsList || trace.element || place.x < 0 || place.right() > view.width;
            }
        }
        if (needsList) placeInColumns(readouts, view, strip, x);
        m_readouts.insert(m_readouts.end(), readouts.begin(), readouts.end());
    }
    // This waits until all boxes have their final places, as each mark is tested against the boxes
    // of all strips. The flags stand in the order of `marks()`.
    for (const StripTexts& strip : texts) {
        StripTexts::Hidden hidden;
        for (const GraphMark& mark : strip.marks())
            hidden.push_back(std::ranges::any_of(m_readouts, [&](const Readout& each) {
                return !intersection(frameOf(each), mark.box.place).isEmpty();
            }));
        if (std::ranges::count(hidden, true) > 0) m_hidden.push_back({&strip, std::move(hidden)});
    }
}

// One line width is added on each side: a box at 50 that is 40 wide gets, with a line of 2, a
// frame at 48 that is 44 wide.
PixelRect GraphCursor::frameOf(const Readout& readout) const {
    const PixelRect& box = readout.box.place;
    const int line = m_line.width;
    return {box.x - line, box.y - line, box.width + 2 * line, box.height + 2 * line};
}

PixelRect GraphCursor::bounds() const {
    const int smoothing = 2 * m_line.width;
    PixelRect all{m_line.x - smoothing, 0, m_line.width + 2 * smoothing, m_line.height};
    for (const Readout& readout : m_readouts)
        all = boundingBox(all, frameOf(readout));
    // Hiding marks changes the picture too, so their area belongs to the bounds even where no box
    // lies.
    for (const auto& [texts, marks] : m_hidden)
        all = boundingBox(all, texts->hiddenArea(marks));
    return all;
}

// The order matters. Marks are hidden first, or that would wipe out parts of the line. The frames
// are filled rectangles, so all of them come before the first box; otherwise one could cover a
// neighbour's value.
void GraphCursor::draw(PixelBuffer& picture) const {
    for (const auto& [texts, marks] : m_hidden)
        texts->hide(marks, picture);
    picture.fill(m_line, cursorLine.in(appSettings().darkModeActive));
    for (const Readout& readout : m_readouts) {
        const PixelRect& place = readout.box.place;
        // From the trace's height on the line to the middle of the box's side that faces the line.
        const PlotPoint leader[] = {
            {m_line.x + 0.5f, readout.y + 0.5f},
            {float(place.x < m_line.x ? place.right() : place.x), place.y + place.height / 2.0f}};
        if (readout.hasLeader) picture.drawLine(leader, {readout.box.colour, float(m_line.width)});
    }
    for (const Readout& readout : m_readouts)
        picture.fill(frameOf(readout), Colours::text.in(appSettings().darkModeActive));
    for (const Readout& readout : m_readouts)
        readout.box.draw(picture);
}
