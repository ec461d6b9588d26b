#pragma once

#include "Application/tables/axisRules.h"
#include "Foundation/shortcuts/shortcutTable.h"
#include "UI/framework/typing.h"
#include "UI/tables/gridGeometry.h"

#include <wx/scrolwin.h>

#include <functional>

class EditedTable;
class eTableTextCtrl;
struct MapImages;

/// The spreadsheet in which a table is edited, with keyboard and mouse.
///
/// A digit begins a new value for all selected cells, Enter and a double click edit the present one; the
/// arrow keys and Tab move, arrows with Shift select, with Ctrl they copy a cell to its neighbour, with both
/// they select up to the end. All else is in tableCommands.cpp.
///
/// A new breakpoint changes all tables over its axis, so only a double click, or Alt and an arrow, leads to
/// those drawn on that side. From there the arrow to the cells, Escape or a click leads back.
class eTable3D : public wxScrolled<wxWindow> {
public:
    eTable3D(wxWindow* parent, EditedTable& table);

    /// Handles a key, or skips the event. A graph hands over its own, and says which step in the table each
    /// arrow means there.
    void handleKey(wxKeyEvent& event, const std::function<TableCell(TableCell arrow)>& stepOf);
    void onChar(wxKeyEvent& event);

    /// The size of a grid whose cells are as large as the user likes them, and whose numbers are easy to
    /// read.
    wxSize preferredSize() const;

private:
    void followAxes();
    GridGeometry geometry() const;
    wxFont fontOfHeight(double pixels) const;
    /// Of the widest number that a cell can hold, or a breakpoint above or below one.
    int widthOfNumbers(const wxFont& font) const;
    /// As large as the cells allow.
    wxFont numberFont() const;
    void onPaint(wxPaintEvent& event);
    void onMouse(wxMouseEvent& event);
    void showMenu(TableCell cell);
    void moveBy(TableCell step, const KeyCombination& keys);
    bool runCommand(const wxKeyEvent& key);
    void moveOn(const wxKeyEvent& key, bool isTyped);
    TableCell placeAfter(TableCell from, TableCell step, bool isTab) const;
    TableCell endOf(TableCell from, TableCell towards) const;
    void goTo(TableCell place, bool selects = false);
    void scrollTo(TableCell cell);
    void select(TableCell cell);
    void selectUpTo(TableCell cell);
    wxString signBefore();
    void startEdit(TableCell place, const wxString& typed = {});
    bool enterCells(const CellSelection& selection, const wxString& text);
    bool enterBreakpoint(TableCell place, const wxString& text);
    void sayWhatWasFitted(const MapImages& before);
    bool isBreakpoint(TableCell place) const;
    static TableSide sideOf(TableCell breakpoint) { return breakpoint.y == -1 ? TableSide::x : TableSide::y; }
    static int indexOf(TableCell breakpoint) { return breakpoint.y == -1 ? breakpoint.x : breakpoint.y; }

    EditedTable& m_table;
    eTableTextCtrl* m_editor;
    TableCell m_edited;        ///< below the open editor
    wxString m_signs;          ///< typed in a row, which have stepped cells
    int m_stepsBeforeSign = 0; ///< in the undo history
    TypedWord m_word;
    bool m_hasSaidWhatWasFitted = false;
    std::optional<TableCell> m_pressed; ///< where the mouse began to select
    wxPoint m_pressedAt;
};
