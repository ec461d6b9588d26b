#pragma once

#include "Application/tables/cellRange.h"

#include <vector>

/// What the user has in front of him when he edits a table, in plain numbers: the breakpoints, the cells row
/// by row from the lowest on, and a curve over the same columns. Tests make each edit here as well, and
/// compare.
struct PlainSheet {
    using Numbers = std::vector<double>;

    Numbers x;
    Numbers y;
    std::vector<Numbers> cells;
    Numbers curve = {};
    double highest = 65535; ///< that a cell can hold

    bool operator==(const PlainSheet&) const = default;

    CellRange all() const { return {{0, 0}, {int(x.size()) - 1, int(y.size()) - 1}}; }
    double at(TableCell cell) const { return cells[cell.y][cell.x]; }

    // What is typed changes nothing when a cell cannot take it; steps end at the limits.

    void set(const CellRange& range, double number);
    void add(const CellRange& range, double number);
    void multiply(const CellRange& range, double factor);
    void step(const CellRange& range, double number);
    /// Need at least three cells in their direction.
    void interpolateHorizontal(const CellRange& range);
    void interpolateVertical(const CellRange& range);
    void equalize(const CellRange& range);
    /// Copies cells to a place whose upper left corner this is, if there is room. All cells cover themselves.
    void copy(const CellRange& range, TableCell corner);
    /// Breakpoints move, the surfaces above them do not, and go on beyond their ends.
    void moveColumns(const Numbers& newX);

private:
    template <typename NewValue>
    void change(const CellRange& range, const NewValue& newValue, bool isTyped = false);
};
