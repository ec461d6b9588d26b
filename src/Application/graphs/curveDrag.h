#pragma once

#include "Application/graphs/curveLayout.h"
#include "Application/memoryMap/mapEdit.h"

/// The mouse holds some neighbouring cells of a curve and moves them up and down, all by the same amount.
///
/// The plot's height is the table's whole range, and the cells stop when the first of them reaches its end. A
/// cell that comes near a line of the plot jumps onto it, and stays until the mouse has clearly left.
///
/// The first change records the undo step. The ECU gets the table once, at the end: an engine must not run on
/// the values in between.
class CurveDrag {
public:
    CurveDrag(eTable3DCfg& model, const CellRange& cells, const CurveRoom& room, int mouseY);

    /// True when a cell changed.
    bool applyDrag(int mouseY);
    /// Sends the table. Nothing when no cell ever changed.
    std::optional<Result<void>> commit();
    /// Puts the cells back to where the ECU has them.
    void abandon();

private:
    float snapped(float shift, float least, float most);
    bool shiftCells(float shift);

    eTable3DCfg& m_model;
    int m_firstColumn;
    std::vector<float> m_startValues;
    CurveRoom m_room;
    int m_grabY;
    float m_lowest;
    float m_range;
    std::optional<float> m_snappedShift;
    std::optional<OpenStep> m_step;
};
