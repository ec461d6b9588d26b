/*
 * Shows a table as a scrolled grid and turns keys and mouse into moves of the selection, commands
 * and edits. Cells count from 0, with rows upwards; the breakpoints of the x axis are at y = -1,
 * those of the y axis one column behind the last. A key is offered to the commands first, then
 * taken as a move, and what is left comes back as a character that may open the editor. The editor
 * hands its text to enterCells or enterBreakpoint, and its last key to moveOn. Changes are
 * reported to the table's window, which repaints the grid and the graph. The signs typed last are
 * kept between runCommand and signBefore, as a minus may be a step or the start of a number.
 */
#include "UI/tables/tableGrid.h"

#include "Application/memoryMap/mapImages.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/cellText.h"
#include "Core/link/communication.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/menuShortcuts.h"
#include "UI/tables/binsWizard.h"
#include "UI/tables/cellEditor.h"
#include "UI/tables/editedTable.h"
#include "UI/tables/gridPainter.h"
#include "UI/tables/tableCommands.h"

#include <wx/dcclient.h>
#include <wx/frame.h>
#include <wx/log.h>

#include <algorithm>
#include <cmath>

namespace {

// Pixels per scroll unit. The scroll rate and the rounding in scrollTo both rest on it.
constexpr int scrollStep = 10;

/// The size of a cell, by the user's choice of small, medium or big tables.
wxSize preferredCell(bool isCurve) {
    constexpr int curveCells[][2] = {{25, 20}, {28, 22}, {31, 22}};
    constexpr int tableCells[][2] = {{26, 17}, {29, 19}, {32, 21}};
    const eAppSettings& settings = appSettings();
    const int choice = isCurve ? settings.getValue(Option::table2dDefaultSize) : settings.tablesDefaultSize;
    // Whatever is not 0 or 1 counts as big, so a stored 7 gives 32 by 21 for a table and cannot
    // index beyond the sizes.
    const auto& [width, height] =
        (isCurve ? curveCells : tableCells)[choice == 0 || choice == 1 ? choice : 2];
    return scaled(wxSize(width, height));
}

constexpr int slipOfClick = 4; ///< pixels at 96 DPI

/// Keeps the numbers of neighbours apart.
int numberMargin() {
    return scaled(5);
}

/// The keys that lead to the end of a row or column, and to a corner: to the right and upwards.
struct EndKey {
    int keyCode;
    bool ctrl;
    TableCell towards;
};
// Directions, not distances: with Ctrl, Home's {-1, 1} is the first column of the top row.
constexpr EndKey endKeys[] = {{WXK_HOME, false, {-1, 0}},  {WXK_END, false, {1, 0}},
                              {WXK_PAGEUP, false, {0, 1}}, {WXK_PAGEDOWN, false, {0, -1}},
                              {WXK_HOME, true, {-1, 1}},   {WXK_END, true, {1, -1}}};

/// The keypad's signs are those of the main keys, unless the user has put a command on them.
KeyCombination gridKeysOf(const wxKeyEvent& event) {
    KeyCombination keys = keysOf(event);
    const bool isMinus = keys.keyCode == WXK_NUMPAD_SUBTRACT, isPlus = keys.keyCode == WXK_NUMPAD_ADD;
    // Plus becomes "=", the key that carries it on the main keyboard. runCommand tells the two
    // apart again by the raw key code.
    if ((isMinus || isPlus) && !shortcutTable().findByKey(keys)) keys.keyCode = isMinus ? '-' : '=';
    return keys;
}

} // namespace

eTable3D::eTable3D(wxWindow* parent, EditedTable& table)
    : wxScrolled<wxWindow>(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                           wxHSCROLL | wxVSCROLL | wxWANTS_CHARS | wxBORDER_NONE),
      m_table(table),
      m_editor(new eTableTextCtrl(
          this, table, [this](const wxKeyEvent& key) { return !m_table.isReadOnly && runCommand(key); },
          [this](const wxKeyEvent& key, bool isTyped) { moveOn(key, isTyped); })) {
    // The paint handler draws everything, so the system need not erase the background first, which
    // would flicker.
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    SetScrollRate(scrollStep, scrollStep);
    // Needs the editor, which the initializers have made by now.
    followAxes();

    Bind(wxEVT_PAINT, &eTable3D::onPaint, this);
    // The step is taken as it is. Another caller can hand in a function that turns it, where its
    // arrows point elsewhere.
    Bind(wxEVT_KEY_DOWN, [this](wxKeyEvent& event) { handleKey(event, std::identity()); });
    Bind(wxEVT_CHAR, &eTable3D::onChar, this);
    // Tab is caught here, before it would move the focus to another control. While the editor has
    // the focus, its Tab passes on.
    Bind(wxEVT_CHAR_HOOK, [this](wxKeyEvent& event) {
        const bool isTab = event.GetKeyCode() == WXK_TAB && !event.HasModifiers();
        isTab&& HasFocus() ? handleKey(event, std::identity()) : event.Skip();
    });
    for (const auto& type :
         {wxEVT_LEFT_DOWN, wxEVT_LEFT_UP, wxEVT_LEFT_DCLICK, wxEVT_MOTION, wxEVT_RIGHT_DOWN})
        Bind(type, &eTable3D::onMouse, this);
    // Skipped so that the scrolled window can adjust its bars. The cells grow with the window, so
    // the open editor is put back over its cell and everything is drawn anew.
    Bind(wxEVT_SIZE, [this](wxSizeEvent& event) {
        event.Skip();
        m_editor->SetSize(geometry().cellRect(m_edited));
        Refresh();
    });
}

wxSize eTable3D::preferredSize() const {
    const int rows = m_table.model.getRowCount();
    wxSize cell = preferredCell(rows == 1);
    // The chosen width is only a minimum. At 96 DPI a medium cell is 29 wide, but numbers of 30
    // pixels and their margin make it 35.
    cell.x = std::max(cell.x, widthOfNumbers(fontOfHeight(cell.y * 0.55)) + numberMargin());
    return GridGeometry::sizeFor(cell, m_table.model.getColumnCount(), rows);
}

// Worked out anew at each call, as it depends on the window's size and the scroll position. Do not
// keep one across either. Scrolled down by two steps, the origin is at (0, -20).
GridGeometry eTable3D::geometry() const {
    const int place = appSettings().getValue(Option::table3dAxesPosition);
    return {GetClientSize(), CalcScrolledPosition(wxPoint(0, 0)), m_table.model.getColumnCount(),
            m_table.model.getRowCount(), static_cast<AxesPlace>(place)};
}

wxFont eTable3D::fontOfHeight(double pixels) const {
    wxFont font = GetFont();
    // From pixels to points, of which 72 make an inch. 12 pixels are 9 points at 96 DPI and 6 at a
    // scale of 1.5.
    font.SetFractionalPointSize(std::floor(pixels) * 72 / (96 * getDpiScale()));
    return font;
}

// Measures the ends of the display range, not the values that the cells hold now, so the font does
// not change with each edit. The last breakpoint stands for the whole x axis.
int eTable3D::widthOfNumbers(const wxFont& font) const {
    const eTable3DCfg& model = m_table.model;
    const eMemoryMapTblEntry& table = model.table();
    std::vector<wxString> numbers = {cellText(table, table.getMinDisplay()),
                                     cellText(table, table.getMaxDisplay())};
    if (const eMemoryMapTblEntry* axis = model.axis(TableSide::x))
        numbers.push_back(exactText(*axis, model.getBin(TableSide::x, model.getColumnCount() - 1, true)));
    int widest = 0;
    for (const wxString& number : numbers) {
        int width = 0;
        GetTextExtent(number, &width, nullptr, nullptr, nullptr, &font);
        widest = std::max(widest, width);
    }
    return widest;
}

// Starts from 70 percent of the cell's height and shrinks in proportion when the widest number
// does not fit. In a cell 20 high that is 14 pixels; if the number takes 40 and there is room for
// 30, 10.5 remain, which fontOfHeight rounds down to 10.
wxFont eTable3D::numberFont() const {
    const wxRect cell = geometry().cellRect({0, 0});
    const double highest = cell.height * 0.7;
    const wxFont font = fontOfHeight(highest);
    const int width = widthOfNumbers(font), room = cell.width - numberMargin();
    return width > room ? fontOfHeight(highest * room / width) : font;
}

// An open edit is dropped, as its place may now be another one or none.
void eTable3D::followAxes() {
    m_editor->cancelEdit();
    SetVirtualSize(GridGeometry::leastSize(m_table.model.getColumnCount(), m_table.model.getRowCount()));
}

void eTable3D::onPaint(wxPaintEvent&) {
    wxPaintDC dc(this);
    // Refreshed before the geometry is asked for, so that this paint already has the new rows and
    // columns. Closing the editor and changing the scroll area wait until painting is over.
    if (m_table.refresh()) CallAfter(&eTable3D::followAxes);
    GridPainter(*this, dc, m_table, geometry(), numberFont()).paint();
}

// The order matters: a key that continues a word is swallowed, then commands have their turn, and
// only then do arrows and end keys move. A plain letter without a command starts a stray word, so
// that its next letters do not run commands. What is skipped at the end, such as a digit, arrives
// in onChar.
void eTable3D::handleKey(wxKeyEvent& event, const std::function<TableCell(TableCell)>& stepOf) {
    if (m_table.isReadOnly) return event.Skip();
    if (m_word.goesOnWith(event) || runCommand(event)) return;
    const KeyCombination keys = gridKeysOf(event);
    const auto step = stepOfKey(event);
    const auto end = std::ranges::find_if(endKeys, [&](const EndKey& row) {
        return row.keyCode == keys.keyCode && row.ctrl == keys.ctrl && !keys.alt;
    });
    const bool isEnd = end != std::end(endKeys);
    // A sign typed before a move must not become part of a number in another cell.
    if (step || isEnd) m_signs.clear();
    const CellSelection& selection = m_table.selection;
    const TableCell cursor = selection.cursor();
    // Escape reduces a larger selection or a breakpoint to the cursor's cell. When that is all
    // there is already, the key passes on.
    const bool isCellAlone = selection.cells() == CellRange{cursor, cursor} && selection.takesNumber();
    // Tab keeps its reading order, so its step is not turned.
    if (step)
        moveBy(keys.keyCode == WXK_TAB ? *step : stepOf(*step), keys);
    else if (isEnd)
        goTo(endOf(selection.place(keys.shift), end->towards), keys.shift);
    else if (keys.keyCode == WXK_ESCAPE && !isCellAlone)
        goTo(cursor);
    else if (keys.keyCode == WXK_MENU && selection.hasPlace())
        showMenu(selection.place());
    else if (!event.HasModifiers() && keys.keyCode >= 'A' && keys.keyCode <= 'Z')
        m_word.isStray = true;
    else
        event.Skip();
}

bool eTable3D::runCommand(const wxKeyEvent& key) {
    const KeyCombination keys = gridKeysOf(key);
    // Read before the command runs. Only by this can signBefore tell whether the sign has changed
    // anything.
    const int stepsBefore = m_table.model.map().undo.position();
    const wxString signs = m_table.isStepping() ? m_signs : wxString(); // older ones have only stepped
    if (!runTableCommand(keys, m_table, this)) return false;
    const bool isMinus = keys == KeyCombination{.keyCode = '-'},
               isPlus = keys.keyCode == '=' && key.GetRawKeyCode() != '=';
    const char* const sign = isMinus ? "-" : isPlus ? "+" : keys == KeyCombination{.keyCode = '='} ? "=" : "";
    // Signs in a row add up, so two minus keys leave "--", which signBefore takes for steps. Any
    // other command clears them.
    m_signs = *sign ? signs + sign : wxString();
    m_stepsBeforeSign = stepsBefore;
    return true;
}

void eTable3D::moveBy(TableCell step, const KeyCombination& keys) {
    const CellSelection& selection = m_table.selection;
    const bool isTab = keys.keyCode == WXK_TAB, extends = keys.shift && !isTab;
    // When extending, the moving end of the selection is the start, otherwise its place.
    const TableCell from = selection.place(extends);
    TableCell to = placeAfter(from, step, isTab);
    // Ctrl with Shift extends to the end of the row or column. Alt goes from a cell past that end
    // to the axis, or stays where there is none.
    const bool selectsAll = keys.ctrl && extends;
    if (selectsAll)
        to = endOf(from, step);
    else if (keys.alt && m_table.model.allCells().contains(from))
        to = geometry().neighbour(endOf(from, step), step).value_or(from);
    if (to == from && !selection.hasPlace()) return;
    goTo(to, extends);
    // Ctrl alone carries the value along: Ctrl and right from {3, 2} selects {4, 2} and copies
    // into it. At the edge, where the place stays the same, nothing is copied.
    if (keys.ctrl && !selectsAll && to != from) m_table.window.tableEdited(m_table.edits.copyValue(from, to));
}

/// From an edited value. Along a curve, up and down lead on as well.
void eTable3D::moveOn(const wxKeyEvent& key, bool isTyped) {
    const CellRange all = m_table.model.allCells();
    // The editor may call this only with a key that has a step.
    TableCell step = *stepOfKey(key);
    // Down is {0, -1} and becomes {1, 0}, the next cell to the right; up leads to the left.
    if (all.rows() == 1 && all.contains(m_edited)) step = {step.x - step.y, 0};
    const TableCell next = placeAfter(m_edited, step, key.GetKeyCode() == WXK_TAB);
    goTo(next);
    // At the end nothing follows. The selection is given up there after a typed value, and stays
    // after one that was only looked at.
    if (next == m_edited && isTyped) m_table.selectNothing();
}

/// The place itself where nothing follows. Tab goes through the rows as one reads. Along an axis, numbers are
/// typed in whatever direction the user has them before him.
TableCell eTable3D::placeAfter(TableCell from, TableCell step, bool isTab) const {
    const CellRange all = m_table.model.allCells();
    if (all.contains(from)) {
        TableCell next{from.x + step.x, from.y + step.y};
        // With 16 columns, Tab from {15, 4} leads to {0, 3}, the start of the row below, and
        // Shift+Tab from {0, 4} to {15, 5}. In the last corner the result lies outside, so the
        // place stays.
        if (isTab && !all.contains(next)) next = {step.x > 0 ? 0 : all.last.x, from.y - step.x};
        return all.contains(next) ? next : from;
    }
    // An arrow that points from the axis into the table leaves the axis. Tab never does.
    const auto beside = isTab ? std::nullopt : geometry().neighbour(from, step);
    if (beside && all.contains(*beside)) return *beside;
    // Along the x axis down counts as right and up as left; along the y axis right counts as up
    // and left as down.
    const TableCell next = sideOf(from) == TableSide::x ? TableCell{from.x + step.x - step.y, from.y}
                                                        : TableCell{from.x, from.y + step.x + step.y};
    return isBreakpoint(next) ? next : from;
}

/// A curve's column ends at its breakpoint, as its arrows up and down step the value.
TableCell eTable3D::endOf(TableCell from, TableCell towards) const {
    const auto endOf = [](int place, int direction, int first, int last) {
        return direction == 0 ? place : direction < 0 ? first : last;
    };
    const TableCell last = m_table.model.allCells().last;
    // Only for a purely vertical move. Page down in a curve gives the breakpoint at -1, while
    // Ctrl+End stays among the cells.
    const int lowest = last.y == 0 && towards.x == 0 ? -1 : 0;
    return {endOf(from.x, towards.x, 0, last.x), endOf(from.y, towards.y, lowest, last.y)};
}

void eTable3D::goTo(TableCell place, bool selects) {
    CellSelection& selection = m_table.selection;
    // Otherwise the engine would move the selection away again.
    if (m_table.followsCursor()) m_table.setCursorFollow(false);
    // Extending needs cells to start from; from a breakpoint the selection begins anew. A place
    // that is neither cell nor breakpoint changes nothing.
    if (m_table.model.allCells().contains(place))
        selection.moveTo(place, selects && !selection.cells().isEmpty());
    else if (isBreakpoint(place))
        selection.selectBreakpoint(place);
    else
        return;
    scrollTo(place);
    m_table.window.tableChanged();
}

bool eTable3D::isBreakpoint(TableCell place) const {
    const TableCell last = m_table.model.allCells().last;
    const bool isInLine = sideOf(place) == TableSide::x ? place.x >= 0 && place.x <= last.x
                                                        : place.x == last.x + 1 && place.y <= last.y;
    // A place in line with an axis is no breakpoint if the table has no axis on that side.
    return isInLine && m_table.model.axis(sideOf(place));
}

void eTable3D::scrollTo(TableCell cell) {
    const wxRect place = geometry().cellRect(cell);
    const wxSize view = GetClientSize();
    // Negative when the start is cut off, positive when the end is, and 0 when all can be seen.
    // The start wins if the view is smaller than the cell.
    const auto missing = [](int start, int end, int size) {
        return start < 0 ? start : std::max(end - size, 0);
    };
    const wxPoint distance(missing(place.x, place.GetRight() + 1, view.x),
                           missing(place.y, place.GetBottom() + 1, view.y));
    if (distance == wxPoint()) return;
    const wxPoint start = CalcUnscrolledPosition(distance);
    // Whole steps, and rather one too many.
    const auto steps = [](int pixels, int towards) {
        // Towards the right or the bottom, a start of 34 pixels becomes 4 steps, as 3 would leave
        // the cell cut off. Back to the left or the top, it becomes 3.
        return (pixels + (towards > 0 ? scrollStep - 1 : 0)) / scrollStep;
    };
    Scroll(steps(start.x, distance.x), steps(start.y, distance.y));
}

void eTable3D::onChar(wxKeyEvent& event) {
    const wxUniChar typed = event.GetUnicodeKey();
    const int keyCode = event.GetKeyCode();
    const bool isPlain = !m_table.isReadOnly && !event.ControlDown() && !event.AltDown();
    const bool isNumber = wxString("0123456789-+.,*/").find(typed) != wxString::npos;
    if (!isPlain || !(isNumber || keyCode == WXK_RETURN || keyCode == WXK_NUMPAD_ENTER)) return event.Skip();
    if (!m_table.hasTarget()) return;
    // A number replaces what is in the cell, beginning with the typed character. Enter opens the
    // present value instead.
    startEdit(m_table.selection.place(), isNumber ? signBefore() + typed : wxString());
}

/// The keys of minus, plus and "=" also step cells. Once, and with a number right behind it, a sign was
/// meant, and no step.
wxString eTable3D::signBefore() {
    // Taken out in any case, so that a sign serves one number at most.
    const wxString signs = std::exchange(m_signs, wxString());
    if (signs.length() != 1 || !m_table.isStepping()) return {};
    eUndo& undo = m_table.model.map().undo;
    // Suppose a minus moved the undo position from 7 to 8. The 5 behind it takes that step back,
    // and the editor opens with "-5". If the sign changed nothing, there is nothing to take back.
    // An "=" is undone likewise, but is not put before the number.
    if (undo.position() > m_stepsBeforeSign) m_table.window.tableEdited(undo.undo());
    return signs == "=" ? wxString() : signs;
}

void eTable3D::onMouse(wxMouseEvent& event) {
    if (m_table.isReadOnly) return event.Skip();
    if (event.ButtonDown()) {
        // A press ends typing before it selects anything, and brings the keys back to the grid.
        m_signs.clear();
        m_editor->endEdit();
        SetFocus();
    }
    const auto cell = geometry().cellAt(event.GetPosition());
    if (event.LeftDClick()) {
        // Else moving the mouse with the button still down would extend the selection under the
        // open editor.
        m_pressed.reset();
        if (cell) startEdit(*cell);
    } else if (event.LeftDown()) {
        // Empty after a press beside the grid, so that dragging from there selects nothing.
        m_pressed = cell;
        m_pressedAt = event.GetPosition();
        if (cell) {
            m_table.setCursorFollow(false);
            const bool isCell = m_table.model.allCells().contains(*cell);
            event.ShiftDown() && isCell ? selectUpTo(*cell) : select(*cell);
        }
    } else if (event.RightDown()) {
        if (cell) showMenu(*cell);
    } else {
        // A quick hand may be seen again only when it lets go, and a shaking one means the cell that it hit.
        const wxPoint way = event.GetPosition() - m_pressedAt;
        // The larger of both distances counts: at 96 DPI a way of (4, 3) is still a click, one of
        // (5, 0) is a drag.
        const bool isSlip = std::max(std::abs(way.x), std::abs(way.y)) <= scaled(slipOfClick);
        if (m_pressed && !isSlip && (event.LeftUp() || event.LeftIsDown()))
            selectUpTo(geometry().nearestCell(event.GetPosition()));
        // Comes after the release has been used for the selection. It also ends a drag whose
        // release this window did not get.
        if (!event.LeftIsDown()) m_pressed.reset();
    }
}

/// From a breakpoint on, whole columns or rows.
void eTable3D::selectUpTo(TableCell cell) {
    CellSelection& selection = m_table.selection;
    const TableCell last = m_table.model.allCells().last;
    // The press must still be known here. Pressed on the breakpoint {3, -1} and dragged to {6, 2},
    // the selection reaches up to the last row of column 6.
    if (m_pressed->y == -1) cell.y = last.y;
    if (m_pressed->x > last.x) cell.x = last.x;
    // The mouse moves many times within one cell, and each time would repaint grid and graph.
    if (selection.cells() == CellRange::between(selection.cursor(), cell)) return;
    selection.moveTo(cell, true);
    if (isBreakpoint(*m_pressed)) selection.keepForOperations(); // the hand may have slipped
    m_table.window.tableChanged();
}

/// A click on the axis selects the cells beside it, for operations. Behind an edited breakpoint the next one
/// is meant.
void eTable3D::select(TableCell cell) {
    if (isBreakpoint(m_table.selection.place()) && isBreakpoint(cell))
        m_table.selection.selectBreakpoint(cell);
    else if (cell.y == -1)
        m_table.selection.selectColumn(cell.x);
    else if (cell.x == m_table.model.getColumnCount())
        m_table.selection.selectRow(cell.y);
    else
        m_table.selection.moveTo(cell);
    m_table.window.tableChanged();
}

/// It is for the selected cells. Beside them, for the one that was clicked.
void eTable3D::showMenu(TableCell cell) {
    if (!m_table.model.allCells().contains(cell)) return showTableMenu({TableMenu::axes}, m_table, this);
    // Holds the selection until the menu is closed, so that the command gets the cells the user
    // saw when he chose it.
    const wxRecursionGuard hold(m_table.selectionHolds);
    if (!m_table.selection.cells().contains(cell)) m_table.selection.moveTo(cell);
    m_table.window.tableChanged();
    showTableMenu({TableMenu::cells, TableMenu::apply, TableMenu::clipboard, TableMenu::locks}, m_table,
                  this);
}

void eTable3D::startEdit(TableCell place, const wxString& typed) {
    wxLogStatus("Cursor px = %d, py = %d", place.x, place.y);
    const eTable3DCfg& model = m_table.model;
    const bool isCell = model.allCells().contains(place);
    if (model.table().isReadOnly || (!isCell && !isBreakpoint(place))) return;
    // The resize handler and moveOn find the edited place here.
    m_edited = place;
    const CellSelection selection = m_table.selection; // may follow the engine while the user types
    if (!isCell) m_table.selection.selectBreakpoint(place);
    m_table.window.tableChanged();
    const TableSide side = sideOf(place);
    const wxString present = isCell ? exactText(model.table(), model.getValue(place, true))
                                    : exactText(*model.axis(side), model.getBin(side, indexOf(place), true));
    // The callback has its own copies of place and selection, so the number goes where typing
    // began. It returns whether the text is done with; when edits are no longer allowed, the text
    // is dropped.
    m_editor->open(geometry().cellRect(place), numberFont(), typed.empty() ? present : typed,
                   typed.empty() ? EntryState::opened : EntryState::typing, [=, this](const wxString& text) {
                       if (m_table.isReadOnly) return true; // by now
                       return isCell ? enterCells(selection, text) : enterBreakpoint(place, text);
                   });
    if (isCell) return;
    wxString users;
    for (const wxString& user : otherUsersOfAxis(m_table, side))
        users += user + "\n";
    if (!users.empty()) m_editor->SetToolTip("Axis definition also used in:\n\n" + users);
}

bool eTable3D::enterCells(const CellSelection& selection, const wxString& text) {
    const auto entry = m_table.edits.readEntry(selection, text);
    m_table.window.tableEdited(entry ? m_table.edits.setValues(selection.cells(), *entry)
                                     : Failure{entry.error()});
    // False only for text that cannot be read. An entry that was read but not taken by the table
    // is reported through the window and still returns true.
    return bool(entry);
}

bool eTable3D::enterBreakpoint(TableCell place, const wxString& text) {
    // Has to be made before the edit, as the tables are compared with it afterwards.
    const MapImages before(m_table.model.map());
    const TableSide side = sideOf(place);
    const auto value = m_table.edits.readBreakpoint(side, indexOf(place), text);
    const Result<void> edited =
        value ? m_table.edits.setBreakpoint(side, indexOf(place), *value) : Failure{value.error()};
    sayWhatWasFitted(before);
    m_table.window.tableEdited(edited);
    return bool(value);
}

/// Cells follow a breakpoint, also in other tables: whoever types a data sheet has to begin with these. Said
/// once, as it covers the warning lamps. Beside an engine that is only watched, that edits stay in the client
/// matters more.
void eTable3D::sayWhatWasFitted(const MapImages& before) {
    // Axes are left out, since the edit changes one of them itself. What remains are tables whose
    // cells were fitted.
    const auto fitted =
        std::ranges::count_if(m_table.model.map().tables(), [&](const eMemoryMapTblEntry& table) {
            return !table.isAxis && before.differsIn(table);
        });
    auto* const frame = dynamic_cast<wxFrame*>(wxGetTopLevelParent(this));
    // The flag is set last in the chain, so the one chance is not used up while there is no frame
    // to show the text or the engine is only watched.
    if (fitted && frame && !communication().isOnlyWatched() && !std::exchange(m_hasSaidWhatWasFitted, true))
        frame->SetStatusText(localizedText(Text::cellsFollowBreakpoint, int(fitted)));
}
