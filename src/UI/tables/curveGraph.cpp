/*
 * Draws a table as a curve and lets the mouse drag its points. Painting keeps the background as a
 * picture and draws the curve over it each time; the points and plot area of the last painting
 * also serve to find what lies under the mouse. A press selects cells in the selection kept by the
 * table and starts a drag, whose end passes the edit to the table's window.
 */
#include "UI/tables/curveGraph.h"

#include "UI/framework/displayScale.h"
#include "UI/framework/typedEntry.h"
#include "UI/tables/editedTable.h"
#include "UI/tables/tableGrid.h"

#include <wx/dcclient.h>
#include <wx/dcmemory.h>

#include <algorithm>
#include <cmath>

namespace {

/// In points; grows with the graph.
int graphFontSize(const wxSize& size) {
    const double scale = std::max(getDpiScale(), 1.0);
    // The tighter direction decides: 1360 by 380 pixels give 20 points at scale 1 and 10 at scale
    // 2. The result stays from 8 to 24.
    return std::clamp(int(std::lround(std::min(size.x / 68.0, size.y / 19.0) / scale)), 8, 24);
}

} // namespace

eGraph2D::eGraph2D(wxWindow* parent, EditedTable& table, eTable3D& grid)
    : wxWindow(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxFULL_REPAINT_ON_RESIZE), m_table(table),
      m_grid(grid) {
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    SetCanFocus(false);
    Bind(wxEVT_PAINT, &eGraph2D::onPaint, this);
    // The second press of a quick pair arrives as a double click, so it has to be handled like a
    // press.
    for (const auto& type : {wxEVT_LEFT_DOWN, wxEVT_LEFT_DCLICK, wxEVT_LEFT_UP, wxEVT_MOTION,
                             wxEVT_ENTER_WINDOW, wxEVT_LEAVE_WINDOW})
        Bind(type, &eGraph2D::onMouse, this);
    Bind(wxEVT_MOUSE_CAPTURE_LOST, [this](wxMouseCaptureLostEvent&) { endMouseEdit(true); });
}

void eGraph2D::onPaint(wxPaintEvent&) {
    wxPaintDC dc(this);
    // A picture for an empty area could not be created.
    if (GetClientRect().IsEmpty()) return;
    m_table.refresh();
    // The background is painted again when anything that wantedBackground gathers has changed.
    if (CurveBackground wanted = wantedBackground(); m_background != wanted)
        renderBackground(std::move(wanted));
    // Needs the plot area that renderBackground has set.
    m_points = curvePoints(m_table.model, m_plot);
    dc.DrawBitmap(m_backgroundPicture, 0, 0);
    paintCurve(dc, *m_background, m_plot, m_points,
               m_table.isReadOnly ? CurveMarks() : CurveMarks{m_table.selection.cells(), m_hovered});
}

// Whatever the background depends on belongs in this value; something left out would not cause a
// new picture when it changes.
CurveBackground eGraph2D::wantedBackground() const {
    const wxSize size = GetClientSize();
    const wxFont font{wxFontInfo(graphFontSize(size))};
    CurveRoom room{.width = size.x, .height = size.y, .zoom = getDpiScale() > 1.49 ? 2 : 1};
    GetTextExtent("A[]!", nullptr, &room.textHeight, nullptr, nullptr, &font);

    const eTable3DCfg& model = m_table.model;
    std::vector<float> fractions;
    for (int i = 0; i < model.getColumnCount(); ++i)
        fractions.push_back(model.getBinFraction(TableSide::x, i));
    return {room, font, CurveColours(m_table.isReadOnly), CurveLabels(model, room), fractions};
}

void eGraph2D::renderBackground(CurveBackground background) {
    m_background = std::move(background);
    // The size is in logical units and the factor adds the pixels of a dense screen, so the
    // picture stays sharp and fits the window.
    m_backgroundPicture.CreateWithDIPSize(GetClientSize(), GetContentScaleFactor(), 24);
    wxMemoryDC dc(m_backgroundPicture);
    m_plot = m_background->paintBackground(dc);
}

void eGraph2D::onMouse(wxMouseEvent& event) {
    if (m_drag) {
        // A release that went astray shows in a motion without the button.
        const bool isHeld = event.LeftIsDown() || event.LeftUp();
        // The release itself still moves the points to its position before the drag ends.
        if (isHeld && m_drag->applyDrag(event.GetY())) m_table.window.tableChanged();
        if (!event.LeftIsDown()) endMouseEdit(true);
    } else if (event.LeftDown() || event.LeftDClick()) {
        grab(event);
    } else if (!event.Dragging()) {
        updateHover(event.Leaving() ? std::nullopt : cellsAt(event.GetPosition()));
    }
}

std::optional<CellRange> eGraph2D::cellsAt(const wxPoint& mouse) const {
    if (m_table.isReadOnly || !m_background) return std::nullopt;
    const CurveRoom& room = m_background->room;
    if (GetClientSize() != wxSize(room.width, room.height)) return std::nullopt; // not painted like this yet
    // The points belong to the last painting, which is why the size was compared before.
    return cellsUnder({mouse.x, mouse.y}, m_points, m_plot, room.zoom);
}

void eGraph2D::grab(const wxMouseEvent& event) {
    (void)commitTypedEntries(m_grid); // before a drag begins
    // The graph takes no focus itself, so the keys after a click go to the grid.
    m_grid.SetFocus();
    const auto cells = cellsAt(event.GetPosition());
    if (!cells) return;
    CellSelection& selection = m_table.selection;
    // Shift outside the selection widens it without a drag: columns 3 to 5 and a click at 8 give 3
    // to 8. Shift inside it drags the selection as it is.
    const bool widens = event.ShiftDown() && !selection.cells().covers(*cells);
    if (widens) {
        const CellRange both = selection.cells().joined(*cells);
        selection.moveTo(both.first);
        selection.moveTo(both.last, true);
    } else {
        if (!event.ShiftDown()) selection.select(*cells);
        m_drag.emplace(m_table.model, selection.cells(), m_background->room, event.GetY());
        // Keeps the motion coming when the mouse leaves the window.
        if (!HasCapture()) CaptureMouse();
    }
    m_table.window.tableChanged();
}

void eGraph2D::updateHover(const std::optional<CellRange>& cells) {
    // Motion within the same cells causes no new painting.
    if (std::exchange(m_hovered, cells) == cells) return;
    SetCursor(cells ? wxCursor(wxCURSOR_SIZENS) : wxNullCursor);
    Refresh(false);
}

void eGraph2D::endMouseEdit(bool commit) {
    if (!m_drag) return;
    // The drag is taken out before the mouse is released and the window is told, so a nested call
    // finds none and returns.
    CurveDrag drag = std::move(*m_drag);
    m_drag.reset();
    if (HasCapture()) ReleaseMouse();
    if (!commit)
        drag.abandon();
    else if (const auto sent = drag.commit())
        m_table.window.tableEdited(*sent);
}
