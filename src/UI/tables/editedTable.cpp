/*
 * Holds the state which the grid and the graph of one table share, and reports changes to the
 * window around them. Modes and the selection are announced through `tableChanged`, results of
 * edits through `tableEdited`. Views call `refresh` before painting: it updates the model first,
 * fits the selection to it and then lets the selection follow the engine.
 */
#include "UI/tables/editedTable.h"

#include "Application/autotune/cellLocks.h"
#include "Application/configTree/configTree.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/ecuWriter.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/typing.h"

// `edits` and `tuner` are built from `model`, so `model` has to stay declared before them in the
// class.
EditedTable::EditedTable(const eParamBlock& node, eMemoryMapTblEntry& table, TableWindow& window)
    : model(node, table, mainMemoryMap(), liveData()), edits(model, configTree()),
      tuner(model, liveData(), cellLocks()), window(window) {
    selection.setTableSize(model.getColumnCount(), model.getRowCount());
}

void EditedTable::allowEdits(bool allowed) {
    // Nobody edits autotune's results, but they are selected and applied.
    isReadOnly = !allowed || (model.table().isReadOnly && !model.autotuneView);
    if (allowed) return;
    edits.automodifyAbove = false;
    // Allowing edits again turns neither of the two back on.
    tuner.stopRealTimeAutotune();
}

void EditedTable::selectNothing() {
    selection.selectNothing();
    // If following stayed on, the next `refresh` could select a cell again. This call also tells
    // the window.
    setCursorFollow(false);
}

void EditedTable::setCursorFollow(bool on) {
    m_followsCursor = on;
    if (on) edits.automodifyAbove = false;
    window.tableChanged();
}

void EditedTable::setAutomodify(bool on) {
    edits.automodifyAbove = on;
    if (on) m_followsCursor = false;
    window.tableChanged();
}

bool EditedTable::hasTarget() {
    if (!selection.hasPlace()) window.tableEdited(Failure{localizedText(Text::nothingIsSelected)});
    return selection.hasPlace();
}

void EditedTable::step(int rawSteps) {
    // Noted before the edit, so that a `refresh` during it already leaves the selection in place.
    m_lastStep = std::chrono::steady_clock::now();
    eUndo& undo = model.map().undo;
    const int before = undo.position();
    const Result<void> outcome = edits.modifySelection(selection.cells(), rawSteps);
    // A repeated key counts only if this call recorded a step and there was one before it, which
    // also keeps `before - 1` from going below 0. With 5 steps before, the names of steps 5 and 4
    // are compared; only equal ones are treated as one held key.
    const bool isHeld = isKeyRepeating() && before > 0 && undo.position() > before;
    if (isHeld && undo.stepName(before) == undo.stepName(before - 1))
        undo.dropFrom(*undo.history().steps.back());
    window.tableEdited(outcome);
}

bool EditedTable::isStepping() const {
    return std::chrono::steady_clock::now() - m_lastStep < std::chrono::milliseconds(1500);
}

bool EditedTable::isLive() const {
    const EcuWriter* ecu = model.map().ecu;
    return ecu && ecu->runsProject();
}

/// While live data come, edits go where the engine is; the log graph's cursor is for looking.
std::optional<OperatingPoint> EditedTable::followedPoint() const {
    const LiveHistory& history = liveData().history;
    return history.empty() ? model.operatingPoint() : model.operatingPoint(history.ago(0));
}

bool EditedTable::refresh() {
    const bool hasOtherAxes = model.refresh();
    if (hasOtherAxes) selection.setTableSize(model.getColumnCount(), model.getRowCount());
    // Where there is no operating point, the selection stays at its last cell.
    if (m_followsCursor && selectionHolds == 0 && !isStepping())
        if (const auto engine = followedPoint()) selection.moveTo(engine->nearestCell());
    return hasOtherAxes;
}
