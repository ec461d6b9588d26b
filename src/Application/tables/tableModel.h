#pragma once

#include "Application/tables/axisRules.h"
#include "Application/tables/cellRange.h"
#include "Application/tables/tableUse.h"

#include <optional>
#include <vector>

class eLogMapEntry;
struct LiveData;
struct eLogFrame;

/// Where the engine runs on a table, in cells: (2.5, 0) is halfway between the columns 2 and 3 of the lowest
/// row.
struct OperatingPoint {
    double x = 0;
    double y = 0; ///< 0 for a curve

    TableCell nearestCell() const { return {int(x + 0.5), int(y + 0.5)}; }
};

/// Marks that autotune puts on the cells of its results; row by row in the table's own order.
struct AutotuneMarks {
    std::vector<bool> applied;
    std::vector<bool> withoutData;
};

/// What all views of one table share: its cells as columns and rows on the screen, the axes beside them, and
/// the point where the engine runs.
///
/// Row 0 is the lowest. When the user keeps the load on the Y axis, tables over the load are turned: their
/// columns run up the screen. Only this class knows of it.
///
/// Variables, settings and other windows can change axes and values at any time. So views call `refresh`
/// each time before they paint (it takes microseconds), and nobody has to tell them what happened.
class eTable3DCfg {
public:
    /// `table` is the map's table that the node names, or a copy of it that reads other numbers.
    eTable3DCfg(const eParamBlock& node, eMemoryMapTblEntry& table, eMemoryMap& map, LiveData& liveData);

    /// Follows the map and the settings. True when the table has other axes or is turned now, so that what a
    /// view remembers of columns and rows is void.
    bool refresh();

    const eParamBlock& node() const { return m_node; }
    eMemoryMap& map() const { return m_map; }
    eMemoryMapTblEntry& table() const { return m_table; }
    /// Null without an axis on that side.
    eMemoryMapTblEntry* axis(TableSide side) const { return m_axes.on(side); }
    bool isTurned() const { return m_turned; }

    int getColumnCount() const;
    int getRowCount() const;
    CellRange allCells() const { return {{0, 0}, {getColumnCount() - 1, getRowCount() - 1}}; }
    /// A cell of the view in the table's own columns and rows.
    TableCell tableCell(TableCell cell) const { return m_turned ? TableCell{cell.y, cell.x} : cell; }

    // Cells, in metric units or in the user's. Storing changes the image only; see tableOperations.h.

    float getValue(TableCell cell, bool display = false) const;
    void setValue(TableCell cell, float value, bool display = false);
    /// 1 when the cell was raised since the reference copy was taken, −1 when it was lowered, else 0.
    int compareCellWithReference(TableCell cell) const;

    float minValue() const { return m_minValue; } ///< of all cells, in metric units
    float maxValue() const { return m_maxValue; } ///< likewise, always above the minimum

    /// Where a cell's colour stands on the colour ramp, 0 … 1 for the smallest to the largest value; a
    /// curve's cells on the table's whole range.
    float getColourFraction(TableCell cell) const;
    /// How high a cell stands in the 3D graph, 0 … 1.
    float getValueFraction(TableCell cell) const;

    // Breakpoints

    float getBin(TableSide side, int index, bool display = false) const; ///< 0 without an axis
    /// The same for arithmetic, where cells without an axis lie one apart.
    const std::vector<double>& breakpoints(TableSide side) const {
        return (side == TableSide::x ? m_x : m_y).breakpoints;
    }
    /// How far along the axis a breakpoint lies, 0 … 1.
    float getBinFraction(TableSide side, int index) const;

    // The engine

    /// Why the ECU does not go by the table in the frame on show, in words for the user; mostly empty.
    wxString reasonToRest() const;
    /// The point in the frame on show: under the log graph's cursor, else the newest. None without a frame,
    /// where an axis has no live channel, or while the table rests.
    std::optional<OperatingPoint> operatingPoint() const;
    std::optional<OperatingPoint> operatingPoint(const eLogFrame& frame) const;
    /// The same along one axis alone.
    std::optional<double> placeOn(TableSide side, const eLogFrame& frame) const;

    // Autotune shows its results through a model of their own.

    bool autotuneView = false;            ///< colours leave the upper half of the ramp free
    const AutotuneMarks* marks = nullptr; ///< null without
    bool isCellApplied(TableCell cell) const;
    bool isCellWithoutData(TableCell cell) const;

private:
    struct Scale {
        const eLogMapEntry* channel = nullptr;
        std::vector<double> breakpoints;
    };
    Scale scaleOf(TableSide side) const;
    void updateMinMax();
    bool hasMark(const std::vector<bool>& marked, TableCell cell) const;

    const eParamBlock& m_node;
    eMemoryMapTblEntry& m_table;
    eMemoryMap& m_map;
    LiveData& m_liveData;

    TableUse m_use;
    TableAxes m_axes; ///< of the view
    bool m_turned = false;
    Scale m_x;
    Scale m_y;
    float m_minValue = 0;
    float m_maxValue = 1;
};
