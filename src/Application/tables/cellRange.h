#pragma once

#include <optional>

/// A cell by column and row; row 0 is the lowest on the screen.
struct TableCell {
    int x = 0;
    int y = 0;

    bool operator==(const TableCell&) const = default;
};

/// A rectangle of cells, both corners included. Empty when a corner lies beyond the other.
struct CellRange {
    TableCell first; ///< lowest column and row
    TableCell last;

    static CellRange between(TableCell a, TableCell b);

    int columns() const { return last.x - first.x + 1; }
    int rows() const { return last.y - first.y + 1; }
    bool isEmpty() const { return columns() < 1 || rows() < 1; }
    bool contains(TableCell cell) const {
        return cell.x >= first.x && cell.x <= last.x && cell.y >= first.y && cell.y <= last.y;
    }
    CellRange within(const CellRange& other) const;
    bool covers(const CellRange& other) const { return contains(other.first) && contains(other.last); }
    /// The smallest range that holds both.
    CellRange joined(const CellRange& other) const;
    bool operator==(const CellRange&) const = default;
};
inline constexpr CellRange noCells{{0, 0}, {-1, -1}};

/// The cell under the keyboard, and the cells that are selected. It never leaves the table.
///
/// A breakpoint beside the cells can be selected in their place, or nothing at all: the next number must not
/// replace the one behind which the keyboard has left the table. Then no cell is selected, so that whatever
/// changes the selected cells changes none; the next cell that is selected ends it.
class CellSelection {
public:
    /// Takes over the size of the table; what lies outside comes back in.
    void setTableSize(int columns, int rows);

    TableCell cursor() const { return m_cursor; }
    const CellRange& cells() const { return m_cells; }
    /// The cell or breakpoint from which the keyboard goes on. The breakpoint of column x is (x, −1), that of
    /// row y is (columns, y).
    TableCell place() const { return m_breakpoint.value_or(m_cursor); }
    bool hasPlace() const { return m_hasPlace; } ///< else nothing is selected

    /// Moves the cursor. Extending, everything between it and the cell where the selection began is selected;
    /// else the cell alone.
    void moveTo(TableCell cell, bool extend = false);
    /// Selects without the cursor; nothing when the cells lie outside the table.
    void select(const CellRange& cells);
    void selectAll() { select(m_table); }
    void selectColumn(int x);
    void selectRow(int y);
    void selectBreakpoint(TableCell place);
    void selectNothing();

private:
    void setCells(const CellRange& cells);
    TableCell clamped(TableCell cell) const;

    CellRange m_table;
    TableCell m_cursor;
    TableCell m_anchor; ///< where the selection began
    CellRange m_cells;
    std::optional<TableCell> m_breakpoint;
    bool m_hasPlace = true;
};
