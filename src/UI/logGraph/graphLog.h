#pragma once

#include "Application/desktops/childState.h"
#include "Application/logView/graphCursor.h"
#include "UI/framework/screenTypefaces.h"

#include <wx/window.h>

#include <functional>

/// The picture of a log graph: one page of strips over the stored frames, and what the mouse does in it.
///
/// The picture is kept, and painted anew only when something that it shows has changed. The cursor is laid
/// over it once the mouse has moved there; while there is one, gauges, lists and tables show its frame. A
/// drag selects a stretch of the log or moves the border between two strips, the wheel scrolls.
///
/// Every function that changes the view shows the change.
class eGraphLog : public wxWindow {
public:
    explicit eGraphLog(wxWindow* parent);
    ~eGraphLog() override;

    /// What the window around it does. A slot is 2 × strip + side.
    std::function<void()> onViewChanged = [] {};
    std::function<void(int slot)> onContextMenu = [](int) {};
    std::function<void(int slot)> onDoubleClick = [](int) {};

    /// Catches up with the stored frames, and with `toNewest` goes to their end. So it does, and drops the
    /// selection, when they have been replaced.
    void follow(bool toNewest);
    /// Something changed that the graph cannot see by itself: an option, a channel's settings.
    void repaint();
    /// For a window that is hidden under the mouse.
    void forgetMouse();

    /// The page shown, the heights of all pages' strips and the marking channel; see eGraphLogState.
    const eChildState& state() const { return m_state; }
    void setState(const eChildState& state);
    int page() const;
    void showPage(int page);
    void resetStripWeights();
    int markingChannel() const; ///< by id, or `noChannel`
    void setMarkingChannel(int id);
    std::vector<Strip> strips() const;

    const LogViewport& viewport() const { return m_viewport; }
    void scrollTo(int position);
    void scrollBy(int frames) { scrollTo(m_viewport.position() + frames); }
    void zoomBy(int levels);
    void zoomFullOut();
    void zoomToSelection();
    void cycleDrawMode();

    const LogSelection& selection() const { return m_selection; }
    void select(const LogSelection& selection);
    /// The frame position under the mouse; nothing while there is no stored frame.
    std::optional<double> cursorPosition() const;

private:
    /// All that the kept picture depends on.
    struct Shown {
        GraphView view;
        std::array<int, 4> revisions;
        bool operator==(const Shown&) const = default;
    };
    struct BorderDrag {
        std::vector<Strip> strips; ///< when it began
        int border;
        int startY;
    };

    void dropSelection();
    int deviceScale() const;
    std::optional<int> cursorX() const;
    Shown whatToShow() const;
    void refresh();
    void placeCursor();
    void refreshPart(const PixelRect& part);
    void onPaint(wxPaintEvent& event);

    int slotAt(wxPoint point) const;
    void onPress(wxMouseEvent& event);
    void onMotion(wxMouseEvent& event);
    void onWheel(wxMouseEvent& event);
    void endDrag();

    eChildState m_state;
    LogViewport m_viewport;
    LogSelection m_selection;
    DrawMode m_drawMode = DrawMode::line;
    int m_logGeneration;

    std::optional<int> m_mouseX;      ///< while the mouse is inside, and has moved there
    std::optional<wxPoint> m_restsAt; ///< where a box over the graph has left the mouse
    std::optional<BorderDrag> m_borderDrag;
    std::optional<int> m_selectionX; ///< where the mouse has begun one
    bool m_showsBorderCursor = false;

    mutable ScreenTypefaces m_faces;
    Shown m_shown{};
    bool m_isPainted = false; ///< the picture is that of `m_shown`
    PixelBuffer m_picture;
    std::vector<StripTexts> m_texts; ///< of the picture
    std::optional<GraphCursor> m_cursor;
};
