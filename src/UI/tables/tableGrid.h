#pragma once

#include "UI/tables/gridGeometry.h"

#include <wx/scrolwin.h>
#include <wx/stopwatch.h>

#include <functional>

class EditedTable;
class eTableTextCtrl;

/// To the right and upwards; nothing for any other key.
std::optional<TableCell> stepOfArrowKey(int keyCode);

/// The spreadsheet in which a table is edited, with keyboard and mouse.
///
/// A digit begins a new value for all selected cells, Enter and a double click edit the present one; the
/// arrow keys move, with Shift they select, with Ctrl they copy a cell to its neighbour. All else is in
/// tableCommands.cpp. The breakpoints beside the cells are edited likewise.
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

    void cancelEdit();
    /// What is typed next goes to the selected cells, and not to the breakpoint that was edited last.
    void leaveAxis() { m_axisCells.reset(); }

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
    void moveBy(TableCell step, bool copies, bool selects);
    void moveOn(int key);
    bool isOnAxis() const;
    void scrollTo(TableCell cell);
    void select(TableCell cell);
    void selectUpTo(TableCell cell);
    wxString signBefore();
    void startEdit(TableCell cell, const wxString& typed = {});
    void startAxisEdit(TableCell cell, const wxString& typed = {});

    EditedTable& m_table;
    eTableTextCtrl* m_editor;
    TableCell m_edited; ///< below the open editor
    /// What was selected when a breakpoint got a number. As long as it is, the next number goes to an axis,
    /// too.
    std::optional<CellRange> m_axisCells;
    int m_signKeys = 0; ///< in a row, which have stepped cells
    wxUniChar m_sign;   ///< the last of them
    wxStopWatch m_sinceSign;
    int m_signStep = 0;         ///< of the undo history, which it has made; 0: none
    bool m_isRefused = false;   ///< the text in the editor is no value, and the window says so
    bool m_isSelecting = false; ///< with the mouse
};
