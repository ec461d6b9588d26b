/*
 * Shows the scope capture and turns mouse and wheel input into changes of one `ScopeView`. That
 * view is kept in 96-DPI units, so sizes and mouse positions are converted on the way in. Changes
 * of zoom, scrolling or size pass through `showView`, which repaints and tells the owner; mouse
 * movement and cursors only repaint.
 */
#include "UI/scope/scopeGraph.h"

#include "Application/scope/scopeData.h"
#include "UI/framework/displayScale.h"
#include "UI/plot/pixelPainting.h"

namespace {

constexpr int wheelUnitsPerUnit = 4; ///< a notch has 120

int unscaled(int pixels) {
    return static_cast<int>(std::lround(pixels / getDpiScale()));
}

} // namespace

eScopeGraph::eScopeGraph(wxWindow* parent) : ChartView(parent) {
    Bind(wxEVT_SIZE, &eScopeGraph::onSize, this);
    for (const auto& type :
         {wxEVT_LEFT_DOWN, wxEVT_LEFT_DCLICK, wxEVT_MOTION, wxEVT_ENTER_WINDOW, wxEVT_LEAVE_WINDOW})
        Bind(type, &eScopeGraph::onMouse, this);
    Bind(wxEVT_MOUSEWHEEL, [this](wxMouseEvent& event) {
        // Turning the wheel away from the user gives a positive rotation and scrolls up; one notch
        // moves 120 / 4 = 30 units.
        if (event.GetWheelAxis() == wxMOUSE_WHEEL_VERTICAL)
            scrollDownTo(m_view.scrolledDown - event.GetWheelRotation() / wheelUnitsPerUnit);
    });
}

void eScopeGraph::showCapture(const eDecodedScope& scope) {
    m_view.cursorStart = m_view.cursorEnd = 0;
    move([&](ScopeViewport& view) { view.setCapture(scope); });
}

void eScopeGraph::move(const std::function<void(ScopeViewport&)>& change) {
    change(m_view.viewport);
    showView();
}

void eScopeGraph::scrollDownTo(int units) {
    // The inner `max` keeps the upper limit from falling below 0, which `clamp` does not allow. If
    // the least height is 400, a graph of 300 scrolls from 0 to 100, and one of 500 stays at 0.
    m_view.scrolledDown = std::clamp(units, 0, std::max(ScopeView::leastHeight - m_view.height, 0));
    showView();
}

void eScopeGraph::paint(wxDC& dc) {
    paintFigure(layoutScope(scopeData(), m_view), format(), faces(), m_picture);
    paintPixels(dc, m_picture);
}

void eScopeGraph::onSize(wxSizeEvent&) {
    m_view.width = unscaled(GetClientSize().x);
    m_view.height = unscaled(GetClientSize().y);
    m_view.viewport.setWidth(m_view.width);
    // Runs after the height is set, because the limit depends on it: a graph that became taller
    // may have to scroll back.
    scrollDownTo(m_view.scrolledDown);
}

void eScopeGraph::onMouse(wxMouseEvent& event) {
    const int x = unscaled(event.GetX());
    m_view.mouseX = event.Leaving() ? std::nullopt : std::optional(x);
    if (event.LeftDown() || event.LeftDClick()) {
        SetFocus();
        m_view.cursorStart = m_view.viewport.timeAt(x);
    }
    // Also true for the press itself, so a click puts both cursors on the same time, and a drag
    // then moves this one alone.
    if (event.LeftIsDown()) m_view.cursorEnd = m_view.viewport.timeAt(x);
    Refresh(false);
}

void eScopeGraph::showView() {
    Refresh(false);
    onViewChanged();
}
