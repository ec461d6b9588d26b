#pragma once

#include "Application/tables/axisRules.h"
#include "UI/framework/cellFont.h"
#include "UI/tables/gridGeometry.h"

#include <wx/font.h>

#include <vector>

class EditedTable;
class wxDC;
class wxWindow;

struct CellLook {
    Rgb ground;
    Rgb text;
};

/// Paints a table grid: cells coloured by their values, breakpoints and axis titles beside them, what is
/// selected, and where the engine runs.
///
/// The engine's marks lie between the colours and the numbers, so that every number stays readable under
/// them. The whole takes less than a millisecond; nothing is kept from one painting to the next.
class GridPainter {
public:
    GridPainter(const wxWindow& grid, wxDC& dc, const EditedTable& table, const GridGeometry& places,
                const wxFont& numberFont);

    void paint();

private:
    struct Number {
        wxString text;
        wxRect place;
        CellLook look;
        bool isBold = false;
        bool isCrossed = false; ///< the engine's marks run below it
    };

    void paintTitles();
    void paintBreakpoints(TableSide side);
    void paintCell(TableCell cell);
    CellLook lookOf(TableCell cell) const;
    CellLook lookOfFollowed() const;
    void paintHistory();
    void paintOperatingPoint();
    void paintRing();
    void keepReadable(const CellRange& cells);
    void alignDecimals(double digitWidth);
    void paintNumbers();
    void paintSelection();
    void paintLocks();

    void setColour(Rgb colour, double opacity = 1);
    void fill(const wxRect& place, Rgb colour);
    void fillCell(const wxRect& place, Rgb colour);
    void fillCorner(const wxRect& place, bool isTopLeft, Rgb colour, Rgb outline);
    void hatch(const wxRect& place, Rgb colour);

    const wxWindow& m_grid;
    wxDC& m_dc;
    cairo_t* m_cairo;
    const EditedTable& m_table;
    GridGeometry m_places;
    wxFont m_numberFont;
    std::vector<Number> m_numbers; ///< those of the cells first, row by row
    CellRange m_automodified;
};
