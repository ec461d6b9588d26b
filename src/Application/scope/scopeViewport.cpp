/*
 * Keeps the visible stretch of a capture as a left-edge time and a zoom, and turns times into
 * places with them. Zoom changes pass through setZoom, which drops values of 0.1 or less and caps
 * the rest at 40. Scrolling and stepwise zooming end in scrollTo, which marks the view as partial;
 * only zoomFullOut marks it as whole, and setWidth then fits it again.
 */
#include "Application/scope/scopeViewport.h"

#include "Application/scope/scopeDecoder.h"

#include <cmath>

namespace {

// The full view's floor lies just above the limit because setZoom refuses 0.1 itself. Width 800
// and length 10000 give 0.08, raised to 0.101; unraised, the old zoom would stay.
constexpr float tooSmallZoom = 0.1f, smallestFullZoom = 0.101f, largestZoom = 40;
constexpr double shortestCapture = 10;
constexpr double farAway = 1e6;

struct ZoomStep {
    float upTo;
    float step;
};
// Must ascend by upTo for the binary search. A zoom of exactly 2 still steps by 0.2, and the last
// row reaches the largest zoom, so the search always finds one.
constexpr ZoomStep zoomSteps[] = {{1, 0.1f}, {2, 0.2f}, {4, 0.5f}, {10, 1}, {largestZoom, 2}};

} // namespace

void ScopeViewport::setCapture(const eDecodedScope& scope) {
    const double last = scope.primaryEdges.empty() ? 0 : scope.primaryEdges.back().time;
    m_length = static_cast<int>(std::max(last, shortestCapture));
    zoomFullOut();
}

void ScopeViewport::setWidth(int width) {
    m_width = width;
    if (m_showsAll) zoomFullOut();
}

int ScopeViewport::xOf(double time) const {
    return static_cast<int>(std::clamp((time - m_position) * m_zoom, -farAway, farAway));
}

void ScopeViewport::scrollTo(double position) {
    m_position = static_cast<int>(std::clamp<double>(position, 0, m_length));
    m_showsAll = false;
}

void ScopeViewport::zoomIn() {
    zoomAroundMiddle(m_zoom + zoomStep());
}

void ScopeViewport::zoomOut() {
    zoomAroundMiddle(m_zoom - zoomStep());
}

void ScopeViewport::zoomTo(double timeA, double timeB) {
    const double span = std::abs(timeB - timeA);
    if (span == 0) return;
    setZoom(static_cast<float>(m_width / span * 0.9));
    // Width 900 with times 100 and 200 gives zoom 8.1 and position 95, a margin of 5 before the
    // earlier time.
    scrollTo(std::min(timeA, timeB) - span * 0.05);
}

void ScopeViewport::zoomFullOut() {
    setZoom(std::max(static_cast<float>(m_width) / static_cast<float>(m_length), smallestFullZoom));
    m_position = 0;
    m_showsAll = true;
}

float ScopeViewport::zoomStep() const {
    return std::ranges::lower_bound(zoomSteps, m_zoom, {}, &ZoomStep::upTo)->step;
}

void ScopeViewport::zoomAroundMiddle(float zoom) {
    // Has to be read before setZoom, since timeAt uses the current zoom. Width 800 at position 0
    // and zoom 2 has its middle at 200; at zoom 2.2 the position becomes 18.
    const double middle = timeAt(m_width / 2.0);
    setZoom(zoom);
    scrollTo(std::round(middle - m_width / 2.0 / m_zoom));
}

void ScopeViewport::setZoom(float zoom) {
    if (zoom > tooSmallZoom) m_zoom = std::min(zoom, largestZoom);
}
