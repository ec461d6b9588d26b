/*
 * Holds the arithmetic of cell rectangles and the state of a table's selection. Nearly every
 * change of selection goes through setCells, which resets what the previous one left behind; the
 * cursor and the moving end are set beside it and kept inside the table.
 */
#include "Application/tables/cellRange.h"

#include <algorithm>

CellRange CellRange::between(TableCell a, TableCell b) {
    return {{std::min(a.x, b.x), std::min(a.y, b.y)}, {std::max(a.x, b.x), std::max(a.y, b.y)}};
}

CellRange CellRange::joined(const CellRange& other) const {
    // An empty range such as noCells has its first corner at 0, 0 and would pull the result there.
    if (isEmpty()) return other;
    return {{std::min(first.x, other.first.x), std::min(first.y, other.first.y)},
            {std::max(last.x, other.last.x), std::max(last.y, other.last.y)}};
}

// Ranges that do not meet give an empty one: columns 0 to 2 within 5 to 6 run from 5 to 2.
CellRange CellRange::within(const CellRange& other) const {
    return {{std::max(first.x, other.first.x), std::max(first.y, other.first.y)},
            {std::min(last.x, other.last.x), std::min(last.y, other.last.y)}};
}

void CellSelection::setTableSize(int columns, int rows) {
    // Counts at least one cell, as clamping needs an upper bound that is not below 0. Set first,
    // because clamped reads it.
    m_table = {{0, 0}, {std::max(columns, 1) - 1, std::max(rows, 1) - 1}};
    m_cursor = clamped(m_cursor);
    m_end = clamped(m_end);
    if (!m_hasPlace) return;
    // Empty cells with a place mean that a breakpoint was selected, which may not exist in the new
    // size.
    if (m_cells.isEmpty())
        moveTo(m_cursor);
    else
        setCells({clamped(m_cells.first), clamped(m_cells.last)}, m_takesNumber);
}

void CellSelection::setCells(const CellRange& cells, bool takesNumber) {
    m_cells = cells;
    m_breakpoint.reset();
    m_hasPlace = true;
    m_takesNumber = takesNumber;
}

void CellSelection::moveTo(TableCell cell, bool extend) {
    m_end = clamped(cell);
    if (!extend) m_cursor = m_end;
    setCells(CellRange::between(m_cursor, m_end));
}

void CellSelection::select(const CellRange& cells) {
    const CellRange inside = cells.within(m_table);
    if (inside.isEmpty()) return;
    // Row 0 is the lowest, so the upper left corner has the highest y. Extending then moves the
    // lower right one.
    m_cursor = {inside.first.x, inside.last.y};
    m_end = {inside.last.x, inside.first.y};
    setCells(inside);
}

void CellSelection::selectColumn(int x) {
    m_cursor = clamped({x, 0});
    m_end = {m_cursor.x, m_table.last.y};
    // The cursor is in row 0, so the corners are already in order.
    setCells({m_cursor, m_end}, false);
}

void CellSelection::selectRow(int y) {
    m_cursor = clamped({0, y});
    m_end = {m_table.last.x, m_cursor.y};
    setCells({m_cursor, m_end}, false);
}

void CellSelection::selectBreakpoint(TableCell place) {
    setCells(noCells);
    // Only after setCells, which clears the breakpoint.
    m_breakpoint = place;
}

// Leaves cursor, end and breakpoint alone, so place() still tells where the keyboard was.
void CellSelection::selectNothing() {
    m_cells = noCells;
    m_hasPlace = false;
}

TableCell CellSelection::clamped(TableCell cell) const {
    return {std::clamp(cell.x, 0, m_table.last.x), std::clamp(cell.y, 0, m_table.last.y)};
}
