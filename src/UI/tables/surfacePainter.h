#pragma once

#include "Application/graphs/surfaceView.h"

#include <wx/gdicmn.h>
#include <wx/string.h>

class EditedTable;
class eGLContext;

/// All that the picture of a 3D graph is made from. While it stays equal there is nothing to draw.
struct SurfaceScene {
    SurfaceScene(const EditedTable& table, const SurfaceView& view, bool hasFocus);

    eGraph3DMesh mesh;
    SurfaceView view;
    CellRange selection;
    TableCell cursor;
    wxString cursorText;
    wxString xLabel;
    wxString yLabel;
    bool hasFocus;
    bool isDark;
    bool isPlain; ///< the colour scheme without colours: green lines on black
    bool isCubic;

    bool operator==(const SurfaceScene&) const = default;
};

/// Draws into the current canvas, which has `scale` pixels for each of the toolkit's.
void paintSurface(const SurfaceScene& scene, eGLContext& context, const wxSize& size, double scale);
