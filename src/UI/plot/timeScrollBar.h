#pragma once

#include <wx/control.h>

#include <functional>

/// The flat scroll bar under a plot. Unlike the desktop's own it is always to be seen, in the colours of the
/// scheme, and it leaves the keyboard to the plot.
///
/// It only asks: the owner moves the view as far as he sees fit, and answers with `setThumb`.
class eGraphLogHScrollBar : public wxControl {
public:
    /// `scrollTo` hears where the user wants the view to begin: one unit further for an arrow, 32 for the
    /// track, or where he drags the thumb. It may lie outside the plot.
    eGraphLogHScrollBar(wxWindow* parent, std::function<void(int first)> scrollTo);

    /// From `first` on, `shown` of `all` units are in view.
    void setThumb(int first, int shown, int all);

    bool AcceptsFocus() const override { return false; }

private:
    enum class Part { none, leftButton, rightButton, thumb, leftTrack, rightTrack };

    int buttonWidth() const;
    int trackWidth() const;
    wxRect thumbRect() const;
    Part partAt(wxPoint point) const;
    void hover(Part part);

    void onPaint(wxPaintEvent& event);
    void onPress(wxMouseEvent& event);
    void onMotion(wxMouseEvent& event);
    void endDrag();

    std::function<void(int)> m_scrollTo;
    int m_first = 0;
    int m_shown = 1;
    int m_all = 2;
    Part m_hovered = Part::none;
    bool m_dragging = false;
    int m_grabOffset = 0; ///< of the mouse in the dragged thumb
};
