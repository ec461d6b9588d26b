/*
 * Paints the graph of a one-row table in two layers. The background measures the value labels, has
 * the room derive the plot from the widest one, and then draws grounds, lines and texts around
 * that rectangle. It returns the plot, and `paintCurve` needs that same rectangle, since the
 * filled area has to end at the plot's lower edge. The curve goes over the background at pixel
 * points which the caller has already worked out. Line widths, gaps and dots grow with the room's
 * zoom.
 */
#include "UI/tables/curvePainter.h"

#include "Foundation/settings/appSettings.h"
#include "UI/framework/colours.h"
#include "UI/framework/fittingTitle.h"

#include <wx/dc.h>

#include <algorithm>
#include <cmath>

namespace {

void paintLines(wxDC& dc, const CurveBackground& graph, const wxRect& plot, const std::vector<int>& columns,
                const std::vector<int>& levels) {
    // The ticks are drawn outside the plot, below and to the left, so they take their room from
    // the margins.
    const int right = plot.x + plot.width, bottom = plot.y + plot.height, tick = 4 * graph.room.zoom;
    dc.SetPen(colourOf(graph.colours.gridLines));
    for (const int x : columns)
        dc.DrawLine(x, plot.y, x, bottom);
    for (const int y : levels)
        dc.DrawLine(plot.x, y, right, y);

    dc.SetPen(colourOf(graph.colours.frame));
    // Without the transparent brush the frame would be filled and cover the grid lines just drawn.
    dc.SetBrush(*wxTRANSPARENT_BRUSH);
    // A rectangle of width w ends at pixel x + w - 1. One more puts the frame onto `right` and
    // `bottom`, where the outermost grid lines lie.
    dc.DrawRectangle(plot.x, plot.y, plot.width + 1, plot.height + 1);
    for (const int x : columns)
        dc.DrawLine(x, bottom, x, bottom + tick);
    for (const int y : levels)
        dc.DrawLine(plot.x - tick, y, plot.x, y);
}

void paintTexts(wxDC& dc, const CurveBackground& graph, const wxRect& plot, const std::vector<int>& columns,
                const std::vector<int>& levels) {
    const CurveLabels& labels = graph.labels;
    const int zoom = graph.room.zoom, height = graph.room.textHeight, bottom = plot.y + plot.height;
    const auto widthOf = [&](const wxString& text) { return dc.GetTextExtent(text).x; };

    dc.SetTextForeground(colourOf(graph.colours.labels));
    // `levels` is made from `labels.levels`, so `labels.values` has to hold a text for each of
    // those. In the same way each breakpoint label needs its column.
    for (std::size_t i = 0; i < levels.size(); ++i)
        dc.DrawText(labels.values[i], plot.x - 6 * zoom - widthOf(labels.values[i]), levels[i] - height / 2);
    int taken = 0; // up to here; a label that would touch the one before is left out
    for (std::size_t i = 0; i < labels.breakpoints.size(); ++i) {
        const int width = widthOf(labels.breakpoints[i]);
        // Centred below its column, but kept inside the room: with a room of 200 and a label of
        // 30, the column at 195 would give 180, and the label starts at 169 instead.
        const int left = std::min(columns[i] - width / 2, graph.room.width - width - 1);
        if (left <= taken) continue;
        dc.DrawText(labels.breakpoints[i], left, bottom + 5 * zoom);
        // Three zoomed pixels stay free between labels. One that starts at 40 and is 20 wide sets
        // this to 63 at zoom 1, so the next has to start at 64 or later.
        taken = left + width + 3 * zoom;
    }

    dc.SetTextForeground(colourOf(graph.colours.text));
    const wxString axisTitle = fittingTitle(labels.axisTitle, dc, graph.room.width);
    const int middle = plot.x + (plot.width - widthOf(axisTitle)) / 2;
    const int rightmost = graph.room.width - widthOf(axisTitle);
    // Centred below the plot, moved left where it would leave the room, and never started left of
    // 0.
    dc.DrawText(axisTitle, std::max(std::min(middle, rightmost), 0), bottom + 9 * zoom + height);
    // A title that is longer than the plot is high goes on beside the labels below.
    const wxString valueTitle = fittingTitle(labels.valueTitle, dc, graph.room.height);
    const int length = widthOf(valueTitle);
    // The rotated text runs upwards from `start`, so a start below `length` would cut off its end
    // at the top. With a plot from 10 to 110 and a title of 140, centring gives 130, and 140 is
    // taken.
    const int start = std::max(plot.y + (plot.height + length) / 2, length);
    dc.DrawRotatedText(valueTitle, 2 * zoom, start, 90);
}

void paintFilledArea(wxDC& dc, Rgb colour, const std::vector<PixelPoint>& points, int bottom) {
    // The outline starts at the lower right, goes to the lower left and then along the points from
    // left to right; the polygon closes itself. It needs at least one point.
    std::vector<wxPoint> corners{{points.back().x, bottom}, {points.front().x, bottom}};
    for (const auto& [x, y] : points)
        corners.emplace_back(x, y);
    dc.SetPen(*wxTRANSPARENT_PEN);
    dc.SetBrush(colourOf(colour));
    dc.DrawPolygon(int(corners.size()), corners.data());
}

} // namespace

PixelRect CurveBackground::paintBackground(wxDC& dc) const {
    // The font has to be set before anything is measured: the label width decides where the plot
    // begins.
    dc.SetFont(font);
    int labelWidth = 0;
    for (const wxString& label : labels.values)
        labelWidth = std::max(labelWidth, dc.GetTextExtent(label).x);
    const PixelRect plot = room.plot(labelWidth);

    std::vector<int> columns, levels;
    for (const float fraction : binFractions)
        columns.push_back(plot.x + int(float(plot.width) * fraction));
    // Levels are fractions of the plot's height counted from below, while pixels count from above:
    // 0.25 of a plot 200 high lies 50 above its bottom.
    for (const double level : labels.levels)
        levels.push_back(plot.bottom() - int(std::lround(level * plot.height)));

    const wxRect place(plot.x, plot.y, plot.width, plot.height);
    // The grounds come first, since each later step paints over the earlier ones.
    fill(dc, wxSize(room.width, room.height), colours.background);
    fill(dc, place, colours.plot);
    paintLines(dc, *this, place, columns, levels);
    paintTexts(dc, *this, place, columns, levels);
    return plot;
}

void paintCurve(wxDC& dc, const CurveBackground& background, const PixelRect& plot,
                const std::vector<PixelPoint>& points, const CurveMarks& marks) {
    const CurveColours& colours = background.colours;
    const int zoom = background.room.zoom, last = int(points.size()) - 1;
    // Draws the segments from point `from` to point `to`. Both ends are clamped, so a caller may
    // ask for one point more than there is on either side.
    const auto join = [&](int from, int to, Rgb colour, int width) {
        dc.SetPen(wxPen(colourOf(colour), width));
        for (int i = std::max(from, 0); i < std::min(to, last); ++i)
            dc.DrawLine(points[i].x, points[i].y, points[i + 1].x, points[i + 1].y);
    };
    const auto dot = [&](int i, int radius, Rgb inside, Rgb outline, int width) {
        dc.SetPen(wxPen(colourOf(outline), width));
        dc.SetBrush(colourOf(inside));
        dc.DrawCircle(points[i].x, points[i].y, radius * zoom);
    };

    if (appSettings().getValue(Option::filled2DTables))
        paintFilledArea(dc, colours.filledArea, points, plot.bottom());
    join(0, last, colours.curve, zoom + 1);
    if (marks.selected)
        join(marks.selected->first.x - 1, marks.selected->last.x + 1, colours.accent, zoom + 2);
    // Only the segments between the hovered cells: a single hovered point colours no line here and
    // gets its larger dot below.
    if (marks.hovered) join(marks.hovered->first.x, marks.hovered->last.x, colours.hover, zoom + 1);

    for (int i = 0; i <= last; ++i) {
        const TableCell cell{i, 0};
        // Holds only when exactly this one cell is hovered, and goes before the selection. The two
        // ends of a hovered line keep their usual dots.
        if (marks.hovered == CellRange{cell, cell}) {
            dot(i, 6, colours.hover, colours.hoverOutline, zoom + 1);
            dot(i, 3, colours.curve, colours.curve, 1);
        } else if (marks.selected && marks.selected->contains(cell)) {
            dot(i, 4, colours.accent, colours.selectedOutline, 1);
        } else {
            dot(i, 3, colours.plot, colours.pointOutline, zoom);
        }
    }
}
