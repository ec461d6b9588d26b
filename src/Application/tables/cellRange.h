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
/// As in any spreadsheet, the keyboard stays where the selection began, only the other end moves, and all
/// selected cells take one number. Behind a paste or a click on a breakpoint it may be meant for one value
/// alone, so the cells take operations only.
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
    /// The cell or breakpoint from which the keyboard goes on; to extend the selection, from its other end.
    /// The breakpoint of column x is (x, −1), that of row y is (columns, y).
    TableCell place(bool extends = false) const { return m_breakpoint.value_or(extends ? m_end : m_cursor); }
    bool hasPlace() const { return m_hasPlace; } ///< else nothing is selected
    bool takesNumber() const { return m_takesNumber; }

    /// Selects the cell alone. Extending, everything between it and the cursor, which stays.
    void moveTo(TableCell cell, bool extend = false);
    /// Selects a block, with the cursor in its upper left corner; nothing when it lies outside the table.
    void select(const CellRange& cells);
    void selectAll() { setCells(m_table); }
    /// As a click on a breakpoint does.
    void selectColumn(int x);
    void selectRow(int y);
    void selectBreakpoint(TableCell place);
    void selectNothing();
    /// A single one still takes a number.
    void keepForOperations() { m_takesNumber &= m_cells.first == m_cells.last; }

private:
    void setCells(const CellRange& cells, bool takesNumber = true);
    TableCell clamped(TableCell cell) const;

    CellRange m_table;
    TableCell m_cursor;
    TableCell m_end; ///< the corner that moves
    CellRange m_cells;
    std::optional<TableCell> m_breakpoint;
    bool m_hasPlace = true;
    bool m_takesNumber = true;
};
