#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

class eConfigTreeStructure;
class eMemoryMapTblEntry;
struct TableAxes;

/// A table with its breakpoints as they were before the breakpoints change: what is looked up in it fills the
/// table again, so that the surface keeps its shape.
struct eTableSnapshot {
    eTableSnapshot(std::vector<double> xBreakpoints, std::vector<double> yBreakpoints);

    std::vector<double> xBreakpoints;
    std::vector<double> yBreakpoints; ///< a single one for a table without a y axis
    std::vector<double> cells;        ///< row by row

    double& cell(int x, int y) { return cells[x + y * xBreakpoints.size()]; }

    /// The value between the four cells around a point.
    double snapshotLookup(double x, double y) const;
    /// Outside the breakpoints the slope goes on for a while, else the edge. It is that of as wide a piece as
    /// lies outside, since two neighbours alone would lead anywhere.
    bool continuesSlope = false;
    /// What every engine needs beyond the last column, whatever the cells beside it say.
    struct Bound {
        bool isHighest; ///< else the lowest value
        double change;  ///< from the last column on, for each unit of the axis
        bool operator==(const Bound&) const = default;
    };
    std::optional<Bound> withMoreLoad;

    bool operator==(const eTableSnapshot&) const = default;

private:
    double valueInside(double x, double y) const;
};

/// The breakpoints along so many cells, in metric units. Without an axis the cells lie one apart.
std::vector<double> breakpointsOf(const eMemoryMapTblEntry* axis, int count);

/// A table's raw cells over its axes as they are now.
eTableSnapshot takeSnapshot(const eMemoryMapTblEntry& table, const TableAxes& axes);
/// The same with all that another image of the tables holds.
eTableSnapshot takeSnapshot(const eMemoryMapTblEntry& table, const TableAxes& axes,
                            std::span<const std::uint8_t> image);

/// The same with the cells and the breakpoints that the definition gives them.
eTableSnapshot takeDefaultSnapshot(const eMemoryMapTblEntry& table, const TableAxes& axes);

/// Fills a table with such a surface, looked up at the breakpoints that are there. So cells that were made
/// for other breakpoints keep their meaning, whoever brings them. Beyond the ends of the surface VE,
/// ignition, lambda and what sensors measure go on as they rose or fell, as far as an engine survives it; all
/// others, such as an enrichment that ends at 0 %, keep their last value.
void fillTable(eMemoryMapTblEntry& table, const TableAxes& axes, eTableSnapshot surface,
               const eConfigTreeStructure& tree);
