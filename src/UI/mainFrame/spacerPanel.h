#pragma once

#include <wx/panel.h>

class QorFrame;

/// The thin bar between the explorer and the child windows. Dragged, it changes the explorer's width.
class eSpacerPanel : public wxPanel {
public:
    explicit eSpacerPanel(QorFrame& frame);

    bool AcceptsFocus() const override { return false; }

private:
    void onPaint(wxPaintEvent& event);
    void onMouseDown(wxMouseEvent& event);
    void onMouseMove(wxMouseEvent& event);
    void endDrag();
    void setHovered(bool hovered);

    QorFrame& m_frame;
    bool m_dragging = false;
    bool m_hovered = false;
    int m_dragStartX = 0; ///< on the screen
    int m_dragStartWidth = 0;
};
