/*
 * Divides a view into cells, breakpoints and axis titles, and finds the cell for a pixel. The
 * constructor fixes the cell size as a fraction and the upper left corner of the cells; all
 * rectangles are then derived from rounded edges. Hit tests go through the same rectangles, so a
 * click meets what is painted. Rows count from the bottom, pixels from the top.
 */
#include "UI/tables/gridGeometry.h"

#include "UI/framework/displayScale.h"

#include <algorithm>
#include <cmath>

namespace {

/// Beside the cells, in cells: the breakpoints with the title behind them.
struct Margins {
    double width;
    double height;
};
// A curve has room for the breakpoints alone. A table adds 0.75 of a cell's width and 0.95 of its
// height for the titles.
Margins marginsOf(int rows) {
    return rows == 1 ? Margins{1.5, 1} : Margins{2.25, 1.95};
}
constexpr double breakpointWidth = 1.5;

const wxSize leastCell{24, 13};

} // namespace

// Rounded up, so that the margins still fit: 8 columns of 40 pixels in a table give (8 + 2.25) *
// 40 = 410.
wxSize GridGeometry::sizeFor(const wxSize& cell, int columns, int rows) {
    const Margins margins = marginsOf(rows);
    return {static_cast<int>(std::ceil((columns + margins.width) * cell.x)),
            static_cast<int>(std::ceil((rows + margins.height) * cell.y))};
}

wxSize GridGeometry::leastSize(int columns, int rows) {
    return sizeFor(scaled(leastCell), columns, rows);
}

GridGeometry::GridGeometry(const wxSize& view, const wxPoint& origin, int columns, int rows, AxesPlace place)
    : m_columns(columns), m_rows(rows), m_cells(origin),
      m_yAxisIsLeft(rows > 1 && (place == AxesPlace::leftAndBottom || place == AxesPlace::leftAndTop)),
      m_xAxisIsOnTop(rows > 1 && place == AxesPlace::leftAndTop) {
    const Margins margins = marginsOf(rows);
    const wxSize least = scaled(leastCell);
    // Below the least cell size the grid becomes larger than the view. The size stays a fraction,
    // so that rounding does not add up over the columns.
    m_cellWidth = std::max<double>(view.x / (columns + margins.width), least.x);
    m_cellHeight = std::max<double>(view.y / (rows + margins.height), least.y);
    if (m_yAxisIsLeft) m_cells.x += static_cast<int>(std::lround(margins.width * m_cellWidth));
    if (m_xAxisIsOnTop) m_cells.y += static_cast<int>(std::lround(margins.height * m_cellHeight));
}

// Rounds the edge and not the width: cells 33.4 wide have edges at 0, 33, 67 and 100, and
// neighbours share each of them.
int GridGeometry::xEdge(int column) const {
    return m_cells.x + static_cast<int>(std::lround(column * m_cellWidth));
}

int GridGeometry::yEdge(int rowFromTop) const {
    return m_cells.y + static_cast<int>(std::lround(rowFromTop * m_cellHeight));
}

wxRect GridGeometry::cellRect(TableCell cell) const {
    const int breakpointsWidth = static_cast<int>(std::lround(breakpointWidth * m_cellWidth));
    const int breakpointsHeight = static_cast<int>(std::lround(m_cellHeight));
    int left = xEdge(cell.x), right = xEdge(cell.x + 1);
    // With three rows, row 0 lies between edges 2 and 3. Row -1 starts at the lower edge of the
    // cells, where the breakpoints stand unless they are on top.
    int top = yEdge(m_rows - cell.y - 1), bottom = yEdge(m_rows - cell.y);
    if (cell.x == m_columns) {
        if (m_yAxisIsLeft) left = m_cells.x - breakpointsWidth;
        right = left + breakpointsWidth;
    }
    if (cell.y == -1) {
        if (m_xAxisIsOnTop) top = m_cells.y - breakpointsHeight;
        bottom = top + breakpointsHeight;
    }
    return {left, top, right - left, bottom - top};
}

wxRect GridGeometry::cellsRect(const CellRange& cells) const {
    return cellRect(cells.first).Union(cellRect(cells.last));
}

wxRect GridGeometry::xTitleRect() const {
    const wxRect breakpoints = cellRect({0, -1});
    // What the margin leaves beside the breakpoints, which take one cell's height. For a curve
    // this is 0.
    const int height = static_cast<int>(std::lround((marginsOf(m_rows).height - 1) * m_cellHeight));
    // `GetBottom` is the last pixel inside, hence the 1.
    return {xEdge(0), m_xAxisIsOnTop ? breakpoints.y - height : breakpoints.GetBottom() + 1,
            xEdge(m_columns) - xEdge(0), height};
}

wxRect GridGeometry::yTitleRect() const {
    const wxRect breakpoints = cellRect({m_columns, 0});
    const int width =
        static_cast<int>(std::lround((marginsOf(m_rows).width - breakpointWidth) * m_cellWidth));
    return {m_yAxisIsLeft ? breakpoints.x - width : breakpoints.GetRight() + 1, yEdge(0), width,
            yEdge(m_rows) - yEdge(0)};
}

// Points outside end up in the outermost column or row, since both loops stop there.
TableCell GridGeometry::nearestCell(const wxPoint& point) const {
    int column = 0, rowFromTop = 0;
    while (column < m_columns - 1 && point.x >= xEdge(column + 1))
        ++column;
    while (rowFromTop < m_rows - 1 && point.y >= yEdge(rowFromTop + 1))
        ++rowFromTop;
    return {column, m_rows - 1 - rowFromTop};
}

std::optional<TableCell> GridGeometry::cellAt(const wxPoint& point) const {
    const TableCell nearest = nearestCell(point);
    // Tries the nearest cell, then the breakpoint of its column and that of its row. Titles and
    // the corner between the breakpoints belong to none. A curve has no y axis, so its place is
    // left out.
    for (const TableCell cell : {nearest, {nearest.x, -1}, {m_columns, nearest.y}})
        if (cellRect(cell).Contains(point) && !(isCurve() && cell.x == m_columns)) return cell;
    return std::nullopt;
}

std::optional<TableCell> GridGeometry::neighbour(TableCell place, TableCell step) const {
    constexpr int across = 2; // pixels behind the border
    const wxRect rect = cellRect(place);
    // Goes by pixels and not by indices, so that breakpoints on the left or on top are found where
    // they are seen: with the axis on the left, a step left from column 0 meets the row's
    // breakpoint. Up is positive in `step`, hence the minus.
    const wxPoint middle = rect.GetPosition() + rect.GetSize() / 2;
    return cellAt(
        {middle.x + step.x * (rect.width / 2 + across), middle.y - step.y * (rect.height / 2 + across)});
}

// Whole numbers are the middles of cells: in a grid of 4 rows, y = 0 lies 3.5 cell heights below
// the top.
wxRealPoint GridGeometry::pointAt(double x, double y) const {
    return {m_cells.x + (x + 0.5) * m_cellWidth, m_cells.y + (m_rows - y - 0.5) * m_cellHeight};
}
