#pragma once

#include "Application/tables/cellRange.h"

#include <wx/gdicmn.h>

#include <optional>

/// On which sides of the cells the breakpoints stand; the numbers of the user's option.
enum class AxesPlace { rightAndBottom, leftAndBottom, leftAndTop };

/// Where the parts of a table grid lie.
///
/// Breakpoints count as cells beside the table: that of column x is (x, -1), that of row y is (columns, y).
/// Beyond them stand the titles of the axes; a curve has none. All edges are whole pixels, so that lines are
/// sharp and neighbours leave no gap.
class GridGeometry {
public:
    /// `view` is what the grid can fill, scrolled by `origin`.
    GridGeometry(const wxSize& view, const wxPoint& origin, int columns, int rows, AxesPlace place);

    /// The least size in which the numbers can be read. A smaller grid scrolls.
    static wxSize leastSize(int columns, int rows);
    /// The size of a grid with cells of this size.
    static wxSize sizeFor(const wxSize& cell, int columns, int rows);

    int columns() const { return m_columns; }
    int rows() const { return m_rows; }
    bool isCurve() const { return m_rows == 1; }

    wxRect cellRect(TableCell cell) const;
    wxRect cellsRect(const CellRange& cells) const;
    wxRect xTitleRect() const;
    wxRect yTitleRect() const;

    /// The cell or breakpoint under a point.
    std::optional<TableCell> cellAt(const wxPoint& point) const;
    /// What is drawn beside a cell or breakpoint, one step to the right or up.
    std::optional<TableCell> neighbour(TableCell place, TableCell step) const;
    /// The cell nearest to a point that may lie outside.
    TableCell nearestCell(const wxPoint& point) const;

    /// A place between cells as `OperatingPoint` counts, in pixels.
    wxRealPoint pointAt(double x, double y) const;

private:
    int xEdge(int column) const;
    int yEdge(int rowFromTop) const;

    int m_columns;
    int m_rows;
    double m_cellWidth;
    double m_cellHeight;
    wxPoint m_cells; ///< upper left corner
    bool m_yAxisIsLeft;
    bool m_xAxisIsOnTop;
};
