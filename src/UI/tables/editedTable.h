#pragma once

#include "Application/autotune/liveTuner.h"
#include "Application/tables/tableOperations.h"

#include <wx/recguard.h>

#include <chrono>

/// The window around a table. It keeps the table's views in step.
class TableWindow {
public:
    /// The selection or a mode changed.
    virtual void tableChanged() = 0;
    /// Cells or breakpoints changed. A failure means that the ECU did not take them: the user has to know.
    virtual void tableEdited(const Result<void>& outcome) = 0;

protected:
    ~TableWindow() = default;
};

/// A table as its window has it open: the cells, which of them are selected, and the edits on them. The grid
/// and the graph beside it show the same one.
class EditedTable {
public:
    /// `node` is the table's entry in the configuration tree. `table` is the main memory map's, or stands in
    /// for it.
    EditedTable(const eParamBlock& node, eMemoryMapTblEntry& table, TableWindow& window);

    eTable3DCfg model;
    TableOperations edits;
    LiveTuner tuner;
    CellSelection selection;
    std::optional<CellRange> pointedAt; ///< by another window: shown in place of the selection
    /// For a key that would change values. Where none is selected, the window says so.
    bool hasTarget();
    const CellRange& shownCells() const { return pointedAt ? *pointedAt : selection.cells(); }
    TableWindow& window;

    bool isReadOnly = false;     ///< nothing can be edited at present, and the cells are grey
    bool showsLocks = false;     ///< marks the cells that live autotune leaves alone
    bool showsSelection = false; ///< its window is the active one

    /// Whether the ECU may be written to. Without, all that edits by itself ends.
    void allowEdits(bool allowed);

    // The selection can follow the engine, or edits can raise the cells above it. Never both.

    /// The next number goes nowhere, also when the engine moves.
    void selectNothing();
    bool followsCursor() const { return m_followsCursor; }
    void setCursorFollow(bool on);
    void setAutomodify(bool on);

    /// While a `wxRecursionGuard` counts here the selection stays where it is: what the user is choosing is
    /// meant for it.
    wxRecursionGuardFlag selectionHolds = 0;

    /// Steps the selected cells. They stay selected for a moment, so that quick steps meet the same ones.
    /// What a held key does is undone at once.
    void step(int rawSteps);
    bool isStepping() const; ///< or was, a moment ago

    /// An ECU is connected, and the engine's marks move.
    bool isLive() const;

    /// Takes over what happened to the map, the settings and the engine. Called before each painting. True
    /// when what a view remembers of columns and rows is void.
    bool refresh();

private:
    std::optional<OperatingPoint> followedPoint() const;

    bool m_followsCursor = false;
    std::chrono::steady_clock::time_point m_lastStep;
};
