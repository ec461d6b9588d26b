#pragma once

#include "UI/childWindows/childCaption.h"
#include "UI/childWindows/sizingGrips.h"

#include <optional>

class wxMouseEvent;

/// Lets the user move, size, maximize and close a child window with the mouse.
///
/// The caption moves it, the edges size it; both stick to the edges of other windows when the user wants
/// that. The mouse counts as if it stayed inside the visible part of the area, so that a window never gets
/// where it cannot be fetched back.
class ChildDragging {
public:
    ChildDragging(eChildFrame& frame, const ChildCaption& caption);

    /// The window's size or content changed.
    void placeGrips();

private:
    struct Drag {
        int edges; ///< none: the whole window moves
        wxPoint mouse;
        PixelRect start;
        PixelRect place; ///< where the mouse has brought it
    };

    void onMouse(wxMouseEvent& event);
    void press(CaptionPart part, const wxPoint& mouse);
    void begin(int edges, const wxPoint& mouse);
    void follow(const wxPoint& mouse);
    void end();
    SizingRules sizingRules() const;

    eChildFrame& m_frame;
    const ChildCaption& m_caption;
    std::optional<Drag> m_drag;
    wxPoint m_lastPress; ///< two quick drags of the caption are no double click
    SizingGrips m_grips;
};
