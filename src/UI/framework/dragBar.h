#pragma once

#include "Foundation/settings/namedColours.h"

#include <wx/panel.h>

#include <functional>
#include <optional>

/// A thin upright bar between two parts of a window. Dragged, it changes the width of the one beside it.
class DragBar : public wxPanel {
public:
    enum class Side { left, right };
    struct Neighbour {
        Side side;                            ///< of the bar
        std::function<int()> width;           ///< as it is now
        std::function<void(int)> setWidth;    ///< may allow less
        std::function<void()> placed = [] {}; ///< the user has let go
    };
    /// The bar's line has `touched` while the mouse is on it.
    DragBar(wxWindow* parent, Neighbour neighbour, SchemeColour ground, SchemeColour touched);

    bool AcceptsFocus() const override { return false; }

private:
    struct Drag {
        int startX; ///< on the screen, since the bar moves under the mouse
        int startWidth;
    };
    void onPaint(wxPaintEvent& event);
    void onPress(wxMouseEvent& event);
    void onMotion(wxMouseEvent& event);
    void endDrag();
    void hover(bool hovered);

    Neighbour m_neighbour;
    SchemeColour m_ground, m_touched;
    std::optional<Drag> m_drag;
    bool m_hovered = false;
};
