/*
 * Draws the narrow bar beside the explorer and turns dragging it into a new explorer width.
 * Pressing the button records pointer and width and captures the mouse; each move asks the frame
 * for a width reckoned from that start; release or loss of the capture ends in endDrag. Hovering
 * and dragging share the highlight colour.
 */
#include "UI/mainFrame/spacerPanel.h"

#include "Application/shell/frameLayout.h"
#include "Foundation/settings/appSettings.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"
#include "UI/mainFrame/mainFrame.h"

#include <wx/dcbuffer.h>

#include <algorithm>

eSpacerPanel::eSpacerPanel(QorFrame& frame)
    : wxPanel(&frame, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxBORDER_NONE), m_frame(frame) {
    // wxAutoBufferedPaintDC requires this style; onPaint then has to fill the whole background
    // itself.
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    SetCanFocus(false);
    SetCursor(wxCursor(wxCURSOR_SIZEWE));
    Bind(wxEVT_PAINT, &eSpacerPanel::onPaint, this);
    Bind(wxEVT_LEFT_DOWN, &eSpacerPanel::onMouseDown, this);
    Bind(wxEVT_MOTION, &eSpacerPanel::onMouseMove, this);
    Bind(wxEVT_LEFT_UP, [this](wxMouseEvent&) { endDrag(); });
    Bind(wxEVT_MOUSE_CAPTURE_LOST, [this](wxMouseCaptureLostEvent&) { endDrag(); });
    Bind(wxEVT_ENTER_WINDOW, [this](wxMouseEvent&) { setHovered(true); });
    Bind(wxEVT_LEAVE_WINDOW, [this](wxMouseEvent&) { setHovered(false); });
}

void eSpacerPanel::setHovered(bool hovered) {
    m_hovered = hovered;
    Refresh(false);
}

void eSpacerPanel::onMouseDown(wxMouseEvent& event) {
    if (m_dragging) return;
    // Taken on the screen, because the bar moves along with the width it sets, and positions
    // within it would shift during the drag.
    m_dragStartX = ClientToScreen(event.GetPosition()).x;
    m_dragStartWidth = appSettings().panelSize;
    m_dragging = true;
    CaptureMouse();
    Refresh(false);
}

void eSpacerPanel::onMouseMove(wxMouseEvent& event) {
    if (!m_dragging) return;
    // The release may have gone unseen; without this check the bar would follow a pointer whose
    // button is up.
    if (!event.LeftIsDown()) return endDrag();
    // Reckoned from the start and not from the last move, so errors do not add up: width 300,
    // pressed at 310, pointer now at 350 gives 340.
    const int wanted = m_dragStartWidth + ClientToScreen(event.GetPosition()).x - m_dragStartX;
    m_frame.setExplorerWidth(wanted);
}

void eSpacerPanel::endDrag() {
    // After a lost capture there is none to release, and wxWidgets asserts if it is released all
    // the same.
    if (HasCapture()) ReleaseMouse();
    const bool wasDragging = std::exchange(m_dragging, false);
    setHovered(GetClientRect().Contains(ScreenToClient(wxGetMousePosition())));
    if (wasDragging) m_frame.area().Refresh();
}

void eSpacerPanel::onPaint(wxPaintEvent&) {
    wxAutoBufferedPaintDC dc(this);
    const wxSize size = GetClientSize();
    dc.SetBackground(colourOf(Colours::ground));
    dc.Clear();
    const int line = std::clamp(scaled(1), 1, std::max(1, size.x));
    dc.SetPen(*wxTRANSPARENT_PEN);
    dc.SetBrush(wxBrush(colourOf(m_hovered || m_dragging ? Colours::selection : Colours::divider)));
    dc.DrawRectangle(size.x / 2 - line / 2, 0, line, size.y);
}
