/*
 * Hosts an OpenGL canvas in a window and decides when its picture is drawn again. The first paint
 * schedules createCanvas(); from then on render() paints the canvas and keeps the scene it drew in
 * m_shown. The mouse and the Alt keys change m_view and then call followTable(), which builds the
 * present scene and repaints only if it differs from that one. If OpenGL cannot be used, giveUp()
 * puts a text in the canvas's place.
 */
#include "UI/tables/surfaceGraph.h"

#include "Foundation/texts/textNames.h"
#include "UI/tables/cellEditor.h"
#include "UI/tables/editedTable.h"
#include "UI/tables/glContext.h"
#include "UI/tables/tableGrid.h"

#include <wx/dcclient.h>
#include <wx/glcanvas.h>
#include <wx/utils.h>

#include <GL/glx.h>

namespace {

Display* display() {
    return static_cast<Display*>(wxGetDisplay());
}

} // namespace

eGraph3D::eGraph3D(wxWindow* parent, EditedTable& table, eTable3D& grid)
    : wxWindow(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxWANTS_CHARS | wxFULL_REPAINT_ON_RESIZE),
      m_table(table), m_grid(grid) {
    Bind(wxEVT_PAINT, &eGraph3D::onPaint, this);
    Bind(wxEVT_KEY_DOWN, &eGraph3D::onKeyDown, this);
    Bind(wxEVT_CHAR, [this](wxKeyEvent& event) { m_grid.IsShown() ? m_grid.onChar(event) : event.Skip(); });
    Bind(wxEVT_SIZE, [this](wxSizeEvent&) {
        if (m_canvas) m_canvas->SetSize(GetClientRect());
    });
    for (const auto& type : {wxEVT_SET_FOCUS, wxEVT_KILL_FOCUS})
        Bind(type, [this](wxFocusEvent& event) {
            event.Skip();
            if (m_canvas) m_canvas->Refresh(false);
        });
}

eGraph3D::~eGraph3D() {
    // The context lives on, and must not hold a window that is gone.
    if (m_canvas) glXMakeCurrent(display(), None, nullptr);
    m_canvas = nullptr;
}

void eGraph3D::onPaint(wxPaintEvent&) {
    // The toolkit wants a paint DC for each paint event, even if nothing is drawn. The canvas is
    // made only after the event, through CallAfter.
    wxPaintDC dc(this);
    if (m_lacksOpenGl)
        dc.DrawLabel(localizedText(Text::noOpenGl), GetClientRect(), wxALIGN_CENTRE);
    else if (!m_canvas)
        CallAfter(&eGraph3D::createCanvas);
}

void eGraph3D::createCanvas() {
    // Several paints may have queued this call before the first one ran; the later ones end here.
    if (m_canvas || m_lacksOpenGl) return;
    // Without the extension the toolkit cannot even be asked.
    if (!glXQueryExtension(display(), nullptr, nullptr)) return giveUp();
    wxGLAttributes attributes;
    attributes.PlatformDefaults().RGBA().DoubleBuffer().Depth(16).EndList();
    if (!wxGLCanvas::IsDisplaySupported(attributes)) return giveUp();

    m_canvas = new wxGLCanvas(this, attributes, wxID_ANY, {0, 0}, GetClientSize(), wxFULL_REPAINT_ON_RESIZE);
    // The focus stays with this window, whose key handlers and HasFocus() depend on it.
    m_canvas->SetCanFocus(false);
    m_canvas->Bind(wxEVT_PAINT, &eGraph3D::render, this);
    for (const auto& type : {wxEVT_LEFT_DOWN, wxEVT_LEFT_DCLICK, wxEVT_MOTION})
        m_canvas->Bind(type, &eGraph3D::onMouse, this);
}

void eGraph3D::giveUp() {
    m_lacksOpenGl = true;
    if (m_canvas) m_canvas->Hide();
    Refresh();
}

SurfaceScene eGraph3D::scene() {
    m_table.refresh();
    return {m_table, m_view, HasFocus()};
}

// Before the first render m_shown is empty and so differs from any scene, which asks for a
// painting.
void eGraph3D::followTable() {
    if (m_canvas && IsShown() && m_shown != scene()) m_canvas->Refresh(false);
}

void eGraph3D::render(wxPaintEvent&) {
    const wxPaintDC dc(m_canvas);
    // giveUp() hides the canvas, so it waits until the canvas's own paint event is over.
    if (!getGLContext().makeCurrent(*m_canvas)) return CallAfter(&eGraph3D::giveUp);
    m_shown = scene();
    paintSurface(*m_shown, getGLContext(), m_canvas->GetClientSize(), GetContentScaleFactor());
    m_canvas->SwapBuffers();
    ++m_pictures;
}

void eGraph3D::onKeyDown(wxKeyEvent& event) {
    // Alt must be the only modifier. An Alt key that turnByKey() does not know still goes to the
    // grid.
    if (event.GetModifiers() == wxMOD_ALT && turnByKey(event)) return followTable();
    m_grid.handleKey(event, [this](TableCell step) { return m_view.stepInTable(step); });
}

bool eGraph3D::turnByKey(const wxKeyEvent& event) {
    constexpr float degrees = 5;
    const int keyCode = event.GetKeyCode();
    // A step of {1, 0} turns by 5 degrees in the first angle; a y step counts with its sign
    // reversed.
    if (const auto step = stepOfKey(event))
        m_view.turn(degrees * float(step->x), -degrees * float(step->y));
    else if (keyCode == WXK_HOME || keyCode == WXK_END)
        m_view = keyCode == WXK_HOME ? SurfaceView() : SurfaceView::fromBehind();
    else
        return false;
    return true;
}

void eGraph3D::onMouse(wxMouseEvent& event) {
    // The position is kept on every event, even with no button down, so a drag starts from where
    // it was pressed. Going from (100, 50) to (103, 48) gives (3, -2).
    const wxPoint moved = event.GetPosition() - std::exchange(m_lastMouse, event.GetPosition());
    // Press and double click are tested before LeftIsDown(), which can hold for them too and would
    // turn the view.
    if (event.LeftDown())
        SetFocus();
    else if (event.LeftDClick())
        m_view = {};
    else if (event.LeftIsDown())
        m_view.turn(float(moved.x), float(moved.y));
    else
        return;
    followTable();
}
