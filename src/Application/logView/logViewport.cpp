/*
 * Keeps the frame at the right edge and a zoom level, and derives the rest. Every change of width,
 * length or zoom has to go through `scrollTo` unless the position surely stays valid.
 */
#include "Application/logView/logViewport.h"

#include <array>
#include <cmath>

namespace {

/// Pixels for each frame
constexpr std::array<double, 24> zoomTable{0.0625, 0.125, 0.25, 0.5, 0.75, 1,  2,  4,  6,  8,  10, 14,
                                           16,     20,    22,   24,  28,   32, 36, 40, 50, 60, 70, 80};

} // namespace

void LogViewport::setWidth(int pixels) {
    m_width = std::max(pixels, 0);
    scrollBy(0);
}

void LogViewport::setFrameCount(int frames) {
    m_range = std::max(frames, 2);
    scrollBy(0);
}

double LogViewport::pixelsPerFrame() const {
    return zoomTable[m_level];
}

int LogViewport::firstFrame() const {
    return std::max(static_cast<int>(m_position - visibleFrames()), 0);
}

void LogViewport::scrollTo(int position) {
    // The end of the log wins over a full view: with 400 frames visible and 100 stored, the
    // position is 99.
    m_position = std::min(std::max(position, static_cast<int>(visibleFrames())), m_range - 1);
}

void LogViewport::zoomBy(int levels, std::optional<int> anchorX) {
    const int level = std::clamp<int>(m_level + levels, 0, zoomTable.size() - 1);
    if (level == m_level) return;
    const bool staysAtNewest = !anchorX && showsNewest();
    const double anchor = anchorX ? std::clamp(*anchorX, 0, m_width) : m_width / 2.0;
    // Needs the old level, so it precedes the change. Width 400, position 1000, anchor 100, zoom 1
    // to 2: frame 700 is anchored, and the new right edge is 700 + 300 / 2 = 850.
    const double anchoredFrame = std::max(m_position - visibleFrames(), 0.0) + anchor / pixelsPerFrame();
    m_level = level;
    if (!staysAtNewest)
        scrollTo(static_cast<int>(std::lround(anchoredFrame + (m_width - anchor) / pixelsPerFrame())));
}

void LogViewport::zoomToSelection(const LogSelection& selection) {
    const double length = selection.later() - selection.earlier();
    const auto misfit = [&](double zoom) { return std::abs(length - m_width / zoom); };
    // On a tie the smaller zoom wins, which shows more.
    m_level = static_cast<int>(std::ranges::min_element(zoomTable, {}, misfit) - zoomTable.begin());
    scrollTo(static_cast<int>(selection.earlier() + (length + visibleFrames()) / 2));
}
