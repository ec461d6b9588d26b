/*
 * Lists what can be done to a table's selection as rows of keys, menu place, condition and action,
 * and searches these rows for both keys and context menus. A key runs the first row that is
 * offered in this kind of table, is on the key and is possible now, so the order of rows decides
 * when two answer to one key. A menu takes its rows group by group. The actions change the table
 * through its edits, tuner or selection, and then tell its window, which repaints and shows what
 * failed. Copying and pasting share one remembered table, as the clipboard itself holds only text.
 */
#include "UI/tables/tableCommands.h"

#include "Application/autotune/autotuneRecord.h"
#include "Application/autotune/cellLocks.h"
#include "Application/configTree/configTree.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/tableClipboard.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/menuShortcuts.h"
#include "UI/framework/popupMenu.h"
#include "UI/tables/binsWizard.h"
#include "UI/tables/editedTable.h"
#include "UI/undo/undoGuard.h"

#include <wx/clipbrd.h>
#include <wx/frame.h>

#include <algorithm>
#include <optional>

namespace {

bool always(const EditedTable&) {
    return true;
}

/// Where a command is offered: in the ECU's tables, among autotune's results, or in both.
enum class Offer { tables, results, both };

// A row with neither function nor keys is reached from a menu only, as the locks and the axes are.
// One without a menu is reached by key only.
struct TableCommand {
    std::optional<KeyFunction> function{}; ///< on whose key it is
    KeyCombination keys = {}; ///< that the user cannot change; with a function too, they are those of curves
    void (*run)(EditedTable& table, wxWindow* parent);
    bool (*isPossible)(const EditedTable& table) = always;
    TableMenu menu = TableMenu::none;
    Text text = Text::none; ///< in the menu; one that ends with a tab gets the function's key
    const char* icon = "";
    Offer offer = Offer::tables;
    bool needsCells = true;

    bool isOfferedIn(const EditedTable& table) const {
        // Refuses just the opposite kind: among autotune's results a row for tables drops out,
        // while those for results and for both pass.
        return offer != (table.model.autotuneView ? Offer::tables : Offer::results);
    }
};

bool isCurve(const EditedTable& table) {
    return table.model.getRowCount() == 1;
}
bool isSurface(const EditedTable& table) {
    return !isCurve(table);
}
// Two columns have no cell between them that could be interpolated.
bool isWide(const EditedTable& table) {
    return table.selection.cells().columns() > 2;
}
bool isHigh(const EditedTable& table) {
    return table.selection.cells().rows() > 2;
}

// The operation is a member of the table's edits, bound at compile time so that each row can hold
// a plain function pointer. Its outcome goes to the window whether it succeeded or not, since
// success also clears an older failure there.
template <auto operation>
void edit(EditedTable& table, wxWindow*) {
    table.window.tableEdited((table.edits.*operation)(table.selection.cells()));
}

// The step is read from the table's entry when the key is pressed. With a fine step of 0.5 and a
// sign of -1 the selected cells are stepped by -0.5.
template <auto step, int sign>
void stepCells(EditedTable& table, wxWindow*) {
    table.step(sign * (table.model.table().*step));
}

template <bool locked>
void lockCells(EditedTable& table, wxWindow*) {
    cellLocks().setLocked(table.model, table.selection.cells(), locked);
    // Locking has no outcome that could fail, so the window only has to repaint.
    table.window.tableChanged();
}

void toggleLiveAutotune(EditedTable& table, wxWindow*) {
    table.tuner.toggleRealTimeAutotune();
    table.window.tableChanged();
}

template <int percent>
void applyAutotune(EditedTable& table, wxWindow*) {
    const eTable3DCfg& model = table.model;
    const auto& [first, last] = table.selection.cells();
    // Both corners of the selection are translated by the model first, because the record is given
    // cells and a map, and knows nothing of this view.
    table.window.tableEdited(autotuneRecord().applyAutotune({model.tableCell(first), model.tableCell(last)},
                                                            percent, model.map(), configTree()));
}

template <TableSide side>
void spaceBins(EditedTable& table, wxWindow* parent) {
    showBinsWizard(parent, table, side);
}
template <TableSide side>
bool hasAxis(const EditedTable& table) {
    return table.model.axis(side);
}

void selectAll(EditedTable& table, wxWindow*) {
    table.selection.selectAll();
    table.window.tableChanged();
}

/// For as long as its text is on the clipboard.
CopiedTable& copiedTable() {
    // One for the whole program, so that a table copied in one window can be fitted when it is
    // pasted in another.
    static CopiedTable copied;
    return copied;
}

void copyCells(EditedTable& table, wxWindow*) {
    // The locker closes the clipboard when it goes out of scope, on the early return as well.
    const wxClipboardLocker clipboard;
    if (!clipboard) return;
    const CellRange& cells = table.selection.cells();
    // The clipboard owns the data object from here on, so it must not be deleted.
    wxTheClipboard->SetData(new wxTextDataObject(cellsAsText(table.model, cells)));
    // Only a whole table is remembered. A copy of some cells replaces it with a blank one, so that
    // an earlier table is not taken for the source of the new text.
    copiedTable() = cells == table.model.allCells() ? CopiedTable::of(table.model) : CopiedTable();
}

/// Not with a breakpoint.
bool isAboutCells(const EditedTable& table) {
    // Also true when nothing is selected. The key then finds its row, and runTableCommand asks for
    // a target before it runs.
    return !table.selection.hasPlace() || !table.selection.cells().isEmpty();
}

bool canPaste(const EditedTable& table) {
    const wxClipboardLocker clipboard;
    // The locker can only be asked whether it failed, hence the double negation.
    return isAboutCells(table) && !!clipboard && wxTheClipboard->IsSupported(wxDF_UNICODETEXT);
}

void pasteCells(EditedTable& table, wxWindow* parent) {
    // Filled inside the block below, so that the clipboard is closed again before any cell is
    // edited.
    wxTextDataObject text;
    {
        const wxClipboardLocker clipboard;
        if (!clipboard || !wxTheClipboard->GetData(text)) return;
    }
    const eUndo& undo = table.model.map().undo;
    const int stepsBefore = undo.position();
    const CopiedTable& copied = copiedTable();
    // The text tells whether the clipboard still holds the remembered table. After a copy in
    // another program it differs, and the cells are pasted as they are.
    const bool isFitted = text.GetText() == copied.text && copied.hasToBeFitted(table.model);
    const auto pasted = table.edits.pasteCells(table.selection, text.GetText(), isFitted ? &copied : nullptr);
    // A refusal is noted only if nothing was changed. When the undo position was 7 and is 8 after
    // a failure, part of the work was done and can be undone.
    if (!pasted && undo.position() == stepsBefore) undoGuard().noteRefusal();
    table.window.tableEdited(pasted);
    auto* const frame = dynamic_cast<wxFrame*>(wxGetTopLevelParent(parent));
    if (pasted && isFitted && frame) frame->SetStatusText(localizedText(Text::pastedCellsWereFitted));
}

using Entry = eMemoryMapTblEntry;
using Edits = TableOperations;

// Fields that a row leaves out keep their defaults: always possible, for the ECU's tables only, in
// no menu, and in need of cells.
constexpr TableCommand commands[] = {
    {.function = KeyFunction::applyAutotune,
     .run = applyAutotune<100>,
     .menu = TableMenu::apply,
     .text = Text::menuApplySelection,
     .icon = "applyVe100",
     .offer = Offer::results},
    {.function = KeyFunction::applyHalfAutotune,
     .run = applyAutotune<50>,
     .menu = TableMenu::apply,
     .text = Text::menuApplyHalfSelection,
     .icon = "applyVe50",
     .offer = Offer::results},
    {.function = KeyFunction::autotuneCell, .run = toggleLiveAutotune, .needsCells = false},

    {.function = KeyFunction::increaseValue, .keys = {WXK_UP}, .run = stepCells<&Entry::step, 1>},
    {.function = KeyFunction::increaseValueFine,
     .keys = {.keyCode = WXK_UP, .alt = true},
     .run = stepCells<&Entry::stepFine, 1>},
    {.function = KeyFunction::increaseValueCoarse,
     .keys = {.keyCode = WXK_UP, .shift = true},
     .run = stepCells<&Entry::stepCoarse, 1>},
    {.function = KeyFunction::decreaseValue, .keys = {WXK_DOWN}, .run = stepCells<&Entry::step, -1>},
    {.function = KeyFunction::decreaseValueFine,
     .keys = {.keyCode = WXK_DOWN, .alt = true},
     .run = stepCells<&Entry::stepFine, -1>},
    {.function = KeyFunction::decreaseValueCoarse,
     .keys = {.keyCode = WXK_DOWN, .shift = true},
     .run = stepCells<&Entry::stepCoarse, -1>},

    {.function = KeyFunction::toggleFollowCursor,
     .run = [](EditedTable& table, wxWindow*) { table.setCursorFollow(!table.followsCursor()); },
     .isPossible = isSurface,
     .offer = Offer::both,
     .needsCells = false},
    {.function = KeyFunction::toggleAutomodifyUp,
     .run = [](EditedTable& table, wxWindow*) { table.setAutomodify(!table.edits.automodifyAbove); },
     .isPossible = isSurface,
     .needsCells = false},
    {.function = KeyFunction::selectAllCells, .run = selectAll, .offer = Offer::both, .needsCells = false},

    {.function = KeyFunction::interpolateHorizontally,
     .run = edit<&Edits::interpolateHorizontal>,
     .isPossible = isWide,
     .menu = TableMenu::cells,
     .text = Text::menuInterpolateHorizontally,
     .icon = "horizontal"},
    {.function = KeyFunction::interpolateVertically,
     .run = edit<&Edits::interpolateVertical>,
     .isPossible = isHigh,
     .menu = TableMenu::cells,
     .text = Text::menuInterpolateVertically,
     .icon = "vertical"},
    {.function = KeyFunction::interpolateDiagonally,
     .run = edit<&Edits::interpolateDiagonal>,
     .isPossible = [](const EditedTable& table) { return isWide(table) && isHigh(table); },
     .menu = TableMenu::cells,
     .text = Text::menuInterpolateDiagonally,
     .icon = "diagonal"},
    {.function = KeyFunction::equalizeSelection,
     .run = edit<&Edits::equalizeSelection>,
     .menu = TableMenu::cells,
     .text = Text::menuEqualize,
     .icon = "equalize"},

    {.keys = {.keyCode = 'C', .ctrl = true},
     .run = copyCells,
     .isPossible = isAboutCells,
     .menu = TableMenu::clipboard,
     .text = Text::menuCopyCells,
     .icon = "copyIcon",
     .offer = Offer::both},
    {.keys = {.keyCode = 'V', .ctrl = true},
     .run = pasteCells,
     .isPossible = canPaste,
     .menu = TableMenu::clipboard,
     .text = Text::menuPasteCells,
     .icon = "pasteIcon"},

    {.run = lockCells<true>, .menu = TableMenu::locks, .text = Text::menuLockCells, .icon = "rtaLock"},
    {.run = lockCells<false>, .menu = TableMenu::locks, .text = Text::menuUnlockCells, .icon = "rtaUnlock"},

    {.run = spaceBins<TableSide::x>,
     .isPossible = hasAxis<TableSide::x>,
     .menu = TableMenu::axes,
     .text = Text::menuXAxisWizard,
     .icon = "wizard"},
    {.run = spaceBins<TableSide::y>,
     .isPossible = hasAxis<TableSide::y>,
     .menu = TableMenu::axes,
     .text = Text::menuYAxisWizard,
     .icon = "wizard"},
    {.run = [](EditedTable& table, wxWindow* parent) { showAxisUsage(parent, table); },
     .isPossible = hasAxis<TableSide::x>,
     .menu = TableMenu::axes,
     .text = Text::menuAxesUsage,
     .icon = "help"},
};

// The user's own key comes first. The fixed keys count for rows without a function, and in a curve
// with selected cells for the others too: there the up arrow increases the value, while in a
// surface it finds no row and moves the cursor. A key without a code must not match, as it could
// equal the keys of a row that has none.
bool isOn(const TableCommand& command, const KeyCombination& keys, const EditedTable& table) {
    if (command.function && shortcutTable().matches(*command.function, keys)) return true;
    // A curve has no cell above or below. On its axis the arrows move.
    const bool hasKeys = !command.function || (isCurve(table) && !table.selection.cells().isEmpty());
    return hasKeys && keys.keyCode && keys == command.keys; // letters beyond Latin-1 have no code
}

} // namespace

bool runTableCommand(const KeyCombination& keys, EditedTable& table, wxWindow* parent) {
    const auto* command = std::ranges::find_if(commands, [&](const TableCommand& row) {
        // The condition is asked last, since that of pasting opens the clipboard. So this happens
        // only on the key for pasting.
        return row.isOfferedIn(table) && isOn(row, keys, table) && row.isPossible(table);
    });
    if (command == std::end(commands)) return false;
    // The key counts as used although nothing is run, so the caller does not give it another
    // meaning.
    if (command->needsCells && !table.hasTarget()) return true;
    command->run(table, parent);
    if (command->function) sayWhatLetterDid(*command->function);
    return true;
}

void showTableMenu(std::initializer_list<TableMenu> groups, EditedTable& table, wxWindow* parent) {
    MenuRows rows;
    for (const TableMenu group : groups) {
        if (group == TableMenu::locks && !table.showsLocks) continue;
        // An empty row goes before each group, the first included, and also before one that ends
        // up with no commands.
        rows.emplace_back();
        for (const TableCommand& command : commands) {
            if (command.menu != group || !command.isOfferedIn(table)) continue;
            // Commands of the other groups stay visible but disabled, as another selection can
            // make them possible.
            if (group == TableMenu::axes && !command.isPossible(table)) continue; // and never will be
            wxString label = localizedText(command.text);
            // A text may end with a tab only in a row that has a function, because the key is
            // looked up by it.
            if (label.EndsWith("\t")) label += shortcutTable().get(*command.function).keys.text();
            // The action refers to this function's parameters, so it has to run before the
            // function returns.
            rows.push_back({.label = label,
                            .run = [&] { command.run(table, parent); },
                            .enabled = command.isPossible(table),
                            .icon = command.icon});
        }
    }
    showPopupMenu(*parent, rows);
}
