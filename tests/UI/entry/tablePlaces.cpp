/*
 * Opens real table windows and lets the entry tests work on three neighbouring numbers, either
 * cells of a table or breakpoints on its axis. begin() writes the numbers straight into the memory
 * map and rebuilds the window, while values() reads the same raw cells back. Clicks go through
 * clickOn(), which turns a cell into a point of the grid.
 */
#include "Application/memoryMap/memoryMap.h"
#include "UI/entry/entryPlaces.h"
#include "UI/tables/gridGeometry.h"
#include "UI/tables/tableGrid.h"
#include "support/windows/controls.h"
#include "support/windows/keyboard.h"
#include "support/windows/tableWindows.h"

namespace {

/// A table's window with its grid. Its three neighbours are `table`'s numbers from `first` on.
class TablePlace : public EntryPlace {
public:
    // The axis is addressed as the column after the last cell: a table 16 wide has cells 0 to 15
    // and its breakpoints at 16. m_firstPlace reads m_table.width, so m_table has to stay declared
    // before it.
    TablePlace(const char* window, const char* numbers, int first, bool areBreakpoints)
        : m_window(*openTableWindow(window)), m_table(*mainMemoryMap().getTable(window)),
          m_numbers(*mainMemoryMap().getTable(numbers)), m_first(first),
          m_firstPlace(areBreakpoints ? TableCell{m_table.width, first} : TableCell{first, 0}) {
        settle();
        m_grid = findAll<eTable3D>(m_window).at(0);
    }

    void begin(const Values& values) override {
        strikeKey(*wxGetTopLevelParent(m_grid), WXK_ESCAPE);
        clickElsewhere();
        for (int i = 0; i < 3; ++i)
            m_numbers.setRawCell(m_first + i, 0, values[i]);
        // setRawCell() changes the map behind the window's back; the rebuild makes the window show
        // the new numbers.
        m_window.rebuild();
        settle();
    }
    Values values() const override {
        return {m_numbers.getRawCell(m_first, 0), m_numbers.getRawCell(m_first + 1, 0),
                m_numbers.getRawCell(m_first + 2, 0)};
    }
    // {3, 3} is not an edited place: the cells begin at {0, 0} and the breakpoints at row 4.
    void clickElsewhere() override { clickOn({3, 3}); }
    void clickFirst() override { clickOn(m_firstPlace); }
    wxString complaint() const override { return m_window.notice(); }

protected:
    void clickOn(TableCell cell) {
        // The geometry is made anew from the present client size, since a rebuilt or resized
        // window moves the cells. The point is the middle of the cell: one that starts at 40 and
        // is 30 wide is clicked at 55.
        const wxRect place = GridGeometry(m_grid->GetClientSize(), {0, 0}, m_table.width, m_table.height,
                                          AxesPlace::rightAndBottom)
                                 .cellRect(cell);
        clickAt(*m_grid, place.GetPosition() + place.GetSize() / 2);
    }

private:
    eChildFrame& m_window;
    eMemoryMapTblEntry& m_table;
    eMemoryMapTblEntry& m_numbers;
    int m_first;
    TableCell m_firstPlace;
    eTable3D* m_grid;
};

class CellsPlace : public TablePlace {
public:
    CellsPlace() : TablePlace("idleAfterstartRPMincrease", "idleAfterstartRPMincrease", 0, false) {}

    void begin(const Values& values) override {
        TablePlace::begin(values);
        clickFirst();
    }
    int keyToNext() const override { return WXK_RIGHT; }
};

/// The second axis of the VE table: its lower neighbours are far below.
class BreakpointsPlace : public TablePlace {
public:
    BreakpointsPlace() : TablePlace("veTable", "rpmBins", 4, true) {}

    void begin(const Values& values) override {
        TablePlace::begin(values);
        clickFirst();
        // doubleClick() takes no position, so clickFirst() has to bring the pointer to the
        // breakpoint first. The Escape then goes to whichever window has the focus after the
        // double click, which is looked up at that moment.
        doubleClick();
        strikeKey(*wxGetTopLevelParent(wxWindow::FindFocus()), WXK_ESCAPE);
    }
    int keyToNext() const override { return WXK_UP; }
};

} // namespace

std::unique_ptr<EntryPlace> openCells() {
    return std::make_unique<CellsPlace>();
}

std::unique_ptr<EntryPlace> openBreakpoints() {
    return std::make_unique<BreakpointsPlace>();
}
