/*
 * Changes a neighbour's width through the callbacks it was given. A press stores the start in
 * `m_drag` and captures the mouse, motion sets widths reckoned from that start, and a release or
 * lost capture ends the drag. While `m_drag` is set or the mouse is over the bar, the line has its
 * touched colour.
 */
#include "UI/framework/dragBar.h"

#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"

#include <wx/dcbuffer.h>

#include <algorithm>
#include <utility>

DragBar::DragBar(wxWindow* parent, Neighbour neighbour, SchemeColour ground, SchemeColour touched)
    : wxPanel(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxBORDER_NONE),
      m_neighbour(std::move(neighbour)), m_ground(ground), m_touched(touched) {
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    SetCanFocus(false);
    SetCursor(wxCursor(wxCURSOR_SIZEWE));
    Bind(wxEVT_PAINT, &DragBar::onPaint, this);
    for (const auto press : {wxEVT_LEFT_DOWN, wxEVT_LEFT_DCLICK}) // a quick second grip comes as the latter
        Bind(press, &DragBar::onPress, this);
    Bind(wxEVT_MOTION, &DragBar::onMotion, this);
    Bind(wxEVT_LEFT_UP, [this](wxMouseEvent&) { endDrag(); });
    Bind(wxEVT_MOUSE_CAPTURE_LOST, [this](wxMouseCaptureLostEvent&) { endDrag(); });
    Bind(wxEVT_ENTER_WINDOW, [this](wxMouseEvent&) { hover(true); });
    Bind(wxEVT_LEAVE_WINDOW, [this](wxMouseEvent&) { hover(false); });
}

void DragBar::hover(bool hovered) {
    m_hovered = hovered;
    Refresh(false);
}

void DragBar::onPress(wxMouseEvent& event) {
    if (m_drag) return;
    m_drag = Drag{ClientToScreen(event.GetPosition()).x, m_neighbour.width()};
    CaptureMouse();
}

void DragBar::onMotion(wxMouseEvent& event) {
    if (!m_drag) return;
    // Ends a drag whose release was not delivered here.
    if (!event.LeftIsDown()) return endDrag();
    const int moved = wxGetMousePosition().x - m_drag->startX;
    // From a width of 200, moving 30 to the right gives 230 for a neighbour at the left and 170
    // for one at the right. Reckoning from the start keeps limits in `setWidth` from adding up to
    // an offset.
    m_neighbour.setWidth(m_drag->startWidth + (m_neighbour.side == Side::left ? moved : -moved));
}

void DragBar::endDrag() {
    // After a lost capture there is nothing to release.
    if (HasCapture()) ReleaseMouse();
    // Cleared first, so that the repaint sees no drag and `placed` runs once for each.
    const auto drag = std::exchange(m_drag, std::nullopt);
    hover(GetClientRect().Contains(ScreenToClient(wxGetMousePosition())));
    if (drag) m_neighbour.placed();
}

void DragBar::onPaint(wxPaintEvent&) {
    wxAutoBufferedPaintDC dc(this);
    const wxSize size = GetClientSize();
    dc.SetBackground(colourOf(m_ground));
    dc.Clear();
    // The inner maximum keeps the bounds valid while the bar has no width.
    const int line = std::clamp(scaled(1), 1, std::max(1, size.x));
    fill(dc, {(size.x - line) / 2, 0, line, size.y},
         rgbOf(m_hovered || m_drag ? m_touched : Colours::divider));
}
