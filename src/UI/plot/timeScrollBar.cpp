/*
 * Draws a horizontal scroll bar and turns mouse input into requests to scroll. `thumbRect` derives
 * the thumb from the first, shown and total units, and painting, hit testing and dragging all use
 * that one rectangle. Presses and drags call the owner's callback with a wanted start and leave
 * `m_first` alone; the thumb moves when the owner calls `setThumb`.
 */
#include "UI/plot/timeScrollBar.h"

#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"

#include <wx/dcclient.h>

#include <algorithm>
#include <cmath>

namespace {

constexpr SchemeColour ground{{240, 240, 240}, {35, 35, 35}};
constexpr SchemeColour border{{170, 170, 170}, {55, 55, 55}};
constexpr SchemeColour button{{232, 232, 232}, {48, 48, 48}};
constexpr SchemeColour hoveredButton{{215, 228, 242}, {65, 65, 65}};
constexpr SchemeColour thumb{{190, 190, 190}, {90, 90, 90}};
constexpr SchemeColour hoveredThumb{{165, 191, 218}, {115, 115, 115}};
constexpr SchemeColour arrow{{70, 70, 70}, {210, 210, 210}};

// The first two are passed through `scaled` where they are used; `page` counts scroll units, not
// pixels.
constexpr int barHeight = 17, shortestThumb = 20, page = 32;

} // namespace

eGraphLogHScrollBar::eGraphLogHScrollBar(wxWindow* parent, std::function<void(int)> scrollTo)
    : m_scrollTo(std::move(scrollTo)) {
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    Create(parent, wxID_ANY, wxDefaultPosition, wxSize(1, scaled(barHeight)),
           wxBORDER_NONE | wxFULL_REPAINT_ON_RESIZE);
    Bind(wxEVT_PAINT, &eGraphLogHScrollBar::onPaint, this);
    Bind(wxEVT_LEFT_DOWN, &eGraphLogHScrollBar::onPress, this);
    // The second press of a quick pair arrives as a double click, so without this every other fast
    // click on an arrow would be lost.
    Bind(wxEVT_LEFT_DCLICK, &eGraphLogHScrollBar::onPress, this);
    Bind(wxEVT_MOTION, &eGraphLogHScrollBar::onMotion, this);
    // On release the left button no longer counts as down, so `onMotion` falls through to ending
    // the drag.
    Bind(wxEVT_LEFT_UP, &eGraphLogHScrollBar::onMotion, this);
    Bind(wxEVT_MOUSE_CAPTURE_LOST, [this](wxMouseCaptureLostEvent&) { endDrag(); });
    Bind(wxEVT_LEAVE_WINDOW, [this](wxMouseEvent&) {
        // A drag may leave the bar, and the thumb stays highlighted meanwhile.
        if (!m_dragging) hover(Part::none);
    });
}

void eGraphLogHScrollBar::setThumb(int first, int shown, int all) {
    const wxRect before = thumbRect();
    // The order matters, as each limit rests on the one before: first 95, shown 20, all 100
    // becomes first 80, and a total of 0 becomes 1 of 1.
    m_all = std::max(all, 1);
    m_shown = std::clamp(shown, 1, m_all);
    m_first = std::clamp(first, 0, m_all - m_shown);
    if (thumbRect() != before) Refresh(false);
}

int eGraphLogHScrollBar::buttonWidth() const {
    return GetClientSize().y;
}

int eGraphLogHScrollBar::trackWidth() const {
    return std::max(GetClientSize().x - 2 * buttonWidth(), 0);
}

wxRect eGraphLogHScrollBar::thumbRect() const {
    const int track = trackWidth(), last = m_all - m_shown;
    // On a track of 400 pixels, 100 of 1000 units give a thumb of 40; with first at 450 it starts
    // 450 * 360 / 900 = 180 pixels along.
    const int share = static_cast<int>(double(track) * m_shown / m_all);
    const int length = std::min(std::max(share, scaled(shortestThumb)), track);
    // When everything is in view `last` is 0 and there is nothing to divide by.
    const int way = last > 0 ? static_cast<int>(std::lround(double(m_first) * (track - length) / last)) : 0;
    return {buttonWidth() + way, scaled(1), length, GetClientSize().y - 2 * scaled(1)};
}

eGraphLogHScrollBar::Part eGraphLogHScrollBar::partAt(wxPoint point) const {
    if (!GetClientRect().Contains(point)) return Part::none;
    if (point.x < buttonWidth()) return Part::leftButton;
    if (point.x >= GetClientSize().x - buttonWidth()) return Part::rightButton;
    const wxRect place = thumbRect();
    return point.x < place.x ? Part::leftTrack : point.x > place.GetRight() ? Part::rightTrack : Part::thumb;
}

void eGraphLogHScrollBar::hover(Part part) {
    if (std::exchange(m_hovered, part) != part) Refresh(false);
}

void eGraphLogHScrollBar::onPaint(wxPaintEvent&) {
    wxPaintDC dc(this);
    const auto fill = [&](const wxRect& rect, const SchemeColour& colour) {
        dc.SetBrush(wxBrush(colourOf(colour)));
        dc.DrawRectangle(rect);
    };
    const wxSize size = GetClientSize();
    const int side = buttonWidth(), line = scaled(1);
    dc.SetPen(*wxTRANSPARENT_PEN);
    // The border colour fills everything first; the later fills are inset by one line and leave it
    // showing as a frame.
    fill(size, border);
    fill(wxRect(size).Deflate(line), ground);
    fill({line, line, side - line, size.y - 2 * line},
         m_hovered == Part::leftButton ? hoveredButton : button);
    fill({size.x - side, line, side - line, size.y - 2 * line},
         m_hovered == Part::rightButton ? hoveredButton : button);
    fill(thumbRect(), m_hovered == Part::thumb ? hoveredThumb : thumb);

    dc.SetPen(wxPen(colourOf(arrow), line));
    for (const int direction : {-1, 1}) {
        const wxPoint middle(direction < 0 ? side / 2 : size.x - side / 2 - 1, size.y / 2);
        const int reach = direction * scaled(2), arm = scaled(4);
        // For direction -1 the unscaled points are (2, -4), (-2, 0), (2, 4), so the tip points
        // left.
        const wxPoint chevron[] = {{-reach, -arm}, {reach, 0}, {-reach, arm}};
        dc.DrawLines(std::size(chevron), chevron, middle.x, middle.y);
    }
}

void eGraphLogHScrollBar::onPress(wxMouseEvent& event) {
    // Sets `m_hovered` for the switch below, even if no motion came before the press.
    hover(partAt(event.GetPosition()));
    switch (m_hovered) {
    case Part::leftButton:
        return m_scrollTo(m_first - 1);
    case Part::rightButton:
        return m_scrollTo(m_first + 1);
    case Part::leftTrack:
        return m_scrollTo(m_first - page);
    case Part::rightTrack:
        return m_scrollTo(m_first + page);
    case Part::thumb:
        m_dragging = true;
        // Keeps the grabbed spot under the mouse, so the thumb does not jump when the drag begins.
        m_grabOffset = event.GetX() - thumbRect().x;
        if (!HasCapture()) CaptureMouse();
        break;
    case Part::none:
        break;
    }
}

void eGraphLogHScrollBar::onMotion(wxMouseEvent& event) {
    if (m_dragging && event.LeftIsDown()) {
        // Inverts `thumbRect`: with 360 pixels free, a way of 180 and 900 units to scroll, the
        // view begins at 450. If the thumb fills the track, `free` is 0 and no request is made.
        const int free = trackWidth() - thumbRect().width;
        const int way = std::clamp(event.GetX() - m_grabOffset - buttonWidth(), 0, free);
        if (free > 0) m_scrollTo(static_cast<int>(std::lround(double(way) * (m_all - m_shown) / free)));
        return;
    }
    endDrag();
    hover(partAt(event.GetPosition()));
}

void eGraphLogHScrollBar::endDrag() {
    m_dragging = false;
    // After a lost capture there is nothing left to release, and wxWidgets asserts on a release
    // without capture.
    if (HasCapture()) ReleaseMouse();
}
