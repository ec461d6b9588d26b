/*
 * Turns the size of a window into the layout of a curve's graph, and a mouse position back into
 * cells. CurveRoom derives margins, plot height and axis lines from the pixels and the text
 * height, and CurveLabels asks it for the same lines to put numbers on them. The points that
 * curvePoints computes for a plot are what cellsUnder searches, so both must be given the same
 * plot. Nothing is kept between calls.
 */
#include "Application/graphs/curveLayout.h"

#include "Application/memoryMap/memoryMapTable.h"
#include "Application/tables/tableModel.h"

#include <algorithm>
#include <cmath>

namespace {

bool hasDecimals(const eMemoryMapEntry& entry) {
    return entry.divider > 1 || entry.usesImperialUnits();
}

wxString titleOf(const eMemoryMapTblEntry& entry, const char* withUnit) {
    const wxString unit = entry.getUnitText();
    return unit.empty() ? entry.desc : wxString::Format(withUnit, entry.desc, unit);
}

// Projects the mouse onto the line and clamps the foot to its two ends, so beyond an end the
// distance to that end counts. Two equal points have length 0, which would divide by zero; the
// distance is then the one to that point.
double squaredDistance(PixelPoint mouse, PixelPoint from, PixelPoint to) {
    const double dx = to.x - from.x, dy = to.y - from.y, length = dx * dx + dy * dy;
    const double x = mouse.x - from.x, y = mouse.y - from.y;
    const double along = length > 0 ? std::clamp((x * dx + y * dy) / length, 0.0, 1.0) : 0;
    return std::pow(x - along * dx, 2) + std::pow(y - along * dy, 2);
}

/// The nearest of all points (`span` 0) or lines (1) within reach; the first of equals.
std::optional<CellRange> nearest(PixelPoint mouse, const std::vector<PixelPoint>& points, int span,
                                 int reach) {
    std::optional<CellRange> found;
    double least = reach * reach;
    // The size becomes a signed int first: with no points, or a single one and span 1, the index
    // starts at -1 and the loop does not run. Counting down while equal distances replace the find
    // lets the lowest index win.
    for (int i = int(points.size()) - 1 - span; i >= 0; --i) {
        const double distance = squaredDistance(mouse, points[i], points[i + span]);
        if (distance > least) continue;
        least = distance;
        found = CellRange{{i, 0}, {i + span, 0}};
    }
    return found;
}

} // namespace

int CurveRoom::topMargin() const {
    // The highest label stands half above the plot.
    return std::max(textHeight / 2, 7 * zoom);
}

int CurveRoom::plotHeight() const {
    const int bottomMargin = std::max(40 * zoom, 2 * (textHeight + 8 * zoom));
    return std::max(1, height - topMargin() - bottomMargin);
}

int CurveRoom::intervals() const {
    // With text 16 high, a plot of 200 gives 20 per step, less than 21.6, so 5 steps. A plot of 90
    // would leave only 18 for each of those 5, less than 19.2, so 3.
    const int count = plotHeight() / 10.0 < 1.35 * textHeight ? 5 : 10;
    return double(plotHeight()) / count < 1.2 * textHeight ? 3 : count;
}

std::vector<double> CurveRoom::levels(double lowest, double highest) const {
    const double step = 1.0 / intervals(), range = highest - lowest;
    // From -50 to 150, zero lies at 0.25. With 10 steps the lines run from 0.05 to 0.95, that is
    // from -40 to 140, and one falls exactly on 0. A range wholly above 0 counts from the bottom,
    // one wholly below from the top.
    const double zero = range > 0 ? std::clamp(-lowest / range, 0.0, 1.0) : 0;
    std::vector<double> levels;
    // The small allowance catches rounding: 0.3 / 0.1 comes out just under 3, and the cast would
    // drop the lowest line.
    for (int i = -int(zero / step + 1e-6); zero + i * step < 1 + 1e-6; ++i)
        levels.push_back(zero + i * step);
    return levels;
}

PixelRect CurveRoom::plot(int labelWidth) const {
    const int left = labelWidth + 15 * zoom + textHeight, right = textHeight / 2 + 12 * zoom;
    return {left, topMargin(), std::max(1, width - left - right), plotHeight()};
}

CurveLabels::CurveLabels(const eTable3DCfg& model, const CurveRoom& room)
    : valueTitle(titleOf(model.table(), "%s [%s]")) {
    const eMemoryMapTblEntry& table = model.table();
    const double lowest = table.getMinDisplay(), highest = table.getMaxDisplay();
    levels = room.levels(lowest, highest);
    const int decimals = hasDecimals(table), parts = decimals ? 10 : 1;
    for (const double level : levels) {
        const double value = std::round(std::lerp(lowest, highest, level) * parts) / parts;
        values.push_back(wxString::Format("%.*f", decimals, value + 0.0)); // no "-0"
    }
    const eMemoryMapTblEntry* axis = model.axis(TableSide::x);
    if (!axis) return;
    axisTitle = titleOf(*axis, "%s (%s)");
    for (int i = 0; i < model.getColumnCount(); ++i)
        breakpoints.push_back(
            wxString::Format(hasDecimals(*axis) ? "%.1f" : "%.0f", model.getBin(TableSide::x, i, true)));
}

// Pixels count downwards, so the height is subtracted from the bottom: in a plot 200 high, a
// fraction of 0.25 lies 50 above it.
std::vector<PixelPoint> curvePoints(const eTable3DCfg& model, const PixelRect& plot) {
    std::vector<PixelPoint> points;
    for (int i = 0; i < model.getColumnCount(); ++i)
        points.push_back({plot.x + int(float(plot.width) * model.getBinFraction(TableSide::x, i)),
                          plot.bottom() - int(float(plot.height) * model.getColourFraction({i, 0}))});
    return points;
}

std::optional<CellRange> cellsUnder(PixelPoint mouse, const std::vector<PixelPoint>& points,
                                    const PixelRect& plot, int zoom) {
    // Points go first and reach further than lines, so a cell can be held even where a line passes
    // closer to the mouse. This test ignores the rim; only lines need the mouse in or near the
    // plot.
    if (const auto point = nearest(mouse, points, 0, 7 * zoom)) return point;
    const int rim = 8 * zoom;
    const bool isInPlot = mouse.x >= plot.x - rim && mouse.x < plot.right() + rim &&
                          mouse.y >= plot.y - rim && mouse.y < plot.bottom() + rim;
    return isInPlot ? nearest(mouse, points, 1, 6 * zoom) : std::nullopt;
}
