/*
 * Changes the cells and breakpoints of a table, with a label for undoing. Operations on cells work
 * out what can fail before they call edit, which runs the change and then sends the bytes
 * concerned to the ECU; editAxis does the like for breakpoints. Cells are addressed as the view
 * shows them, while raw numbers and lambda targets are looked up in the table's own order. Results
 * reckoned ahead are written back in the order in which forEachCell produced them, so an entry
 * reaches all selected cells or none.
 */
#include "Application/tables/tableOperations.h"

#include "Application/configTree/configTree.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/tableClipboard.h"
#include "Application/tables/tableSnapshot.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>
#include <cmath>

namespace {

// Goes row by row from the lowest; callers that pair cells with a list of results rely on this
// order. A range whose first cell lies beyond its last visits nothing.
template <typename Visit>
void forEachCell(const CellRange& cells, const Visit& visit) {
    for (int y = cells.first.y; y <= cells.last.y; ++y)
        for (int x = cells.first.x; x <= cells.last.x; ++x)
            visit(TableCell{x, y});
}

/// How far a breakpoint lies between two others, 0 … 1.
double partBetween(const std::vector<double>& breakpoints, int first, int index, int last) {
    // Also 0 for a strip of a single row or column, where first and last are the same.
    const double span = breakpoints[last] - breakpoints[first];
    return span != 0 ? (breakpoints[index] - breakpoints[first]) / span : 0;
}

/// Puts a plane between the corners, which stay.
void interpolate(eTable3DCfg& model, const CellRange& cells) {
    const auto& [first, last] = cells;
    // For a strip of one row both pairs are the same. Between 40 at breakpoint 1000 and 60 at
    // 3000, a cell at 1500 lies 0.25 along and gets 45.
    const double corners[2][2] = {{model.getValue(first), model.getValue({last.x, first.y})},
                                  {model.getValue({first.x, last.y}), model.getValue(last)}};
    const auto isEnd = [](int index, int from, int to) { return index == from || index == to; };
    forEachCell(cells, [&](TableCell cell) {
        if (isEnd(cell.x, first.x, last.x) && isEnd(cell.y, first.y, last.y)) return;
        const double along = partBetween(model.breakpoints(TableSide::x), first.x, cell.x, last.x);
        const double up = partBetween(model.breakpoints(TableSide::y), first.y, cell.y, last.y);
        const double below = std::lerp(corners[0][0], corners[0][1], along);
        const double above = std::lerp(corners[1][0], corners[1][1], along);
        model.setValue(cell, float(std::lerp(below, above, up)));
    });
}

/// Of the up to eight cells around; a cell without any is its own.
float meanOfNeighbours(const eTable3DCfg& model, TableCell cell) {
    const CellRange around =
        CellRange{{cell.x - 1, cell.y - 1}, {cell.x + 1, cell.y + 1}}.within(model.allCells());
    // Less the cell itself: 8 inside a surface, 5 at an edge, 3 in a corner. The sum below starts
    // at minus its value for the same reason.
    const int neighbours = around.columns() * around.rows() - 1;
    if (neighbours == 0) return model.getValue(cell);
    float sum = -model.getValue(cell);
    forEachCell(around, [&](TableCell each) { sum += model.getValue(each); });
    return sum / float(neighbours);
}

/// The raw numbers that a breakpoint can take. Its neighbours may lie beyond the limits, when the axis has
/// measured something else before; then there can be none.
struct BreakpointRoom {
    int lowest;
    int highest;

    BreakpointRoom(const eMemoryMapTblEntry& axis, int index)
        : lowest(axis.toRaw(axis.getMinValue())), highest(axis.toRaw(axis.getMaxValue())) {
        // One raw step clear of each neighbour keeps the axis strictly rising: between 10 and 14
        // there is room for 11 to 13.
        if (index > 0) lowest = std::max(lowest, axis.getRawCell(index - 1, 0) + 1);
        if (index + 1 < axis.width) highest = std::min(highest, axis.getRawCell(index + 1, 0) - 1);
    }
    bool isEmpty() const { return lowest > highest; }
};

bool measureTheSame(const eMemoryMapTblEntry* a, const eMemoryMapTblEntry* b) {
    return a && b && a->logdep == b->logdep;
}

/// The lambda target where each cell of a VE table stands, in the table's own order. Empty for all other
/// tables, and while the two lie over different quantities.
std::vector<float> lambdaTargets(const eTable3DCfg& veTable, const eConfigTreeStructure& tree) {
    wxString number;
    if (!veTable.table().name.StartsWith("veTable", &number)) return {};
    eMemoryMap& map = veTable.map();
    // Not the model's axes, which may be turned: resultsOf looks the targets up as x + y · width
    // in the table's order.
    const TableAxes axes = axesOf(veTable.node(), map);
    for (const eParamBlock* node : tree.collectTableNodes()) {
        if (node->variable != "lambdaTable" + number || !map.getTable(node->variable)) continue;
        const eMemoryMapTblEntry& lambda = *map.getTable(node->variable);
        const TableAxes lambdaAxes = axesOf(*node, map);
        if (!measureTheSame(axes.x, lambdaAxes.x) || !measureTheSame(axes.y, lambdaAxes.y)) return {};

        const eTableSnapshot surface = takeSnapshot(lambda, lambdaAxes);
        std::vector<float> targets;
        for (const double y : breakpointsOf(axes.y, veTable.table().height))
            for (const double x : breakpointsOf(axes.x, veTable.table().width))
                targets.push_back(lambda.fromRaw(float(surface.snapshotLookup(x, y))));
        return targets;
    }
    return {};
}

} // namespace

Result<void> TableOperations::edit(const wxString& undoLabel, const CellRange& cells,
                                   const std::function<void()>& change) {
    // Neither case counts as a failure; nothing is changed or sent.
    if (m_model.table().isReadOnly || cells.isEmpty()) return {};
    return editMap(m_model.map(), undoLabel + m_model.node().windowName, [&](EcuSender& ecu) {
        change();
        // Comes after the change, since it sends what the table then holds. With automodifyAbove,
        // cells outside the range may have been raised, so all go out.
        commitChanges(m_model, automodifyAbove ? m_model.allCells() : cells, ecu);
    });
}

Result<void> TableOperations::editAxis(const wxString& undoLabel, eMemoryMapTblEntry& axis,
                                       const std::vector<int>& raws) {
    eMemoryMap& map = m_model.map();
    if (m_model.table().isReadOnly) return {};
    return editMap(map, undoLabel + m_model.node().windowName, [&](EcuSender& ecu) {
        for (int i = 0; i < int(raws.size()); ++i)
            if (raws[i] != axis.getRawCell(i, 0)) axis.setRawCell(i, 0, raws[i]);
        ecu.sendTable(axis);
    });
}

// The strip begins one cell beyond the selection and runs to the table's edge. A selection that
// already touches that edge gives a range that forEachCell skips.
CellRange TableOperations::automodifyCells(const CellRange& selected) const {
    const CellRange all = m_model.allCells();
    if (!automodifyAbove) return noCells;
    if (appSettings().loadOnYAxis)
        return {{selected.last.x + 1, selected.first.y}, {all.last.x, selected.last.y}};
    return {{selected.first.x, selected.last.y + 1}, {selected.last.x, all.last.y}};
}

void TableOperations::applyAutomodifyAbove(const CellRange& cells) {
    forEachCell(automodifyCells(cells), [&](TableCell cell) {
        // Clamping to the selection's last column and row finds its edge cell in line with this
        // one. With 80 at the edge, cells of 70 and 90 behind it become 80 and 90.
        const float least =
            m_model.getValue({std::min(cell.x, cells.last.x), std::min(cell.y, cells.last.y)});
        if (m_model.getValue(cell) < least) m_model.setValue(cell, least);
    });
}

Result<void> TableOperations::interpolateHorizontal(const CellRange& cells) {
    const CellRange inside = cells.within(m_model.allCells());
    // Fewer than three columns have no cell between the ends that could change.
    if (inside.columns() < 3) return {};
    return edit("Interpolate ", inside, [&] {
        for (int y = inside.first.y; y <= inside.last.y; ++y)
            interpolate(m_model, {{inside.first.x, y}, {inside.last.x, y}});
    });
}

Result<void> TableOperations::interpolateVertical(const CellRange& cells) {
    const CellRange inside = cells.within(m_model.allCells());
    if (inside.rows() < 3) return {};
    return edit("Interpolate ", inside, [&] {
        for (int x = inside.first.x; x <= inside.last.x; ++x)
            interpolate(m_model, {{x, inside.first.y}, {x, inside.last.y}});
    });
}

Result<void> TableOperations::interpolateDiagonal(const CellRange& cells) {
    const CellRange inside = cells.within(m_model.allCells());
    if (inside.columns() < 3 || inside.rows() < 3) return {};
    return edit("Interpolate ", inside, [&] { interpolate(m_model, inside); });
}

Result<void> TableOperations::equalizeSelection(const CellRange& cells) {
    const CellRange inside = cells.within(m_model.allCells());
    return edit("Equalize ", inside, [&] {
        // Gathered in full before the first is written; otherwise later cells would average
        // neighbours already changed. A cell of 50 whose neighbours have the mean 60 becomes 55.
        // Neighbours outside the selection count, too.
        std::vector<float> values;
        forEachCell(inside, [&](TableCell cell) {
            values.push_back((m_model.getValue(cell) + meanOfNeighbours(m_model, cell)) / 2);
        });
        auto value = values.begin();
        forEachCell(inside, [&](TableCell cell) { m_model.setValue(cell, *value++); });
    });
}

Result<void> TableOperations::modifySelection(const CellRange& cells, int rawSteps) {
    const CellRange inside = cells.within(m_model.allCells());
    return edit("Modify ", inside, [&] {
        forEachCell(inside, [&](TableCell cell) {
            // Raw access bypasses the model, so the cell has to be translated here.
            const auto [x, y] = m_model.tableCell(cell);
            m_model.table().setRawCell(x, y, m_model.table().getRawCell(x, y) + rawSteps);
        });
        // Follows the loop, because it measures by the selection's new values.
        applyAutomodifyAbove(inside);
    });
}

// Changes nothing. The cells have to lie within the table, because the targets are reached by
// index without a check.
Result<std::vector<float>> TableOperations::resultsOf(const CellEntry& entry, const CellRange& cells) const {
    const EntryRules rules = EntryRules::of(m_model.table());
    std::vector<float> lambda, results;
    const bool needsLambda = entry.operation == CellOperation::multiplyByLambda;
    if (needsLambda) lambda = lambdaTargets(m_model, m_tree);
    if (needsLambda && lambda.empty()) return Failure{localizedText(Text::numberUnreadable)};
    Result<double> result = 0;
    // The visit cannot be stopped, so the first failure stays in result and the remaining cells
    // are passed over.
    forEachCell(cells, [&](TableCell cell) {
        const auto [x, y] = m_model.tableCell(cell);
        const float target = needsLambda ? lambda[x + y * m_model.table().width] : 1;
        if (result) result = applyEntry(entry, m_model.getValue(cell, true), rules, target);
        if (result) results.push_back(float(*result));
    });
    if (!result) return Failure{result.error()};
    return results;
}

Result<CellEntry> TableOperations::readEntry(const CellSelection& selection, const wxString& text) const {
    auto entry = readCellEntry(text, EntryRules::of(m_model.table()));
    if (!entry) return entry;
    if (entry->operation == CellOperation::set && !selection.takesNumber())
        return Failure{localizedText(Text::whichValueIsMeant)};
    // A trial over the selected cells: an entry that one of them cannot take is refused here, with
    // the reason. setValues reckons anew.
    const auto results = resultsOf(*entry, selection.cells());
    return results ? entry : Failure{results.error()};
}

Result<void> TableOperations::setValues(const CellRange& cells, const CellEntry& entry) {
    const CellRange inside = cells.within(m_model.allCells());
    // Reckoned before edit, so that a refused entry changes no cell.
    const auto results = resultsOf(entry, inside);
    if (!results) return Failure{results.error()};
    return edit("Set value(s) in ", inside, [&] {
        auto result = results->begin();
        forEachCell(inside, [&](TableCell cell) { m_model.setValue(cell, *result++, true); });
        applyAutomodifyAbove(inside);
    });
}

Result<void> TableOperations::copyValue(TableCell from, TableCell to) {
    const CellRange all = m_model.allCells();
    if (!all.contains(from) || !all.contains(to)) return {};
    return edit("Copy value in ", {to, to}, [&] { m_model.setValue(to, m_model.getValue(from)); });
}

Result<void> TableOperations::pasteCells(CellSelection& selection, const wxString& text,
                                         const CopiedTable* madeElsewhere) {
    const auto block = readCellBlock(text, EntryRules::of(m_model.table()));
    if (!block) return Failure{block.error()};

    const CellRange all = m_model.allCells(), selected = selection.cells();
    const int columns = int(block->front().size()), rows = int(block->size());
    // A selection that is a whole multiple of the block is filled with copies: 2 × 1 cells go six
    // times into 4 × 3.
    const bool fills = selected.columns() % columns == 0 && selected.rows() % rows == 0;
    TableCell corner{selected.first.x, selected.last.y};
    // A block as large as the table covers the whole of it, wherever the selection is.
    if (columns == all.columns() && rows == all.rows()) corner = {0, all.last.y};
    const CellRange target =
        fills ? selected : CellRange{{corner.x, corner.y - rows + 1}, {corner.x + columns - 1, corner.y}};
    if (!all.covers(target)) return Failure{localizedText(Text::cellsDoNotFit)};

    selection.select(target);
    selection.keepForOperations();
    return edit("Paste cells in ", target, [&] {
        // The corner is the target's upper left cell, so both differences are at least 0 and the
        // remainders are valid indexes.
        forEachCell(target, [&](TableCell cell) {
            m_model.setValue(cell, float((*block)[(corner.y - cell.y) % rows][(cell.x - corner.x) % columns]),
                             true);
        });
        if (!madeElsewhere) return;
        const TableAxes axes = axesOf(m_model.node(), m_model.map());
        // The cells just written belong to the other table's breakpoints. The snapshot gets those
        // in place of the table's own, and fillTable then works out the cells anew. There have to
        // be as many on each side as this table has.
        eTableSnapshot surface = takeSnapshot(m_model.table(), axes);
        surface.xBreakpoints = madeElsewhere->columns;
        surface.yBreakpoints = madeElsewhere->rows;
        fillTable(m_model.table(), axes, std::move(surface), m_tree);
    });
}

Result<void> TableOperations::restoreDefaults() {
    eMemoryMapTblEntry& table = m_model.table();
    if (table.isReadOnly) return {};
    return editMap(m_model.map(), "Restore to defaults " + m_model.node().windowName, [&](EcuSender& ecu) {
        const TableAxes axes = axesOf(m_model.node(), m_model.map());
        // A sensor line gets its default breakpoints back before the cells are filled over them;
        // other tables keep the breakpoints they have.
        if (table.isSensorLine()) {
            axes.x->restoreDefaults();
            ecu.sendTable(*axes.x);
        }
        fillTable(table, axes, takeDefaultSnapshot(table, axes), m_tree);
        ecu.sendTable(table);
    });
}

Result<double> TableOperations::readBreakpoint(TableSide side, int index, const wxString& text) const {
    const eMemoryMapTblEntry& axis = *m_model.axis(side);
    const BreakpointRoom room(axis, index);
    if (room.isEmpty()) return Failure{localizedText(Text::noRoomForBreakpoint)};
    EntryRules rules = EntryRules::of(axis);
    // The room between the neighbours replaces the axis limits, converted to the units in which
    // the user types.
    rules.lowest = axis.toDisplayUnits(axis.fromRaw(float(room.lowest)));
    rules.highest = axis.toDisplayUnits(axis.fromRaw(float(room.highest)));
    return readNumber(text, rules);
}

Result<void> TableOperations::setBreakpoint(TableSide side, int index, double value) {
    eMemoryMapTblEntry* axis = m_model.axis(side);
    if (!axis || index < 0 || index >= axis->width) return {};
    const BreakpointRoom room(*axis, index);
    if (room.isEmpty()) return Failure{localizedText(Text::noRoomForBreakpoint)};
    std::vector<int> raws = axis->firstRow();
    const int end = raws[index];
    // Clamped as a raw number, so that rounding cannot land on a neighbour.
    raws[index] = std::clamp(axis->toRaw(axis->fromDisplayUnits(float(value))), room.lowest, room.highest);
    // A far new end would take the former one's cells away. They matter more than those of its neighbour.
    const bool isFirst = index == 0, isLast = index == axis->width - 1;
    // With two breakpoints the neighbour is the other end and stays.
    if (axis->width > 2 && (isFirst || isLast)) {
        int& neighbour = raws[isFirst ? 1 : index - 1];
        // With 80, 90 and 100 at the end, the step is 10. Moving 100 to 125 is more than two
        // steps, so 90 becomes 100; moving it to 115 leaves 90. At the start of the axis both
        // differences are negative, which turns the comparison round. The axis still rises, as the
        // former end lies inside the new one.
        const int step = end - neighbour, moved = raws[index] - end;
        if (isFirst ? moved < 2 * step : moved > 2 * step) neighbour = end;
    }
    return editAxis("Modify breakpoint of ", *axis, raws);
}

Result<void> TableOperations::setBins(TableSide side, const AxisBins& bins) {
    eMemoryMapTblEntry* axis = m_model.axis(side);
    if (!axis) return {};
    const auto raws = generateBins(*axis, bins);
    if (!raws) return Failure{raws.error()};
    return editAxis("Modify breakpoints by wizard of ", *axis, *raws);
}

void commitChanges(const eTable3DCfg& model, const CellRange& cells, EcuSender& ecu) {
    const eMemoryMapTblEntry& table = model.table();
    const bool sharesBytes = table.storage() == Storage::u12;
    const auto offsetOf = [&](TableCell cell) {
        const auto [x, y] = model.tableCell(cell);
        return y * table.getByteSize() / table.height +
               (sharesBytes ? x * 12 / 8 : x * table.getStorageSize());
    };
    // One run of bytes reaches from the first cell to the last, with the cells beside the range in
    // the rows between. In an unturned table of 16 × 16 two-byte cells, (2, 1) to (3, 4) run from
    // 36 to 136, so 100 bytes are sent.
    const int first = offsetOf(cells.first);
    // Two 12-bit cells share three bytes. Cell 3 of a row begins at bit 36, within byte 4, and
    // ends in byte 5, hence the 2.
    const int behindLast = offsetOf(cells.last) + (sharesBytes ? 2 : table.getStorageSize());
    ecu.sendTableBytes(table.byteOffset + first, behindLast - first);
}
