#pragma once

#include "Application/graphs/surfaceView.h"
#include "Foundation/helpers/programObject.h"

#include <wx/gdicmn.h>
#include <wx/string.h>

#include <map>
#include <memory>
#include <thread>
#include <vector>

class wxGLCanvas;
class wxGLContext;

/// The one OpenGL context with which all 3D graphs draw. It costs nothing until the first of them does.
class eGLContext {
public:
    eGLContext();
    ~eGLContext();

    /// From now on OpenGL draws into this canvas. False when it cannot.
    bool makeCurrent(wxGLCanvas& canvas);

    /// The picture of a white text on a shade, to be read over any colour.
    struct Label {
        wxSize size;
        std::vector<std::uint8_t> pixels; ///< brightness and opacity of each, the lowest line first
    };
    /// Written once by the toolkit, and kept.
    const Label& label(const wxString& text, int pixelSize);

private:
    std::unique_ptr<wxGLContext> m_context;
    std::map<std::pair<wxString, int>, Label> m_labels;
};

inline eGLContext& getGLContext() {
    return ProgramObject<eGLContext>::get();
}

/// Loads the OpenGL driver in a thread of its own, while the program starts.
///
/// The first desktop shows a surface, and a driver takes as long to load as the main frame takes to build. A
/// surface that comes too early simply waits for it.
[[nodiscard]] std::jthread preloadGlDriver();

// OpenGL's state outlasts a picture: whoever draws sets what he needs.

void glClearView(Rgb colour);

enum class Lighting {
    off,
    scene, ///< warm and almost even
    eye    ///< white, along the line of sight
};
void glSetupLighting(Lighting lighting);

/// Points are those of the box, as it is seen from there.
void glSetProjection(const ViewExtent& extent, const SurfaceView& view);
/// Points are pixels from the lower left corner.
void glUsePixels(const wxSize& size);

/// With `glUsePixels`: draws a label over all else.
void glDrawBitmapText(const eGLContext::Label& label, const wxPoint& lowerLeft);
