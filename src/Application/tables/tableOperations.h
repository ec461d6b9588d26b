#pragma once

#include "Application/entry/valueEntry.h"
#include "Application/tables/binSpacing.h"
#include "Application/tables/tableModel.h"
#include "Foundation/helpers/result.h"

#include <functional>

class EcuSender;
struct CopiedTable;
class eConfigTreeStructure;

/// The ways in which the user changes a table.
///
/// Each function is one edit: it records an undo step, changes the cells and sends them. It fails when a
/// connected ECU did not take the change. The table holds it all the same, so the user has to hear of it.
///
/// Cells outside the table are left out, and a read-only table stays as it is. What cannot be done, such as
/// interpolating between two neighbours, records nothing.
class TableOperations {
public:
    TableOperations(eTable3DCfg& model, const eConfigTreeStructure& tree) : m_model(model), m_tree(tree) {}

    /// Stepping and setting values raises the cells of higher load behind the selection to its last line
    /// where they are lower.
    bool automodifyAbove = false;
    /// The cells that this can raise; none while it is off.
    CellRange automodifyCells(const CellRange& selected) const;

    /// Straight lines over the breakpoints between the outer cells of each row, of each column, or a plane
    /// between the four corners. Needs at least one cell in between.
    Result<void> interpolateHorizontal(const CellRange& cells);
    Result<void> interpolateVertical(const CellRange& cells);
    Result<void> interpolateDiagonal(const CellRange& cells);
    /// Moves each cell halfway to the mean of its neighbours.
    Result<void> equalizeSelection(const CellRange& cells);

    /// Adds a number of the table's smallest steps: its `step`, `stepFine` or `stepCoarse`, or less than 0.
    Result<void> modifySelection(const CellRange& cells, int rawSteps);
    /// What the user typed for the selected cells. Fails with the reason when it is no entry, when one of
    /// them cannot take the result, or when he may have meant another value.
    Result<CellEntry> readEntry(const CellSelection& selection, const wxString& text) const;
    /// Does to each cell what an entry says, or fails and changes none.
    Result<void> setValues(const CellRange& cells, const CellEntry& entry);
    Result<void> copyValue(TableCell from, TableCell to);
    /// Puts a block of numbers from the clipboard in, and selects it. One as large as the table covers it,
    /// and one that fits into the selection several times fills that. All others begin in the upper left
    /// corner of the selection. What does not fit, or is no block of numbers for these cells, is refused as a
    /// whole. A table that was made for other breakpoints is fitted to those that are there.
    Result<void> pasteCells(CellSelection& selection, const wxString& text,
                            const CopiedTable* madeElsewhere = nullptr);
    /// Gives all cells the values of the definition, fitted to the present breakpoints. The line of a sensor
    /// gets its voltages, too.
    Result<void> restoreDefaults();

    /// What the user typed for a breakpoint. Fails with the limits when it does not lie between its
    /// neighbours.
    Result<double> readBreakpoint(TableSide side, int index, const wxString& text) const;
    /// Moves one breakpoint, in the user's units, but never onto or past its neighbours. This and the next
    /// keep the surface of every table over that axis in shape.
    Result<void> setBreakpoint(TableSide side, int index, double value);
    /// Spreads all breakpoints anew. Fails without a change when they would not rise.
    Result<void> setBins(TableSide side, const AxisBins& bins);

private:
    Result<std::vector<float>> resultsOf(const CellEntry& entry, const CellRange& cells) const;
    Result<void> edit(const wxString& undoLabel, const CellRange& cells, const std::function<void()>& change);
    Result<void> editAxis(const wxString& undoLabel, eMemoryMapTblEntry& axis, const std::vector<int>& raws);
    void applyAutomodifyAbove(const CellRange& cells);

    eTable3DCfg& m_model;
    const eConfigTreeStructure& m_tree;
};

/// Sends the bytes from the first to the last of these cells, and what the ECU derives from them.
void commitChanges(const eTable3DCfg& model, const CellRange& cells, EcuSender& ecu);
