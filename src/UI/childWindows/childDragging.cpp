/*
 * Turns mouse presses on a child window's caption and sizing grips into moving, sizing, maximizing
 * and closing. Drags come from the frame's own mouse events or from the grips, but meet in begin,
 * follow and end, which share m_drag: it has a value just while a drag runs. Each step starts
 * again from the place at the press, so snapping and size limits leave no error behind for the
 * next. The scroll bars of the area are refitted when the drag ends.
 */
#include "UI/childWindows/childDragging.h"

#include "Foundation/settings/appSettings.h"
#include "UI/childWindows/childFrame.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/framework/nativeWindow.h"

#include <wx/utils.h>

#include <cstdlib>

ChildDragging::ChildDragging(eChildFrame& frame, const ChildCaption& caption)
    : m_frame(frame), m_caption(caption),
      m_grips(frame, [this](SizingGrips::Action action, int edges, const wxPoint& mouse) {
          switch (action) {
          case SizingGrips::Action::enter:
              m_grips.showArrows(!m_frame.isFixed());
              break;
          case SizingGrips::Action::press:
              begin(edges, mouse);
              break;
          case SizingGrips::Action::move:
              follow(mouse);
              break;
          case SizingGrips::Action::release:
              end();
              break;
          }
      }) {
    for (const auto& type : {wxEVT_LEFT_DOWN, wxEVT_LEFT_UP, wxEVT_LEFT_DCLICK, wxEVT_MOTION})
        m_frame.Bind(type, &ChildDragging::onMouse, this);
    m_frame.Bind(wxEVT_MOUSE_CAPTURE_LOST, [this](wxMouseCaptureLostEvent&) { end(); });
}

void ChildDragging::placeGrips() {
    if (m_frame.isMaximized())
        m_grips.hide();
    else
        m_grips.place(m_frame.dpiScale(5));
}

void ChildDragging::onMouse(wxMouseEvent& event) {
    if (event.LeftDown() || event.LeftDClick()) {
        // Where the button went down: on a busy machine the mouse has moved on since.
        const wxPoint inFrame = event.GetPosition() + m_frame.GetClientAreaOrigin();
        const CaptionPart part = m_caption.partAt(inFrame);
        const wxPoint mouse = m_frame.ClientToScreen(inFrame);
        const wxPoint moved = mouse - std::exchange(m_lastPress, mouse);
        // Measured on the screen, since a drag in between carries the window along with the mouse.
        // At 96 DPI a second press 4 right and 1 down (5) still counts as the same place; 4 and 2
        // (6) does not and is handled as an ordinary press.
        const bool samePlace = std::abs(moved.x) + std::abs(moved.y) < m_frame.dpiScale(6);
        if (event.LeftDClick() && samePlace && part == CaptionPart::title)
            m_frame.toggleMaximized();
        else
            press(part, mouse);
    } else {
        // Positions in the event are those in the window, which may have moved on since.
        if (event.Dragging() || event.LeftUp()) follow(wxGetMousePosition());
        // Runs after follow, so that the release point still counts. A plain motion without the
        // button ends the drag too, in case the release never arrived here.
        if (!event.LeftIsDown()) end();
    }
}

void ChildDragging::press(CaptionPart part, const wxPoint& mouse) {
    m_frame.area().activate(&m_frame);
    switch (part) {
    case CaptionPart::closeButton:
        // Destroy merely schedules the deletion, so the frame and this object outlive the handler
        // that is running.
        m_frame.Close();
        break;
    case CaptionPart::maximizeButton:
        m_frame.toggleMaximized();
        break;
    case CaptionPart::title:
        begin(SizingEdge::none, mouse);
        // begin starts no drag on a fixed or maximized window, and then there is nothing to
        // capture the mouse for.
        if (m_drag) m_frame.CaptureMouse();
        break;
    case CaptionPart::none:
        break;
    }
}

void ChildDragging::begin(int edges, const wxPoint& mouse) {
    end();
    m_frame.area().activate(&m_frame);
    // The press goes through reachableMouse like the later positions, so that their difference is
    // a true distance.
    if (!m_frame.isFixed() && !m_frame.isMaximized())
        m_drag = {edges, m_frame.area().reachableMouse(mouse), m_frame.place(), m_frame.place()};
}

void ChildDragging::follow(const wxPoint& mouse) {
    if (!m_drag) return;
    const wxPoint moved = m_frame.area().reachableMouse(mouse) - m_drag->mouse;
    const int distance = m_frame.dpiScale(3);
    const bool snap = appSettings().windowsSnap;
    PixelRect& place = m_drag->place;
    if (m_drag->edges == SizingEdge::none) {
        place = m_drag->start;
        place.x += moved.x;
        place.y += moved.y;
        if (snap) place = snapMoving(place, m_frame.area().placesBeside(&m_frame), distance);
        slideNative(m_frame, place.x, place.y);
    } else {
        const SizingRules rules = sizingRules();
        place = sizeWindow(m_drag->start, m_drag->edges, moved.x, moved.y, rules);
        if (snap)
            place = snapSizing(place, m_drag->edges, m_frame.area().placesBeside(&m_frame), distance, rules);
        m_frame.setPlace(place);
    }
}

void ChildDragging::end() {
    if (m_frame.HasCapture()) m_frame.ReleaseMouse();
    if (!m_drag) return;
    m_frame.setPlace(m_drag->place);
    m_drag.reset();
    m_frame.area().fitScrollBars();
}

SizingRules ChildDragging::sizingRules() const {
    const wxSize minimum = m_frame.GetMinSize(), maximum = m_frame.GetMaxSize();
    // Border, caption and toolbar, which do not count for a square. At 96 DPI without a toolbar
    // that is 4 by 24, so a window of 204 by 224 has a content of 200 by 200.
    const wxSize chrome = m_frame.GetSize() - m_frame.GetClientSize();
    return {.minimumWidth = minimum.x,
            .minimumHeight = minimum.y,
            .maximumWidth = maximum.x,
            .maximumHeight = maximum.y,
            .keepSquare = m_frame.keepsSquare(),
            .chromeWidth = chrome.x,
            .chromeHeight = chrome.y};
}
