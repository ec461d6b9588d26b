/*
 * Moves a row of cells up or down together while the mouse is dragged. Each position of the mouse
 * becomes one shift, which is limited, perhaps snapped to a line, and added to the values copied
 * at the start, so rounding never accumulates over a drag. `m_step` appears with the first real
 * change; `commit` and `abandon` tell by it whether there is anything to send or to take back.
 */
#include "Application/graphs/curveDrag.h"

#include "Application/configTree/treeNodes.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/tableModel.h"

#include <algorithm>
#include <cmath>

CurveDrag::CurveDrag(eTable3DCfg& model, const CellRange& cells, const CurveRoom& room, int mouseY)
    : m_model(model), m_firstColumn(cells.first.x), m_room(room), m_grabY(mouseY),
      m_lowest(std::min(model.table().getMinValue(), model.table().getMaxValue())),
      m_range(std::abs(model.table().getMaxValue() - model.table().getMinValue())) {
    for (int x = cells.first.x; x <= cells.last.x; ++x)
        m_startValues.push_back(model.getValue({x, 0}));
}

bool CurveDrag::applyDrag(int mouseY) {
    // A click only selects, also on a laptop that shakes, and on a cell that lies near a line.
    constexpr int fewPixels = 8;
    // The threshold holds only until the first change. Later even a small way back to the start
    // must count.
    if (m_range <= 0 || (std::abs(mouseY - m_grabY) < fewPixels * m_room.zoom && !m_step)) return false;
    const auto [lowestStart, highestStart] = std::ranges::minmax(m_startValues);
    // With limits of 0 to 100 and cells from 20 to 70, the shift may go from -20 to 30, which
    // keeps the curve's shape.
    const float least = m_lowest - lowestStart, most = m_lowest + m_range - highestStart;
    // Pixels count downwards, so moving up gives a positive shift. The full plot height stands for
    // the full range.
    const float wanted = float(m_grabY - mouseY) * m_range / float(m_room.plotHeight());
    return shiftCells(snapped(std::min(std::max(wanted, least), most), least, most));
}

float CurveDrag::snapped(float shift, float least, float most) {
    const float pixel = float(m_room.zoom) * m_range / float(m_room.plotHeight());
    // The exact comparison works because the caller's limiting returns these very values.
    const bool isAtLimit = shift == least || shift == most;
    // A line catches within 6 pixels but holds up to 11, so the curve does not flicker at the
    // edge.
    if (m_snappedShift && !isAtLimit && std::abs(shift - *m_snappedShift) <= 11 * pixel)
        return *m_snappedShift;

    m_snappedShift.reset();
    if (isAtLimit) return shift;
    const eMemoryMapTblEntry& table = m_model.table();
    const std::vector<double> levels = m_room.levels(table.getMinDisplay(), table.getMaxDisplay());
    for (const float start : m_startValues)
        for (const double level : levels) {
            // A level is a share of the range: with 0 to 100, level 0.5 and a cell at 42, the
            // candidate shift is 8.
            const float candidate = float(level) * m_range + m_lowest - start,
                        distance = std::abs(shift - candidate);
            if (candidate < least || candidate > most || distance > 6 * pixel) continue;
            if (!m_snappedShift || distance < std::abs(shift - *m_snappedShift)) m_snappedShift = candidate;
        }
    return m_snappedShift.value_or(shift);
}

bool CurveDrag::shiftCells(float shift) {
    const eMemoryMapTblEntry& table = m_model.table();
    const int count = int(m_startValues.size());
    bool changes = false;
    // The comparison is made in raw values, so a shift too small to alter any stored cell makes no
    // edit.
    for (int i = 0; i < count; ++i)
        changes |= table.toRaw(m_startValues[i] + shift) != table.getRawCell(m_firstColumn + i, 0);
    if (!changes) return false;

    if (!m_step) m_step.emplace(m_model.map(), "Modify " + m_model.node().windowName);
    (void)m_step->edit([&](EcuSender&) { // sends nothing, so nothing can fail
        for (int i = 0; i < count; ++i)
            m_model.setValue({m_firstColumn + i, 0}, m_startValues[i] + shift);
    });
    return true;
}

// Empty when no cell was moved. Otherwise the table is sent once, without a second undo step.
std::optional<Result<void>> CurveDrag::commit() {
    if (!m_step) return std::nullopt;
    return editMap(m_model.map(), noUndoStep, [&](EcuSender& ecu) { ecu.sendTable(m_model.table()); });
}

void CurveDrag::abandon() {
    // A shift of 0 writes the start values back.
    if (m_step) shiftCells(0);
}
