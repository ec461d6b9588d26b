#pragma once

#include "UI/tables/surfacePainter.h"

#include <wx/window.h>

#include <optional>

class eTable3D;
class wxGLCanvas;

/// A table as a surface that the user turns with the mouse, or with Alt and the arrow keys. All other keys
/// are the grid's; an arrow moves the cursor the way it points on the screen.
///
/// OpenGL takes long to start, so the canvas is made only when the graph is first seen. On a display without
/// OpenGL the graph says so.
class eGraph3D : public wxWindow {
public:
    eGraph3D(wxWindow* parent, EditedTable& table, eTable3D& grid);
    ~eGraph3D() override;

    /// Draws anew if the picture would be another one.
    void followTable();

    const SurfaceView& view() const { return m_view; }
    /// How many pictures were drawn.
    int pictureCount() const { return m_pictures; }

private:
    void onPaint(wxPaintEvent& event);
    void createCanvas();
    void giveUp();
    SurfaceScene scene();
    void render(wxPaintEvent& event);

    void onKeyDown(wxKeyEvent& event);
    bool turnByKey(const wxKeyEvent& event);
    void onMouse(wxMouseEvent& event);

    EditedTable& m_table;
    eTable3D& m_grid;
    wxGLCanvas* m_canvas = nullptr; ///< fills this window, and leaves the keyboard to it
    bool m_lacksOpenGl = false;
    SurfaceView m_view;
    std::optional<SurfaceScene> m_shown;
    int m_pictures = 0;
    wxPoint m_lastMouse;
};
