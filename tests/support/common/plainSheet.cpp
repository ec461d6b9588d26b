#include "support/common/plainSheet.h"

#include <algorithm>
#include <cmath>

template <typename NewValue>
void PlainSheet::change(const CellRange& range, const NewValue& newValue, bool isTyped) {
    const PlainSheet before = *this;
    for (int row = range.first.y; row <= range.last.y; ++row)
        for (int column = range.first.x; column <= range.last.x; ++column) {
            const double value = newValue(before, TableCell{column, row});
            if (isTyped && (value < -0.5 || value > highest + 0.5)) {
                *this = before;
                return;
            }
            cells[row][column] = std::clamp(std::round(float(value)), 0.F, float(highest));
        }
}

void PlainSheet::set(const CellRange& range, double number) {
    change(
        range, [&](const PlainSheet&, TableCell) { return number; }, true);
}

void PlainSheet::add(const CellRange& range, double number) {
    change(
        range, [&](const PlainSheet& before, TableCell cell) { return before.at(cell) + number; }, true);
}

void PlainSheet::multiply(const CellRange& range, double factor) {
    change(
        range, [&](const PlainSheet& before, TableCell cell) { return before.at(cell) * factor; }, true);
}

void PlainSheet::step(const CellRange& range, double number) {
    change(range, [&](const PlainSheet& before, TableCell cell) { return before.at(cell) + number; });
}

void PlainSheet::interpolateHorizontal(const CellRange& range) {
    const auto& [first, last] = range;
    if (range.columns() < 3) return;
    change(range, [&](const PlainSheet& before, TableCell cell) {
        const double part = (x[cell.x] - x[first.x]) / (x[last.x] - x[first.x]);
        return std::lerp(before.at({first.x, cell.y}), before.at({last.x, cell.y}), part);
    });
}

void PlainSheet::interpolateVertical(const CellRange& range) {
    const auto& [first, last] = range;
    if (range.rows() < 3) return;
    change(range, [&](const PlainSheet& before, TableCell cell) {
        const double part = (y[cell.y] - y[first.y]) / (y[last.y] - y[first.y]);
        return std::lerp(before.at({cell.x, first.y}), before.at({cell.x, last.y}), part);
    });
}

void PlainSheet::equalize(const CellRange& range) {
    const TableCell last = all().last;
    change(range, [&](const PlainSheet& before, TableCell cell) {
        double sum = 0;
        int count = 0;
        for (int row = std::max(cell.y - 1, 0); row <= std::min(cell.y + 1, last.y); ++row)
            for (int column = std::max(cell.x - 1, 0); column <= std::min(cell.x + 1, last.x);
                 ++column, ++count)
                sum += before.at({column, row});
        return (before.at(cell) + (sum - before.at(cell)) / (count - 1)) / 2;
    });
}

void PlainSheet::copy(const CellRange& range, TableCell corner) {
    const CellRange target = {{corner.x, corner.y - range.rows() + 1},
                              {corner.x + range.columns() - 1, corner.y}};
    if (!all().covers(target)) return;
    change(target, [&](const PlainSheet& before, TableCell cell) {
        return before.at({range.first.x + cell.x - corner.x, range.last.y + cell.y - corner.y});
    });
}

void PlainSheet::moveColumns(const Numbers& newX) {
    const auto within = [&](const Numbers& values, double place) {
        std::size_t i = 1;
        while (i + 1 < x.size() && place >= x[i])
            ++i;
        return std::lerp(values[i - 1], values[i], (place - x[i - 1]) / (x[i] - x[i - 1]));
    };
    const double quarter = (x.back() - x.front()) / 4;
    const auto lookUp = [&](const Numbers& values, double place) {
        const double below = std::min(x.front() - place, std::max(quarter, x[1] - x[0])),
                     above = std::min(place - x.back(), std::max(quarter, x.back() - x[x.size() - 2]));
        if (below > 0) return 2 * values.front() - within(values, x.front() + below);
        if (above > 0) return 2 * values.back() - within(values, x.back() - above);
        return within(values, place);
    };
    const auto move = [&](Numbers& values) {
        const Numbers before = values;
        for (std::size_t i = 0; i < values.size(); ++i)
            values[i] = std::clamp(std::round(lookUp(before, newX[i])), 0.0, highest);
    };
    std::ranges::for_each(cells, move);
    move(curve);
    x = newX;
}
