#pragma once

#include "Application/graphs/curveDrag.h"
#include "UI/tables/curvePainter.h"

#include <wx/bitmap.h>
#include <wx/window.h>

class EditedTable;
class eTable3D;

/// The graph of a table with one row, in which the mouse drags the curve into shape.
///
/// A point moves alone, a line with its two points. With Shift a click widens the selection, and what is
/// selected moves as a whole. The keyboard stays with the grid.
class eGraph2D : public wxWindow {
public:
    eGraph2D(wxWindow* parent, EditedTable& table, eTable3D& grid);

    /// Ends a drag, if there is one: with `commit` the ECU gets the curve, without it the cells go back.
    void endMouseEdit(bool commit);

    /// Where the cells stood at the last painting.
    const std::vector<PixelPoint>& points() const { return m_points; }

private:
    void onPaint(wxPaintEvent& event);
    CurveBackground wantedBackground() const;
    void renderBackground(CurveBackground background);

    void onMouse(wxMouseEvent& event);
    std::optional<CellRange> cellsAt(const wxPoint& mouse) const;
    void grab(const wxMouseEvent& event);
    void updateHover(const std::optional<CellRange>& cells);

    EditedTable& m_table;
    eTable3D& m_grid;
    std::optional<CurveBackground> m_background;
    wxBitmap m_backgroundPicture;
    PixelRect m_plot;
    std::vector<PixelPoint> m_points;
    std::optional<CellRange> m_hovered;
    std::optional<CurveDrag> m_drag;
};
