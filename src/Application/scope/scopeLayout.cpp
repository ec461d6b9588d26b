/*
 * Turns a decoded capture and the user's view of it into a figure of bars, dots and texts, without
 * painting anything. `layoutScope` stacks the lanes of a table from top to bottom, handing each
 * drawing function a `ScopeLane` that refers to the one shared figure, and ends with the time axis
 * and the readouts. Since the figure is painted in the order of its lists, the order of the calls
 * is the order of the layers: cursor band, then for each lane its grid, its content and its
 * separators.
 */
#include "Application/scope/scopeLayout.h"

#include "Application/scope/scopeLanes.h"

#include <cmath>

namespace {

constexpr SchemeColour cursorBand{{224, 240, 240}, {38, 38, 38}};
constexpr SchemeColour minorGrid{{216, 216, 216}, {80, 80, 80}};
constexpr SchemeColour majorGrid{{176, 176, 176}, {64, 64, 64}};
constexpr SchemeColour separatorTop{{176, 176, 192}, {96, 96, 96}};
constexpr SchemeColour separatorBottom{{153, 153, 153}, {96, 96, 96}};
constexpr SchemeColour axisGround{{176, 176, 192}, {64, 64, 64}};
constexpr SchemeColour axisLine{{96, 96, 160}, {96, 96, 96}};
constexpr SchemeColour startText{{255, 0, 0}, {255, 0, 0}};

// At a height of 400 the lanes share 375 units and come out, rounded down, as 93, 46, 46, 93 and
// 93. With four gaps of 3 the last one ends at 383, just where the axis of 17 begins.
constexpr int belowLanes = 25, betweenLanes = 3, axisHeight = 17, axisPoints = 11;
constexpr double millisecond = 10;

struct LaneRow {
    double share; ///< of the height
    void (*draw)(const ScopeLane& lane);
};
// The shares add up to 1; a new lane has to take its part from the others, or the last lane would
// run into the time axis.
constexpr LaneRow lanes[] = {
    {0.25, drawPrimaryTrigger},
    {0.125, [](const ScopeLane& lane) { drawCam(lane, 0); }},
    {0.125, [](const ScopeLane& lane) { drawCam(lane, 1); }},
    {0.25, drawIgnition},
    {0.25, drawInjection},
};

/// Calls `visit (milliseconds, x)` for the multiples of `step` in view.
template <typename Visit>
void forMilliseconds(const ScopeView& view, int step, const Visit& visit) {
    // The first multiple behind the left border: from position 234, which is 23.4 ms, a step of 5
    // gives 23 / 5 * 5 + 5 = 25. One that lies exactly on the border is skipped. The step must not
    // be 0.
    const int first = static_cast<int>(view.viewport.position() / millisecond) / step * step + step;
    for (int ms = first, x; (x = view.viewport.xOf(ms * millisecond)) < view.width; ms += step)
        visit(ms, x);
}

void drawGrid(const ScopeView& view, const ScopeLane& lane) {
    constexpr int major = 10;
    forMilliseconds(view, view.viewport.zoom() < 0.5f ? major : 1, [&](int ms, int x) {
        // Moved down by the gap, the line also bridges the space to the next lane. A dash of 1
        // makes it dotted.
        lane.add({{x, lane.top + betweenLanes, 1, lane.height}, ms % major == 0 ? majorGrid : minorGrid, 1});
    });
}

int millisecondsPerLabel(float zoom) {
    // Up to zoom 1 the step grows as the zoom shrinks, which keeps labels apart: 10 ms at zoom 1,
    // 20 ms at 0.5.
    return zoom <= 1 ? static_cast<int>(10 / zoom) : zoom < 4 ? 5 : zoom < 8 ? 2 : 1;
}

void drawTimeAxis(const ScopeView& view, int top, ScopeFigure& figure) {
    figure.bars.push_back({{0, top, view.width, axisHeight + 1}, axisGround});
    figure.bars.push_back({{0, top, view.width, 1}, axisLine});
    forMilliseconds(view, millisecondsPerLabel(view.viewport.zoom()), [&](int ms, int x) {
        figure.labels.push_back({.text = wxString() << ms,
                                 .x = x,
                                 .y = top,
                                 .anchor = ScopeFigure::Label::centre,
                                 .points = axisPoints,
                                 .bold = true,
                                 .ground = std::nullopt});
    });
}

/// The engine speed is the one at which the cursors are a revolution apart.
std::vector<ScopeFigure::Readout> readouts(const eDecodedScope& scope, const ScopeView& view) {
    const double start = view.cursorStart / millisecond, end = view.cursorEnd / millisecond;
    // Edges on either cursor count too, so cursors placed on two neighbouring edges give 2. The
    // limits are sorted because the user may drag to the left.
    const auto edges = std::ranges::count_if(scope.primaryEdges, [&](const eDecodedScope::PrimaryEdge& edge) {
        return edge.time >= std::min(view.cursorStart, view.cursorEnd) &&
               edge.time <= std::max(view.cursorStart, view.cursorEnd);
    });
    const auto angle =
        scope.primaryEdges.size() < 2 ? std::nullopt : scope.angleBetween(view.cursorStart, view.cursorEnd);
    // A distance of 20 ms gives 60'000 / 20 = 3000 RPM; the condition also keeps cursors at the
    // same place from dividing by zero. `mouseX` must be set here, which `layoutScope` checks.
    return {{wxString::Format("  t = %.3f ms", view.viewport.timeAt(*view.mouseX) / millisecond), 20},
            {wxString::Format(" ts = %.3f ms", start), 35, startText},
            {wxString::Format(" te = %.3f ms", end), 50},
            {wxString::Format(" dt = %.3f ms", std::abs(end - start)), 65},
            {wxString::Format(" RPM= %.1f", end > start ? 60'000 / (end - start) : 0.0), 89},
            {wxString::Format(" NE= %d", static_cast<int>(edges)), 104},
            {angle ? wxString::Format(L" CA= %.1f°", *angle) : wxString(" CA= n/a"), 119}};
}

} // namespace

ScopeFigure layoutScope(const ScopeData& scope, const ScopeView& view) {
    ScopeFigure figure;
    const int height = std::max(view.height, ScopeView::leastHeight);
    const int start = view.viewport.xOf(view.cursorStart), end = view.viewport.xOf(view.cursorEnd);
    figure.bars.push_back({{std::min(start, end), 0, std::abs(end - start), height}, cursorBand});

    // Scrolling moves the lanes and the axis up together, while the cursor band keeps its place
    // and spans the whole height.
    int top = -view.scrolledDown;
    for (const LaneRow& row : lanes) {
        const ScopeLane lane{scope, view, figure, top, static_cast<int>((height - belowLanes) * row.share)};
        drawGrid(view, lane);
        row.draw(lane);
        // Added after the content, the separators cover the upright lines that start at the lane's
        // top.
        lane.add({{0, top, view.width, 1}, separatorTop});
        lane.add({{0, top + 1, view.width, 1}, separatorBottom});
        top += lane.height + betweenLanes;
    }
    drawTimeAxis(view, height - view.scrolledDown - axisHeight, figure);

    if (view.mouseX) {
        figure.mouseX = *view.mouseX;
        figure.readouts = readouts(scope.decoded, view);
    }
    return figure;
}
