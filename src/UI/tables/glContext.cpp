/*
 * Gives the 3D graphs their shared OpenGL context and the helpers that set its state. A canvas has
 * to be made current before any of the drawing functions is used. For a surface the projection is
 * set from the view; for texts `glUsePixels` switches to pixels, and labels written by the toolkit
 * are then blended over the picture. The driver is preloaded separately, through an X connection
 * of its own.
 */
#include "UI/tables/glContext.h"

#include "UI/framework/displayScale.h"

#include <wx/dcmemory.h>
#include <wx/glcanvas.h>
#include <wx/image.h>
#include <wx/log.h>

#include <GL/glx.h>

#include <algorithm>
#include <array>

namespace {

// Each `glGetError` takes one error away. The same one twice in a row is taken as a sign that it
// does not go away, which would otherwise keep the loop running forever.
void CheckGLError() {
    for (GLenum before = GL_NO_ERROR, error; (error = glGetError()) != GL_NO_ERROR; before = error) {
        if (error == before) {
            wxLogError("OpenGL error state couldn't be reset.");
            return;
        }
        wxLogError("OpenGL error %d", int(error));
    }
}

eGLContext::Label writeLabel(const wxString& text, int pixelSize) {
    wxMemoryDC dc;
    // A memory DC needs a bitmap before it can measure text. This one is replaced as soon as the
    // size is known.
    wxBitmap picture(1, 1, 24);
    dc.SelectObject(picture);
    const wxFont font(fontOfPixels(pixelSize));
    dc.SetFont(font);
    eGLContext::Label label{dc.GetTextExtent(text), {}};
    // An empty text gives a label without pixels, which `glDrawBitmapText` passes over.
    if (label.size.x <= 0) return {};

    dc.SelectObject(wxNullBitmap);
    picture.Create(label.size, 24);
    dc.SelectObject(picture);
    dc.SetBackground(*wxBLACK_BRUSH);
    dc.Clear();
    dc.SetFont(font);
    dc.SetTextForeground(*wxWHITE);
    dc.DrawText(text, 0, 0);
    // The bitmap has to leave the DC before it is read.
    dc.SelectObject(wxNullBitmap);

    const wxImage image = picture.ConvertToImage();
    // `glDrawPixels` builds a picture from the bottom up, so the lowest line goes first.
    for (int y = label.size.y - 1; y >= 0; --y)
        for (int x = 0; x < label.size.x; ++x) {
            constexpr std::uint8_t shade = 130;
            const std::uint8_t ink = image.GetGreen(x, y);
            // White on black makes the green channel the ink's strength. No ink gives brightness 0
            // at opacity 130, the dark shade; full ink gives 255 and 255, opaque white.
            label.pixels.insert(label.pixels.end(), {ink, std::max(ink, shade)});
        }
    return label;
}

void setLight(GLenum property, const std::array<float, 4>& values) {
    glLightfv(GL_LIGHT0, property, values.data());
}

} // namespace

eGLContext::eGLContext() = default;
eGLContext::~eGLContext() = default;

bool eGLContext::makeCurrent(wxGLCanvas& canvas) {
    const bool isNew = !m_context;
    if (isNew) m_context = std::make_unique<wxGLContext>(&canvas);
    if (!m_context->IsOK() || !m_context->SetCurrent(canvas)) return false;
    // Errors can be read only once a context is current.
    if (isNew) CheckGLError();
    return true;
}

// The reference holds until a later call finds the store full and empties it, so draw the label
// before asking for many others.
const eGLContext::Label& eGLContext::label(const wxString& text, int pixelSize) {
    constexpr std::size_t mostLabels = 200; // every value under the cursor is one
    const std::pair key(text, pixelSize);
    if (const auto found = m_labels.find(key); found != m_labels.end()) return found->second;
    if (m_labels.size() == mostLabels) m_labels.clear();
    return m_labels[key] = writeLabel(text, pixelSize);
}

std::jthread preloadGlDriver() {
    // A `jthread` joins in its destructor: a caller that drops the result waits here for the
    // driver.
    return std::jthread([] {
        // The toolkit's connection is the GUI thread's. This one stays open, since the driver would go with
        // it.
        static Display* const display = XOpenDisplay(nullptr);
        if (!display || !glXQueryExtension(display, nullptr, nullptr)) return;
        int count = 0;
        XFree(glXGetFBConfigs(display, DefaultScreen(display), &count));
    });
}

void glClearView(Rgb colour) {
    glClearColor(colour.red / 255.F, colour.green / 255.F, colour.blue / 255.F, 1);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

void glSetupLighting(Lighting lighting) {
    for (const GLenum feature : {GL_LIGHTING, GL_LIGHT0, GL_COLOR_MATERIAL})
        (lighting == Lighting::off ? glDisable : glEnable)(feature);
    if (lighting == Lighting::off) return;

    glColorMaterial(GL_FRONT_AND_BACK, GL_AMBIENT_AND_DIFFUSE);
    // A light's direction is taken as it is seen at this moment.
    glPushMatrix();
    // The position is transformed by the current modelview matrix. With the identity the light
    // stays fixed to the viewer, however the box is turned. The last component 0 makes it a
    // direction.
    glLoadIdentity();
    if (lighting == Lighting::scene) {
        setLight(GL_AMBIENT, {1, 0.9F, 0.9F, 0});
        setLight(GL_DIFFUSE, {1, 0.7F, 0.7F, 0});
        setLight(GL_POSITION, {0.5F, 0.1F, 0.5F, 0});
    } else {
        setLight(GL_AMBIENT, {0, 0, 0, 0});
        setLight(GL_DIFFUSE, {1, 1, 1, 0});
        setLight(GL_POSITION, {0, 0, -1, 0});
    }
    glPopMatrix();
}

void glSetProjection(const ViewExtent& extent, const SurfaceView& view) {
    glMatrixMode(GL_PROJECTION);
    glLoadIdentity();
    // No deeper than the box needs, so that 16 bits of depth tell the lines from the surface below them.
    glOrtho(-extent.x, extent.x, -extent.y, extent.y, -2, 2);
    glMatrixMode(GL_MODELVIEW);
    glLoadIdentity();
    // The call written last acts on a point first: x is mirrored, then the box is turned by yaw
    // and then tilted by pitch.
    glRotatef(view.pitch, 1, 0, 0);
    glRotatef(view.yaw, 0, 1, 0);
    glScalef(-1, 1, 1);
}

void glUsePixels(const wxSize& size) {
    glMatrixMode(GL_PROJECTION);
    glLoadIdentity();
    glOrtho(0, size.x, 0, size.y, -1, 1);
    glMatrixMode(GL_MODELVIEW);
    glLoadIdentity();
}

void glDrawBitmapText(const eGLContext::Label& label, const wxPoint& lowerLeft) {
    if (label.pixels.empty()) return;
    glEnable(GL_BLEND);
    glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    // Lines follow each other without padding. At the default alignment of 4, a label 7 pixels
    // wide would be read with 16 bytes a line instead of its 14.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    // If this position lies outside the view, OpenGL draws nothing of the label.
    glRasterPos2i(lowerLeft.x, lowerLeft.y);
    glDrawPixels(label.size.x, label.size.y, GL_LUMINANCE_ALPHA, GL_UNSIGNED_BYTE, label.pixels.data());
    glDisable(GL_BLEND);
}
